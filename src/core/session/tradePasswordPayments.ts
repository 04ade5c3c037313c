const CANCELLED = 'TRADE_PASSWORD_CANCELLED'

/** The user closed the confirmation, or another session began; screens show nothing for it. */
export const tradePasswordCancelled = (): Error & { code: string } =>
  Object.assign(new Error('已取消交易验证'), { code: CANCELLED })

export const isTradePasswordCancelled = (value: unknown): boolean =>
  typeof value === 'object' && value !== null && 'code' in value && value.code === CANCELLED

/** One or two lines that tell what the password will pay for. */
export const paymentSummary = (code: string, data: Record<string, unknown>): string => {
  switch (code) {
    case '210105':
      return `人物升级 · 当前 ${data.expectedLevel} 级`
    case '210106':
      return `永久投入 ${data.amount} 股权`
    case '210108':
      return `转赠给用户 ${data.userNo}\n${data.amount} ${data.assetCode === 'GOLD' ? '金币' : '糖果'}`
    case '210113':
      return `转出给用户 ${data.userNo}\n${data.quantity} 个激活码 · ${data.deliveryType === 'PERSONAL' ? '仅限本人使用' : '转入库存'}`
    case '220105':
      return `核对原商品订单 · ${data.quantity} 件`
    case '220106':
      return data.amount == null ? '核对原参与订单' : `核对原参与订单 · ${data.amount} 糖果`
    case '220123':
      return '开启或恢复本款 AI 购自动参与\n开启后将按本款规则持续消耗糖果'
    case '240102':
      return `大玩家出价 · 目标押金 ${data.amount} 糖果`
    case '250103':
      return '核对原盲盒开启订单'
    default:
      return '确认本次操作'
  }
}

import type { ServerRecord } from './types'

interface MoneyCommand {
  code: string
  /** One or two lines that tell what the trade password will pay for. Without them the command asks for none. */
  summary?: (data: ServerRecord) => string
  /** A reply counts only after its feature's receipt check. The others' pages read the reply or the new state themselves. */
  hasReceiptCheck?: boolean
}

/** Every command that pays, or whose reply must not pass unchecked for a confirmation. */
const moneyCommands = {
  redeemActivationCode: { code: '210102', hasReceiptCheck: true },
  upgradeCharacter: { code: '210105', summary: ({ expectedLevel }) => `人物升级 · 当前 ${expectedLevel} 级` },
  contributeEquity: { code: '210106', summary: ({ amount }) => `永久投入 ${amount} 股权` },
  transferAsset: {
    code: '210108',
    summary: ({ userNo, amount, assetCode }) =>
      `转赠给用户 ${userNo}\n${amount} ${assetCode === 'GOLD' ? '金币' : '糖果'}`,
    hasReceiptCheck: true,
  },
  transferActivationCodes: {
    code: '210113',
    summary: ({ userNo, quantity, deliveryType }) =>
      `转出给用户 ${userNo}\n${quantity} 个激活码 · ${deliveryType === 'PERSONAL' ? '仅限本人使用' : '转入库存'}`,
    hasReceiptCheck: true,
  },
  buyProduct: { code: '220105', summary: ({ quantity }) => `核对原商品订单 · ${quantity} 件` },
  joinCloudPurchase: {
    code: '220106',
    summary: ({ amount }) => (amount == null ? '核对原参与订单' : `核对原参与订单 · ${amount} 糖果`),
    hasReceiptCheck: true,
  },
  startAutoParticipation: {
    code: '220123',
    summary: () => '开启或恢复本款 AI 购自动参与\n开启后将按本款规则持续消耗糖果',
    hasReceiptCheck: true,
  },
  pauseAutoParticipation: { code: '220124', hasReceiptCheck: true },
  bidForSeat: {
    code: '240102',
    summary: ({ amount }) => `大玩家出价 · 目标押金 ${amount} 糖果`,
    hasReceiptCheck: true,
  },
  saveSeatContact: { code: '240103', hasReceiptCheck: true },
  giveUpSeat: { code: '240104', hasReceiptCheck: true },
  openBlindBox: { code: '250103', summary: () => '核对原盲盒开启订单', hasReceiptCheck: true },
} satisfies Record<string, MoneyCommand>

const byCode = new Map<string, MoneyCommand>(Object.values(moneyCommands).map(command => [command.code, command]))

export const paymentRequiresTradePassword = (code: string): boolean => byCode.get(code)?.summary !== undefined

export const paymentSummary = (code: string, data: ServerRecord): string =>
  byCode.get(code)?.summary?.(data) ?? '确认本次操作'

export const needsReceiptCheck = (code: string): boolean => byCode.get(code)?.hasReceiptCheck === true

import { CODES } from '../backend/commands/codes'
import type { ServerRecord } from './types'

interface MoneyCommand {
  /** One or two lines that tell what the trade password will pay for. Without them the command asks for none. */
  summary?: (data: ServerRecord) => string
  /** A reply counts only after its feature's receipt check. The others' pages read the reply or the new state themselves. */
  hasReceiptCheck?: boolean
}

/** Every command that pays, or whose reply must not pass unchecked for a confirmation. */
const moneyCommands: Readonly<Record<string, MoneyCommand | undefined>> = {
  [CODES.redeemActivationCode]: { hasReceiptCheck: true },
  [CODES.upgradeCharacter]: { summary: ({ expectedLevel }) => `人物升级 · 当前 ${expectedLevel} 级` },
  [CODES.contributeEquity]: { summary: ({ amount }) => `永久投入 ${amount} 股权` },
  [CODES.transferAsset]: {
    summary: ({ userNo, amount, assetCode }) =>
      `转赠给用户 ${userNo}\n${amount} ${assetCode === 'GOLD' ? '金币' : '糖果'}`,
    hasReceiptCheck: true,
  },
  [CODES.transferActivationCodes]: {
    summary: ({ userNo, quantity, deliveryType }) =>
      `转出给用户 ${userNo}\n${quantity} 个激活码 · ${deliveryType === 'PERSONAL' ? '仅限本人使用' : '转入库存'}`,
    hasReceiptCheck: true,
  },
  [CODES.buyProduct]: { summary: ({ quantity }) => `核对原商品订单 · ${quantity} 件` },
  [CODES.joinCloudPurchase]: {
    summary: ({ amount }) => (amount == null ? '核对原参与订单' : `核对原参与订单 · ${amount} 糖果`),
    hasReceiptCheck: true,
  },
  [CODES.startAutoParticipation]: {
    summary: () => '开启或恢复本款 AI 购自动参与\n开启后将按本款规则持续消耗糖果',
    hasReceiptCheck: true,
  },
  [CODES.pauseAutoParticipation]: { hasReceiptCheck: true },
  [CODES.bidForSeat]: {
    summary: ({ amount }) => `大玩家出价 · 目标押金 ${amount} 糖果`,
    hasReceiptCheck: true,
  },
  [CODES.saveSeatContact]: { hasReceiptCheck: true },
  [CODES.giveUpSeat]: { hasReceiptCheck: true },
  [CODES.openBlindBox]: { summary: () => '核对原盲盒开启订单', hasReceiptCheck: true },
}

export const paymentRequiresTradePassword = (code: string): boolean => moneyCommands[code]?.summary !== undefined

export const paymentSummary = (code: string, data: ServerRecord): string =>
  moneyCommands[code]?.summary?.(data) ?? '确认本次操作'

export const needsReceiptCheck = (code: string): boolean => moneyCommands[code]?.hasReceiptCheck === true

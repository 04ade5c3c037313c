import { CODES } from '../backend/commands/codes'
import type { ServerRecord } from './types'

/** One or two lines that tell what the trade password will pay for; every command that asks for it stands here. */
const summaries: Readonly<Record<string, ((data: ServerRecord) => string) | undefined>> = {
  [CODES.upgradeCharacter]: ({ expectedLevel }) => `人物升级 · 当前 ${expectedLevel} 级`,
  [CODES.contributeEquity]: ({ amount }) => `永久投入 ${amount} 股权`,
  [CODES.transferAsset]: ({ userNo, amount, assetCode }) =>
    `转赠给用户 ${userNo}\n${amount} ${assetCode === 'GOLD' ? '金币' : '糖果'}`,
  [CODES.transferActivationCodes]: ({ userNo, quantity, deliveryType }) =>
    `转出给用户 ${userNo}\n${quantity} 个激活码 · ${deliveryType === 'PERSONAL' ? '仅限本人使用' : '转入库存'}`,
  [CODES.buyProduct]: ({ quantity }) => `核对原商品订单 · ${quantity} 件`,
  [CODES.joinCloudPurchase]: ({ amount }) => (amount == null ? '核对原参与订单' : `核对原参与订单 · ${amount} 糖果`),
  [CODES.startAutoParticipation]: () => '开启或恢复本款 AI 购自动参与\n开启后将按本款规则持续消耗糖果',
  [CODES.bidForSeat]: ({ amount }) => `大玩家出价 · 目标押金 ${amount} 糖果`,
  [CODES.openBlindBox]: () => '核对原盲盒开启订单',
}

export const paymentRequiresTradePassword = (code: string): boolean => summaries[code] !== undefined

export const paymentSummary = (code: string, data: ServerRecord): string => summaries[code]?.(data) ?? '确认本次操作'

/** Commands whose replies count only after their feature's receipt check; other pages read the outcome themselves. */
const checkedCommands = [
  CODES.redeemActivationCode,
  CODES.transferAsset,
  CODES.transferActivationCodes,
  CODES.joinCloudPurchase,
  CODES.startAutoParticipation,
  CODES.pauseAutoParticipation,
  CODES.bidForSeat,
  CODES.saveSeatContact,
  CODES.giveUpSeat,
  CODES.openBlindBox,
] as const

export type CheckedCommand = (typeof checkedCommands)[number]

export const needsReceiptCheck = (code: string): boolean => checkedCommands.some(checked => checked === code)

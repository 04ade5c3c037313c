import { CODES } from '#/core/backend/commands/codes'
import type { LifestyleApi, PendingOperation } from '#/core/session/lifestyle'

import { addedBidAmount } from './bidding'
import { BIG_PLAYER_SCOPE, type BigPlayerOverview } from './protocol'

type Data = Record<string, unknown>

const bidSummary = (data: Data, overview: BigPlayerOverview | undefined) => {
  const slot = overview?.slots.find(({ slotId }) => slotId === data.slotId)
  if (!overview || !slot) return undefined
  const amount = String(data.amount)
  const added = addedBidAmount(overview, slot, amount)
  return `大玩家 · 第 ${slot.slotId} 位\n目标总押金 ${amount} 糖果\n本次新增冻结 ${added} 糖果`
}

export const sendOperation = async (api: LifestyleApi, code: string, data: Data, overview?: BigPlayerOverview) => {
  const summary = code === CODES.bidForSeat ? bidSummary(data, overview) : undefined
  await api.mutate(code, data, BIG_PLAYER_SCOPE, summary)
}

/** Sends the open operation again, under its first request id. */
export const checkOperation = async (api: LifestyleApi) => {
  if (!api.ready) await api.reconnect()
  await api.retryPending(BIG_PLAYER_SCOPE)
}

const recordKinds = new Map<string, 'bids' | 'refunds'>([
  [CODES.bidForSeat, 'bids'],
  [CODES.giveUpSeat, 'refunds'],
])

/** Asks for the balances and records that the operation changed. Nothing here keeps the replies, so nobody waits. */
export const rereadRecords = (api: LifestyleApi, code: string) => {
  const kind = recordKinds.get(code)
  if (!kind) return
  void Promise.allSettled([api.request(CODES.spendableBalances), api.request(CODES.seatRecords, { kind, offset: 0 })])
}

const purposeOf = ({ code, data }: PendingOperation) => {
  if (code === CODES.bidForSeat) return `第 ${String(data.slotId)} 号席位出价，总押金 ${String(data.amount)} 糖果`
  return code === CODES.giveUpSeat ? `第 ${String(data.slotId)} 号席位申请退款` : '保存社交信息'
}

/** What a check of the open operation does if it has not happened yet. */
export const openOperationText = (operation: PendingOperation) =>
  `${purposeOf(operation)}。若上次未成功，核对时将再次提交。`

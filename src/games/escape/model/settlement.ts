import { amountValue, asRecord, betAsset, nullableAmountValue, stringValue, type LooseRecord } from './readers'
import { ghostRoomFromValue, recordTimeValue, selectedRoomFromRecord, type VodRoundRecord } from './records'

/** The result of a round, as the server pushes it. */
export type VodSettlement = LooseRecord

export interface SettlementOutcome {
  period: string
  ghostRoom: number
  /** What the round meant for the user; null for those who only watched. */
  record: VodRoundRecord | null
}

type RoomResult = 0 | 1 | 2
const HIT: RoomResult = 0
const ESCAPED: RoomResult = 1
const WATCHED: RoomResult = 2

/** Null when something is missing: half a result is never shown. `selectedRoom` serves when the push names no room. */
export const mapVodSettlement = (push: VodSettlement, selectedRoom: number | null): SettlementOutcome | null => {
  const mine = asRecord(push.mySettleInfo)
  const told = (key: string) => mine?.[key] ?? push[key]

  const period = stringValue(push.periodsNum)
  const ghostRoom = ghostRoomFromValue(push.roomIds ?? push.gameResult)
  const outcome = told('roomResult') == null ? NaN : Number(told('roomResult'))
  if (!period || ghostRoom === null || ![HIT, ESCAPED, WATCHED].includes(outcome as RoomResult)) return null
  if (outcome === WATCHED) return { period, ghostRoom, record: null }

  const assetCode = betAsset(told('assetCode'))
  const bet = nullableAmountValue(told('betAmount'))
  const payoutAmount = nullableAmountValue(told('winAmount'))
  if (!assetCode || bet === null || payoutAmount === null || bet.startsWith('-') || payoutAmount.startsWith('-')) {
    return null
  }
  const ownRoom = selectedRoomFromRecord(mine) ?? selectedRoomFromRecord(push) ?? selectedRoom
  const time = push.settledAt ?? push.createdAt ?? push.createTime
  const record: VodRoundRecord = {
    id: `round-${period}-${assetCode}`,
    assetCode,
    status: 'SETTLED',
    payoutAmount,
    profitAmount: nullableAmountValue(told('profitAmount')),
    lossAmount: nullableAmountValue(told('actualLoss')),
    immunityRefund: amountValue(told('immunityRefund')),
    period,
    createdAt: recordTimeValue(time, new Date().toISOString()),
    ghostRoom,
    bet,
    won: outcome === ESCAPED,
  }
  return { period, ghostRoom, record: ownRoom === null ? null : record }
}

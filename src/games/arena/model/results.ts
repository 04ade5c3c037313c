import type { AmountText } from '#/core/backend/walletAmounts'
import {
  asRecord,
  betAsset,
  countValue,
  firstValue,
  type LooseRecord,
  parseJsonValue,
  stringValue,
} from '#/games/kit/page/looseValues'

import { amountValue, isPositiveTransportAmount, nullableAmount } from './amounts'
import { roomFromResultValue } from './page'
import { otherShip, type RecordAsset, roomKey, shipForRoom, type TransportShip } from './sides'

/** One participation of the user. */
export interface TransportRecord {
  id: string
  period: string
  /** As the server wrote it; may be empty. */
  createdAt: string
  selectedShip: TransportShip
  /** The side that lost. */
  attackedShip: TransportShip
  stake: AmountText
  assetCode: RecordAsset
  /** What came back, the stake included; null while that is open or not told. */
  payoutAmount: AmountText | null
  status: 'PLACED' | 'SETTLED'
  won: boolean
  /** An extra of the rounds that were played with gems. */
  congBaoReward: AmountText
}

export interface TransportRecentResult {
  /** Empty when not told. */
  period: string
  attackedShip: TransportShip
}

export interface TransportSettlement extends TransportRecentResult {
  /** What the round meant for the user; null for those who only watched. */
  record: TransportRecord | null
}

export interface TransportRecords {
  history: TransportRecord[]
  recent20: TransportRecentResult[]
  recent100: TransportRecentResult[]
}

const WINNER_KEYS = ['side', 'roomIds', 'winnerRoom', 'winRoom', 'gameResult', 'result', 'resultJson']
const PERIOD_KEYS = ['periodsNum', 'roundNo', 'periodNo', 'period', 'periods']
const ROOM_KEYS = ['roomId', 'room', 'bet', 'betRoom', 'myBetRoom']
const ID_KEYS = ['orderNo', 'businessNo', 'id']
const TIME_KEYS = ['settledAt', 'createdAt']

const LOST = 0
const WON = 1
const WATCHED = 2

const recordAsset = (value: unknown): RecordAsset | null => (value === 'GEM' ? value : betAsset(value))

/** The first key that names a room decides, even if that is none of ours. */
const winningShipFromRecord = (record: LooseRecord): TransportShip | null => {
  for (const key of WINNER_KEYS) {
    const room = roomFromResultValue(record[key])
    if (room !== null) return shipForRoom(room)
  }
  return null
}

const selectedRoomFromRecord = (record: LooseRecord): string | null => {
  const staked = Object.entries(asRecord(record.myBetInfo) ?? {})
  return (
    roomKey(firstValue(record, ROOM_KEYS)) ??
    roomFromResultValue(record.betJson) ??
    staked.find(([, amount]) => isPositiveTransportAmount(stringValue(amount)))?.[0] ??
    null
  )
}

const rewardOf = (assetCode: RecordAsset, reward: unknown) => (assetCode === 'GEM' ? amountValue(reward) : '0')

/** Null when something is missing: half a result is never shown. `selectedShip` serves when the push names no side. */
export const mapTransportSettlement = (
  push: LooseRecord,
  selectedShip: TransportShip | null,
): TransportSettlement | null => {
  const mine = asRecord(push.mySettleInfo)
  const told = (key: string) => mine?.[key] ?? push[key]

  const winner = winningShipFromRecord(push)
  const result = countValue(told('roomResult'))
  if (![LOST, WON, WATCHED].includes(result)) return null
  const period = stringValue(push.periodsNum)
  if (result === WATCHED) return winner && { period, attackedShip: otherShip(winner), record: null }

  const assetCode = recordAsset(told('assetCode'))
  const payoutAmount = nullableAmount(told('winAmount'))
  const stake = nullableAmount(told('betAmount'))
  if (!assetCode || payoutAmount === null || stake === null) return null
  const hasWon = result === WON
  const backed = winner && (hasWon ? winner : otherShip(winner))
  const ownShip = backed ?? shipForRoom(selectedRoomFromRecord(push)) ?? selectedShip
  if (!ownShip) return null
  const attackedShip = hasWon ? otherShip(ownShip) : ownShip
  return {
    period,
    attackedShip,
    record: {
      id: stringValue(firstValue(push, ID_KEYS), `settlement-${period}`),
      period,
      createdAt: stringValue(firstValue(push, TIME_KEYS), new Date().toISOString()),
      selectedShip: ownShip,
      attackedShip,
      stake,
      assetCode,
      payoutAmount,
      status: 'SETTLED',
      won: hasWon,
      congBaoReward: rewardOf(assetCode, told('congBaoReward')),
    },
  }
}

const mapRoundRecord = (value: unknown, index: number): TransportRecord | null => {
  const row = asRecord(parseJsonValue(value))
  const assetCode = recordAsset(row?.assetCode)
  const selectedShip = row && shipForRoom(selectedRoomFromRecord(row))
  if (!assetCode || !selectedShip) return null

  const isOpen = stringValue(row.status).toUpperCase() === 'PLACED' || row.resultJson === null
  const payoutKeys = ['payoutAmount', 'winAmount', ...(assetCode === 'GEM' ? ['rewardAmount', 'reward'] : [])]
  const payout = nullableAmount(firstValue(row, payoutKeys))
  const result = countValue(firstValue(row, ['roomResult', 'winStatus', 'resultStatus']))
  const winner = winningShipFromRecord(row)
  const won = winner
    ? winner === selectedShip
    : result === WON || (result !== LOST && isPositiveTransportAmount(payout))
  const period = stringValue(firstValue(row, PERIOD_KEYS), String(index + 1))
  return {
    id: stringValue(firstValue(row, ID_KEYS), `${period}-${index}`),
    period,
    createdAt: stringValue(firstValue(row, [...TIME_KEYS, 'betAt', 'occurredAt'])),
    selectedShip,
    attackedShip: won ? otherShip(selectedShip) : selectedShip,
    stake: amountValue(firstValue(row, ['betAmount', 'amount', 'stake'])),
    assetCode,
    payoutAmount: isOpen ? null : payout,
    status: isOpen ? 'PLACED' : 'SETTLED',
    won,
    congBaoReward: rewardOf(assetCode, row.congBaoReward),
  }
}

const mapRecentResult = (value: unknown): TransportRecentResult | null => {
  const entry = asRecord(parseJsonValue(value))
  const winner = entry && winningShipFromRecord(entry)
  return winner && { period: stringValue(firstValue(entry, PERIOD_KEYS)), attackedShip: otherShip(winner) }
}

const rows = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])
const recentResults = (entries: readonly unknown[], most: number) =>
  entries
    .map(mapRecentResult)
    .filter(result => result !== null)
    .slice(0, most)

export const mapTransportRecords = (reply: unknown): TransportRecords => {
  const page = asRecord(reply)
  const last100 = rows(page?.result100)
  const last20 = rows(page?.result20)
  const short = last20.length ? last20 : last100.slice(0, 20)
  return {
    history: rows(page?.myRecord)
      .map(mapRoundRecord)
      .filter(record => record !== null),
    recent20: recentResults(short, 20),
    recent100: recentResults(last100.length ? last100 : short, 100),
  }
}

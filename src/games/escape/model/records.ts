/*
 * Turns the server's reply about past rounds into the user's history, the number of hits on each
 * room and the latest rooms hit. The user's rows are parsed, grouped by period and asset, and each
 * group is summed into one record, or dropped when its stake or room can't be read. The results of
 * the rounds take a separate path, as they may hold either finished counts or single rounds. Rooms
 * are numbered from 0, so a missing one is told by null and must not be tested for truth.
 */
import { decimalAmount, decimalUnits } from '#/core/backend/gameDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { beijingClock } from '#/core/time/beijing'
import { parseInstant } from '#/core/time/instant'

import { isAboveZero } from './page'
import {
  amountValue,
  asRecord,
  type BetAsset,
  betAsset,
  countValue,
  firstValue,
  nullableAmountValue,
  parseJsonValue,
  stringValue,
  type LooseRecord,
  vodRoomIndex,
} from './readers'
import { roomKeys } from './rooms'

/** Earlier rounds were also played with gems. */
export type RecordAsset = BetAsset | 'GEM'

/** All that the user staked in one round, of one asset. */
export interface VodRoundRecord {
  id: string
  assetCode: RecordAsset
  status: 'PLACED' | 'SETTLED'
  /** What came back, the stake included; null while that is open or not told. */
  payoutAmount: AmountText | null
  profitAmount: AmountText | null
  lossAmount: AmountText | null
  /**
   * Never null: a row without a refund adds 0, and one unreadable refund makes the whole sum 0.
   */
  immunityRefund: AmountText
  period: string
  /** For display. */
  createdAt: string
  ghostRoom: number | null
  bet: AmountText
  won: boolean
}

export interface VodRecentGhostRoom {
  /** Empty when not told. */
  period: string
  room: number
}

export interface VodRecords {
  history: VodRoundRecord[]
  /** By room, over the last 100 rounds. */
  killedCounts: number[]
  recentGhostRooms: VodRecentGhostRoom[]
}

const PERIOD_KEYS = ['periodsNum', 'roundNo', 'periodNo', 'period', 'periods']
const TIME_KEYS = ['settledAt', 'createdAt', 'createTime', 'create', 'betAt', 'occurredAt']
const GHOST_KEYS = ['roomIds', 'killed', 'gameResult', 'result', 'resultJson', 'failedRooms', 'ghostRoom']
const ROOM_KEYS = ['roomId', 'room', 'bet', 'betRoom', 'myBetRoom']

/**
 * Rows of other assets than GEM are read by one name alone, so a payout told only as winAmount
 * stays null there.
 */
const amountKeys = {
  bet: { usual: ['betAmount'], gem: ['betAmount', 'amount', 'stake'] },
  payout: { usual: ['payoutAmount'], gem: ['payoutAmount', 'winAmount', 'rewardAmount', 'reward'] },
  profit: { usual: ['profitAmount'], gem: ['profitAmount', 'profit'] },
}

const RECENT_ROUNDS = 10

export const recordAsset = (value: unknown): RecordAsset | null => (value === 'GEM' ? value : betAsset(value))

const two = (value: number) => String(value).padStart(2, '0')

/** Beijing time; what is no time stays as it came. */
export const recordTimeValue = (value: unknown, fallback = ''): string => {
  const text = stringValue(value, fallback)
  const at = parseInstant(text, '+08:00')
  if (Number.isNaN(at)) return text
  const { year, month, day, hour, minute, second } = beijingClock(at)
  return `${year}/${two(month)}/${two(day)} ${two(hour)}:${two(minute)}:${two(second)}`
}

const rows = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])
const asRow = (value: unknown) => asRecord(parseJsonValue(value))

/** The room that the user was in. */
export const selectedRoomFromRecord = (record: LooseRecord | null): number | null => {
  const bets = Object.entries(asRow(record?.myBetInfo) ?? {})
  // Tried in order: the row itself, its betJson, then the first room in myBetInfo with a stake
  // above zero, so {2: '0', 4: '10'} gives 4. The steps are joined by ?? because room 0 is a valid
  // find.
  return (
    vodRoomIndex(firstValue(record, ROOM_KEYS)) ??
    vodRoomIndex(firstValue(asRow(record?.betJson), ['room', 'roomId'])) ??
    vodRoomIndex(bets.find(([, amount]) => isAboveZero(amountValue(amount)))?.[0])
  )
}

const firstRoom = (values: readonly unknown[], read: (value: unknown) => number | null) => {
  for (const value of values) {
    const room = read(value)
    if (room !== null) return room
  }
  return null
}

/**
 * Takes '[5]', a plain '5' and nested records alike. A record gives the first of its values that
 * leads to a room, whatever the key; the items of a list must name a room themselves.
 */
export const ghostRoomFromValue = (given: unknown): number | null => {
  const value = parseJsonValue(given)
  if (Array.isArray(value)) return firstRoom(value, vodRoomIndex)
  const record = asRecord(value)
  return record ? firstRoom(Object.values(record), ghostRoomFromValue) : vodRoomIndex(value)
}

/**
 * Only one value is looked into: if it names no room, the later keys are not tried.
 */
const ghostRoomFromRecord = (record: LooseRecord) => ghostRoomFromValue(firstValue(record, GHOST_KEYS))

/** None when one of the rows doesn't tell: a part of a sum would be a wrong one. */
const sumRecordAmounts = (
  records: readonly LooseRecord[],
  read: (record: LooseRecord) => unknown,
  mayBeNegative = false,
): AmountText | null => {
  let sum = 0n
  for (const record of records) {
    // Amounts that come as numbers are refused too, since only texts are read. The sign is kept,
    // so -5 and -5 add up to -10 where negatives are allowed.
    const amount = nullableAmountValue(read(record))
    if (amount === null || (amount.startsWith('-') && !mayBeNegative)) return null
    sum += decimalUnits(amount)
  }
  return decimalAmount(sum)
}

const hasWon = (record: LooseRecord, ownRoom: number, ghostRoom: number | null, payout: AmountText | null) => {
  // An outcome of 1 or 0 is final. Otherwise the rooms decide: being in 5 when 3 was hit is a win.
  // With no room known, only a GEM round whose payout is above zero counts as won.
  const outcome = countValue(record.roomResult ?? asRow(record.resultJson)?.roomResult)
  if (outcome === 1 || outcome === 0) return outcome === 1
  if (ghostRoom !== null) return ownRoom !== ghostRoom
  return record.assetCode === 'GEM' && payout !== null && isAboveZero(payout)
}

/**
 * Without a status, only a resultJson of null means open; a row that lacks the field counts as
 * settled.
 */
const isOpen = ({ status, resultJson }: LooseRecord) =>
  status === 'PLACED' || (status !== 'SETTLED' && resultJson === null)

const mapRoundRecord = (records: readonly LooseRecord[], place: number): VodRoundRecord | null => {
  const [first] = records
  const assetCode = recordAsset(first?.assetCode)
  const ownRoom = firstRoom(records, record => selectedRoomFromRecord(asRecord(record)))
  if (!first || !assetCode || ownRoom === null) return null

  const sumOf = (field: keyof typeof amountKeys, mayBeNegative?: boolean) => {
    const keys = amountKeys[field][assetCode === 'GEM' ? 'gem' : 'usual']
    return sumRecordAmounts(records, record => firstValue(record, keys), mayBeNegative)
  }
  const bet = sumOf('bet')
  // An unreadable stake drops the round, whereas an unreadable payout or profit further down only
  // becomes null.
  if (bet === null) return null

  const period = stringValue(firstValue(first, PERIOD_KEYS), String(place + 1))
  const shared = {
    id: `round-${period}-${assetCode}`,
    assetCode,
    period,
    createdAt: recordTimeValue(firstValue(first, TIME_KEYS)),
    bet,
  }
  // One open stake keeps the whole round open, so the payouts of its settled rows can't pass for
  // the full result.
  if (records.some(isOpen)) {
    const nothing = { payoutAmount: null, profitAmount: null, lossAmount: null, immunityRefund: '0', ghostRoom: null }
    return { ...shared, ...nothing, status: 'PLACED', won: false }
  }
  const ghostRoom = firstRoom(records, record => ghostRoomFromRecord(record as LooseRecord))
  const payoutAmount = sumOf('payout')
  return {
    ...shared,
    status: 'SETTLED',
    payoutAmount,
    profitAmount: sumOf('profit', true),
    lossAmount: sumRecordAmounts(records, record => record.lossAmount),
    immunityRefund: sumRecordAmounts(records, record => record.immunityRefund ?? '0') ?? '0',
    ghostRoom,
    won: hasWon(first, ownRoom, ghostRoom, payoutAmount),
  }
}

const PERIOD_OF_DAY = /^(\d{4})(\d{4})$/

/** A day and the number of the round on it. */
export const isPeriodOfDay = (period: string) => PERIOD_OF_DAY.test(period)

/** The period so many rounds before one of the same day; empty when that is not known. */
export const earlierPeriod = (period: string, rounds: number): string => {
  // Without a match, no is undefined and the comparison with NaN fails, which gives the empty
  // text. 03020005 less 4 rounds is 03020001; less 5 would be round 0, and the length of the day
  // before isn't known.
  const [, day, no] = PERIOD_OF_DAY.exec(period) ?? []
  const earlier = Number(no) - rounds
  return day && earlier >= 1 ? day + String(earlier).padStart(4, '0') : ''
}

const readKilledCounts = (results: readonly unknown[]) => {
  const counts = results.slice(0, roomKeys.length).map(countValue)
  // Eight finite numbers at the front are taken as counts by room, with negatives raised to 0.
  // Anything else is read as a list of rounds.
  if (counts.length === roomKeys.length && counts.every(Number.isFinite)) return counts.map(count => Math.max(0, count))
  const killed = results.map(asRow).map(result => result && ghostRoomFromRecord(result))
  return roomKeys.map((_, room) => killed.filter(hit => hit === room).length)
}

/** `newestPeriod` is the last round that is over, as far as the screen knows: some results come without their period. */
export const mapVodRecords = (reply: unknown, newestPeriod = ''): VodRecords => {
  const page = asRecord(reply)
  const ownRows = rows(page?.myRecord)
  const groups = new Map<string, LooseRecord[]>()
  for (const [place, value] of ownRows.entries()) {
    const row = asRow(value)
    if (!row || !recordAsset(row.assetCode)) continue
    // A row without a period is named after its place, so two such rows never end up in one sum.
    const period = stringValue(firstValue(row, PERIOD_KEYS), `unknown-${place}`)
    const key = `${period}-${String(row.assetCode)}`
    groups.set(key, [...(groups.get(key) ?? []), row])
  }

  const last100 = rows(page?.result100)
  const last20 = rows(page?.result20)
  // The place counts skipped results too, so one that can't be read doesn't shift the periods
  // worked out for those behind it. This takes the list to run from the newest round backwards.
  const recent = (last20.length ? last20 : last100).flatMap((value, place) => {
    const result = asRow(value)
    const room = result && ghostRoomFromRecord(result)
    if (!result || room === null) return []
    return { period: stringValue(firstValue(result, PERIOD_KEYS), earlierPeriod(newestPeriod, place)), room }
  })
  return {
    history: [...groups.values()].map(mapRoundRecord).filter(record => record !== null),
    killedCounts: readKilledCounts(last100),
    recentGhostRooms: recent.slice(0, RECENT_ROUNDS),
  }
}

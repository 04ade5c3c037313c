import type { AmountText } from '#/core/backend/walletAmounts'
import { type GameBetConfig, readGameBetConfig } from '#/games/kit/bets/betConfig'
import { isGamePage, readAllowedAssets } from '#/games/kit/page/gamePage'
import {
  asRecord,
  type BetAsset,
  betAsset,
  countValue,
  firstValue,
  isDigits,
  type LooseRecord,
  parseEndTime,
  parseJsonValue,
  stringValue,
} from '#/games/kit/page/looseValues'

import { amountValue, hasEnoughTransportAmount, isPositiveTransportAmount } from './amounts'
import {
  type BySide,
  roomByShip,
  roomKey,
  shipForRoom,
  TRANSPORT_GAME_CODE,
  TRANSPORT_GAME_ID,
  type TransportShip,
} from './sides'

/** What the server answers on entering; nothing in it is sure but what `isTransportPageSnapshot` looked at. */
export type TransportPage = LooseRecord

export interface TransportBettor {
  room: string
  /** All that they have staked. */
  amount: AmountText
}

/** What the user has staked in the round, and on whom. */
interface OwnBet {
  selectedShip: TransportShip | null
  currentBet: AmountText
}

/** One round as the server last told it. Times are milliseconds by the server's clock, 0 when not told. */
export interface TransportPageSnapshot extends OwnBet {
  period: string
  /** 2 takes stakes. */
  status: number
  enabled: boolean
  beginTime: number
  endTime: number
  /** Orders what is told of one round; digits, as it may pass 2^53. */
  revision: string
  lastWinner: TransportShip | null
  pools: BySide<AmountText>
  roomCounts: BySide<number>
  participantBets: ReadonlyMap<string, TransportBettor>
  /** The first stake decides it for the round. */
  myAssetCode: BetAsset | null
  allowedAssets: readonly BetAsset[]
  defaultAssetCode: BetAsset
  config: GameBetConfig | null
}

const LIST_DEPTH = 5

export const isTransportPageSnapshot = (value: unknown): value is TransportPage =>
  isGamePage(value, TRANSPORT_GAME_CODE, TRANSPORT_GAME_ID)

export const revisionValue = (value: unknown, fallback = '0'): string => {
  if (typeof value === 'string') return isDigits(value) ? value : fallback
  return Number.isSafeInteger(value) && Number(value) >= 0 ? String(value) : fallback
}

export const periodOfPage = (page: TransportPage) => stringValue(firstValue(page, ['periodsNum', 'periods']))

/** A result comes as a room, as a record that names one, or as the text of either. */
export const roomFromResultValue = (given: unknown): string | null => {
  const value = parseJsonValue(given)
  return roomKey(value) ?? roomKey(firstValue(asRecord(value), ['side', 'roomId', 'room', 'value']))
}

/** Bettors come by room or in one list; each may stand some lists deep, and the last word on one counts. */
const readParticipants = ({ roomList, lookList }: TransportPage) => {
  const found = new Map<string, TransportBettor>()
  const collect = (value: unknown, inherited: string | null, depth = 0) => {
    if (depth > LIST_DEPTH) return
    if (Array.isArray(value)) return value.forEach(entry => collect(entry, inherited, depth + 1))
    const record = asRecord(value)
    if (!record) return
    const id = stringValue(firstValue(record, ['userId', 'uid', 'id']))
    const room = roomKey(firstValue(record, ['roomId', 'room', 'betRoom'])) ?? inherited
    const amount = amountValue(firstValue(record, ['betAmount', 'amount', 'myBetAmount']))
    if (id && room !== null && isPositiveTransportAmount(amount)) found.set(id, { room, amount })
    for (const entry of Object.values(record)) collect(entry, room, depth + 1)
  }
  const rooms = Object.values(roomByShip)
  const byRoom = asRecord(roomList)
  if (byRoom && rooms.some(room => Object.hasOwn(byRoom, room))) rooms.forEach(room => collect(byRoom[room], room))
  else collect(roomList, null)
  collect(lookList, null)
  return found
}

const getMyBet = ({ myBetRoom, myBetAmount, myBetInfo }: TransportPage): OwnBet => {
  const amount = amountValue(myBetAmount)
  if (roomKey(myBetRoom) !== null && isPositiveTransportAmount(amount)) {
    return { selectedShip: shipForRoom(myBetRoom), currentBet: amount }
  }
  const [room, staked] =
    Object.entries(asRecord(myBetInfo) ?? {}).find(([, stake]) => isPositiveTransportAmount(amountValue(stake))) ?? []
  return { selectedShip: shipForRoom(room), currentBet: amountValue(staked) }
}

const bySide = <Value>(read: (room: LooseRecord | null) => Value, options: LooseRecord | null): BySide<Value> => ({
  holy: read(asRecord(options?.[roomByShip.holy])),
  night: read(asRecord(options?.[roomByShip.night])),
})

/** Within one round, what a page leaves out stays as the page before told it. */
export const mapTransportPage = (
  page: TransportPage,
  previous?: TransportPageSnapshot | null,
): TransportPageSnapshot => {
  const period = periodOfPage(page)
  const known = previous?.period === period ? previous : null
  const own = getMyBet(page)
  // A stake can't be taken back: a page that tells of less was written before it.
  const isBehind = known !== null && !hasEnoughTransportAmount(own.currentBet, known.currentBet)
  const tellsOwn = [page.myBetRoom, page.myBetAmount, page.myBetInfo].some(told => told !== undefined)
  const { selectedShip, currentBet } =
    !isBehind && (tellsOwn || page.myAssetCode === null) ? own : (known ?? { selectedShip: null, currentBet: '0' })
  const options = asRecord(page.betOptionsInfo)
  return {
    period,
    status: Number(page.status),
    enabled: page.enabled !== false,
    beginTime: parseEndTime(page.beginTime),
    endTime: parseEndTime(page.endTime),
    revision: revisionValue(page.revision),
    lastWinner: shipForRoom(roomFromResultValue(page.lastResult)),
    pools: bySide(room => amountValue(room?.betAmount), options),
    roomCounts: bySide(room => Math.max(0, Math.trunc(countValue(room?.betNumber))) || 0, options),
    participantBets: readParticipants(page),
    selectedShip,
    currentBet,
    myAssetCode: isBehind || page.myAssetCode === undefined ? (known?.myAssetCode ?? null) : betAsset(page.myAssetCode),
    allowedAssets: readAllowedAssets(page.allowedAssets) ?? known?.allowedAssets ?? ['CANDY', 'GOLD'],
    defaultAssetCode: betAsset(page.defaultAssetCode) ?? known?.defaultAssetCode ?? 'CANDY',
    config: readGameBetConfig(page.config),
  }
}

/** Whether a page tells of an earlier moment than the one that is shown. */
export const isOlderTransportPage = (page: TransportPage, shown: TransportPageSnapshot | null): boolean => {
  if (!shown) return false
  const period = periodOfPage(page)
  if (period === shown.period) return BigInt(revisionValue(page.revision)) < BigInt(shown.revision)
  const beginTime = parseEndTime(page.beginTime)
  if (beginTime && shown.beginTime) return beginTime < shown.beginTime
  return isDigits(period) && isDigits(shown.period) && BigInt(period) < BigInt(shown.period)
}

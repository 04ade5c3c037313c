import type { AmountText } from '#/core/backend/walletAmounts'
import { type GameBetConfig, readGameBetConfig } from '#/games/kit/bets/betConfig'
import { isGamePage, readAllowedAssets } from '#/games/kit/page/gamePage'
import { parseEndTime } from '#/games/kit/page/looseValues'

import {
  amountValue,
  asRecord,
  type BetAsset,
  betAsset,
  countValue,
  firstValue,
  isDigits,
  namelessPlayer,
  parseJsonValue,
  playerNameOf,
  revisionValue,
  roomKey,
  stringValue,
  userIdOf,
  type LooseRecord,
  vodRoomIndex,
} from './readers'
import { roomKeys } from './rooms'

export const VOD_GAME_CODE = 'VOD'
export const VOD_GAME_ID = 1

/** What the server answers on entering; nothing in it is sure. */
export type VodPageSnapshot = LooseRecord

export interface VodParticipant {
  id: string
  name: string
  roomIndex: number
  /** All that they have staked. */
  amount: AmountText
}

export interface VodSpectator {
  id: string
  name: string
}

/** The part of a lost stake that the weekly ranking gives back; read where it is shown. */
export type GameImmunity = LooseRecord

/** One round as the server last told it. */
export interface VodPageState {
  period: string
  /** 1 waits for players, 2 takes stakes until its end, 3 is over; 0 is nothing that this app knows. */
  status: 0 | 1 | 2 | 3
  /** Milliseconds by the server's clock; 0 when not told. */
  beginTime: number
  endTime: number
  /** Orders what is told of one round; digits, as it may pass 2^53. */
  revision: string
  /** By room. */
  pools: AmountText[]
  roomCounts: number[]
  participants: ReadonlyMap<string, VodParticipant>
  participantCount: number
  spectators: VodSpectator[]
  selectedRoom: number | null
  /** What the user has staked in this round. */
  totalBet: AmountText
  /** The first stake decides it for the round. */
  myAssetCode: BetAsset | null
  allowedAssets: BetAsset[]
  defaultAssetCode: BetAsset
  enabled: boolean
  config: GameBetConfig | null
  myImmunity: GameImmunity | null
}

const LIST_DEPTH = 6
const SPECTATOR_DEPTH = 4

export const isVodPageSnapshot = (value: unknown): value is VodPageSnapshot =>
  isGamePage(value, VOD_GAME_CODE, VOD_GAME_ID)

/** Players come as lists, by room or by id, and as texts of these: whoever has an id and a room is one. */
const readParticipants = (list: unknown): Map<string, VodParticipant> => {
  const found = new Map<string, VodParticipant>()
  const walk = (given: unknown, depth: number, inherited: number | null) => {
    if (depth > LIST_DEPTH) return
    const value = parseJsonValue(given)
    if (value !== given) return walk(value, depth + 1, inherited)
    if (Array.isArray(value)) return value.forEach(entry => walk(entry, depth + 1, inherited))
    const record = asRecord(value)
    if (!record) return
    const id = userIdOf(record)
    const named = firstValue(record, ['roomId', 'room', 'betRoom'])
    // A room that this house doesn't have is no reason to look for the player in another.
    const room = roomKey(named) === null ? inherited : vodRoomIndex(named)
    if (id && room !== null) {
      const amount = amountValue(firstValue(record, ['betAmount', 'amount', 'myBetAmount']))
      found.set(id, { id, name: playerNameOf(record, namelessPlayer(id)), roomIndex: room, amount })
    }
    for (const [key, entry] of Object.entries(record)) {
      walk(entry, depth + 1, roomKeys.includes(key) ? Number(key) : room)
    }
  }
  walk(list, 0, null)
  return found
}

const readSpectators = (list: unknown): VodSpectator[] => {
  const found = new Map<string, VodSpectator>()
  const walk = (given: unknown, depth: number) => {
    if (depth > SPECTATOR_DEPTH) return
    const value = parseJsonValue(given)
    if (value !== given) return walk(value, depth + 1)
    if (Array.isArray(value)) return value.forEach(entry => walk(entry, depth + 1))
    const record = asRecord(value)
    if (!record) return
    const id = userIdOf(record)
    if (id) found.set(id, { id, name: playerNameOf(record, namelessPlayer(id)) })
    else Object.values(record).forEach(entry => walk(entry, depth + 1))
  }
  walk(list, 0)
  return [...found.values()]
}

export const isAboveZero = (amount: AmountText) => !amount.startsWith('-') && /[1-9]/.test(amount)

/** Null when the page says nothing of the user's stake; what was known of it then stays. */
const readMyBet = (page: VodPageSnapshot): Pick<VodPageState, 'selectedRoom' | 'totalBet'> | null => {
  const { myBetRoom, myBetAmount, myBetInfo, myAssetCode } = page
  if (myBetRoom === undefined && myBetAmount === undefined && myBetInfo === undefined && myAssetCode !== null)
    return null
  const amount = amountValue(myBetAmount)
  if (roomKey(myBetRoom) !== null && isAboveZero(amount)) {
    return { selectedRoom: vodRoomIndex(myBetRoom), totalBet: amount }
  }
  for (const [room, staked] of Object.entries(asRecord(parseJsonValue(myBetInfo)) ?? {})) {
    if (isAboveZero(amountValue(staked))) return { selectedRoom: vodRoomIndex(room), totalBet: amountValue(staked) }
  }
  return { selectedRoom: null, totalBet: '0' }
}

/** Within one round, what a page leaves out stays as the page before told it. */
export const mapVodPage = (page: VodPageSnapshot, previous?: VodPageState | null): VodPageState => {
  const period = stringValue(firstValue(page, ['periodsNum', 'periods']))
  const known = previous?.period === period ? previous : null
  const options = asRecord(parseJsonValue(page.betOptionsInfo))
  const rooms = roomKeys.map(key => asRecord(options?.[key]))
  const counts = rooms.map(room => countValue(room?.betNumber))
  const roomCounts = counts.map(count => Math.max(0, Math.trunc(count)) || 0)
  const participants = readParticipants(page.roomList)
  const hasCounts = counts.some(count => Number.isFinite(count))
  const { status } = page
  return {
    period,
    status: status === 1 || status === 2 || status === 3 ? status : 0,
    beginTime: parseEndTime(page.beginTime) || known?.beginTime || 0,
    endTime: parseEndTime(page.endTime),
    revision: revisionValue(page.revision),
    pools: rooms.map(room => amountValue(room?.betAmount)),
    roomCounts,
    participants,
    participantCount: hasCounts ? sumOf(roomCounts) : participants.size,
    spectators: readSpectators(page.spectatorList ?? page.lookList),
    selectedRoom: known?.selectedRoom ?? null,
    totalBet: known?.totalBet ?? '0',
    ...readMyBet(page),
    myAssetCode: page.myAssetCode === undefined ? (known?.myAssetCode ?? null) : betAsset(page.myAssetCode),
    allowedAssets: readAllowedAssets(page.allowedAssets) ?? known?.allowedAssets ?? ['CANDY', 'GOLD'],
    defaultAssetCode: betAsset(page.defaultAssetCode) ?? known?.defaultAssetCode ?? 'CANDY',
    enabled: page.enabled !== false,
    config: readGameBetConfig(page.config),
    myImmunity: asRecord(page.myImmunity) ?? previous?.myImmunity ?? null,
  }
}

export const sumOf = (counts: readonly number[]) => counts.reduce((sum, count) => sum + count, 0)

/** Whether a page tells of an earlier moment than the one that is shown. */
export const isStaleVodPage = (
  current: VodPageState,
  incoming: VodPageState,
  leftPeriods?: { has(period: string): boolean },
): boolean => {
  if (incoming.period === current.period) return BigInt(incoming.revision) < BigInt(current.revision)
  if (leftPeriods?.has(incoming.period)) return true
  if (current.beginTime > 0 && incoming.beginTime > 0) return incoming.beginTime <= current.beginTime
  if (!isDigits(current.period) || !isDigits(incoming.period)) return true
  return BigInt(incoming.period) <= BigInt(current.period)
}

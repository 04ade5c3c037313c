/*
 * Builds the command table of six closed games, tying message codes to functions that shape the
 * outgoing data and, for many commands, to a parser for the reply. Arguments are shaped or refused
 * before anything is sent, and readBy hands the reply to the game's parser. Games share codes,
 * 004001 being the entry to each of them, so the data has to tell which game is meant. The tables
 * are spread into one object at the end, so a command name used twice would silently replace the
 * earlier command.
 */
import { type Command, gameRequest, read, request } from '#/core/backend/commands/table'
import { BackendError } from '#/core/backend/errors'
import { bxxzCursor } from '#/core/backend/codec/recordsCommand'
import { isWhole } from '#/core/read/fields'

import { readBy } from '../contract/readBy'
import {
  type BxxzActionInput,
  parseBxxzActionResult,
  parseBxxzLeave,
  parseBxxzSnapshot,
  validateBxxzInput,
} from './bxxz/page'
import { parseBxxzRecords } from './bxxz/records'
import { parseBxxzRound } from './bxxz/round'
import { parseWdfsMatch, wdfsCancelRequest, wdfsEnterRequest, wdfsJoinRequest, wdfsPlayRequest } from './wdfs/match'
import { parseWdfsPlay } from './wdfs/plays'
import { parseBxxzWeeklyRankingResponse, parseGzqsWeeklyRankingResponse } from './weeklyRankings'
import { parseZavBetInput, parseZavBetQuery, parseZavBetReceipt } from './zav/bets'
import { parseZavRecentReply } from './zav/config'
import { zavMode, zavOrderNo, zavRoundId } from './zav/fieldRules'
import { parseZavSnapshot } from './zav/snapshot'

/**
 * The never type lets this stand as one branch of a conditional expression without widening the
 * type of the other.
 */
const refuse = (message: string): never => {
  throw new BackendError(message, 'INVALID_ARGUMENT')
}

/** Of what a caller gives, only what the command names goes out. */
const only = <Name extends string>(given: Partial<Record<Name, unknown>>, ...names: Name[]) =>
  Object.fromEntries(names.map(name => [name, given[name]]))

const GAME = {
  WDFS: { gameId: 13, gameCode: 'WDFS' },
  BXXZ: { gameCode: 'BXXZ' },
  ZAV: { gameCode: 'ZAV' },
  VUZA: { gameCode: 'VUZA' },
  GZQS: { gameCode: 'GZQS' },
  AVIATOR: { gameCode: 'AVIATOR' },
} as const

/**
 * Playing and previewing build their request with the same function, and only the preview passes
 * true. The arrow around it keeps that second argument out of a caller's reach. The preview's
 * reply is read as a play, the others' as a match.
 */
const WDFS = {
  enterWdfsPage: readBy(parseWdfsMatch, request('004001', wdfsEnterRequest)),
  leaveWdfsPage: request('004002', () => GAME.WDFS),
  joinWdfs: readBy(parseWdfsMatch, request('004040', wdfsJoinRequest)),
  playWdfs: readBy(
    parseWdfsMatch,
    request('004041', (play: unknown) => wdfsPlayRequest(play)),
  ),
  cancelWdfs: readBy(parseWdfsMatch, request('004042', wdfsCancelRequest)),
  previewWdfs: readBy(
    parseWdfsPlay,
    request('004043', (play: unknown) => wdfsPlayRequest(play, true)),
  ),
}

/**
 * The input is validated first and then cut down to requestId and the named fields. openBxxz, for
 * example, sends requestId, roundId, expectedVersion and boxId and drops the rest.
 */
const bxxzAction = (code: string, ...names: (keyof BxxzActionInput)[]) =>
  readBy(
    parseBxxzActionResult,
    request(code, (input: BxxzActionInput) => only(validateBxxzInput(input), 'requestId', ...names)),
  )
/**
 * Sent by each action on a round that already exists; startBxxz has none to name yet.
 */
const ROUND = ['roundId', 'expectedVersion'] as const

const bxxzRecords = ({ limit, cursor }: { limit?: number | null; cursor?: string | number | null } = {}) => {
  // A null or absent limit counts as 20; zero, fractions and values above 100 are refused.
  if (!isWhole(limit ?? 20, 1, 100)) refuse('宝箱记录分页参数不正确')
  try {
    // A null or undefined cursor goes out as it came. Any other must pass bxxzCursor, whose error
    // the catch replaces with one that callers can recognise as an invalid argument.
    return { limit: limit ?? 20, cursor: cursor == null ? cursor : bxxzCursor(cursor) }
  } catch {
    return refuse('宝箱记录游标不正确')
  }
}

const bxxzRound = (roundId: string) => {
  // The type is tested at run time as well, so a number that slips past the compiler is refused
  // and not sent.
  const isRound = typeof roundId === 'string' && roundId.length >= 1 && roundId.length <= 512
  return isRound ? { roundId } : refuse('宝箱对局编号不正确')
}

const BXXZ = {
  enterBxxzPage: readBy(
    parseBxxzSnapshot,
    request('004001', () => GAME.BXXZ),
  ),
  leaveBxxzPage: readBy(
    parseBxxzLeave,
    request('004004', () => GAME.BXXZ),
  ),
  getBxxzState: readBy(parseBxxzSnapshot, request('004031')),
  startBxxz: bxxzAction('004027', 'amount', 'ruleVersion'),
  chooseBxxz: bxxzAction('004034', ...ROUND, 'ownBoxId'),
  openBxxz: bxxzAction('004028', ...ROUND, 'boxId'),
  continueBxxz: bxxzAction('004029', ...ROUND, 'quoteVersion'),
  acceptBxxz: bxxzAction('004030', ...ROUND, 'quoteVersion'),
  finalBxxz: bxxzAction('004035', ...ROUND, 'finalChoice'),
  getBxxzRecords: readBy(parseBxxzRecords, read('004032', bxxzRecords)),
  getBxxzRound: readBy(parseBxxzRound, read('004033', bxxzRound)),
}

interface ZavRecordsQuery {
  mode: string
  cursor?: string | null
  pageSize?: number | null
}

/**
 * An absent cursor goes out as null, and a null or absent pageSize as 10. The cursor is checked
 * for length only; its content is left to the server.
 */
const zavRecords = ({ mode, cursor = null, pageSize }: ZavRecordsQuery) => {
  const isCursor = cursor === null || (typeof cursor === 'string' && cursor.length >= 1 && cursor.length <= 8192)
  if (!isCursor || !isWhole(pageSize ?? 10, 1, 50)) refuse('运动会记录分页参数不正确')
  return { mode: zavMode(mode), cursor, pageSize: pageSize ?? 10 }
}

/**
 * For getZavState, leaving out roundId sends an empty request, while null is not the same as
 * absent and goes through zavRoundId. The weekly ranking knows only the types 1 and 2.
 */
const ZAV = {
  enterZavPage: readBy(
    parseZavSnapshot,
    request('004001', (requestReason = 'ENTER') => ({ ...GAME.ZAV, requestReason })),
  ),
  leaveZavPage: request('004004', () => GAME.ZAV),
  getZavState: readBy(
    parseZavSnapshot,
    request('004061', (roundId?: string) => (roundId === undefined ? {} : { roundId: zavRoundId(roundId) })),
  ),
  placeZavBet: readBy(parseZavBetReceipt, request('004060', parseZavBetInput)),
  queryZavBet: readBy(
    parseZavBetQuery,
    request('004062', (orderNo: string) => ({ orderNo: zavOrderNo(orderNo) })),
  ),
  getZavRecords: read('004063', zavRecords),
  getZavRecent: readBy(parseZavRecentReply, request('004064')),
  getZavWeeklyRanking: request('100033', (type: number) =>
    type === 1 || type === 2 ? { ...GAME.ZAV, type } : refuse('运动会榜单周期不正确'),
  ),
}

interface Stake {
  amount: string
  requestId: string
}

interface VuzaRecordsQuery {
  type: number
  limit?: number
  cursor?: string
  startDate?: string
  endDate?: string
}

/**
 * These commands name no parser, so their replies are not checked here. A records query sends 20
 * as its limit unless told otherwise, and its cursor and dates are picked by name, which keeps
 * other properties from going out.
 */
const VUZA = {
  enterVuzaPage: request('004001', () => GAME.VUZA),
  leaveVuzaPage: request('004004', () => GAME.VUZA),
  claimVuza: request('004022', ({ amount, requestId }: Stake) => ({ amount, requestId })),
  sendVuza: request('004023', ({ amount, number, requestId }: Stake & { number: number }) => ({
    amount,
    number,
    requestId,
  })),
  getVuzaState: request('004024'),
  getVuzaPacket: read('004025', (packetId: string) => ({ packetId })),
  getVuzaRecords: read('004026', ({ type, limit = 20, ...range }: VuzaRecordsQuery) => ({
    type,
    limit,
    ...only(range, 'cursor', 'startDate', 'endDate'),
  })),
  getVuzaWeeklyRanking: read('100033', (type: number) => ({ ...GAME.VUZA, type })),
}

/**
 * Enters through the channel's gamePage and not through the request helper that the other games
 * use.
 */
const enteredOnce = (gameCode: string): Command<[requestReason?: string], unknown> => ({
  send: (channel, requestReason = 'ENTER') => channel.gamePage('004001', { gameCode, requestReason }),
})
/**
 * The game is fixed when the table is built; offset and limit come with each call.
 */
const records =
  (game: object) =>
  (offset = 0, limit = 20) => ({ ...game, offset, limit })
/**
 * The move is spread last, so a gameCode inside it would win over the one given here.
 */
const gzqsMove = (move: object) => ({ ...GAME.GZQS, ...move })

const GZQS = {
  enterGzqsPage: enteredOnce('GZQS'),
  leaveGzqsPage: request('004004', () => GAME.GZQS),
  participateGzqs: request('004002', gzqsMove),
  moveGzqs: request('004019', gzqsMove),
  setGzqsHiding: request('004020', gzqsMove),
  getGzqsRecords: read('004015', records(GAME.GZQS)),
}

const asGiven = (data: object) => data

/**
 * Only the bet adds the gameCode; cashing out and saving the auto setting send their data
 * unchanged. For fairness, a roundNo of 0 or an empty text counts as none and sends an empty
 * object.
 */
const AVIATOR = {
  enterAviatorPage: enteredOnce('AVIATOR'),
  placeAviatorBet: gameRequest('004002', (bet: object) => ({ ...GAME.AVIATOR, ...bet })),
  cashOutAviator: gameRequest('004016', asGiven),
  saveAviatorAutoSetting: gameRequest('004017', asGiven),
  getAviatorRecords: read('004015', records(GAME.AVIATOR)),
  getAviatorFairness: read('004018', (roundNo?: string | number) => (roundNo ? { roundNo } : {})),
}

/**
 * The reader takes the ranking type besides the reply, so a parser can read the reply in the light
 * of what was asked for.
 */
const rankingOf = <Reply>(
  gameCode: string,
  reader: (reply: unknown, type: number) => Reply,
): Command<[type: number], Reply> => ({
  send: (channel, type) => channel.read('100033', { gameCode, type }),
  reader,
})

/** The closed games. No screen sends any of this; what is sent and read is as strict as on the day they closed. */
export const CLOSED_GAME_COMMANDS = {
  ...WDFS,
  ...BXXZ,
  ...ZAV,
  ...VUZA,
  ...GZQS,
  ...AVIATOR,
  getBxxzWeeklyRanking: rankingOf('BXXZ', parseBxxzWeeklyRankingResponse),
  getGzqsWeeklyRanking: rankingOf('GZQS', parseGzqsWeeklyRankingResponse),
}

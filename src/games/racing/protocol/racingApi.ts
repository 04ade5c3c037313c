import { RACING_COMMANDS } from '#/core/backend/commands/racing'
import { commandsOf, type Command } from '#/core/backend/commands/table'
import { BackendError } from '#/core/backend/errors'

import { dfjcRecordsRequest, parseDfjcRecent, parseDfjcRecords, parseDfjcTrend, type RecordsFilter } from './history'
import { type DfjcBetInput, matchesDfjcReceipt, parseDfjcBetInput, parseDfjcBetQuery, parseDfjcReceipt } from './orders'
import { dfjcOrderNo, dfjcRoundId, INVALID_DFJC_RESPONSE } from './raceFields'
import { parseDfjcLeave, parseDfjcSnapshot } from './state'

type Request = (code: string, data?: Record<string, unknown>) => Promise<unknown>

/** A row of the command table whose data is checked before it leaves, and whose answer is read when it comes. */
const strict = <Args extends unknown[], Sent extends unknown[], Reply>(
  { send }: Command<Sent, unknown>,
  check: (...args: Args) => Sent,
  reader: (reply: unknown, ...args: Args) => Reply,
): Command<Args, Reply> => ({ send: async (channel, ...args) => send(channel, ...check(...args)), reader })

const none = (): [] => []

const readState = (reply: unknown, roundId?: string) => {
  const state = parseDfjcSnapshot(reply)
  if (roundId === undefined || state.round?.roundId === roundId) return state
  throw new BackendError('返回的赛车期号不匹配', INVALID_DFJC_RESPONSE)
}

const readReceipt = (reply: unknown, input: DfjcBetInput) => {
  const receipt = parseDfjcReceipt(reply)
  if (matchesDfjcReceipt(parseDfjcBetInput(input), receipt)) return receipt
  throw new BackendError('赛车投入回执与请求不匹配', INVALID_DFJC_RESPONSE)
}

const commands = {
  enterDfjc: strict(RACING_COMMANDS.enterDfjc, none, reply => parseDfjcSnapshot(reply)),
  getDfjcState: strict(
    RACING_COMMANDS.getDfjcState,
    (roundId?: string): [string?] => (roundId === undefined ? [] : [dfjcRoundId(roundId)]),
    readState,
  ),
  placeDfjcBet: strict(
    RACING_COMMANDS.placeDfjcBet,
    (bet: DfjcBetInput): [object] => [parseDfjcBetInput(bet)],
    readReceipt,
  ),
  queryDfjcBet: strict(
    RACING_COMMANDS.queryDfjcBet,
    (orderNo: string): [string] => [dfjcOrderNo(orderNo)],
    parseDfjcBetQuery,
  ),
  getDfjcRecords: strict(
    RACING_COMMANDS.getDfjcRecords,
    (filter: RecordsFilter): [object] => [dfjcRecordsRequest(filter)],
    (reply, { mode }) => parseDfjcRecords(reply, mode),
  ),
  getDfjcRecent: strict(RACING_COMMANDS.getDfjcRecent, none, reply => parseDfjcRecent(reply)),
  getDfjcTrend: strict(RACING_COMMANDS.getDfjcTrend, none, reply => parseDfjcTrend(reply)),
  leaveDfjc: strict(RACING_COMMANDS.leaveDfjc, none, reply => parseDfjcLeave(reply)),
}

/** The race's commands over the session's channel. Nothing unchecked goes out or comes back. */
export const createRacingApi = (request: Request) => {
  const ask = (code: string, data: object) => request(code, { ...data })
  const channel = { request: ask, read: ask, gameRequest: ask, gamePage: ask, forgetReads: () => undefined }
  return commandsOf(channel, commands)
}

export type RacingApi = ReturnType<typeof createRacingApi>

import { isRecord } from '#/core/read/fields'
import { CODES } from '../commands/codes'

/** The JSON object in every realtime frame. Everything but `code` is the server's word until it has been checked. */
export interface RealtimeCommand {
  id?: string
  code: string
  /** "PUSH" marks a push; anything else that arrives is a reply. */
  type?: string
  protocolVersion?: number
  requestTime?: string
  traceId?: string
  success?: boolean
  message?: string
  errorCode?: string
  /** On game pushes: the code of the game that the push is about. */
  condition?: string
  data?: unknown
}

const LIFESTYLE_CODE =
  /^(?:001001|200002|20001[0-3]|2[123]01\d\d|24010[1-5]|25010[1-6]|26010[1-4]|10000[259]|10001[012]|10002[12]|10004[125]|updateUserCapital|updateTeamCounts|syncHomeSummary|customerServiceMessage|customerServiceStatus)$/

const SHARED_GAME_CODES = [
  CODES.enterGame,
  CODES.leaveGame,
  CODES.weeklyRanking,
  'updateGameInfo',
  'updateGameStatus',
  'gameSettlement',
  '900200',
  '900201',
  '900202',
]
const VOD_CODES = new Set([...SHARED_GAME_CODES, CODES.placeGameBet, CODES.switchGameRoom, CODES.gameRecords])
const ZAV_CODES = new Set(SHARED_GAME_CODES)

const everyRecord = (data: unknown, test: (row: Record<string, unknown>) => boolean) => {
  const rows = Array.isArray(data) ? data : [data]
  return rows.length > 0 && rows.every(row => isRecord(row) && test(row))
}

const isVodGame = (gameCode: unknown) => gameCode === 'VOD' || gameCode === 'VAV'

export const isLifestyleCommand = (code: string): boolean => LIFESTYLE_CODE.test(code)

/** A command of the escape game or the arena. `pendingTag` is the game of the request that a reply answers. */
export const isVodCommand = ({ code, condition, data }: RealtimeCommand, pendingTag?: string): boolean =>
  VOD_CODES.has(code) &&
  (isVodGame(pendingTag) ||
    isVodGame(condition) ||
    everyRecord(data, ({ gameCode, gameId }) =>
      gameCode == null ? gameId === 1 || gameId === 5 : isVodGame(gameCode),
    ))

/** A command of the server game on which the car race runs. */
export const isZavCommand = ({ code, condition, data }: RealtimeCommand, pendingTag?: string): boolean =>
  /^00406[0-5]$/.test(code) ||
  (ZAV_CODES.has(code) &&
    (pendingTag === 'ZAV' || condition === 'ZAV' || everyRecord(data, ({ gameCode }) => gameCode === 'ZAV')))

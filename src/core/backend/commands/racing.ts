import { CODES } from './codes'
import { request } from './table'

const GAME = { gameCode: 'ZAV' }

/** The car race. Its own protocol checks what goes in, and reads and compares what comes out. */
export const RACING_COMMANDS = {
  enterDfjc: request(CODES.enterGame, () => GAME),
  getDfjcState: request('004061', (roundId?: string) => ({ roundId })),
  placeDfjcBet: request('004060', (bet: object) => bet),
  queryDfjcBet: request('004062', (orderNo: string) => ({ orderNo })),
  getDfjcRecords: request('004063', (query: object) => query),
  getDfjcRecent: request('004064'),
  getDfjcTrend: request('004065'),
  leaveDfjc: request(CODES.leaveGame, () => GAME),
  getDfjcWeeklyRanking: request(CODES.weeklyRanking, (type: 1 | 2) => ({ ...GAME, type })),
}

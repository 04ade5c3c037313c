import { CODES } from './codes'
import { type Command, gameRequest, read, sentAs } from './table'

export type GamePageEntryReason = 'ENTER' | 'RECONNECT' | 'SNAPSHOT_FALLBACK' | 'NOT_JOINED_RECOVERY'

export interface GameBetInput {
  gameCode: string
  /** Makes the bet safe to repeat. */
  orderNo: string
  roundNo: string
  room: string | number
  betAmount: string
  assetCode: 'CANDY' | 'GOLD'
}

const ARENA = 'VAV'
const isRoundGame = (gameCode: string) => gameCode === 'VOD' || gameCode === ARENA

// A busy arena refuses at once: what follows is for the arena to decide, which knows its round.
const betMode = (gameCode: string) => (gameCode === ARENA ? 'request' : 'gameRequest')

const enterGamePage: Command<[gameCode: string, requestReason?: GamePageEntryReason], unknown> = {
  send: (channel, gameCode, requestReason = 'ENTER') => channel.gamePage(CODES.enterGame, { gameCode, requestReason }),
}

/** What the games of rounds share; the game code tells them apart. */
export const GAME_COMMANDS = {
  enterGamePage,
  placeGameBet: sentAs(
    CODES.placeGameBet,
    ({ gameCode }: GameBetInput) => betMode(gameCode),
    (bet: GameBetInput) => bet,
  ),
  switchGameBet: sentAs(
    CODES.switchGameRoom,
    (gameCode: string, _room: string | number) => betMode(gameCode),
    (gameCode: string, room: string | number) => ({ gameCode, room }),
  ),
  leaveGamePage: gameRequest(CODES.leaveGame, (gameCode: string) => ({ gameCode })),
  getGameRecords: read(CODES.gameRecords, (gameCode: string, offset = 0, limit = 20) => ({ gameCode, offset, limit })),
  getGameWeeklyRanking: sentAs(
    CODES.weeklyRanking,
    (gameCode: string, _type: number) => (isRoundGame(gameCode) ? 'request' : 'read'),
    (gameCode: string, type: number) => ({ gameCode, type }),
  ),
}

import type { ServerRecord } from '#/core/session/types'
import { type GamePhone, openGame, USER_ID } from '#/games/kit/visit/testing/gameRig'

import { EscapeController } from '../controller/EscapeController'

export const PERIOD = '03020101'
export const NEXT_PERIOD = '03020102'

const pageOf = (change: object): ServerRecord => ({
  gameCode: 'VOD',
  gameId: 1,
  status: 2,
  revision: 1,
  config: { betAmounts: ['1', '5'], allowCustomBetAmount: false, minBetAmount: '1', maxBetAmount: '500' },
  myAssetCode: null,
  ...change,
})

export const openEscape = (phone?: GamePhone) =>
  openGame({
    Controller: EscapeController,
    gameCode: 'VOD',
    pageOf,
    period: PERIOD,
    giveBalances: ({ bets }, CANDY) => bets.takeBalances({ CANDY, GOLD: '0', settledOrder: bets.settledOrder }, null),
    phone,
  })

/** What the server tells when the killer has struck. */
export const settlementOf = (periodsNum: string, ghostRoom: number, change: object = {}): ServerRecord => ({
  periodsNum,
  userId: USER_ID,
  roomIds: [ghostRoom],
  mySettleInfo: { roomResult: 1, assetCode: 'CANDY', betAmount: '5', winAmount: '7', roomId: 2, ...change },
})

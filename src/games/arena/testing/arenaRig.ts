import type { ServerRecord } from '#/core/session/types'
import { type GamePhone, openGame, USER_ID } from '#/games/kit/visit/testing/gameRig'

import { ArenaController } from '../controller/ArenaController'
import { rawPage } from './page'

export const PERIOD = '03040012'
export const NEXT_PERIOD = '03040013'

export const openArena = (phone?: GamePhone) =>
  openGame({
    Controller: ArenaController,
    gameCode: 'VAV',
    pageOf: change => rawPage({ ...change }),
    period: PERIOD,
    giveBalances: ({ bets }, CANDY) => bets.takeBalances({ CANDY, GOLD: '0' }, null),
    phone,
  })

/** The user's result of a round that 赤焰 lost. */
export const settlementOf = (periodsNum: string, change: object = {}): ServerRecord => ({
  gameCode: 'VAV',
  userId: USER_ID,
  periodsNum,
  side: 0,
  mySettleInfo: { roomResult: 1, assetCode: 'CANDY', betAmount: '5', winAmount: '9.85' },
  ...change,
})

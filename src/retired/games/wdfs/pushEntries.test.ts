/*
 * Checks that pushes of the card race are picked out by wdfsPushEntries, and that in a live
 * session they reach no subscriber of another game.
 */
import { calm, sessionRig } from '#/core/session/testing/sessionRig'
import { sessionFeatures } from '#/shell/sessionFeatures'

import { wdfsPushEntries } from './pushEntries'

// The last row gives null because a list has no gameCode of its own, and those inside it aren't
// consulted.
test.each<[string | undefined, unknown, unknown]>([
  ['WDFS', [{ a: 1 }, 5, { gameCode: 'ZAV' }, { gameCode: 'WDFS' }], [{ a: 1 }, { gameCode: 'WDFS' }]],
  ['VOD', { gameCode: 'WDFS' }, [{ gameCode: 'WDFS' }]],
  ['WDFS', null, []],
  [undefined, [{ gameCode: 'WDFS' }], null],
])('under %j, %j holds %j', (condition, data, entries) => {
  expect(wdfsPushEntries(condition, data)).toEqual(entries)
})

test('a push of the closed race disturbs no open game', async () => {
  const rig = sessionRig({ features: { games: sessionFeatures.games } })
  const { session, stop } = await rig.signIn()
  const heard = jest.fn()
  for (const game of ['VOD', 'VAV', 'ZAV']) {
    session().subscribeGameEvents(game, heard)
    session().subscribeGameState(game, heard)
  }
  const state = { gameCode: 'VOD', gameId: 1, periodsNum: '7' }
  for (const code of ['updateGameStatus', '900200', 'gameSettlement']) {
    // Either mark is enough: the condition in this push, the data's gameCode in the next.
    rig.backend.push(code, state, { condition: 'WDFS' })
    rig.backend.push(code, { ...state, gameCode: 'WDFS' }, { condition: 'VOD' })
  }
  await calm()
  expect(heard).not.toHaveBeenCalled()
  expect(session().connectionState).toBe('ready')
  // An ordinary push must still be heard, or the silence above would prove nothing.
  rig.backend.push('updateGameStatus', state, { condition: 'VOD' })
  await calm()
  expect(heard).toHaveBeenCalledTimes(2)
  stop()
})

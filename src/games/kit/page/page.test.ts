import { BackendError } from '#/core/backend/errors'
import { codedError } from '#/core/journal/codedError'

import { readGameBetConfig } from '../bets/betConfig'
import { formatAmount } from '../gameAssets'
import { gameServiceErrorMessage, recoverGameError } from './recoverGameError'
import { applyAuthoritativeRoomOptions } from './roomOptions'
import { selectVisibleOtherPlayers } from './visiblePlayers'

// The last row carries a known code but is no BackendError, so nothing happens.
test.each<[unknown, string[]]>([
  [new BackendError('', 'GAME_SETTLING'), ['stop', 'SNAPSHOT_FALLBACK']],
  [new BackendError('', 'GAME_ROUND_CHANGED'), ['SNAPSHOT_FALLBACK']],
  [new BackendError('', 'GAME_NOT_JOINED'), ['NOT_JOINED_RECOVERY']],
  [new BackendError('', 'INSUFFICIENT_BALANCE'), ['assets']],
  [new BackendError('', 'GAME_PROTOCOL_INVALID'), []],
  [codedError('GAME_SETTLING', ''), []],
])('after %p the page is put right by %j', async (error, expected) => {
  const steps: string[] = []
  // Each step notes its name and then rejects; the bare await below therefore also proves that a
  // failed recovery does not reach the caller.
  const step = (name: string) => {
    steps.push(name)
    return Promise.reject(new Error('offline'))
  }
  const stopInteraction = () => void steps.push('stop')
  await recoverGameError(error, { refreshAssets: () => step('assets'), refreshPage: step, stopInteraction })
  expect(steps).toEqual(expected)
})

// A missing connection is recognised by message or by code. Other server messages are trimmed, a
// blank one gives way to the fallback, and the text of a plain Error is never shown.
test.each([
  [new BackendError('游戏服务尚未连接'), '游戏服务未连接'],
  [new BackendError('?', 'GAME_SERVICE_NOT_CONNECTED'), '游戏服务未连接'],
  [new BackendError(' 本轮已停止投入 ', 'GAME_BET_CLOSED'), '本轮已停止投入'],
  [new BackendError('  '), '请稍后重试'],
  [new Error('TypeError'), '请稍后重试'],
])('%p reads %s', (error, text) => expect(gameServiceErrorMessage(error, '请稍后重试')).toBe(text))

test('the server’s totals replace the held ones, room by room', () => {
  // Takes texts only, so the numeric betAmount 5 below leaves the held '10' in place, though it
  // still counts as applied.
  const formatAmount = (value: unknown, fallback: string) => (typeof value === 'string' ? value : fallback)
  const apply = (value: unknown) =>
    applyAuthoritativeRoomOptions({ value, counts: [1, 2], pools: ['10', '20'], roomKeys: ['0', '1'], formatAmount })
  // 2.7 bettors are cut to 2, and key 9 is skipped because it is not among the room keys.
  expect(apply({ 0: { betAmount: '11' }, 1: { betNumber: 2.7 }, 9: { betAmount: '5' } })).toEqual({
    applied: true,
    counts: [1, 2],
    pools: ['11', '20'],
  })
  expect(apply({ 0: { betAmount: 5, betNumber: 3 } })).toMatchObject({
    applied: true,
    counts: [3, 2],
    pools: ['10', '20'],
  })
  for (const value of [null, [], { 0: { betNumber: -1 } }, { 1: 'x' }]) expect(apply(value).applied).toBe(false)
})

const config = { betAmounts: ['1', '5'], allowCustomBetAmount: false, minBetAmount: '1', maxBetAmount: '500' }

test.each([
  [{ betAmounts: ['007', '5'] }, true],
  [{ betAmounts: [] }, true],
  [{ betAmounts: ['5', '5.0'] }, false],
  [{ betAmounts: ['0.5'] }, false],
  [{ betAmounts: ['501'] }, false],
  [{ betAmounts: ['0'], minBetAmount: '0' }, false],
  [{ betAmounts: ['1.0000000000000000001'] }, false],
  [{ betAmounts: [5] }, false],
  [{ minBetAmount: '10', maxBetAmount: '5', betAmounts: [] }, false],
  [{ allowCustomBetAmount: true }, false],
])('stakes with %j are offered: %p', (change, offered) => {
  // An accepted config comes back as it was given, so '007' keeps its zeros. The long decimal is
  // refused although it would round to 1 as a number.
  const given = { ...config, ...change }
  expect(readGameBetConfig(given)).toEqual(offered ? given : null)
})

test('every room shows its first player before any shows its second, those seen before first', () => {
  // The number after the letter is the room; f8 and g-1 lie outside the three rooms and are never
  // chosen.
  const players = ['a0', 'b0', 'c0', 'd0', 'e1', 'f8', 'g-1']
  const choose = (more: object) =>
    selectVisibleOtherPlayers({
      participants: players,
      getId: player => player,
      getRoom: player => Number(player.slice(1)),
      roomCount: 3,
      maxPerRoom: 20,
      maxTotal: 4,
      ...more,
    })
  expect(choose({})).toEqual(['a0', 'e1', 'b0', 'c0'])
  // Room 0 is now ordered d0, c0, a0, b0, and room 1 holds only e1. Taken row by row this gives
  // d0, e1, c0, a0, where maxTotal cuts.
  expect(choose({ prioritizedIds: ['d0', 'c0'] })).toEqual(['d0', 'e1', 'c0', 'a0'])
  expect(choose({ maxPerRoom: 2 })).toEqual(['a0', 'e1', 'b0'])
  expect(choose({ maxTotal: 0 })).toEqual([])
})

test('amounts are cut and lose their zeros', () => {
  // '-0.001' is cut to zero and loses its sign, a lone '-' reads as 0, and '1e5' passes through
  // because it does not match the decimal pattern.
  const shown = [null, ' 12.3456 ', '12.999', '-0.001', '-12.10', '+5.50', '007', '.5', '5.', '-', '1e5'].map(value =>
    formatAmount(value),
  )
  expect(shown).toEqual(['0', '12.34', '12.99', '0', '-12.1', '5.5', '7', '0.5', '5', '0', '1e5'])
  expect([formatAmount('9.99', 0), formatAmount('0.1234567', 6)]).toEqual(['9', '0.123456'])
})

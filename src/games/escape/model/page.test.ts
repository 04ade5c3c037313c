/*
 * Checks how loose server data becomes the state of one round, and when later news may change that
 * state. The tests build pages from one small base, map them, and then look at the result, compare
 * two states for age, or merge a change into one. No test alters what another uses, so their order
 * doesn't matter.
 */
import { parseEndTime } from '#/games/kit/page/looseValues'

import { mergeVodIncrement } from './increment'
import { isStaleVodPage, isVodPageSnapshot, mapVodPage, type VodPageState } from './page'

const base = { gameCode: 'VOD', gameId: 1, periodsNum: '03020101', status: 2, revision: 10 }
const pageOf = (change: object = {}, previous?: VodPageState) => mapVodPage({ ...base, ...change }, previous)

// Numbers below 10,000,000,000 count as seconds and are multiplied by 1000; from there on they are
// milliseconds. What can't be read gives 0, which mapVodPage takes as not told.
test.each([
  [1_700_000_000, 1_700_000_000_000],
  ['1700000000000', 1_700_000_000_000],
  [9_999_999_999, 9_999_999_999_000],
  [10_000_000_000, 10_000_000_000],
  ['2024-05-01T12:00:00Z', 1_714_564_800_000],
  ['soon', 0],
  [null, 0],
  [{}, 0],
  [Infinity, 0],
  ['', 0],
])('the time %p is %d', (value, expected) => expect(parseEndTime(value)).toBe(expected))

test('only a whole page counts as one', () => {
  expect(isVodPageSnapshot(base)).toBe(true)
  for (const change of [{ gameId: '1' }, { status: '2' }, { periodsNum: 3 }, { gameCode: 'VAV' }])
    expect(isVodPageSnapshot({ ...base, ...change })).toBe(false)
  expect(isVodPageSnapshot([base])).toBe(false)
})

test('players are found in every shape in which the server lists them', () => {
  // Wraps the player in that many lists. The outermost is walked at depth 0, so six lists put the
  // player at depth 6, the last one read, and a seventh puts it out of reach.
  const nested = (depth: number): unknown => (depth ? [nested(depth - 1)] : { id: 'deep', roomId: 1 })
  const players = (roomList: unknown) => [...pageOf({ roomList }).participants.values()]
  const id77 = { id: '77', name: '玩家77', roomIndex: 3, amount: '5' }
  expect(players({ 3: [{ userId: 77, betAmount: '5' }] })).toEqual([id77])
  // The key 77 is no room, so the 3 above it still holds for the player.
  expect(players({ 3: { 77: { userId: 77, betAmount: 5 } } })).toEqual([id77])
  expect(players(JSON.stringify([{ uid: 'u12345', roomId: 2, amount: 1.5 }]))).toEqual([
    { id: 'u12345', name: '玩家2345', roomIndex: 2, amount: '1.5' },
  ])
  expect(players({ 3: [{ id: 'x', roomId: 9 }] })).toEqual([])
  expect([players(nested(6)).length, players(nested(7)).length]).toEqual([1, 0])
})

test('rooms have their totals; those of other houses are left out', () => {
  // 2.9 players are cut to 2, -1 becomes 0, and key 8 lies past the last room, 7.
  const page = pageOf({
    betOptionsInfo: { 0: { betAmount: '7.50', betNumber: 2.9 }, 3: { betNumber: -1 }, 8: { betAmount: '99' } },
  })
  expect(page).toMatchObject({ participantCount: 2, pools: ['7.5', '0', '0', '0', '0', '0', '0', '0'] })
  expect(page.roomCounts).toEqual([2, 0, 0, 0, 0, 0, 0, 0])
  expect(pageOf({ roomList: { 1: [{ id: 'a' }, { id: 'b' }] } }).participantCount).toBe(2)
})

// A stake field that is there, even as null, replaces what was known. The '0' beside room 4 is
// passed over for the 10 in myBetInfo. Only the empty change keeps room 5, as the last case
// belongs to another round.
test.each([
  [{ myBetRoom: 4, myBetAmount: '0', myBetInfo: { 2: '10' } }, 2, '10'],
  [{ myBetRoom: '4', myBetAmount: '10' }, 4, '10'],
  [{ myBetAmount: null }, null, '0'],
  [{ myAssetCode: null }, null, '0'],
  [{}, 5, '8'],
  [{ periodsNum: '03020102' }, null, '0'],
])('after a stake of 8 in room 5, a page with %j tells of room %p and %s', (change, selectedRoom, totalBet) => {
  const before = pageOf({ myBetRoom: 5, myBetAmount: '8', myAssetCode: 'GOLD' })
  expect(pageOf(change, before)).toMatchObject({ selectedRoom, totalBet })
})

// A period that was left is stale before times are compared. Start times decide only when both are
// known, and an equal one is stale even under a higher period. Otherwise the periods are compared
// as numbers.
test.each([
  ['an older revision', { revision: 9 }, true],
  ['the same revision', {}, false],
  ['a revision beyond 2^53', { revision: '90071992547409930' }, false],
  ['a round that was left', { periodsNum: '03020099' }, true],
  ['the next round', { periodsNum: '03020102' }, false],
  ['a round that began no later', { periodsNum: '03020102', beginTime: 2_000_000_000 }, true],
  ['a round without a number', { periodsNum: 'next' }, true],
])('%s is stale: %p', (_, change, expected) => {
  const current = pageOf({ beginTime: 2_000_000_000 })
  const incoming = pageOf({ beginTime: 0, ...change })
  expect(isStaleVodPage(current, incoming, new Set(['03020099']))).toBe(expected)
})

describe('a change of the page', () => {
  // Room 1 holds 4 in total though its one player has staked 5, so moving that player takes out
  // more than is there.
  const state = pageOf({
    roomList: { 1: [{ userId: 7, betAmount: '5', name: '阿柒' }] },
    betOptionsInfo: { 1: { betAmount: '4', betNumber: 1 } },
    spectatorList: [{ userId: 5, name: '小星' }],
  })
  const merge = (change: object, userId?: string) =>
    mergeVodIncrement(state, { type: 1, periodsNum: state.period, revision: 11, ...change }, userId)

  test.each([
    ['another round', { periodsNum: '1' }],
    ['a revision that is none', { revision: 'x' }],
    ['an unknown kind', { type: 7 }],
    ['nobody', { roomId: 2 }],
    ['an unknown room', { userId: 7, roomId: 12 }],
    ['a stranger without the totals', { userId: 8, roomId: 2, betAmount: '1' }],
    ['a gap before it', { revision: 12, userId: 7, roomId: 1, betAmount: '6' }],
  ])('with %s asks for a whole page', (_, change) => expect(merge(change).needsRefresh).toBe(true))

  test('that is known already changes nothing', () => {
    expect(merge({ revision: 10, userId: 7, roomId: 3, betAmount: '8' })).toEqual({
      snapshot: state,
      needsRefresh: false,
    })
  })

  test('moves a stake between rooms, never below nothing', () => {
    const { snapshot, needsRefresh } = merge({ userId: 7, roomId: 3, betAmount: '8' })
    expect(needsRefresh).toBe(false)
    expect(snapshot.pools.slice(0, 4)).toEqual(['0', '0', '0', '8'])
    expect(snapshot).toMatchObject({ revision: '11', participantCount: 1 })
    expect(snapshot.participants.get('7')).toMatchObject({ name: '阿柒', roomIndex: 3, amount: '8' })
  })

  test('takes the totals that the server sends with it', () => {
    const betOptionsInfo = { 3: { betAmount: '108', betNumber: 4 } }
    const { snapshot, needsRefresh } = merge({ userId: 8, roomId: 3, betAmount: '8', betOptionsInfo })
    // The 4 told for room 3 join the 1 still known in room 1, which makes 5.
    expect([snapshot.pools[3], snapshot.participantCount, needsRefresh]).toEqual(['108', 5, false])
  })

  test('of the user’s own never lowers the stake', () => {
    const own = { ...state, totalBet: '10', selectedRoom: 1 }
    // 6 is below the 10 already staked, so the amount stays while the room still follows the
    // change.
    const change = { type: 1, revision: 11, userId: 7, roomId: 2, betAmount: '6', assetCode: 'GOLD' }
    const { snapshot } = mergeVodIncrement(own, change, '7')
    expect(snapshot).toMatchObject({ selectedRoom: 2, totalBet: '10', myAssetCode: 'GOLD' })
  })

  test.each([
    [{ spectatorAction: 'add', spectator: { uid: 6, name: '团子' } }, ['小星', '团子'], false],
    [{ spectatorAction: 'ADD', spectator: { userId: '5', name: '星' } }, ['星'], false],
    [{ spectatorAction: 'REMOVE', userId: 5 }, [], false],
    [{ spectatorAction: 'REMOVE', userId: 9 }, ['小星'], false],
    [{}, ['小星'], true],
  ])('of the spectators: %j leaves %j', (change, names, needsRefresh) => {
    const merged = merge({ type: 2, ...change })
    expect(merged.snapshot.spectators.map(({ name }) => name)).toEqual(names)
    // The revision moves on even when the change names no action and a whole page is asked for.
    expect([merged.snapshot.revision, merged.needsRefresh]).toEqual(['11', needsRefresh])
  })
})

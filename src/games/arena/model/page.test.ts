/*
 * Checks how whole pages and pushed increments become the snapshot on screen, and which of them
 * are too old to count. Each case changes a few fields of one sample page: round 03040012 at
 * revision 3, with 30 staked on holy and 12 on night. A field set to undefined counts as not told,
 * whereas null is an answer of its own.
 */
import { pageSnapshot, rawPage } from '../testing/page'
import { mergeTransportIncrement } from './increment'
import { isOlderTransportPage, isTransportPageSnapshot, mapTransportPage } from './page'

test('knows its own pages by their numbers', () => {
  expect(isTransportPageSnapshot(rawPage())).toBe(true)
  // Numbers sent as text are refused too, so later code may rely on the types of these fields.
  for (const change of [{ status: '2' }, { gameId: '5' }, { gameCode: 'VOD' }, { periodsNum: 12 }, { status: 4 }])
    expect(isTransportPageSnapshot(rawPage(change))).toBe(false)
})

const withBet = { myBetRoom: '1', myBetAmount: '5', myAssetCode: 'GOLD' }
const silent = { myBetRoom: undefined, myBetAmount: undefined, myAssetCode: undefined }

// The page before held 5 GOLD on night. A smaller stake, or none, marks the new page as behind,
// and then its asset is ignored as well; an equal stake lets null clear the asset.
test.each([
  ['tells of less than was staked', { myBetRoom: '0', myBetAmount: '1', myAssetCode: 'CANDY' }, ['night', '5', 'GOLD']],
  ['says nothing of the stake', silent, ['night', '5', 'GOLD']],
  ['clears the asset', { ...withBet, myAssetCode: null }, ['night', '5', null]],
  ['tells by room', { ...silent, myBetInfo: { 0: '6', 1: '3' }, myAssetCode: 'GOLD' }, ['holy', '6', 'GOLD']],
  ['opens a new round', { ...silent, periodsNum: '03040013' }, [null, '0', null]],
])('a page that %s', (_, change, expected) => {
  const { selectedShip, currentBet, myAssetCode } = mapTransportPage(rawPage(change), pageSnapshot(withBet))
  expect([selectedShip, currentBet, myAssetCode]).toEqual(expected)
})

test('offers what it allows, and both assets when it says nothing', () => {
  const allowed = (allowedAssets: unknown) => pageSnapshot({ allowedAssets }).allowedAssets
  expect([allowed(['GEM']), allowed(undefined), allowed(['GOLD', 'GEM'])]).toEqual([[], ['CANDY', 'GOLD'], ['GOLD']])
})

test('finds bettors by room or by their own word, five lists deep', () => {
  const bettor = { userId: 7, betAmount: 10 }
  // Each level wraps the bettor in one more list. Five lists put the record at depth 5, the last
  // that is still read.
  const nested = (depth: number): unknown => (depth ? [nested(depth - 1)] : { ...bettor, roomId: 1 })
  const found = (roomList: unknown) => [...pageSnapshot({ roomList }).participantBets]
  const onNight = [['7', { room: '1', amount: '10' }]]
  expect(found({ 1: [bettor] })).toEqual(onNight)
  // Neither the list nor the bettor names a room, so the stake can't be placed.
  expect(found([bettor])).toEqual([])
  expect(found(nested(5))).toEqual(onNight)
  expect(found(nested(6))).toEqual([])
})

// Within a round the revision decides. Between rounds the begin times come first, even against the
// period numbers; those count when a begin time is 0, and text that isn't digits proves nothing.
test.each([
  [{ revision: 2 }, true],
  [{ revision: 3 }, false],
  [{ periodsNum: '03040013', beginTime: 1 }, true],
  [{ periodsNum: '03040011', beginTime: 0 }, true],
  [{ periodsNum: '03040013', beginTime: 0 }, false],
  [{ periodsNum: 'x', beginTime: 0 }, false],
])('a page with %j is older than the one shown: %p', (change, isOlder) =>
  expect(isOlderTransportPage(rawPage(change), pageSnapshot())).toBe(isOlder),
)

const increment = { type: 1, periodsNum: '03040012', revision: 4, userId: 7, roomId: 1, betAmount: '10' }

// Bettor 7 had 10 on holy: 30 - 10 = 20 there, and 12 + 10 = 22 on night. User 9 is looking on, so
// the own stake stays '0'.
test('a bettor who changes sides takes the whole stake along', () => {
  const { snapshot, needsRefresh } = mergeTransportIncrement(pageSnapshot(), increment, 9)
  expect(snapshot).toMatchObject({
    pools: { holy: '20', night: '22' },
    roomCounts: { holy: 2, night: 1 },
    revision: '4',
  })
  expect([needsRefresh, snapshot.currentBet]).toEqual([false, '0'])
})

test('totals of the server win, and the own stake follows', () => {
  // Holy is left out and so keeps its 30.
  const options = { 1: { betAmount: '99', betNumber: 4 } }
  const own = { ...increment, userId: 9, assetCode: 'GOLD', betOptionsInfo: options }
  expect(mergeTransportIncrement(pageSnapshot(), own, '9')).toMatchObject({
    snapshot: {
      pools: { holy: '30', night: '99' },
      roomCounts: { holy: 2, night: 4 },
      selectedShip: 'night',
      currentBet: '10',
      myAssetCode: 'GOLD',
    },
    needsRefresh: false,
  })
})

// The two flags are whether a refresh is needed and whether the snapshot changed. An unknown
// bettor is taken but the pools wait for the refresh.
test.each([
  ['seen before', { revision: 3 }, false, false],
  ['after a gap', { revision: 5 }, true, true],
  ['without a number', { revision: undefined }, true, true],
  ['of a bettor whom nobody knew', { userId: 5 }, true, true],
  ['of another round', { periodsNum: '03040013' }, true, false],
  ['of another kind', { type: 2 }, true, false],
  ['for no room of ours', { roomId: 2 }, true, false],
])('an increment %s', (_, change, needsRefresh, isTaken) => {
  const before = pageSnapshot()
  // Identity is enough here, because an increment that isn't taken hands back the same object.
  const merged = mergeTransportIncrement(before, { ...increment, ...change }, null)
  expect([merged.needsRefresh, merged.snapshot !== before]).toEqual([needsRefresh, isTaken])
})

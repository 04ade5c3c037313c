/*
 * Checks the race readers by the label of the first rule that breaks. Fixtures describe good data,
 * each case changes a little of it, and `faultOf` turns the outcome into text: empty when
 * everything was read, otherwise the label. Because readers stop at the first fault, expected
 * labels also fix the order of some checks. Changing a label or moving a check can therefore fail
 * a test although the same data is still refused.
 */
import {
  plan,
  raceConfig,
  raceState,
  RANKING,
  receiptFor,
  round,
  settlement,
  staked,
  walletOf,
} from '../testing/raceState'
import { dfjcRecordsRequest, parseDfjcRecent, parseDfjcRecords, parseDfjcTrend } from './history'
import { type DfjcBetInput, matchesDfjcReceipt, parseDfjcBetInput, parseDfjcBetQuery, parseDfjcReceipt } from './orders'
import { parseDfjcLeave, parseDfjcSettlement, parseDfjcSnapshot } from './state'

/** The field that a reader stumbles over; empty when it reads everything. */
const faultOf = (read: () => unknown) => {
  try {
    read()
    return ''
  } catch (failure) {
    // An error of another kind, such as a TypeError, fails the test here instead of passing as a
    // fault.
    expect(failure).toMatchObject({ code: 'INVALID_DFJC_RESPONSE' })
    // Cuts off the prefix that `invalidRaceData` puts before each label; the two texts have to
    // stay the same.
    return (failure as Error).message.replace('razo数据无效：', '')
  }
}

/**
 * Replaces fields of the good config and leaves the others as they are.
 */
const config = (change: object) => ({ config: { ...raceConfig, ...change } })
const raced = (change: object = {}) => ({ round: round({ phase: 'RACING', plan: { ...plan, ...change } }) })
/**
 * Car 3 is the champion that fits RANKING; the case with car 1 fails for that reason.
 */
const result = { ranking: RANKING, championId: 3, finishedAt: 1, settledAt: 2 }
const settled = (change: object = {}) => ({
  round: round({ phase: 'SETTLED', plan, result: { ...result, ...change } }),
})
/**
 * A whole state of the older kind: six cars, GEM, and only the two modes that `modesOf(6)` allows,
 * with six amounts in each.
 */
const sixCars = {
  config: {
    runnerIds: [1, 2, 3, 4, 5, 6],
    assetCode: 'GEM',
    betAmounts: ['1'],
    payoutMultipliers: { champion: '5', 'not-champion': '1.1' },
    ruleVersion: 'v1',
    limits: { champion: Array(6).fill('9'), 'not-champion': Array(6).fill('9') },
  },
  me: {
    bettingAllowed: true,
    totals: { champion: Array(6).fill('0'), 'not-champion': Array(6).fill('0') },
    wallet: walletOf('GEM'),
    wallets: undefined,
  },
}

// Each row holds a name, the change to a good state and the expected label, where an empty label
// means that the state is read.
test.each<[string, Parameters<typeof raceState>[0], string]>([
  ['an open race', {}, ''],
  ['a running race', raced(), ''],
  ['a settled race', settled(), ''],
  ['no race', { round: null }, ''],
  ['a race of six cars for gems', sixCars, ''],
  ['another game', { gameCode: 'VOD' }, 'gameCode'],
  ['a missing round', { round: undefined }, 'round'],
  ['one asset only', config({ assetCodes: ['CANDY'] }), 'assetCodes'],
  ['one stake written twice', config({ betAmounts: ['1', '1.0'] }), 'betAmounts'],
  ['a stake of nothing', config({ betAmounts: ['0'] }), 'betAmounts'],
  ['free stakes', config({ allowCustomBetAmount: true }), 'allowCustomBetAmount'],
  ['cars out of order', config({ runnerIds: [2, 1, 3, 4, 5, 6] }), 'config.runnerIds'],
  ['a plan that is known before the start', { round: round({ plan }) }, 'betting plan/result'],
  ['a race without a plan', { round: round({ phase: 'RACING' }) }, 'racing plan'],
  ['a result unlike the plan', settled({ ranking: [3, 2, 1, 4, 5, 6, 7, 8, 9, 10] }), 'result order'],
  ['another champion', settled({ championId: 1 }), 'result order'],
  [
    'a car that stops short',
    raced({
      runners: [
        {
          id: 1,
          finishMs: 9,
          points: [
            [0, 0],
            [9, 599],
          ],
        },
      ],
    }),
    'points',
  ],
  ['a prop behind the finish', raced({ props: [{ ...plan.props[0], endMs: 60_000 }] }), 'endMs'],
  ['a start before bets close', { round: round({ startAt: 1 }) }, 'startAt'],
  ['a revision as text', { round: round({ revision: '1' }) }, 'revision'],
  ['an unknown lock', { me: { lockedAssetCode: undefined } }, 'assetCode'],
  ['the balance of another asset', { me: { wallet: walletOf('GOLD') } }, 'selected wallet'],
  ['a total written longer', { me: { ...staked('10'), totalBetAmount: '10.000' } }, ''],
  ['a wrong total', { me: { ...staked('10'), totalBetAmount: '9.5' } }, 'totalBetAmount'],
  ['the settlement of another race', { round: null, me: { settlement: settlement() } }, 'settlement round'],
])('reads a state with %s', (_, change, fault) => {
  expect(faultOf(() => parseDfjcSnapshot(raceState(change)))).toBe(fault)
})

test('nobody bets on a race of six cars', () => {
  // The fixture says that betting is allowed, yet the reader returns false for six cars. It also
  // gives `wallets` an entry for GEM, though the fixture has none.
  expect(parseDfjcSnapshot(raceState(sixCars)).me).toMatchObject({ bettingAllowed: false, wallets: { GEM: {} } })
})

// Same form as the table above, with the change applied to a settlement. The first row changes
// nothing and shows that the fixture itself is good.
test.each<[string, Record<string, unknown>, string]>([
  ['a win', {}, ''],
  ['amounts that do not add up', { profitAmount: '84' }, 'settlement totals'],
  ['no bets', { items: [] }, 'settlement stake'],
  ['a won bet in a cancelled race', { status: 'CANCELLED' }, 'cancelled settlement'],
  ['no loss', { lossAmount: undefined }, 'lossAmount'],
])('reads a settlement with %s', (_, change, fault) => {
  expect(faultOf(() => parseDfjcSettlement(settlement(change)))).toBe(fault)
})

/**
 * The good bet of the tests below. Its keys stand in the order in which `parseDfjcBetInput` builds
 * them, which the comparison by JSON needs.
 */
const order: DfjcBetInput = {
  orderNo: 'o1',
  roundId: round().roundId,
  ruleVersion: 'v1',
  betAmount: '5',
  assetCode: 'CANDY',
  mode: 'champion',
  runnerId: 3,
}

test('a bet keeps its own fields only, and breaks on a choice that its mode does not have', () => {
  // Comparing the text shows that `more` is gone and no key was added; it depends on the order of
  // keys as well.
  expect(JSON.stringify(parseDfjcBetInput({ more: 1, ...order }))).toBe(JSON.stringify(order))
  // In turn: a side that is null but present, a car above 10, an asset that ten-car races do not
  // take, a zero that is a valid decimal, and a side mode that still has `runnerId` 3 from the
  // good bet.
  const faults = [
    { side: null },
    { runnerId: 11 },
    { assetCode: 'GEM' },
    { betAmount: '0.000' },
    { mode: 'size', side: 'big' },
  ]
  expect(faults.map(change => faultOf(() => parseDfjcBetInput({ ...order, ...change })))).toEqual([
    'side',
    'runnerId',
    'assetCode',
    'betAmount',
    'runnerId',
  ])
})

test('a receipt accepts one bet and no other', () => {
  // The stake is written '5.00' against '5' in the bet, so the match below shows that amounts are
  // compared by value.
  const receipt = parseDfjcReceipt(receiptFor(order, { currentBetAmount: '5.00' }))
  expect(matchesDfjcReceipt(order, receipt)).toBe(true)
  // One changed field at a time is enough to break the match.
  for (const change of [{ runnerId: 4 }, { betAmount: '6' }, { assetCode: 'GOLD' as const }, { orderNo: 'o2' }])
    expect(matchesDfjcReceipt({ ...order, ...change }, receipt)).toBe(false)
  // A stake of 6 is more than the receipt's total on that option, so the receipt itself is refused
  // before any match.
  expect(faultOf(() => parseDfjcReceipt(receiptFor(order, { currentBetAmount: '6' })))).toBe('currentBetAmount')
  expect(faultOf(() => parseDfjcReceipt(receiptFor(order, { wallet: walletOf('GOLD') })))).toBe('accepted wallet')
})

test('the answer about an order is about the order that was asked for', () => {
  // The question is always about 'o1'; the change supplies the status, the receipt or another
  // order number.
  const answer = (change: object) =>
    faultOf(() => parseDfjcBetQuery({ gameCode: 'ZAV', orderNo: 'o1', ...change }, 'o1'))
  expect(answer({ status: 'ACCEPTED', receipt: receiptFor(order) })).toBe('')
  // The outer number is right here and only the receipt inside belongs to 'o2'.
  expect(answer({ status: 'ACCEPTED', receipt: receiptFor({ ...order, orderNo: 'o2' }) })).toBe('receipt orderNo')
  // The refusal has no order number, which is allowed; the missing message is what fails.
  expect(answer({ status: 'REJECTED', receipt: { errorCode: 'CONFLICT' } })).toBe('message')
  expect(answer({ status: 'UNKNOWN' })).toBe('order status')
  // The order number is checked before the status, so even a status without a receipt cannot pass
  // for another order.
  expect(answer({ orderNo: 'o2', status: 'PROCESSING' })).toBe('query orderNo')
})

const past = { roundId: round().roundId, roundNumber: '1', settledAt: 5 }
/**
 * A lost stake of 5 in a race of ten cars. The bet names no mode and takes `champion` from the
 * record.
 */
const entry = {
  ...past,
  mode: 'champion',
  status: 'SETTLED',
  assetCode: 'CANDY',
  ranking: RANKING,
  bets: [{ runnerId: 3, betAmount: '5' }],
  totalBet: '5',
  payoutAmount: '0',
  refundAmount: '0',
  profitAmount: '-5',
}

test('reads pages of records, also of races with six cars', () => {
  // The page always says `all`; `mode` is what the caller claims to have asked for.
  const page = (change: object, mode: 'all' | 'champion' = 'all') =>
    faultOf(() =>
      parseDfjcRecords({ gameCode: 'ZAV', mode: 'all', entries: [{ ...entry, ...change }], nextCursor: null }, mode),
    )
  expect(page({})).toBe('')
  // The bet on car 3 stays valid, as six cars include it.
  expect(page({ mode: 'not-champion', assetCode: 'GEM', ranking: [1, 2, 3, 4, 5, 6] })).toBe('')
  // Only the cancelled status excuses the missing order; the next case keeps SETTLED and fails.
  expect(page({ status: 'CANCELLED', ranking: null })).toBe('')
  expect(page({ ranking: null })).toBe('ranking')
  // `size` is a real mode for ten cars, so the bet fails for differing from its record, not for an
  // unknown mode.
  expect(page({ bets: [{ mode: 'size', side: 'big', betAmount: '5' }] })).toBe('bet mode')
  expect(page({}, 'champion')).toBe('filter')
  expect(dfjcRecordsRequest({})).toEqual({ mode: 'all', pageSize: 10 })
  // 51 is just above the largest page, and an empty cursor is not taken for a missing one.
  expect([{ pageSize: 51 }, { cursor: '' }].map(filter => faultOf(() => dfjcRecordsRequest(filter)))).toEqual([
    'pageSize',
    'cursor',
  ])
})

test('counts must agree with the races', () => {
  // The sample stays at 1, so counts pass only if they add up to 1.
  const recent = (counts: number[], races = [{ ...past, ranking: RANKING }]) =>
    faultOf(() => parseDfjcRecent({ gameCode: 'ZAV', races, championStats: { sampleSize: 1, counts } }))
  expect(recent([0, 0, 1, 0, 0, 0, 0, 0, 0, 0])).toBe('')
  expect(recent([0, 0, 2, 0, 0, 0, 0, 0, 0, 0])).toBe('counts')
  // Eleven empty objects would fail on their fields as well; 'races' shows that the length is
  // checked first.
  expect(recent([], Array(11).fill({}))).toBe('races')

  // One race won by car 5, which is small and odd; the categories and the ten counts say the same.
  // Each case below breaks one of these.
  const trend = (change: object) =>
    faultOf(() =>
      parseDfjcTrend({
        gameCode: 'ZAV',
        sampleSize: 1,
        windowSize: 100,
        newestFirst: true,
        entries: [{ ...past, championId: 5, size: 'small', parity: 'odd' }],
        categories: { small: 1, big: 0, odd: 1, even: 0 },
        championCounts: RANKING.map(runnerId => ({ runnerId, count: Number(runnerId === 5) })),
        ...change,
      }),
    )
  expect(trend({})).toBe('')
  // Car 5 called big contradicts its own number, which is found while reading the entry, before
  // any count.
  expect(trend({ entries: [{ ...past, championId: 5, size: 'big', parity: 'odd' }] })).toBe('champion categories')
  // The entry is small, but the count says 0; the label names the category that is wrong.
  expect(trend({ categories: { small: 0, big: 0, odd: 1, even: 0 } })).toBe('categories.small')
  expect(trend({ windowSize: 50 })).toBe('trend window')
})

test('a page that was not left is no leave', () => {
  // The right game code is not enough: `left: false` is refused instead of being returned as an
  // answer.
  expect(faultOf(() => parseDfjcLeave({ gameCode: 'ZAV', left: false }))).toBe('left')
})

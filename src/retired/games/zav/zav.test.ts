import { outcome } from '../../testing/outcome'
import { parseZavBetInput, parseZavBetQuery, parseZavBetReceipt } from './bets'
import { parseZavConfig, parseZavRecentReply } from './config'
import { parseZavWallet, zavOrderNo, zavRoundId } from './fieldRules'
import { getZavRaceEvents, sampleZavRace, validateZavRacePlan } from './racePlan'
import { parseZavSettlement, parseZavSnapshot } from './snapshot'
import { parseZavRound } from './state'

const ROUND_ID = `zav-${'a'.repeat(32)}`
const SIX = ['0', '0', '0', '0', '0', '0']
const WALLET = { assetCode: 'GEM', availableBalance: '10', walletVersion: '5' }

const CONFIG = {
  ruleVersion: 'r1',
  assetCode: 'GEM',
  runnerIds: [1, 2, 3, 4, 5, 6],
  betAmounts: ['100', '10'],
  payoutIncludesStake: true,
  payoutMultipliers: { champion: '5.70', 'not-champion': '1.160' },
  limits: {
    champion: SIX,
    'not-champion': SIX,
    scope: 'USER_ROUND_OPTION',
    allowMultipleOptions: true,
    allowBothModes: true,
    allowAppend: true,
  },
  bettingSeconds: 30,
  raceSeconds: 20,
  resultSeconds: 0,
}

/** Runner 1 wins and slips once on its way; the others follow a second apart. */
const PLAN = {
  roundId: ROUND_ID,
  startAt: 2000,
  trackLength: 600,
  ranking: [1, 2, 3, 4, 5, 6],
  runners: [1, 2, 3, 4, 5, 6].map(id => {
    const finishMs = 5000 + id * 1000
    const slip = [
      [1000, 100],
      [2000, 150],
      [3000, 250],
    ]
    return { id, finishMs, points: [[0, 0], ...(id === 1 ? slip : []), [finishMs, 600]] }
  }),
  props: [{ id: 'p1', lane: 1, type: 'slowdown', distance: 100, atMs: 1000, endMs: 2000 }],
}
const RESULT = { ranking: PLAN.ranking, championId: 1, finishedAt: 9, settledAt: null }

const ROUND = {
  roundId: ROUND_ID,
  roundNumber: '7',
  revision: 1,
  ruleVersion: 'r1',
  phase: 'BETTING',
  betOpenAt: 0,
  betCloseAt: 2000,
  startAt: 2000,
  finishAt: 13_000,
  nextRoundAt: null,
  plan: null,
  result: null,
}
const RACING = { ...ROUND, phase: 'RACING', plan: PLAN, result: RESULT }

const bet = (mode: string, won: boolean | null, payoutAmount: string, refundAmount = '0') => ({
  mode,
  runnerId: 3,
  betAmount: '10',
  amount: '10.0',
  won,
  multiplier: mode === 'champion' ? '5.7' : '1.16',
  payoutAmount,
  refundAmount,
})
const SETTLEMENT = {
  gameCode: 'ZAV',
  userId: 42,
  settlementId: 's1',
  roundId: ROUND_ID,
  roundNumber: '7',
  ruleVersion: 'r1',
  status: 'SETTLED',
  settledAt: 9,
  privateRevision: 1,
  ranking: [3, 1, 2, 4, 5, 6],
  championId: 3,
  assetCode: 'GEM',
  items: [bet('champion', true, '57'), bet('not-champion', false, '0')],
  totalBetAmount: '20',
  payoutAmount: '57',
  refundAmount: '0',
  profitAmount: '37',
  cancelReason: null,
  refundStatus: null,
  refundId: null,
  wallet: WALLET,
}
const CANCELLED = {
  ...SETTLEMENT,
  status: 'CANCELLED',
  ranking: null,
  championId: null,
  items: [bet('champion', null, '0', '10')],
  totalBetAmount: '10',
  payoutAmount: '0',
  refundAmount: '10',
  profitAmount: '0',
  lossAmount: '0',
  cancelReason: '维护',
  refundStatus: 'REFUNDED',
  refundId: 'f1',
}

const STATS = { scope: 'LAST_100_SETTLED', sampleSize: 0, fromAt: null, toAt: null, counts: [0, 0, 0, 0, 0, 0] }
const SNAPSHOT = {
  gameCode: 'ZAV',
  gameId: 13,
  gameName: '运动会',
  serverTime: 1000,
  enabled: true,
  ready: true,
  maintenanceMessage: null,
  openingHours: {
    enabled: true,
    open: true,
    startTime: '09:00',
    endTime: '21:00',
    timeZone: 'Asia/Shanghai',
    opensAtMillis: null,
    closesAtMillis: null,
    nextOpensAtMillis: null,
    remainingMs: null,
    message: '开放中',
  },
  config: CONFIG,
  round: ROUND,
  championStats: STATS,
  recentRaces: [],
  me: {
    privateRevision: 1,
    bettingAllowed: true,
    bettingDisabledReason: null,
    totals: { champion: SIX, 'not-champion': SIX },
    totalBetAmount: '0.0',
    wallet: WALLET,
    settlement: null,
  },
}

test('a page reads whole, and offers betting only while bets are taken', () => {
  expect(parseZavSnapshot(SNAPSHOT)).toEqual(SNAPSHOT)
  const withMe = (change: object) => ({ ...SNAPSHOT, me: { ...SNAPSHOT.me, ...change } })
  const own = {
    settlement: CANCELLED,
    totalBetAmount: '10',
    totals: { champion: ['10', ...SIX.slice(1)], 'not-champion': SIX },
  }
  const broken = [
    { ...SNAPSHOT, round: RACING },
    { ...SNAPSHOT, ready: false },
    { ...SNAPSHOT, gameId: '13' },
    { ...SNAPSHOT, round: { ...ROUND, ruleVersion: 'r2' } },
    withMe({ totalBetAmount: '1' }),
    withMe({ ...own, privateRevision: 0 }),
    { ...withMe(own), round: null },
  ]
  expect(broken.map(reply => outcome(() => parseZavSnapshot(reply)))).toEqual([
    'bettingAllowed',
    'bettingAllowed',
    'gameId',
    'config/round ruleVersion',
    'totalBetAmount',
    'me.settlement',
    'me.settlement.round',
  ])
})

test.each<[object, string]>([
  [{ ...ROUND, plan: PLAN }, 'BETTING must not disclose plan/result'],
  [{ ...RACING, result: null }, 'missing race plan/result'],
  [{ ...RACING, finishAt: 12_999 }, 'plan.round/time'],
  [{ ...RACING, plan: { ...PLAN, runners: [] } }, 'plan'],
  [{ ...RACING, result: { ...RESULT, championId: 2 } }, 'result.championId'],
  [{ ...RACING, result: { ...RESULT, ranking: [1, 3, 2, 4, 5, 6] } }, 'plan/result ranking'],
  [{ ...RACING, result: { ...RESULT, ranking: null } }, 'ranking'],
  [{ ...ROUND, betOpenAt: 2000 }, 'round.time'],
  [{ ...ROUND, phase: ['BETTING'] }, 'phase'],
])('a round that contradicts itself fails: %#', (broken, field) => {
  expect(outcome(() => parseZavRound(broken, 1000))).toBe(field)
})

test('a round carries the time of its reply into its plan, and may be cancelled without a result', () => {
  expect(parseZavRound(RACING, 1000).plan).toEqual({ ...PLAN, serverTime: 1000 })
  const nothing = { ranking: null, championId: null, finishedAt: null, settledAt: null }
  expect(parseZavRound({ ...ROUND, phase: 'CANCELLED', result: nothing }, 1000).result).toEqual(nothing)
})

test.each<[object, string]>([
  [{ items: [bet('champion', false, '0'), bet('not-champion', false, '0')] }, 'settled item'],
  [{ items: [bet('champion', true, '57'), bet('champion', true, '57')] }, 'duplicate settlement items'],
  [{ profitAmount: '36' }, 'settlement totals'],
  [{ lossAmount: '10' }, 'settlement lossAmount'],
  [{ refundStatus: 'REFUNDED' }, 'refund status'],
  [{ ...CANCELLED, refundId: null }, 'refund status'],
  [{ ...CANCELLED, congBaoReward: '1' }, 'cancelled congBaoReward'],
])('a settlement whose money does not add up fails: %#', (change, field) => {
  for (const good of [SETTLEMENT, CANCELLED]) expect(parseZavSettlement(good)).toEqual(good)
  expect(outcome(() => parseZavSettlement({ ...SETTLEMENT, ...change }))).toBe(field)
})

test.each<[object, string]>([
  [{ betAmounts: ['10', '010'] }, 'betAmounts'],
  [{ betAmounts: ['1.5'] }, 'betAmounts'],
  [{ runnerIds: [2, 1, 3, 4, 5, 6] }, 'runnerIds'],
  [{ runnerIds: [1, 1, 3, 4, 5, 6] }, 'ranking'],
  [{ payoutMultipliers: { champion: '5.71', 'not-champion': '1.16' } }, 'payoutMultipliers'],
  [{ limits: { ...CONFIG.limits, allowAppend: false } }, 'limits'],
])('a configuration with other rules fails: %#', (change, field) => {
  expect(outcome(() => parseZavConfig({ ...CONFIG, ...change }))).toBe(field)
})

test('recent races come newest first, and their statistics add up', () => {
  const race = (digit: string, settledAt: number) => ({
    roundId: `zav-${digit.repeat(32)}`,
    roundNumber: digit,
    settledAt,
    ranking: PLAN.ranking,
  })
  const reply = (races: object[], stats = {}) => ({
    ...{ gameCode: 'ZAV', serverTime: 1, races },
    championStats: { ...STATS, ...stats },
  })
  expect([
    outcome(() => parseZavRecentReply(reply([race('1', 5), race('2', 5)])).races.length),
    outcome(() => parseZavRecentReply(reply([race('1', 5), race('2', 6)]))),
    outcome(() => parseZavRecentReply(reply([], { sampleSize: 3 }))),
    outcome(() => parseZavRecentReply(reply([], { fromAt: 1 }))),
    outcome(() => parseZavWallet({ ...WALLET, walletVersion: '000123' }).walletVersion),
    outcome(() => zavRoundId(ROUND_ID.toUpperCase())),
    outcome(() => zavOrderNo('a b')),
  ]).toEqual([2, 'recentRaces.order', 'championStats.sum', 'championStats.time', '123', 'roundId', 'orderNo'])
})

const BET = { orderNo: 'o:1', roundId: ROUND_ID, ruleVersion: 'r1', mode: 'champion', runnerId: 1, betAmount: '007' }
const RECEIPT = {
  ...{ gameCode: 'ZAV', orderNo: 'o:1', roundId: ROUND_ID, betId: 'b1', status: 'ACCEPTED', acceptedAt: 1 },
  ...{ ruleVersion: 'r1', mode: 'champion', runnerId: 1, currentBetAmount: '7', privateRevision: 1 },
  totals: { champion: ['7', ...SIX.slice(1)], 'not-champion': SIX },
  totalBetAmount: '7',
  wallet: WALLET,
}

test('an order is checked before it goes out, and its receipt when it comes', () => {
  expect(parseZavBetInput({ ...BET, other: 1 })).toEqual(BET)
  expect(outcome(() => parseZavBetInput({ ...BET, betAmount: '10.5' }))).toBe('betAmount')
  expect(parseZavBetReceipt(RECEIPT)).toEqual(RECEIPT)
  expect(outcome(() => parseZavBetReceipt({ ...RECEIPT, currentBetAmount: '8' }))).toBe('currentBetAmount')
})

test.each<[string, unknown, string | null]>([
  ['ACCEPTED', RECEIPT, null],
  ['ACCEPTED', { ...RECEIPT, orderNo: 'o:2' }, 'query orderNo'],
  ['PROCESSING', null, null],
  ['NOT_FOUND', RECEIPT, 'query receipt'],
  ['EXPIRED', { orderNo: 'o:1', roundId: ROUND_ID, originalStatus: 'REJECTED' }, null],
  ['EXPIRED', { orderNo: 'o:1', roundId: ROUND_ID, originalStatus: 'PROCESSING' }, 'query status'],
  ['CANCELLED', RECEIPT, 'query status'],
])('a query answered %s with %#', (status, receipt, failure) => {
  const reply = { gameCode: 'ZAV', orderNo: 'o:1', status, receipt }
  expect(outcome(() => parseZavBetQuery(reply))).toEqual(failure ?? reply)
})

test('a plan replays as it was decided', () => {
  const plan = validateZavRacePlan(PLAN)
  const sample = sampleZavRace(plan, 1500)
  expect(sample.runners[0]).toEqual({ id: 1, distance: 125, finished: false, activePropIds: ['p1'] })
  expect(sampleZavRace(plan, -500)).toMatchObject({ elapsedMs: 0, visiblePropIds: ['p1'], finishedOrder: [] })
  expect(sampleZavRace(plan, 7000).finishedOrder).toEqual([1, 2])
  expect(getZavRaceEvents(plan, 1000, 6000)).toEqual([{ type: 'finish', atMs: 6000, runnerId: 1, rank: 1 }])
  expect(getZavRaceEvents(plan, 0, 1000)).toHaveLength(1)
})

const [first, ...others] = PLAN.runners
const [prop] = PLAN.props
test.each<[object, string]>([
  [{ serverTime: null }, 'invalid round/time'],
  [{ runners: others }, 'expected six runners'],
  [{ ranking: [2, 1, 3, 4, 5, 6] }, 'ranking disagrees with finish times'],
  [
    {
      runners: [
        {
          ...first,
          points: [
            [0, 5],
            [6000, 600],
          ],
        },
        ...others,
      ],
    },
    'keyframes must begin at the start and end at finishMs',
  ],
  [
    {
      runners: [
        {
          ...first,
          points: [
            [0, 0],
            [5000, 600],
            [6000, 600],
          ],
        },
        ...others,
      ],
    },
    'runner reaches finish early',
  ],
  [{ props: [{ ...prop, distance: 100.000002 }] }, 'prop does not match its trajectory'],
  [{ props: [{ ...prop, type: 'accelerate' }] }, 'prop effect disagrees with trajectory speed'],
  [{ props: [prop, { ...prop, id: 'p2' }] }, 'overlapping lane effects are not supported'],
])('a plan that can not be replayed is refused: %#', (change, reason) => {
  expect(outcome(() => validateZavRacePlan({ ...PLAN, ...change }))).toBe(`ZAV replay: ${reason}`)
})

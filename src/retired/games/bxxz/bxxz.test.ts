import { outcome } from '../../testing/outcome'
import { BXXZ_API_VERSION, BXXZ_LEGACY_RULE_VERSION, BXXZ_OPEN_QUOTAS, BXXZ_RULE_VERSION } from './fieldRules'
import {
  type BxxzActionInput,
  parseBxxzActionResult,
  parseBxxzLeave,
  parseBxxzSnapshot,
  validateBxxzInput,
} from './page'
import { parseBxxzRecords } from './records'
import { parseBxxzRound } from './round'

const NOW = '2026-03-02T04:00:00Z'
const GAME = { apiVersion: BXXZ_API_VERSION, gameCode: 'BXXZ', gameId: 12 }
const box = (boxId: number) => ({ boxId, amount: `${boxId}.5` })
const boxes = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, index) => box(from + index))

/** A round of sixteen boxes; box 16 is the player's own, the others are opened from the first on. */
const round = (state: string, stageIndex: number, stageOpenedCount: number, more = {}) => {
  const isOffer = state === 'OFFER_READY'
  const target = BXXZ_OPEN_QUOTAS[stageIndex - 1] ?? 0
  const openedCount = BXXZ_OPEN_QUOTAS.slice(0, stageIndex - 1).reduce<number>((a, b) => a + b, 0) + stageOpenedCount
  const quoteVersion = isOffer ? stageIndex : stageIndex - 1
  const offers = Array.from({ length: quoteVersion }, (_, index) => index + 1)
  return {
    ...GAME,
    roundId: 'r1',
    state,
    version: 1,
    quoteVersion,
    ruleVersion: BXXZ_RULE_VERSION,
    betAmount: '10.00',
    ownBoxId: state === 'SELECT_READY' ? null : 16,
    boxCount: 16,
    stageCount: 6,
    stageIndex,
    stageOpenTarget: target,
    stageOpenedCount,
    stageRemainingToOpen: target - stageOpenedCount,
    openedCount,
    remainingCount: 16 - openedCount,
    openedBoxes: boxes(1, openedCount),
    remainingPrizeAmounts: boxes(openedCount + 1, 16).map(({ amount }) => amount),
    currentOffer: isOffer ? '12.50' : null,
    offerHistory: offers.map(offer => ({ stageIndex: offer, quoteVersion: offer, amount: '12.5' })),
    otherFinalBoxId: state === 'FINAL_READY' ? 15 : null,
    finalBoxId: null,
    canChoose: state === 'SELECT_READY',
    canOpen: state === 'OPEN_READY',
    canAccept: false,
    canContinue: isOffer,
    canKeep: false,
    canSwap: false,
    createdAt: NOW,
    expiresAt: null,
    autoSettleEnabled: false,
    serverTime: NOW,
    settlement: null,
    ...more,
  }
}

const SETTLEMENT = {
  payoutAmount: '15.5',
  netProfit: '5.50',
  lossAmount: '0',
  congBaoReward: '0',
  balanceAfter: '100.5',
  settledAt: NOW,
  calculationBaseType: 'NET_LOSS',
  directReward: '0',
  indirectReward: '0',
  tribeAmount: '0',
  fountainAmount: '0',
  retainedReferral: '0',
  soulAttribution: '0',
  soulNet: '-0',
  directDisposition: 'ELIGIBLE',
  indirectDisposition: 'ELIGIBLE',
  endReason: 'FINAL_SWAP',
  finalChoice: 'SWAP',
  finalBoxId: 15,
}
const SWAPPED = {
  settlement: SETTLEMENT,
  finalBoxId: 15,
  otherFinalBoxId: 15,
  ownBoxAmount: '16.50',
  revealedBoxes: boxes(1, 16),
}
const settled = (more = {}) => round('SETTLED', 6, 0, { ...SWAPPED, ...more })

const legacy = (state: string, stageIndex: number, openedCount: number, more = {}) => ({
  ...round(state, 1, 0),
  ruleVersion: BXXZ_LEGACY_RULE_VERSION,
  boxCount: 10,
  stageCount: 9,
  ownBoxId: 10,
  stageIndex,
  stageOpenTarget: 1,
  stageOpenedCount: openedCount - stageIndex + 1,
  stageRemainingToOpen: stageIndex - openedCount,
  openedCount,
  remainingCount: 10 - openedCount,
  openedBoxes: boxes(1, openedCount),
  remainingPrizeAmounts: boxes(openedCount + 1, 10).map(({ amount }) => amount),
  quoteVersion: openedCount,
  ...more,
})

test('a round reads at every step of both rules', () => {
  const steps = [
    round('SELECT_READY', 1, 0),
    round('OPEN_READY', 3, 1),
    round('OFFER_READY', 5, 2),
    round('FINAL_READY', 6, 0),
    settled(),
    legacy('OPEN_READY', 3, 2),
    legacy('OFFER_READY', 3, 3, { currentOffer: '1' }),
  ]
  for (const step of steps) expect(parseBxxzRound(step)).toMatchObject({ ...step, supportedRules: true })
})

test.each<[object, string]>([
  [round('OPEN_READY', 6, 0), 'OPEN_READY'],
  [round('OFFER_READY', 1, 3, { currentOffer: '12.51' }), 'offer amount'],
  [round('OFFER_READY', 1, 3, { offerHistory: [] }), 'offerHistory'],
  [round('OPEN_READY', 1, 1, { ownBoxId: 1 }), 'opened ownBoxId'],
  [round('OPEN_READY', 1, 1, { openedCount: 2 }), 'remainingCount'],
  [round('SELECT_READY', 1, 0, { canOpen: true }), 'can flags'],
  [round('SELECT_READY', 1, 0, { settlement: undefined }), 'settlement'],
  [round('OPEN_READY', 1, 0, { ownBoxAmount: '1' }), 'hidden box values'],
  [round('FINAL_READY', 6, 0, { remainingPrizeAmounts: ['2', '1'] }), 'remainingPrizeAmounts order'],
  [settled({ revealedBoxes: boxes(1, 15) }), 'settlement reveal'],
  [settled({ finalBoxId: 16, settlement: { ...SETTLEMENT, finalBoxId: 16 } }), 'final payout'],
  [settled({ settlement: { ...SETTLEMENT, netProfit: '5' } }), 'settlement amounts'],
  [settled({ settlement: { ...SETTLEMENT, endReason: 'ACCEPT' } }), 'accepted finalChoice'],
  [settled({ settlement: { ...SETTLEMENT, directDisposition: null } }), 'directDisposition'],
  [legacy('SELECT_READY', 1, 0), 'round rules'],
  [round('OPEN_READY', 1, 0, { gameId: 11, ruleVersion: 'next' }), 'gameId'],
  [round('OPEN_READY', 1, 0, { ruleVersion: 'next', boxCount: 99 }), 'ruleVersion'],
])('a round that breaks a rule fails: %#', (broken, field) => {
  expect(outcome(() => parseBxxzRound(broken))).toBe(field)
})

const MULTIPLIERS = '0.02 0.05 0.1 0.15 0.2 0.25 0.3 0.4 0.5 0.6 0.75 1 1.2 1.5 2.5 6'.split(' ')
const PAGE = {
  ...GAME,
  gameName: '恶意收购',
  enabled: true,
  minBet: '1',
  maxBet: '1000000',
  idleSeconds: 0,
  autoSettleEnabled: false,
  rtp: '0.970',
  quoteScale: 4,
  betScale: 2,
  lossCongBaoRate: '1',
  ecologyBase: 'NET_LOSS',
  rankingEnabled: true,
  multipliers: MULTIPLIERS,
  ruleVersion: BXXZ_RULE_VERSION,
  boxCount: 16,
  stageCount: 6,
  openQuotas: [...BXXZ_OPEN_QUOTAS],
  maxPayoutMultiplier: '6.0',
  finalChoiceEnabled: true,
  balance: '5',
  balanceVersion: '0',
  balanceUpdatedAt: NOW,
  serverTime: NOW,
  activeRound: null,
  lastSettledRound: null,
}

test('the page carries its configuration beside the balance, and one round at most', () => {
  const supported = (more = {}) => parseBxxzSnapshot({ ...PAGE, ...more }).config.supportedRules
  expect([supported(), supported({ boxCount: 15, multipliers: MULTIPLIERS.slice(1) })]).toEqual([true, false])
  const broken = [
    { activeRound: round('OPEN_READY', 1, 0), lastSettledRound: settled() },
    { activeRound: undefined },
    { balanceVersion: 5 },
    { minBet: '0.00' },
    { rtp: '0.98' },
  ]
  expect(broken.map(change => outcome(() => parseBxxzSnapshot({ ...PAGE, ...change })))).toEqual([
    'activeRound',
    'round',
    'balanceVersion',
    'config amounts',
    'config rules',
  ])
})

test('an action tells the balance that it left, and agrees with its settlement', () => {
  expect(parseBxxzActionResult(settled()).balanceAfter).toBe('100.5')
  expect(parseBxxzActionResult(settled({ balanceAfter: '100.50' })).balanceAfter).toBe('100.50')
  expect(outcome(() => parseBxxzActionResult(settled({ balanceAfter: '1' })))).toBe('balanceAfter')
  expect(outcome(() => parseBxxzActionResult(round('SELECT_READY', 1, 0)))).toBe('balanceAfter')
  expect(outcome(() => parseBxxzLeave({ gameCode: 'BXXZ', left: 'true' }))).toBe('leave')
})

const record = (id: string, more = {}) => ({
  id,
  roundId: `r${id}`,
  status: 'SETTLED',
  ruleVersion: BXXZ_LEGACY_RULE_VERSION,
  betAmount: '10',
  payoutAmount: '4',
  netProfit: '-6',
  lossAmount: '6',
  congBaoReward: '0',
  endReason: 'FINAL_BOX',
  stageIndex: 9,
  ownBoxId: 10,
  finalChoice: null,
  finalBoxId: null,
  createdAt: NOW,
  settledAt: NOW,
  ...more,
})

test('records keep every digit of their ids and fall from page to page', () => {
  const page = (items: object[], more = {}) => ({ ...GAME, items, hasMore: false, nextCursor: null, ...more })
  const largest = '9223372036854775807'
  const good = page([record(largest), record('3')], { hasMore: true, nextCursor: '3' })
  expect(parseBxxzRecords(good)).toEqual(good)
  const broken = [
    page([record('9'), record('9')]),
    page([], { hasMore: true }),
    page([record('9')], { nextCursor: '9' }),
    page([record('9223372036854775808')]),
    page([record('9', { stageIndex: 8 })]),
    page([record('9', { netProfit: '6' })]),
    page([record('9', { status: 'OPEN_READY' })]),
  ]
  expect(broken.map(reply => outcome(() => parseBxxzRecords(reply)))).toEqual([
    'records order',
    'records cursor',
    'records cursor',
    'record.id',
    'record final rules',
    'record amounts',
    'active record settlement',
  ])
})

test.each<[object, boolean]>([
  [{ amount: '10.50', ruleVersion: BXXZ_RULE_VERSION }, true],
  [{ amount: '10.005', ruleVersion: BXXZ_RULE_VERSION }, false],
  [{ amount: '0', ruleVersion: BXXZ_RULE_VERSION }, false],
  [{ amount: '1', ruleVersion: BXXZ_LEGACY_RULE_VERSION }, false],
  [{ roundId: 'r', expectedVersion: 1, boxId: 16 }, true],
  [{ roundId: 'r', expectedVersion: 1, boxId: 17 }, false],
  [{ roundId: 'r', expectedVersion: 1, quoteVersion: 0 }, false],
])('whether %j may be asked for: %j', (fields, isAllowed) => {
  const asked = { requestId: 'request-1', ...fields } as BxxzActionInput
  expect(outcome(() => validateBxxzInput(asked))).toBe(isAllowed ? asked : '请求参数')
})

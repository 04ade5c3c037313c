/*
 * Builds the plain records that race tests feed to the code under test: configuration, a race
 * plan, a round, the whole state, a settlement and a bet's receipt. The builders spread the
 * caller's changes last, so a change replaces a whole top-level field; only `raceState` also
 * merges one level deeper, into `me`. By default the amounts tell one story: a balance of 100 at
 * version 1, 90 after a bet of 10 at version 2, and 185 after the payout at version 3.
 */
import type { OptionAmounts } from '../protocol/options'
import type { DfjcBetInput } from '../protocol/orders'

const options = (amount: string, changes: Partial<OptionAmounts> = {}) => ({
  champion: Array<string>(10).fill(amount),
  size: [amount, amount],
  parity: [amount, amount],
  top3: Array<string>(10).fill(amount),
  ...changes,
})

/**
 * The server's time in `raceState` and the round's times all count from here, so a test's clock
 * should start here too.
 */
export const START = Date.parse('2026-03-02T04:00:00Z')
export const ROUND = `zav-${'a'.repeat(32)}`
export const NEXT_ROUND = `zav-${'b'.repeat(32)}`
export const RANKING = [3, 1, 2, 4, 5, 6, 7, 8, 9, 10]

export const walletOf = (assetCode: string, availableBalance = '100', walletVersion = '1') => ({
  assetCode,
  availableBalance,
  walletVersion,
})

export const raceConfig = {
  runnerIds: [1, 2, 3, 4, 5, 6, 7, 8, 9, 10],
  modes: ['champion', 'size', 'parity', 'top3'],
  assetCodes: ['CANDY', 'GOLD'],
  betAmounts: ['1', '5', '10'],
  payoutMultipliers: { champion: '9.5', size: '1.9', parity: '1.9', top3: '3.1' },
  sides: { size: ['small', 'big'], parity: ['odd', 'even'] },
  ruleVersion: 'v1',
  limits: options('50'),
}

/**
 * Each place finishes 200 ms after the one before: runner 3 at 18000, runner 1 at 18200, and
 * runner 10, in the last place, at 19800. The last point of a runner repeats its `finishMs`, so
 * both must be changed together.
 */
export const plan = {
  ranking: RANKING,
  runners: RANKING.map((id, place) => ({
    id,
    finishMs: 18_000 + place * 200,
    points: [
      [0, 0],
      [9000, 280 + id],
      [18_000 + place * 200, 600],
    ],
  })),
  props: [{ lane: 3, atMs: 4000, endMs: 5000, type: 'accelerate', distance: 140 }],
}

type Change = Record<string, unknown>

/** A round open for bets until ten seconds after the start of the test's clock. */
export const round = (change: Change = {}) => ({
  roundId: ROUND,
  roundNumber: '03020001',
  ruleVersion: 'v1',
  revision: 1,
  phase: 'BETTING',
  betCloseAt: START + 10_000,
  startAt: START + 13_000,
  finishAt: START + 33_000,
  nextRoundAt: null,
  plan: null,
  result: null,
  ...change,
})

/** As the server sends it, for a race with ten cars. */
export const raceState = ({ me, ...change }: Change & { me?: Change } = {}) => ({
  gameCode: 'ZAV',
  serverTime: START,
  enabled: true,
  ready: true,
  config: raceConfig,
  round: round(),
  me: {
    privateRevision: 1,
    bettingAllowed: true,
    bettingDisabledReason: null,
    lockedAssetCode: null,
    totals: options('0'),
    totalBetAmount: '0',
    wallet: walletOf('CANDY'),
    wallets: { CANDY: walletOf('CANDY'), GOLD: walletOf('GOLD') },
    settlement: null,
    ...me,
  },
  ...change,
})

/** The player's part after a bet on the third car. */
export const staked = (amount: string) => ({
  totals: options('0', { champion: ['0', '0', amount, '0', '0', '0', '0', '0', '0', '0'] }),
  totalBetAmount: amount,
})

/**
 * A won bet of 10 at 9.5 pays 95, which leaves a profit of 85 and lifts the wallet from 90 to 185.
 * A test that changes one amount must pass the others that depend on it.
 */
export const settlement = (change: Change = {}) => ({
  gameCode: 'ZAV',
  settlementId: 's1',
  roundId: ROUND,
  status: 'SETTLED',
  assetCode: 'CANDY',
  privateRevision: 3,
  userId: 7,
  items: [
    { mode: 'champion', runnerId: 3, side: null, betAmount: '10', multiplier: '9.5', won: true, payoutAmount: '95' },
  ],
  totalBetAmount: '10',
  payoutAmount: '95',
  refundAmount: '0',
  profitAmount: '85',
  lossAmount: '0',
  wallet: walletOf('CANDY', '185', '3'),
  ...change,
})

/**
 * Echoes the order, with null for whichever of runner and side it lacks. The totals put the stake
 * on the third car whatever the order names, and the wallet stays at 90, which fits only a stake
 * of 10; other orders need their own values in `change`.
 */
export const receiptFor = ({ betAmount, runnerId, side, ...order }: DfjcBetInput, change: Change = {}) => ({
  gameCode: 'ZAV',
  status: 'ACCEPTED',
  betId: 9,
  acceptedAt: START,
  privateRevision: 2,
  currentBetAmount: betAmount,
  ...order,
  runnerId: runnerId ?? null,
  side: side ?? null,
  ...staked(betAmount),
  wallet: walletOf(order.assetCode, '90', '2'),
  userId: 7,
  ...change,
})

import { decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { type Fields, fields } from '#/core/read/fields'
import { nextBeijingMidnight } from '#/core/time/beijing'
import { parseInstant } from '#/core/time/instant'

const DATE = /^\d{4}-\d\d-\d\d$/
const ZONED = /(?:Z|[+-]\d\d:?\d\d)$/i
const WHOLE_SHARE = decimalUnits('1')

const notSynced = () => new Error('分红数据暂未同步完整，请刷新后重试。')

const instant = (row: Fields, name: string) =>
  Number.isNaN(parseInstant(row.matching(name, ZONED))) ? row.fail(name) : row.text(name)

const share = (row: Fields, name: string) =>
  decimalUnits(row.amount(name)) > WHOLE_SHARE ? row.fail(name) : row.amount(name)

const readPeriod = (row: Fields) => ({
  /** The user's fraction of all eligible equity, at most 1. */
  shareRatio: row.nullable('shareRatio', name => share(row, name)),
  /** The business day whose participation the period settles. */
  activityDate: row.matching('activityDate', DATE),
  releaseDate: row.matching('releaseDate', DATE),
  /** Contributions after it no longer change this period. */
  cutoffAt: instant(row, 'cutoffAt'),
  payoutAt: instant(row, 'payoutAt'),
  isEstimate: row.boolean('isEstimate'),
  myContributedEquity: row.amount('myContributedEquity'),
  myEligibleEquity: row.nullable('myEligibleEquity', row.amount),
  totalEligibleEquity: row.nullable('totalEligibleEquity', row.amount),
  /** The candy that the period releases to everyone. */
  plannedAmount: row.nullable('plannedAmount', row.amount),
  /** Open set: the server may add values. */
  status: row.text('status'),
})

const readToday = (row: Fields) => ({
  ...readPeriod(row),
  estimateReady: row.boolean('estimateReady'),
  estimatedReleaseNo: row.nullable('estimatedReleaseNo', name => row.integer(name)),
  participantCount: row.integer('participantCount'),
  eligible: row.boolean('eligible'),
  /** "NOT_CLAIMED", "NO_EQUITY" or something newer. */
  ineligibleReason: row.nullable('ineligibleReason', row.text),
  estimatedReward: row.nullable('estimatedReward', row.amount),
})

const readYesterday = (row: Fields) => ({
  ...readPeriod(row),
  releaseNo: row.nullable('releaseNo', name => row.integer(name)),
  actualAmount: row.nullable('actualAmount', row.amount),
  rewardAmount: row.nullable('rewardAmount', row.amount),
  /** The reward has been paid into the wallet. */
  credited: row.boolean('credited'),
  creditedAmount: row.amount('creditedAmount'),
  creditedAt: row.nullable('creditedAt', name => instant(row, name)),
})

const readPool = (row: Fields) => ({
  start_date: row.nullable('start_date', row.text),
  pool_available: row.amount('pool_available'),
  pool_total: row.amount('pool_total'),
  release_days: row.integer('release_days'),
  last_snapshot_date: row.nullable('last_snapshot_date', row.text),
})

const listOf = (row: Fields, name: string): unknown[] => {
  const value = row.record[name]
  return Array.isArray(value) ? value : row.fail(name)
}

/** The reply of the dividend command, with nothing in it that broke a rule. */
export const readMovementDividend = (reply: unknown) => {
  const row = fields(reply, notSynced)
  return {
    pool: row.object('pool', readPool),
    /** The equity that the user has contributed for good. */
    position: row.amount('position'),
    effectiveToday: row.boolean('effectiveToday'),
    totalDividend: row.amount('totalDividend'),
    availableEquity: row.amount('availableEquity'),
    /** Present when everyone who contributed shares in the release, whether they walked that day or not. */
    totalContributedEquity: row.optional('totalContributedEquity', row.amount),
    businessDate: row.matching('businessDate', DATE),
    serverTime: instant(row, 'serverTime'),
    today: row.object('today', readToday),
    yesterday: row.object('yesterday', readYesterday),
    latest: listOf(row, 'latest'),
    rewards: listOf(row, 'rewards'),
  }
}

export type MovementDividend = ReturnType<typeof readMovementDividend>
export type DividendToday = MovementDividend['today']
export type DividendYesterday = MovementDividend['yesterday']

/** The shares of the day that ended are being counted, which takes seconds. */
export const isSettling = ({ today, yesterday }: Pick<MovementDividend, 'today' | 'yesterday'>) =>
  today.status === 'WAITING_SETTLEMENT' || yesterday.status === 'PENDING_SNAPSHOT'

const AFTER_BOUNDARY_MS = 250
const UNKNOWN_TIME_DELAY_MS = 20_000

/** How long after the reply the dividend state can next change, by the server's own time. */
export const dividendBoundaryDelay = ({
  serverTime,
  today,
  yesterday,
}: {
  serverTime: string
  today: Pick<DividendToday, 'cutoffAt' | 'payoutAt'>
  yesterday: Pick<DividendYesterday, 'payoutAt'>
}): number => {
  const now = parseInstant(serverTime)
  if (Number.isNaN(now)) return UNKNOWN_TIME_DELAY_MS
  const announced = [today.cutoffAt, today.payoutAt, yesterday.payoutAt].map(text => parseInstant(text))
  const ahead = [nextBeijingMidnight(now), ...announced].filter(moment => moment > now)
  return Math.min(...ahead) - now + AFTER_BOUNDARY_MS
}

const HUNDREDTHS_OF_PERCENT = 10_000n

/** Cut to two decimals; null when a pool without a total still holds something. */
const remainingPercent = (available: AmountText, total: AmountText) => {
  const [held, whole] = [decimalUnits(available), decimalUnits(total)]
  if (whole === 0n) return held === 0n ? 0 : null
  return Number(((held < whole ? held : whole) * HUNDREDTHS_OF_PERCENT) / whole) / 100
}

/** What the incentive tab shows. */
export interface IncentiveData extends Pick<
  MovementDividend,
  | 'totalDividend'
  | 'availableEquity'
  | 'totalContributedEquity'
  | 'effectiveToday'
  | 'businessDate'
  | 'today'
  | 'yesterday'
> {
  remainingCandy: AmountText
  poolTotal: AmountText
  remainingPercent: number | null
  myEquity: AmountText
  /** Whether the user has a partner; absent while that is not known. */
  activated?: boolean
}

export const toIncentiveData = (dividend: MovementDividend, activated: boolean): IncentiveData => ({
  remainingCandy: dividend.pool.pool_available,
  poolTotal: dividend.pool.pool_total,
  remainingPercent: remainingPercent(dividend.pool.pool_available, dividend.pool.pool_total),
  totalDividend: dividend.totalDividend,
  myEquity: dividend.position,
  availableEquity: dividend.availableEquity,
  totalContributedEquity: dividend.totalContributedEquity,
  activated,
  effectiveToday: dividend.effectiveToday,
  businessDate: dividend.businessDate,
  today: dividend.today,
  yesterday: dividend.yesterday,
})

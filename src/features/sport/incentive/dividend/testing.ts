/*
 * Builds sample replies for tests of the dividend reader. One function gives a complete reply, a
 * second changes or removes a single field of it, and a third passes that changed reply through
 * the real reader. A test thus names only the field it is about.
 */
import { type MovementDividend, readMovementDividend } from './dividend'

/** A reply of the dividend command as the service sends it in the evening of 2024-05-01. */
export const dividendReply = () => ({
  pool: {
    start_date: '2024-04-01',
    pool_available: '750',
    pool_total: '1000',
    release_days: 30,
    last_snapshot_date: null,
  },
  position: '100',
  effectiveToday: true,
  totalDividend: '12',
  availableEquity: '50',
  totalContributedEquity: '400',
  businessDate: '2024-05-01',
  serverTime: '2024-05-01T20:00:00+08:00',
  today: {
    activityDate: '2024-05-01',
    releaseDate: '2024-05-02',
    cutoffAt: '2024-05-02T00:00:00+0800',
    payoutAt: '2024-05-01T17:00:00.000Z',
    isEstimate: true,
    myContributedEquity: '100',
    myEligibleEquity: '100',
    totalEligibleEquity: '400',
    shareRatio: '0.25',
    plannedAmount: '1000',
    status: 'ESTIMATING',
    estimateReady: true,
    estimatedReleaseNo: null,
    participantCount: 4,
    eligible: true,
    ineligibleReason: null,
    estimatedReward: '250.239',
  },
  yesterday: {
    activityDate: '2024-04-30',
    releaseDate: '2024-05-01',
    cutoffAt: '2024-05-01T00:00:00+08:00',
    payoutAt: '2024-05-01T01:00:00+08:00',
    isEstimate: false,
    myContributedEquity: '100',
    myEligibleEquity: '100',
    totalEligibleEquity: '400',
    shareRatio: '0.25',
    plannedAmount: '900',
    status: 'COMPLETED',
    releaseNo: 1,
    actualAmount: '900',
    rewardAmount: '225',
    credited: true,
    creditedAmount: '225',
    creditedAt: '2024-05-01T01:00:00+08:00',
  },
  latest: [],
  rewards: [],
})

/**
 * typeof null is 'object' too, so null has to be ruled out before a key is looked up. Arrays pass
 * as groups.
 */
const isGroup = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null

/** The reply with one field changed, named by its path; `undefined` takes the key away. */
export const replyWith = (path: string, value: unknown) => {
  // Each call builds a new reply, so the changes made in place below can't leak into another test.
  const reply: Record<string, unknown> = dividendReply()
  const names = path.split('.')
  const last = names.pop() ?? ''
  // For 'today.status' this walks to the today object and leaves 'status' as the key to change. A
  // step that leads to no object is skipped, so a misspelt group puts the field on the group
  // reached so far.
  const group = names.reduce((part, name) => (isGroup(part[name]) ? part[name] : part), reply)
  // Deleting differs from storing undefined: the key itself is gone, as in a reply that never had
  // it.
  if (value === undefined) delete group[last]
  else group[last] = value
  return reply
}

export const dividendWith = (path: string, value: unknown): MovementDividend =>
  readMovementDividend(replyWith(path, value))

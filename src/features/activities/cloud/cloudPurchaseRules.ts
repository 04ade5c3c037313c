/*
 * Decides what an activity and its product allow at the moment, and words it for labels and
 * buttons. getCloudPhase judges the activity's times, getCloudProgress the round's figures;
 * joining, the entry's path and the result build on the latter, so an unsound round blocks them
 * all. getCloudProductState brings both together and lets the round speak before the phase.
 * Nothing here reads a clock: the current time is passed in or taken from the reply.
 */
import { decimalUnits } from '#/core/backend/strictDecimals'
import { isTime } from '#/core/commerce/values'
import { isAmount, isWhole } from '#/core/read/fields'
import type { AppPath } from '#/ui/appPaths'

import type { CloudActivity, CloudProduct, CloudResultOutcome, CloudRound } from './cloudActivity'

export type CloudPhase = 'none' | 'unavailable' | 'scheduled' | 'open' | 'closed'

export type CloudTone = 'open' | 'joined' | 'pending' | 'closed'

export interface CloudProductState {
  readonly label: string
  readonly actionLabel: string
  readonly tone: CloudTone
}

/**
 * Checking valid tells TypeScript that the figures are numbers. Unknown figures are null rather
 * than 0, so they can't pass for a round that nobody has joined.
 */
export type CloudProgress =
  | { valid: true; joined: number; required: number; winners: number; remaining: number; full: boolean }
  | { valid: false; joined: null; required: null; winners: null; remaining: null; full: false }

const MINUTE = 60_000
const UNKNOWN: CloudProgress = {
  valid: false,
  joined: null,
  required: null,
  winners: null,
  remaining: null,
  full: false,
}

const two = (value: number) => String(value).padStart(2, '0')
const isFilled = (value: string | undefined): value is string => !!value?.trim()
const isAbove0 = (amount: string | undefined) => isAmount(amount) && decimalUnits(amount) > 0n

/** Where the activity stands at the estimated server time; without one, when its reply was made. */
export const getCloudPhase = (activity: CloudActivity | null | undefined, now = activity?.serverTime): CloudPhase => {
  if (!activity) return 'none'
  const { opensAt, endsAt, serverTime, status } = activity
  if (!isTime(opensAt) || !isTime(serverTime) || !isTime(now)) return 'unavailable'
  // An end at or before the opening makes the period contradictory, so no phase is concluded from
  // it.
  if (endsAt !== undefined && (!isTime(endsAt) || endsAt <= opensAt)) return 'unavailable'
  // The end itself is already outside: now equal to endsAt is closed. The server's "closed" holds
  // whatever the times say.
  if (status === 'closed' || (endsAt !== undefined && now >= endsAt)) return 'closed'
  // Opening takes both: the time must have come and the server must no longer say "scheduled".
  return now < opensAt || status === 'scheduled' ? 'scheduled' : 'open'
}

/** The time left until the opening. */
export const formatCloudCountdown = (ms: number) => {
  if (!Number.isFinite(ms) || ms <= 0) return '00时00分'
  if (ms < MINUTE) return '不到1分钟'
  // Part minutes are dropped. 93,780,000 ms are 1563 minutes: 1 day, then 26 % 24 = 2 hours and 3
  // minutes, shown as "1天02时03分".
  const minutes = Math.floor(ms / MINUTE)
  const days = Math.floor(minutes / 1440)
  return `${days ? `${days}天` : ''}${two(Math.floor(minutes / 60) % 24)}时${two(minutes % 60)}分`
}

/** Shares of the current round; an item whose next round hasn't opened yet begins at 0. */
export const getCloudProgress = (
  round: CloudRound | null | undefined,
  item?: Pick<CloudProduct, 'requiredCount' | 'winnerCount'>,
): CloudProgress => {
  if (!round) {
    // Only a caller that passes the item gets an empty round in place of a missing one.
    // getCloudEntryPath and getCloudResult pass the round alone, so without a round they get
    // UNKNOWN.
    if (!item || !isWhole(item.requiredCount, 1) || item.winnerCount !== 1) return UNKNOWN
    const { requiredCount } = item
    return { valid: true, joined: 0, required: requiredCount, winners: 1, remaining: requiredCount, full: false }
  }
  const { id, number, requiredCount, joinedCount, winnerCount, status } = round
  // joinedCount has to lie between 0 and requiredCount, which keeps remaining from going negative.
  const isSound =
    isFilled(id) &&
    isWhole(number, 1) &&
    isWhole(requiredCount, 1) &&
    isWhole(joinedCount, 0, requiredCount) &&
    winnerCount === 1
  if (!isSound) return UNKNOWN
  // Here full means that no more shares are taken, not just that all are sold: a cancelled round
  // with 40 of 100 has remaining 60 and is full. Look at the status first to tell the two apart.
  return {
    valid: true,
    joined: joinedCount,
    required: requiredCount,
    winners: winnerCount,
    remaining: requiredCount - joinedCount,
    full: joinedCount === requiredCount || status !== 'open',
  }
}

/** The activity must be "open" besides. */
export const canJoinCloudProduct = (item: CloudProduct): boolean => {
  const progress = getCloudProgress(item.round, item)
  // Sold by amount, an item can be joined again while the server allows it and the maximum is
  // above 0. Sold as one share per user, it can be joined once.
  return (
    isFilled(item.id) &&
    isAbove0(item.participationPrice) &&
    progress.valid &&
    !progress.full &&
    !item.participationDisabledReason &&
    (item.amounts ? item.serverCanJoin === true && isAbove0(item.maxJoinAmount) : !item.joinedByMe)
  )
}

/** Where the user's own participation in the current round is shown. */
export const getCloudEntryPath = ({ joinedByMe, round, entryId }: CloudProduct): AppPath | null =>
  joinedByMe && getCloudProgress(round).valid && isFilled(entryId)
    ? `/entry?id=${encodeURIComponent(entryId.trim())}`
    : null

const VIEW_PRODUCT = '查看商品'

/** How the round itself stands, when that says more than the activity's phase. */
const roundState = (item: CloudProduct): CloudProductState | undefined => {
  const progress = getCloudProgress(item.round, item)
  // The given label promises the user's own entry, so it is used only if there is a path to one.
  const viewEntry = (label: string) => (getCloudEntryPath(item) ? label : VIEW_PRODUCT)
  if (!progress.valid) return { label: '本期信息待更新', actionLabel: VIEW_PRODUCT, tone: 'pending' }
  switch (item.round?.status) {
    case 'refunding':
      return { label: '已关闭，退款中', actionLabel: viewEntry('查看退款进度'), tone: 'closed' }
    case 'cancelled':
      return { label: '本期已取消', actionLabel: viewEntry('查看参与详情'), tone: 'closed' }
    case 'completed':
      return { label: '本期已结束', actionLabel: '查看结果', tone: 'closed' }
    // Takes in an open round, one being drawn and a missing one. Undefined leaves the answer to
    // the activity's phase.
    default:
      return progress.full
        ? { label: '本期筹满待开奖', actionLabel: viewEntry('查看参与详情'), tone: 'pending' }
        : undefined
  }
}

/**
 * The order sets what wins: first the round, then the phase, then the user's own part. A completed
 * round is therefore shown as ended even while the activity is open.
 */
export const getCloudProductState = (item: CloudProduct, phase: CloudPhase): CloudProductState => {
  const ofRound = roundState(item)
  if (ofRound) return ofRound
  if (phase === 'closed') return { label: '活动已结束', actionLabel: VIEW_PRODUCT, tone: 'closed' }
  if (phase === 'scheduled') return { label: '活动未开始', actionLabel: VIEW_PRODUCT, tone: 'pending' }
  if (phase !== 'open') return { label: '活动信息待更新', actionLabel: VIEW_PRODUCT, tone: 'pending' }

  const isJoinable = canJoinCloudProduct(item)
  if (item.joinedByMe) {
    const viewEntry = getCloudEntryPath(item) ? '查看参与详情' : VIEW_PRODUCT
    // Only an item sold by amount invites a user who has already joined to put in more.
    return { label: '本期已参与', actionLabel: item.amounts && isJoinable ? '继续投入' : viewEntry, tone: 'joined' }
  }
  if (isJoinable) {
    return { label: item.round ? '本期进行中' : '新期待开启', actionLabel: '查看并参与', tone: 'open' }
  }
  return { label: item.participationDisabledReason || '暂不可参与', actionLabel: VIEW_PRODUCT, tone: 'pending' }
}

export type CloudOutcome = CloudResultOutcome | 'pending'

/** Told only when the round's own status and its result agree. */
export const getCloudResult = ({ round, result }: Pick<CloudProduct, 'round' | 'result'>): CloudOutcome => {
  // The result must name this very round; one left from another round, or none at all, counts as
  // pending.
  if (!round || !getCloudProgress(round).valid || result?.roundId !== round.id) return 'pending'
  const { outcome } = result
  if (outcome === 'refunding' || outcome === 'cancelled') return round.status === outcome ? outcome : 'pending'
  // Won, lost and not-joined are believed only of a completed round.
  return round.status === 'completed' ? outcome : 'pending'
}

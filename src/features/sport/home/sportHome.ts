/*
 * Turns the server's movement home into what the sport tab shows, with functions that keep no
 * state. `toSportHome` reduces the record to an inactive or active state, `withStepSync` adds what
 * the phone's step sync knows, and the figures and labels are derived from the result. The sync
 * step has to come before the figures: without it a count of 0 passes as real and the sync status
 * stays at its preset 'unavailable'. Amounts remain text and are compared as decimal units.
 */
import { decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { isRecord } from '#/core/read/fields'

import { movementBalance } from '#/core/session/wallets/movementBalance'
import { isMovementMaxLevel, type MovementHome } from '../movementHome'
import type { SportStepSync } from '../steps/useSportStepSync'
import type { StepSyncStatus } from '../steps/StepSync'

interface NextLevel {
  level: number
  upgradeCost: AmountText
  dailyReward: AmountText
  requiredSteps: number
}

interface ActiveSportHome {
  status: 'active'
  level: number
  maxLevel: number
  /** Null while nobody has counted today's steps yet. */
  steps: number | null
  requiredSteps: number
  dailyReward: AmountText
  businessDate: string
  equity: AmountText
  rewardClaimed: boolean
  /** Absent when there is no claim. */
  claimedReward?: AmountText
  /**
   * The server's view alone; `canClaim` also wants the target reached by the shown steps.
   */
  claimable: boolean
  nextLevel: NextLevel | null
  stepSyncStatus: StepSyncStatus
  canTryCounter: boolean
  /** The server's time of the record, which tells a newer one from the same. */
  readAt: unknown
}

/**
 * The inactive form carries no other fields, so `status` has to be tested before any of them is
 * read.
 */
export type SportHomeState = { status: 'inactive' } | ActiveSportHome

/**
 * A missing claim and a claim without a reward both give undefined, which lets callers fall back
 * to the daily reward. A reward of 0 is kept as "0".
 */
const claimedReward = (claim: unknown) => {
  const reward = isRecord(claim) ? claim.reward : null
  return reward == null ? undefined : String(reward)
}

export const toSportHome = (home: MovementHome): SportHomeState => {
  // A locked partner counts as inactive even when the record says activated.
  if (!home.activated || home.status === 'LOCKED') return { status: 'inactive' }
  const { level, maxLevel, steps, requiredSteps, dailyReward, businessDate, nextLevel } = home
  return {
    status: 'active',
    level,
    maxLevel,
    steps,
    requiredSteps,
    dailyReward,
    businessDate,
    equity: movementBalance(home, 'EQUITY'),
    rewardClaimed: home.claimed === true,
    claimedReward: claimedReward(home.claim),
    claimable: home.status === 'CLAIMABLE',
    nextLevel: nextLevel && {
      level: nextLevel.level,
      upgradeCost: nextLevel.upgrade_cost,
      dailyReward: nextLevel.daily_reward,
      requiredSteps: nextLevel.required_steps,
    },
    stepSyncStatus: 'unavailable',
    canTryCounter: false,
    readAt: home.serverTime,
  }
}

/** The home as the step sync completes it: a count of 0 says nothing until the phone has confirmed it for that day. */
export const withStepSync = (
  state: SportHomeState,
  { status, sample }: Pick<SportStepSync, 'status' | 'sample'>,
): SportHomeState => {
  if (state.status === 'inactive') return state
  // Only a 0 is in doubt, so a positive count passes with whatever sample. With 'baseline' a 0
  // becomes null, with 'confirmed' it stays 0.
  const isConfirmed = sample === 'confirmed' || sample === 'counter-available'
  return {
    ...state,
    steps: state.steps === 0 && !isConfirmed ? null : state.steps,
    stepSyncStatus: status,
    canTryCounter: status === 'counter-permission-required' || sample === 'counter-available',
  }
}

const TARGET_BEFORE_ACTIVATION = 1000

/**
 * Compared as text, "99.5" would rank above "100"; as decimal units it falls short.
 */
const canAfford = (equity: AmountText, cost: AmountText) => {
  try {
    return decimalUnits(equity) >= decimalUnits(cost)
  } catch {
    // A balance that is no amount pays for nothing.
    return false
  }
}

/** Everything that the screen draws from the home. */
export const sportFigures = (state: SportHomeState) => {
  if (state.status === 'inactive') {
    const target = TARGET_BEFORE_ACTIVATION
    // Has the same shape as the active result, so callers can read the figures without testing the
    // status.
    return { target, steps: null, percent: 0, reward: '—', isTop: false, next: null, affordable: false, reached: false }
  }
  const target = state.requiredSteps
  // Rounds down to whole steps and lifts negatives to 0: 7,999.6 counts as 7,999 and doesn't reach
  // 8,000.
  const steps = state.steps === null ? null : Math.max(0, Math.floor(state.steps))
  const isTop = isMovementMaxLevel(state)
  // At the top level a next level in the record is ignored, which also makes `affordable` false.
  const next = isTop ? null : state.nextLevel
  // The percentage is rounded down, so 7,999 of 8,000 shows 99 and not a full bar before the
  // target is reached. More steps than the target stay at 100.
  return {
    target,
    steps,
    percent: steps === null ? 0 : Math.min(100, Math.floor((steps / target) * 100)),
    reward: state.dailyReward,
    isTop,
    next,
    affordable: next !== null && canAfford(state.equity, next.upgradeCost),
    reached: steps !== null && steps >= target,
  }
}

/**
 * Server and step count must agree: 8,000 steps with a status other than CLAIMABLE fail, and so
 * does CLAIMABLE with 7,500 of 8,000.
 */
export const canClaim = (state: SportHomeState, claimUnconfirmed: boolean): boolean =>
  state.status === 'active' &&
  state.claimable &&
  sportFigures(state).reached &&
  !state.rewardClaimed &&
  !claimUnconfirmed

/** What the claim button says, and whether it takes a press. */
export const claimButton = (
  state: SportHomeState,
  { claiming, claimUnconfirmed }: { claiming: boolean; claimUnconfirmed: boolean },
): { label: string; spoken: string; disabled: boolean } => {
  const { target, steps } = sportFigures(state)
  // The order decides. An unconfirmed claim goes first and hides every other wording, and the null
  // test has to precede the comparisons with the target. At 7,500 of 8,000 the last line gives
  // 还差500步.
  const idle = (): { label: string; spoken: string; disabled: boolean } => {
    if (claimUnconfirmed) return { label: '核对结果', spoken: '核对领取结果', disabled: false }
    if (state.status === 'inactive') return { label: '激活人物', spoken: '激活人物', disabled: false }
    if (state.rewardClaimed) {
      return { label: '已领取', spoken: `已领取 ${state.claimedReward ?? state.dailyReward} 股权`, disabled: true }
    }
    if (canClaim(state, claimUnconfirmed)) return { label: '领取奖励', spoken: '领取奖励', disabled: false }
    if (steps === null) return { label: '待同步', spoken: '等待步数同步', disabled: true }
    // Gets here only when `canClaim` refused, so the steps suffice but the server doesn't offer
    // the reward yet.
    if (steps >= target) return { label: '待更新', spoken: '达标状态待更新', disabled: true }
    return { label: `还差${target - steps}步`, spoken: `还差 ${target - steps} 步`, disabled: true }
  }
  // While claiming only the label changes and the press is blocked; the spoken text remains the
  // idle one.
  return claiming ? { label: '领取中', spoken: idle().spoken, disabled: true } : idle()
}

/**
 * A status without an entry here falls back to 更新步数 in `syncLabel`.
 */
const syncLabels: Partial<Record<StepSyncStatus, string>> = {
  'permission-required': '授权计步',
  retry: '重试',
  unavailable: '计步说明',
}

export const syncLabel = ({ stepSyncStatus, canTryCounter }: ActiveSportHome): string => {
  // Tested first, so a denied permission leads to the settings wording even when the counter could
  // be tried.
  if (stepSyncStatus === 'permission-denied') return '去设置'
  return canTryCounter ? '用手机计步' : (syncLabels[stepSyncStatus] ?? '更新步数')
}

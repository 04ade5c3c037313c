import type { AmountText } from '#/core/backend/walletAmounts'
import { type Fields, fields } from '#/core/read/fields'

export const MOVEMENT_MAX_LEVEL = 50

const STATUSES = ['LOCKED', 'WALKING', 'CLAIMABLE', 'CLAIMED'] as const

export type MovementStatus = (typeof STATUSES)[number]

/** The terms of one level. */
export interface MovementLevel {
  level: number
  required_steps: number
  upgrade_cost: AmountText
  daily_reward: AmountText
}

/** The server's record of the user's partner on one business day. */
export interface MovementHome {
  activated: boolean
  status: MovementStatus
  /** 0 until activated. */
  level: number
  maxLevel: number
  steps: number
  requiredSteps: number
  dailyReward: AmountText
  /** A Beijing date, "2026-05-01". */
  businessDate: string
  wallets: unknown[]
  /** Null at the top, and when the server has no terms to offer. */
  nextLevel: MovementLevel | null
  claimed?: unknown
  claim?: unknown
  serverTime?: unknown
}

const readMovementLevel = (row: Fields, lowest = 1, highest = MOVEMENT_MAX_LEVEL): MovementLevel => ({
  ...row.record,
  level: row.integer('level', lowest, highest),
  required_steps: row.integer('required_steps', 1),
  upgrade_cost: row.amount('upgrade_cost'),
  daily_reward: row.amount('daily_reward'),
})

const notSynced = () => new Error('人物数据暂未同步完整，请刷新后重试。')

export const readMovementHome = (value: unknown): MovementHome => {
  const row = fields(value, notSynced)
  row.optional('maxLevel', name => row.oneOf(name, [MOVEMENT_MAX_LEVEL]))
  const activated = row.boolean('activated')
  const status = row.oneOf('status', STATUSES)
  const level = activated ? row.integer('level', 1, MOVEMENT_MAX_LEVEL) : row.integer('level', 0, 0)
  const wallets = row.record.wallets
  const home = {
    ...row.record,
    activated,
    status,
    level,
    maxLevel: MOVEMENT_MAX_LEVEL,
    steps: row.integer('steps'),
    requiredSteps: row.integer('requiredSteps', 1),
    dailyReward: row.amount('dailyReward'),
    businessDate: row.text('businessDate'),
    wallets: Array.isArray(wallets) ? wallets : row.fail('wallets'),
  }
  // Without a next level of its own a partner may come with any object here; it is dropped unread.
  const canRise = activated && level < MOVEMENT_MAX_LEVEL
  const nextLevel = row.nullable('nextLevel', name =>
    row.object(name, next => (canRise ? readMovementLevel(next, level + 1, level + 1) : null)),
  )
  return { ...home, nextLevel }
}

/** Null counts as the top, an absent value does not. */
export const isMovementMaxLevel = (home: { level: number; maxLevel?: number; nextLevel?: unknown }): boolean =>
  home.level >= (home.maxLevel ?? MOVEMENT_MAX_LEVEL) || home.nextLevel === null

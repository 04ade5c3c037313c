/*
 * Joins the list of levels with the partner's record. The record is read strictly and throws when
 * malformed, while unusable level rows are just left out.
 */
import type { AmountText } from '#/core/backend/walletAmounts'
import { type LooseRow, looseRows, looseText } from '#/core/read/looseRows'

import { readMovementHome } from '../movementHome'

interface LevelRow {
  level: number
  requiredSteps: string
  upgradeCost: AmountText | null
  dailyReward: AmountText | null
}

export interface LevelTable {
  rows: LevelRow[]
  /** 0 until the partner is activated. */
  currentLevel: number
  maxLevel: number
}

export const readLevelTable = (levels: unknown, home: unknown): LevelTable => {
  const { activated, level, maxLevel } = readMovementHome(home)
  // isSafeInteger converts nothing, so a level given as text fails here, and the type guard can
  // promise a number to the map below.
  const isShown = (row: LooseRow): row is LooseRow & { level: number } =>
    Number.isSafeInteger(row.level) && Number(row.level) >= 1 && Number(row.level) <= maxLevel
  const rows = looseRows(levels)
    .filter(isShown)
    .map(row => ({
      level: row.level,
      requiredSteps: looseText(row.required_steps),
      upgradeCost: looseText(row.upgrade_cost) || null,
      dailyReward: looseText(row.daily_reward) || null,
    }))
  // An inactive partner counts as level 0, which makes levelMark put '激活获得' on level 1.
  return { rows, currentLevel: activated ? level : 0, maxLevel }
}

/** The mark beside a level: where the user stands, and what comes next. */
export const levelMark = (level: number, currentLevel: number): string | null => {
  if (level === currentLevel) return '当前'
  if (level !== currentLevel + 1) return null
  return currentLevel > 0 ? '下一级' : '激活获得'
}

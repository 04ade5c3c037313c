/*
 * Checks which rows survive the reading of the level table and which mark a level gets for a given
 * user.
 */
import { levelMark, readLevelTable } from './levelTable'

/**
 * Level 0 gives a locked, inactive partner, because the reader refuses an active one without a
 * level.
 */
const home = (level: number) => ({
  activated: level > 0,
  status: level > 0 ? 'WALKING' : 'LOCKED',
  level,
  steps: 0,
  requiredSteps: 3000,
  dailyReward: '1',
  businessDate: '2026-03-02',
  wallets: [],
  nextLevel: null,
})

test('the level table holds the levels that exist', () => {
  // 0 and 51 are out of range, and '2' is dropped because text is not converted to a number.
  const levels = [0, 1, 50, 51, '2'].map(level => ({ level, required_steps: 3000 }))
  const table = readLevelTable(levels, home(0))
  expect(table).toMatchObject({ currentLevel: 0, maxLevel: 50 })
  expect(table.rows.map(({ level }) => level)).toEqual([1, 50])
  expect(() => readLevelTable(levels, { ...home(1), level: 0 })).toThrow('人物数据暂未同步完整，请刷新后重试。')
})

test.each([
  [1, 0, '激活获得'],
  [2, 0, null],
  [7, 7, '当前'],
  [8, 7, '下一级'],
  [6, 7, null],
])('level %p for a user on %p is marked %p', (level, current, mark) => expect(levelMark(level, current)).toBe(mark))

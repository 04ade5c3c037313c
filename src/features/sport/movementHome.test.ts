/*
 * Pins down which partner records the reader accepts, which it refuses, and when a partner counts
 * as being at the top. The cases start from one valid record and change a single part of it, so a
 * failure points at the rule concerned.
 */
import { isMovementMaxLevel, readMovementHome } from './movementHome'

/**
 * Named as the service sends it, with underscores, unlike the fields of the record around it.
 */
const next = (level: number) => ({ level, required_steps: 3800, upgrade_cost: '112', daily_reward: '6.6' })

/**
 * The changes are spread last and override the defaults; a field set to undefined stays as a key
 * but counts as absent for the reader.
 */
const home = (change: object = {}) => ({
  activated: true,
  status: 'WALKING',
  level: 7,
  maxLevel: 50,
  steps: 0,
  requiredSteps: 3700,
  dailyReward: '5.8',
  businessDate: '2026-03-02',
  wallets: [{ asset_code: 'EQUITY', available: '12.5', version: 3 }],
  nextLevel: next(8),
  claimed: false,
  ...change,
})

test.each<[string, object, object]>([
  ['no level cap named', { maxLevel: undefined }, { maxLevel: 50 }],
  ['the top level, whatever comes next', { level: 50, nextLevel: { odd: true } }, { nextLevel: null, maxLevel: 50 }],
  ['a partner who still sleeps', { activated: false, level: 0, nextLevel: {} }, { nextLevel: null }],
  ['no terms on offer', { nextLevel: null }, { nextLevel: null }],
  ['fields that nobody knows', { claim: { reward: '5.8' }, mood: 'glad' }, { mood: 'glad' }],
])('accepts %s', (_, change, expected) => {
  // The result is read a second time and must come out equal, so whatever the reader returns also
  // has to pass its own checks.
  const read = readMovementHome(home(change))
  expect(read).toMatchObject(expected)
  expect(readMovementHome(read)).toEqual(read)
})

// At level 50 a next level of null is accepted, but undefined is refused: even at the top the
// field has to be there. For a partner on level 7, the next level has to be exactly 8, so 9 fails.
test.each<[string, unknown]>([
  ['a list', []],
  ['another level cap', home({ maxLevel: 60 })],
  ['a level cap as text', home({ maxLevel: '50' })],
  ['an activated partner of level 0', home({ level: 0 })],
  ['a sleeping partner with a level', home({ activated: false, level: 1 })],
  ['a level above the cap', home({ level: 51 })],
  ['an unknown status', home({ status: 'RUNNING' })],
  ['no target', home({ requiredSteps: 0 })],
  ['steps that are no whole number', home({ steps: 0.5 })],
  ['a signed reward', home({ dailyReward: '-1' })],
  ['a reward with separators', home({ dailyReward: '1,000' })],
  ['an absent next level', home({ level: 50, nextLevel: undefined })],
  ['a next level that skips one', home({ nextLevel: next(9) })],
  ['next terms without a target', home({ nextLevel: { ...next(8), required_steps: 0 } })],
  ['a cost with an exponent', home({ nextLevel: { ...next(8), upgrade_cost: '1e3' } })],
])('refuses %s', (_, value) => {
  expect(() => readMovementHome(value)).toThrow('人物数据暂未同步完整，请刷新后重试。')
})

// Level 3 is far below the cap, so there the outcome rests on null alone. Level 50 reaches the
// default cap, and the object given as next level no longer matters.
test('counts as the top without a next level, but not when none was named', () => {
  expect(isMovementMaxLevel({ level: 3, nextLevel: null })).toBe(true)
  expect(isMovementMaxLevel({ level: 3 })).toBe(false)
  expect(isMovementMaxLevel({ level: 50, nextLevel: {} })).toBe(true)
})

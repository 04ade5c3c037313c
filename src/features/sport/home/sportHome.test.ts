/*
 * Checks the claim button, whether an upgrade is affordable, and how a step count of 0 is read.
 * Records take the same path as in the app code, through `readMovementHome` and `toSportHome`,
 * with `withStepSync` added where the count matters. Each case states only what differs from a
 * base of level 7, 7,500 of 8,000 steps and 99.5 equity.
 */
import { readMovementHome } from '../movementHome'
import { claimButton, sportFigures, syncLabel, toSportHome, withStepSync } from './sportHome'

/**
 * The spread is shallow: a case that passes `wallets` or `nextLevel` replaces the whole value.
 */
const home = (change: object = {}) =>
  readMovementHome({
    activated: true,
    status: 'WALKING',
    level: 7,
    steps: 7500,
    requiredSteps: 8000,
    dailyReward: '5.8',
    businessDate: '2026-03-02',
    wallets: [{ asset_code: 'EQUITY', available: '99.5' }],
    nextLevel: { level: 8, required_steps: 8100, upgrade_cost: '100', daily_reward: '6.6' },
    ...change,
  })

const sleeping = { activated: false, level: 0, nextLevel: null }
const reached = { steps: 8000 }
/**
 * The flag is needed beside the status, because `toSportHome` takes `rewardClaimed` from
 * `claimed`.
 */
const claimed = { ...reached, status: 'CLAIMED', claimed: true }

// The columns are the change to the home, the change to the claim's progress, then label, spoken
// text and disabled. In two rows the server's status and the step count disagree, and neither
// alone may enable the claim.
test.each<[string, object, object, string, string, boolean]>([
  ['before activation', sleeping, {}, '激活人物', '激活人物', false],
  ['a locked partner', { status: 'LOCKED' }, {}, '激活人物', '激活人物', false],
  ['on the way', {}, {}, '还差500步', '还差 500 步', true],
  ['steps not known yet', { steps: 0 }, {}, '待同步', '等待步数同步', true],
  ['reached, server behind', reached, {}, '待更新', '达标状态待更新', true],
  ['server ahead of the steps', { status: 'CLAIMABLE' }, {}, '还差500步', '还差 500 步', true],
  ['ready', { ...reached, status: 'CLAIMABLE' }, {}, '领取奖励', '领取奖励', false],
  ['under way', { ...reached, status: 'CLAIMABLE' }, { claiming: true }, '领取中', '领取奖励', true],
  ['unconfirmed', { ...reached, status: 'CLAIMABLE' }, { claimUnconfirmed: true }, '核对结果', '核对领取结果', false],
  ['claimed', { ...claimed, claim: { reward: '5.0' } }, {}, '已领取', '已领取 5.0 股权', true],
  ['claimed, amount not told', { ...claimed, claim: null }, {}, '已领取', '已领取 5.8 股权', true],
])('claim button: %s', (_, change, progress, label, spoken, disabled) => {
  // With no sample a count of 0 turns into null, which is why that row expects 待同步 and not 8,000
  // missing steps.
  const state = withStepSync(toSportHome(home(change)), { status: 'ready', sample: null })
  const button = claimButton(state, { claiming: false, claimUnconfirmed: false, ...progress })
  expect(button).toEqual({ label, spoken, disabled })
})

test('an upgrade needs the equity to the last digit', () => {
  const figuresWith = (available: string) =>
    sportFigures(toSportHome(home({ wallets: [{ asset_code: 'EQUITY', available }] })))
  // 99.5 misses the cost of 100 by half a unit, and a balance that isn't a number has to give
  // false, not throw.
  expect(['99.5', '100', 'much'].map(equity => figuresWith(equity).affordable)).toEqual([false, true, false])
})

test('a server count of 0 counts only after the phone has confirmed it', () => {
  const shown = (sample: 'confirmed' | 'baseline' | 'counter-available') => {
    const state = withStepSync(toSportHome(home({ steps: 0 })), { status: 'ready', sample })
    return { steps: sportFigures(state).steps, sync: state.status === 'active' && syncLabel(state) }
  }
  expect(shown('baseline')).toEqual({ steps: null, sync: '更新步数' })
  expect(shown('confirmed')).toEqual({ steps: 0, sync: '更新步数' })
  expect(shown('counter-available')).toEqual({ steps: 0, sync: '用手机计步' })
})

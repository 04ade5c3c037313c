/*
 * Tests the sport home controller together with the real movement operations and home readers;
 * only the service behind them is fake. Each test builds a rig with prepared answers, runs an
 * operation and compares the codes sent with the resulting state. A later read of the home is
 * played by hand, which shows how unconfirmed claims, activations and upgrades are settled.
 */
import { NotSentError } from '#/core/backend/errors'
import { codedError } from '#/core/journal/codedError'
import { FakeLifestyle } from '#/core/session/testing/FakeLifestyle'
import { tradePasswordCancelled } from '#/core/session/tradePasswordPayments'

import { readMovementHome } from '../movementHome'
import { movementOperations } from './movementOperations'
import { toSportHome } from './sportHome'
import { SportHomeController } from './SportHomeController'

/**
 * Moves the server time on by a minute with each record, so that two homes with otherwise equal
 * content still count as separate reads.
 */
let minute = 0

/**
 * An active partner at level 7 with the day's steps done and 500 equity, enough for the 112.50 of
 * the next level; a test changes just the fields it is about.
 */
const record = (change: object = {}) => ({
  activated: true,
  status: 'CLAIMABLE',
  level: 7,
  steps: 8000,
  requiredSteps: 3700,
  dailyReward: '5.8',
  businessDate: '2026-03-02',
  wallets: [{ asset_code: 'EQUITY', available: '500' }],
  nextLevel: { level: 8, required_steps: 3800, upgrade_cost: '112.50', daily_reward: '6.6' },
  claimed: false,
  serverTime: `2026-03-02T04:${String(minute++ % 60).padStart(2, '0')}:00Z`,
  ...change,
})

const sleeping = { activated: false, status: 'LOCKED', level: 0, nextLevel: null }
/**
 * Exactly 32 characters, the length that an activation code must have.
 */
const CODE = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789'

const rig = (answers: Record<string, unknown>, first: object = {}) => {
  const lifestyle = new FakeLifestyle(answers)
  const onAttempt = jest.fn()
  const query = { data: readMovementHome(record(first)), loading: false, error: undefined as string | undefined }
  const refresh = jest.fn(async () => {})
  // Built at each call, so an operation sees the query as it is then, including a loading flag
  // that a test sets after the rig was made.
  const operations = () =>
    movementOperations({ api: lifestyle.api(), query: { ...query, refresh }, refreshLifestyle: () => {}, onAttempt })
  const actions = {
    onActivate: (code: string) => operations().activate(code),
    onClaimReward: () => operations().claim(),
    onUpgrade: () => operations().upgrade(),
    onSyncSteps: async () => {},
    onRefresh: refresh,
  }
  const controller = new SportHomeController(toSportHome(query.data), actions)
  /** As when the next read of the home has come. */
  const see = (change: object) => {
    // Follows the order of a render: the query gets the new home first, then the controller is
    // told.
    query.data = readMovementHome(record(change))
    controller.update(toSportHome(query.data), actions)
  }
  const sent = () => lifestyle.sent.map(({ code }) => code)
  return { lifestyle, controller, query, refresh, onAttempt, see, sent, state: controller.getSnapshot }
}

/**
 * This carries NETWORK_ERROR, while the controller leaves a result open only for RESULT_UNKNOWN;
 * the operations in between make that change.
 */
const LOST = codedError('NETWORK_ERROR', '实时请求超时，请稍后重试')

test('claims once for a double tap and tells the reward', async () => {
  const { controller, sent, state, refresh } = rig({ 210104: { reward: '5.8' } })
  // Both calls start before either is answered. The first sets its flag before it waits, so the
  // second returns without sending.
  await Promise.all([controller.claimReward(), controller.claimReward()])
  expect(sent()).toEqual(['210104'])
  expect(refresh).toHaveBeenCalledTimes(1)
  expect(state()).toMatchObject({ dialog: 'feedback', isOpen: true, feedback: '已领取 5.8 股权', claiming: false })
})

// Each row gives a name, the change in the next home and the feedback expected. An empty feedback
// means that the question is closed without a success message.
test.each<[string, object, string]>([
  ['booked', { status: 'CLAIMED', claimed: true, claim: { reward: '5.8' } }, '已领取 5.8 股权'],
  ['not booked, so that it can be claimed again', {}, ''],
  ['of a day that is over', { businessDate: '2026-03-03', status: 'WALKING', steps: 0 }, ''],
])('a claim without a reply stays open until the next home shows it %s', async (_, next, feedback) => {
  const { controller, see, sent, state } = rig({ 210104: LOST })
  await controller.claimReward()
  expect(state()).toMatchObject({ claimUnconfirmed: true, claimError: '暂未收到领取结果。' })
  // A further claim while the result is open sends nothing; the list still holds the one request.
  await controller.claimReward()
  expect(sent()).toEqual(['210104'])

  see(next)
  expect(state()).toMatchObject({ claimUnconfirmed: false, claimError: '', feedback })
})

test('a refused claim, and one that was never sent, are no open results', async () => {
  const refused = rig({ 210104: codedError('CONFLICT', '今日奖励已领取') })
  await refused.controller.claimReward()
  expect(refused.state()).toMatchObject({ claimUnconfirmed: false, claimError: '今日奖励已领取' })

  // Nothing left the phone here, so there is no result to wait for and the user may try again.
  const offline = rig({ 210104: new NotSentError('连接恢复后可继续操作') })
  await offline.controller.claimReward()
  expect(offline.state()).toMatchObject({ claimUnconfirmed: false, claimError: '连接恢复后可继续操作' })
})

test('activates with a code in any case, and only with a whole one', async () => {
  const answers = { 210102: { activated: true, level: 1 }, 210101: {}, 210109: LOST, 210112: {} }
  const { controller, lifestyle, onAttempt, state } = rig(answers, sleeping)
  // 31 characters, 33 characters, and 32 with a hyphen among them: each breaks the rule in one
  // way.
  for (const code of [CODE.slice(1), `${CODE}1`, CODE.replace('A', '-')]) {
    controller.enterCode(code)
    await controller.activate()
    expect(state().activationError).toBe('请输入 32 位字母或数字组成的激活码')
  }
  expect(lifestyle.sent).toEqual([])

  // Spaces and lower case are accepted in the field, but the service receives the trimmed code in
  // capitals.
  controller.enterCode(` ${CODE.toLowerCase()} `)
  await controller.activate()
  expect(lifestyle.sent[0]).toEqual({ code: '210102', data: { code: CODE }, scope: 'movement:activate' })
  expect(state()).toMatchObject({ code: '', feedback: '伙伴已激活，完成每日步数即可领取股权', dialog: 'feedback' })
  expect(onAttempt).toHaveBeenCalledTimes(1)
})

test('an unconfirmed activation keeps its card until the partner is awake', async () => {
  const { controller, see, state, onAttempt } = rig({ 210102: codedError('RESULT_UNKNOWN', '待确认') }, sleeping)
  controller.open('activate')
  controller.enterCode(CODE)
  await controller.activate()
  expect(onAttempt).toHaveBeenCalledTimes(1)
  // The partner still sleeps in this home, so nothing is settled and the typed code stays.
  see(sleeping)
  expect(state()).toMatchObject({ isOpen: true, activationUnconfirmed: true, code: CODE })
  see({ level: 1, nextLevel: null })
  expect(state()).toMatchObject({ isOpen: false, activationUnconfirmed: false, code: '' })
})

test('upgrades behind the password panel and shows the outcome', async () => {
  // The reply tells a cost of 112 where the home said 112.50, which shows that the message takes
  // its figures from the reply.
  const mutate = jest.fn(() => ({ level: 8, cost: 112 }))
  const { controller, lifestyle, state } = rig({ 210105: mutate })
  controller.open('upgrade')
  // Not awaited yet: the card must already be gone while the request is under way, to leave the
  // screen to the password panel.
  const upgrade = controller.upgrade()
  expect(state()).toMatchObject({ isOpen: false, upgrading: true })
  await upgrade
  expect(lifestyle.sent).toEqual([{ code: '210105', data: { expectedLevel: 7 }, scope: 'movement:upgrade' }])
  expect(state()).toMatchObject({ dialog: 'success', isOpen: true, success: '伙伴已升至 Lv.8\n消耗 112 股权' })
})

test('a closed password panel leaves nothing behind, an open result its card until the level rises', async () => {
  const answers: Record<string, unknown> = { 210105: tradePasswordCancelled() }
  const { controller, see, state } = rig(answers)
  controller.open('upgrade')
  await controller.upgrade()
  expect(state()).toMatchObject({ isOpen: false, upgradeError: '', upgrading: false })

  // The same rig gets another answer, so the second upgrade also proves that the cancelled one
  // left no lock behind.
  answers['210105'] = codedError('RESULT_UNKNOWN', '待确认')
  await controller.upgrade()
  // Level 7 is not above the level at the start, so the card stays; level 8 in the next home
  // closes it.
  see({})
  expect(state()).toMatchObject({ dialog: 'upgrade', isOpen: true, upgradeError: '待确认', upgradeUnconfirmed: true })
  see({ level: 8, nextLevel: null })
  expect(state()).toMatchObject({ isOpen: false, upgradeError: '', upgradeUnconfirmed: false })
})

test('upgrades nobody from a home that may be old', async () => {
  const { controller, query, sent, state, onAttempt } = rig({})
  // The controller lets this upgrade through, as the equity suffices. The operation itself refuses
  // it, before it counts as an attempt.
  query.loading = true
  await controller.upgrade()
  expect(state().upgradeError).toBe('人物信息尚未更新，请刷新后再确认升级。')
  expect(sent()).toEqual([])
  expect(onAttempt).not.toHaveBeenCalled()
})

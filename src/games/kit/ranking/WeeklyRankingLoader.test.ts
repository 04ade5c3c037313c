import { BackendError } from '#/core/backend/errors'
import { ManualClock, settle } from '#/platform/testing/ManualClock'
import { ScriptedAppState } from '#/platform/testing/ScriptedAppState'

import { rankingReply } from './testing/rankingReply'
import { type RankingInputs, rankingView, WeeklyRankingLoader } from './WeeklyRankingLoader'

type Answer = (type: number) => unknown

const setUp = async (change: Partial<RankingInputs> = {}, answer: Answer = type => rankingReply({ type })) => {
  const clock = new ManualClock()
  const appState = new ScriptedAppState()
  const loader = new WeeklyRankingLoader({ clock, appState })
  const script = { answer }
  const getGameWeeklyRanking = jest.fn(async (_: string, type: number) => script.answer(type))
  let inputs: RankingInputs = {
    gameCode: 'VAV',
    active: true,
    refreshKey: 0,
    pollCurrent: false,
    pollPending: false,
    userId: '7',
    connectionState: 'ready',
    sessionEpoch: 1,
    getSessionEpoch: () => inputs.sessionEpoch,
    serverClock: null,
    weeklyRewardRevision: 0,
    getGameWeeklyRanking,
    retryRealtime: async () => undefined,
    ...change,
  }
  const update = async (next: Partial<RankingInputs> = {}) => {
    inputs = { ...inputs, ...next }
    loader.update(inputs)
    await settle()
  }
  await update()
  /** The weeks asked for since the last look. */
  const asked = () => getGameWeeklyRanking.mock.calls.splice(0).map(([, type]) => type)
  return { clock, appState, loader, script, update, asked, view: () => rankingView(loader.getSnapshot(), inputs) }
}

test('reads both weeks, keeps them over a change of the tab, and shows the newest pool on either', async () => {
  const { loader, view, asked } = await setUp({}, type =>
    rankingReply({ type, poolVersion: type === 1 ? 7 : 9, poolAmount: type === 1 ? '70' : '90' }),
  )
  expect(asked()).toEqual([1, 2])
  expect(view()).toMatchObject({
    data: { type: 1, poolAmount: '90', poolVersion: 9 },
    poolAmount: '90',
    loading: false,
  })
  loader.setPeriodType(2)
  expect(view()).toMatchObject({ data: { type: 2 }, loading: true, periodType: 2 })
})

test.each<[string, Answer, string]>([
  ['another game’s reply', () => rankingReply({ gameCode: 'VOD' }), '排行榜暂时无法更新，请重试'],
  ['a lost answer', () => Promise.reject(new BackendError('超时')), '排行榜暂时无法更新，请重试'],
  ['a busy server', () => Promise.reject(new BackendError('忙', 'SERVER_BUSY')), '排行榜正在更新，稍后自动重试'],
  ['a maintenance notice', () => Promise.reject(new BackendError('系统维护至 6:00')), '系统维护至 6:00'],
])('keeps what it has beside the error of %s', async (_, answer, error) => {
  const { loader, script, view } = await setUp()
  script.answer = answer
  loader.refresh()
  await settle()
  expect(view()).toMatchObject({ data: { type: 1 }, error, loading: false })
})

test('asks again while the pool moves, while last week is being settled and while the server is busy', async () => {
  const pending = { status: 'PENDING', assetCode: 'CANDY', rewardAmount: '0' }
  const { clock, script, asked } = await setUp({ pollCurrent: true, pollPending: true }, type =>
    rankingReply({ type, ...(type === 2 && { myReward: pending }) }),
  )
  asked()
  await clock.advance(30_000)
  expect(asked()).toEqual([1, 2, 1, 2, 1])
  script.answer = type => {
    if (type === 2) throw new BackendError('忙', 'SERVER_BUSY')
    return rankingReply({ rewardModel: undefined })
  }
  await clock.advance(15_000)
  asked()
  await clock.advance(20_000)
  expect(asked()).toEqual([2, 2])
})

test('a busy server is asked again even when an answer is lost', async () => {
  const { clock, script, asked, view } = await setUp({ pollCurrent: true }, () =>
    Promise.reject(new BackendError('忙', 'SERVER_BUSY')),
  )
  asked()
  script.answer = () => Promise.reject(new BackendError('超时'))
  await clock.advance(20_000)
  expect(asked()).toEqual([1, 1])
  expect(view().error).toBe('排行榜正在更新，稍后自动重试')
  script.answer = type => rankingReply({ type, rewardModel: undefined })
  await clock.advance(20_000)
  expect(asked()).toEqual([1])
})

test('turns to the new week by the server’s clock, and hides the old one at once', async () => {
  const lastSecond = Date.parse('2026-03-08T23:59:59+08:00')
  const { clock, loader, view, asked, script } = await setUp({}, type => rankingReply({ type, serverTime: lastSecond }))
  loader.setPeriodType(2)
  await settle()
  asked()
  script.answer = type => rankingReply({ type, serverTime: lastSecond + 1050 })
  await clock.advance(1049)
  expect(asked()).toEqual([])
  await clock.advance(1)
  expect(asked()).toEqual([1, 2])
  expect(view().periodType).toBe(1)
})

test('drops what arrives for another week, another user or a phone in a pocket', async () => {
  const { appState, update, view, asked, script, loader } = await setUp({}, type =>
    rankingReply({ type, serverTime: Date.parse('2026-03-10T12:00:00+08:00') }),
  )
  // Asked once with the phone's week, then again with the server's.
  expect(asked().slice(0, 4)).toEqual([1, 2, 1, 2])
  expect(view().data).not.toBeNull()

  let answer: (reply: unknown) => void = () => undefined
  script.answer = () => new Promise(resolve => (answer = resolve))
  loader.refresh()
  appState.change('background')
  answer(rankingReply({ poolAmount: '1' }))
  await settle()
  expect(view()).toMatchObject({ data: null, loading: false })

  appState.change('active')
  expect(view().data).not.toBeNull()
  await update({ userId: '8' })
  expect(view()).toMatchObject({ data: null, poolAmount: undefined })
  await update({ connectionState: 'offline' })
  expect(view().error).toBe('网络尚未连接，恢复后将自动更新排行榜')
})

test('a credited reward reads both weeks again, and a screen that has gone reads nothing', async () => {
  const { clock, loader, update, asked } = await setUp({ gameCode: 'VOD', pollCurrent: true }, type =>
    rankingReply({ type, gameCode: 'VOD' }),
  )
  expect(asked()).toEqual([1, 2])
  await update({ weeklyRewardRevision: 1 })
  expect(asked()).toEqual([1, 2])
  loader.close()
  await clock.advance(60_000)
  expect(asked()).toEqual([])
  expect(clock.pendingTimers).toBe(0)
})

test('a refresh without a connection looks for one', async () => {
  const retryRealtime = jest.fn(async () => undefined)
  const { loader, asked } = await setUp({ connectionState: 'offline', retryRealtime })
  loader.refresh()
  expect([asked(), retryRealtime.mock.calls.length]).toEqual([[], 1])
})

import { BackendError } from '#/core/backend/errors'
import { ManualClock, settle } from '#/platform/testing/ManualClock'
import { MemoryStorage } from '#/platform/testing/MemoryStorage'
import { ScriptedAppState } from '#/platform/testing/ScriptedAppState'

import { FakeLifestyle } from '../../testing/FakeLifestyle'
import { LiveQuery, type LiveQueryInputs, liveQueryState } from './LiveQuery'
import { LiveQueryCache, liveQueryKey } from './liveQueryCache'

const setUp = (options: Partial<LiveQueryInputs<unknown>> = {}, storage = new MemoryStorage()) => {
  const clock = new ManualClock()
  const appState = new ScriptedAppState()
  const cache = new LiveQueryCache(storage)
  const lifestyle = new FakeLifestyle()

  const openScreen = () => {
    const query = new LiveQuery<unknown>(cache, { clock, appState })
    const answers: ((answer: unknown) => void)[] = []
    const fetch = jest.fn(
      () =>
        new Promise((resolve, reject) => {
          answers.push(answer => (answer instanceof Error ? reject(answer) : resolve(answer)))
        }),
    )
    let asked = { isFocused: true, key: liveQueryKey(options.cacheKey ?? '', [1]), ...options }
    const inputs = () => ({ fetch, ...asked, api: lifestyle.api() })
    /** What a render does once its inputs have changed. */
    const render = (change: Partial<LiveQueryInputs<unknown>> = {}) => {
      asked = { ...asked, ...change }
      query.update(inputs())
    }
    const shown = () => liveQueryState(query.getSnapshot(), inputs(), cache)
    /** Answers the read that was started as the nth, counted from 0. */
    const answer = async (value: unknown, read = answers.length - 1) => {
      answers[read]?.(value)
      await settle()
    }
    const first = shown()
    render()
    return { query, fetch, render, shown, answer, first }
  }
  return { clock, appState, cache, storage, lifestyle, openScreen, ...openScreen() }
}

test('reads when shown, focused again, in the foreground again, at each interval and after a change of the account', async () => {
  const { clock, appState, lifestyle, fetch, render, answer, shown } = setUp()
  const reads = () => fetch.mock.calls.length
  expect([reads(), shown()]).toMatchObject([1, { loading: true, data: undefined }])
  await answer('a')
  expect(shown()).toMatchObject({ loading: false, data: 'a' })

  await clock.advance(60_000)
  expect(reads()).toBe(2)
  lifestyle.refresh()
  render()
  expect(reads()).toBe(3)
  appState.change('background')
  await answer('dropped')
  await clock.advance(180_000)
  expect([reads(), shown()]).toMatchObject([3, { loading: true, data: 'a' }])
  appState.change('active')
  expect(reads()).toBe(4)
  render({ isFocused: false })
  await answer('dropped')
  await clock.advance(180_000)
  expect([reads(), clock.pendingTimers, shown()]).toMatchObject([4, 0, { loading: true, data: 'a' }])
  render({ isFocused: true })
  expect(reads()).toBe(5)
  await answer('b')
  expect(shown()).toMatchObject({ loading: false, data: 'b' })
})

test('a reply that says the same keeps the objects that are shown, each for itself', async () => {
  const { query, answer, shown } = setUp()
  const page = (stock: number) => ({
    rows: [
      { id: 1, tags: ['新'] },
      { id: 2, stock },
    ],
    total: 2,
  })
  await answer(page(5))
  const first = shown().data as ReturnType<typeof page>
  void query.revalidate()
  await answer(page(5))
  expect(shown().data).toBe(first)
  void query.revalidate()
  await answer(page(4))
  const second = shown().data as ReturnType<typeof page>
  expect(second).toEqual(page(4))
  expect([second.rows[0] === first.rows[0], second.rows[1] === first.rows[1]]).toEqual([true, false])
  for (const other of [{ ...page(4), total: undefined }, { rows: page(4).rows }, [page(4)], null]) {
    void query.revalidate()
    await answer(other)
    expect(shown().data).toStrictEqual(other)
  }
})

test('polling and reading after changes can be turned off', async () => {
  const { clock, lifestyle, fetch, render } = setUp({ pollMs: 0, refreshOnRevision: false })
  lifestyle.refresh()
  render()
  await clock.advance(600_000)
  expect(fetch).toHaveBeenCalledTimes(1)
})

test('a read that takes longer than the interval still arrives', async () => {
  const { clock, fetch, render, answer, shown } = setUp({ pollMs: 5000 })
  await clock.advance(14_000)
  await answer('a', 0)
  expect([fetch.mock.calls.length, shown()]).toMatchObject([1, { data: 'a', loading: false }])
  await clock.advance(1000)
  expect(fetch).toHaveBeenCalledTimes(2)
  // Nobody waits for a read that a change has overtaken.
  render({ isFocused: false })
  render({ isFocused: true })
  await answer('b')
  await clock.advance(5000)
  expect([fetch.mock.calls.length, shown().data]).toEqual([4, 'b'])
})

test('only the newest read counts, and none of an earlier session', async () => {
  const { lifestyle, query, render, answer, shown, fetch } = setUp()
  void query.revalidate()
  await answer('newer', 1)
  await answer('older', 0)
  expect(shown().data).toBe('newer')
  void query.revalidate()
  lifestyle.changeSession()
  expect(shown()).toMatchObject({ data: undefined, loading: true })
  await answer('of the earlier user')
  render()
  expect([shown().data, fetch.mock.calls.length]).toEqual([undefined, 4])
  await answer('mine')
  expect(shown().data).toBe('mine')
})

test.each([
  [new BackendError('商品已售罄', 'SOLD_OUT'), '商品已售罄', 'SOLD_OUT', 'a'],
  [new Error('商品资料暂不完整'), '商品资料暂不完整', undefined, 'a'],
  [new TypeError("Cannot read property 'id' of undefined"), '暂时无法读取数据，请重试', undefined, 'a'],
  [new BackendError('无权查看', 'FORBIDDEN'), '无权查看', 'FORBIDDEN', undefined],
])('%s shows "%s"', async (failure, error, errorCode, data) => {
  const { query, answer, shown } = setUp({ cacheKey: 'shop' })
  await answer('a')
  void query.revalidate()
  await answer(failure)
  expect(shown()).toMatchObject({ error, errorCode, data, loading: false })
})

test('a refused read clears the same data on every screen, and a slower read does not bring it back', async () => {
  const { openScreen, answer, query, shown, cache } = setUp({ cacheKey: 'shop' })
  await answer('secret')
  const other = openScreen()
  expect(other.first).toMatchObject({ data: 'secret', loading: true })
  void query.revalidate()
  await answer(new BackendError('无权查看', 'FORBIDDEN'))
  await other.answer('secret')
  expect(other.shown()).toMatchObject({ data: undefined, error: '资料的状态或查看权限已变化，请重新加载。' })
  expect(shown().error).toBe('无权查看')
  cache.clear()
  expect(openScreen().first.data).toBeUndefined()
})

test('a kept value is shown after a restart while the first read runs, until the user signs out', async () => {
  const options = { cacheKey: 'home', persist: true }
  const before = setUp(options)
  await before.answer({ level: 3 })

  const restarted = setUp(options, before.storage)
  restarted.lifestyle.changeSession()
  restarted.render()
  expect(restarted.shown()).toMatchObject({ data: undefined, hydrating: true })
  await settle()
  expect(restarted.shown()).toMatchObject({ data: { level: 3 }, loading: true, hydrating: false })

  restarted.cache.clear()
  await settle()
  expect(before.storage.values.size).toBe(0)
})

test('while the channel is down the data stays, a maintenance notice too, and pulling connects again', async () => {
  const { lifestyle, query, render, answer, shown, fetch } = setUp()
  await answer('a')
  lifestyle.setReady(false)
  render()
  expect(shown()).toMatchObject({ data: 'a', loading: false, error: '连接暂不可用，恢复后自动刷新' })
  const pull = query.refresh()
  expect(shown()).toMatchObject({ loading: true, refreshing: true })
  await pull
  render()
  await answer(new BackendError('系统维护中，请稍后再来'))
  expect(fetch).toHaveBeenCalledTimes(2)
  void query.revalidate()
  lifestyle.setReady(false)
  render()
  expect(shown()).toMatchObject({
    data: 'a',
    loading: false,
    refreshing: false,
    error: '系统维护中，请稍后再来',
  })
})

test('a closed query leaves nothing behind', async () => {
  const { clock, query, answer, shown } = setUp({ cacheKey: 'shop' })
  query.close()
  await answer('late')
  expect([clock.pendingTimers, shown().data]).toEqual([0, undefined])
})

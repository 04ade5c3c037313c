/*
 * Runs the live team screen against a fake server and a fake clock. Answers are functions or
 * errors stored under a command code, and a test swaps them before the step that sends the next
 * request. What was asked is then read from `lifestyle.sent`, and what came of it from the screen.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native'

import { clearLiveQueryCache } from '#/core/session/lifestyle'
import { FakeLifestyle, FakeLifestyleProvider } from '#/core/session/testing/FakeLifestyle'
import { pass, press } from '#/core/session/testing/screenSteps'

import { LivePromotionTeam } from './LivePromotionTeam'

/**
 * One set of amounts serves every period and source, as these tests don't look at income.
 */
const assets = { EQUITY: '1', CANDY: '2', COUPON: '3' }
const block = { assets, bySource: { MOVEMENT: assets, BLIND_BOX: assets, AI: assets } }
const tier = { level: 1, name: '铜穗会员', directRequired: 3, indirectRequired: 3, teamPercent: 2 }

/**
 * Written with the server's key names, because it goes through the real reader.
 */
const friend = (id: number) => ({
  id,
  user_no: String(2_000_000 + id),
  nickname: `好友${id}`,
  avatar_url: null,
  registered_at: '2024-04-01T00:00:00Z',
  depth: 1,
  member: { active: true, effective: true, characterLevel: 3, tier },
  claimStatus: { claimedToday: true, claimedYesterday: true },
  inviter: null,
  contribution: { today: block, yesterday: block, cumulative: block },
})

/**
 * Echoes the offset and returns a single row whose id is one higher: offset 0 gives 好友1, offset 1
 * gives 好友2. The next page therefore starts at 1, after the rows received, and not at 20. Any
 * keyword gives an empty list.
 */
const pageAt = ({ offset, keyword }: Record<string, unknown>) => ({
  serverTime: '2024-05-01T04:00:00Z',
  businessDate: '2024-05-01',
  timezone: 'Asia/Shanghai',
  rows: keyword ? [] : [friend(Number(offset) + 1)],
  offset,
  limit: 20,
  total: 60,
  hasMore: true,
  counts: { total: 60, effective: 40, ineffective: 20 },
})

beforeEach(() => {
  jest.useFakeTimers()
  // The cache outlives a single render, so without this a test could start with the page of the
  // one before.
  clearLiveQueryCache()
})

const show = async () => {
  const lifestyle = new FakeLifestyle({ '260102': pageAt })
  render(
    <FakeLifestyleProvider lifestyle={lifestyle}>
      <LivePromotionTeam onBack={jest.fn()} onNavigate={jest.fn()} />
    </FakeLifestyleProvider>,
  )
  // Lets the first read finish, so the tests begin with a page on screen. `last` and `count` are
  // functions because they must look at the requests sent by the time of the call.
  await pass(0)
  return { lifestyle, last: () => lifestyle.sent.at(-1)?.data, count: () => lifestyle.sent.length }
}

test('a server that is late with its new day is asked once more, then at the usual pace', async () => {
  const { lifestyle, count } = await show()
  // 16:05 UTC is 00:05 on 2 May in Shanghai, yet the business date is still 1 May. Adding
  // `performance.now()` makes the server's time move along with the fake clock.
  lifestyle.answers['260102'] = (data: Record<string, unknown>) => ({
    ...pageAt(data),
    serverTime: new Date(Date.parse('2024-05-01T16:05:00Z') + performance.now()).toISOString(),
  })
  await press('刷新')
  const before = count()
  await pass(30_000)
  // One extra request in half a minute: a screen that kept asking until the date changed would
  // send more.
  expect(count()).toBe(before + 1)
})

test('typing a name sends one search, and starts an empty list', async () => {
  const { last, count } = await show()
  const before = count()
  const field = screen.getByLabelText('搜索好友昵称或用户号')
  // Each change comes 200 ms after the last, inside the pause of 300 ms, and so restarts it.
  for (const text of [' 山', ' 山间', ' 山间 ']) {
    fireEvent.changeText(field, text)
    await pass(200)
  }
  // After the third text 200 ms have gone by and nothing is sent; the next 100 ms complete the
  // pause. The keyword arrives without its outer spaces.
  expect(count()).toBe(before)
  await pass(100)
  expect(last()).toMatchObject({ keyword: '山间', offset: 0 })
  expect(count()).toBe(before + 1)
  expect(screen.getByText('暂无符合条件的好友')).toBeTruthy()
})

test('the present page stays until the next one has come, also when another read overtakes it', async () => {
  const { lifestyle, last } = await show()
  let arrive = () => {}
  // Every request puts its own resolver into `arrive`, so a later read replaces the earlier one,
  // which then stays pending. Calling `arrive` answers the latest.
  lifestyle.answers['260102'] = async (data: Record<string, unknown>) => {
    await new Promise<void>(resolve => (arrive = resolve))
    return pageAt(data)
  }
  fireEvent.press(screen.getByRole('button', { name: '下一页' }))
  await pass(0)
  expect(screen.getByText('好友1')).toBeTruthy()
  expect(screen.getByRole('button', { name: '下一页' })).toBeDisabled()

  // A change of the account makes every screen read again.
  act(lifestyle.refresh)
  await pass(0)
  // The overtaking read asks for the page the user was heading to, not the one still shown.
  expect(last()).toMatchObject({ offset: 1 })
  arrive()
  await pass(0)
  expect(screen.getByText('好友2')).toBeTruthy()

  lifestyle.answers['260102'] = pageAt
  fireEvent.press(screen.getByRole('tab', { name: '无效' }))
  await pass(0)
  expect(last()).toMatchObject({ effective: false, offset: 0 })
})

test('only the user turns pages: quiet reads stay, other lists and a refresh begin at the top', async () => {
  const { lifestyle, last, count } = await show()
  // Hides the imported `press` within this test, since tabs have to be pressed as well as buttons.
  const press = async (name: string, role: 'button' | 'tab' = 'button') => {
    fireEvent.press(screen.getByRole(role, { name }))
    await pass(0)
  }
  // The failed turn must not count: the second press shows 好友2, where a counted failure would have
  // led to 好友3.
  lifestyle.answers['260102'] = new Error('暂时无法读取')
  await press('下一页')
  lifestyle.answers['260102'] = pageAt
  await press('下一页')
  expect(screen.getByText('好友2')).toBeTruthy()

  const before = count()
  await pass(60_000)
  expect(count()).toBeGreaterThan(before)
  expect(last()).toMatchObject({ offset: 1 })
  expect(screen.getByText('好友2')).toBeTruthy()

  await press('间推好友', 'tab')
  await press('直推好友', 'tab')
  // Coming back to a list starts it at the top, though it was left at offset 1.
  expect(last()).toMatchObject({ depth: 1, offset: 0 })
  await press('下一页')
  await press('刷新')
  expect(last()).toMatchObject({ offset: 0 })
})

test('the list is read again when the business day is over', async () => {
  const { lifestyle, count } = await show()
  // 15:59:50 UTC is 23:59:50 in Shanghai, ten seconds before the day ends.
  const late = { businessDate: '2024-05-01', serverTime: '2024-05-01T15:59:50Z' }
  lifestyle.answers['260102'] = (data: Record<string, unknown>) => ({ ...pageAt(data), ...late })
  act(lifestyle.refresh)
  await pass(0)
  const before = count()
  // Nothing may be sent up to 10,999 ms. The read comes at 11,000 ms, one second after midnight.
  await pass(10_999)
  expect(count()).toBe(before)
  await pass(1)
  expect(count()).toBe(before + 1)
})

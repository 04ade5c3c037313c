/*
 * Drives the live incentive screen through its buttons and checks both what it shows and which
 * commands it sends. A fake lifestyle answers commands by code and records them in sent, so a test
 * swaps an entry of answers to decide what the next read or contribution meets. Time is Jest's
 * fake clock, moved on by pass, where pass(0) lets replies that are already due reach the screen.
 * The live query cache is cleared before each test, as figures kept from an earlier one would
 * count as data.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native'

import { codedError } from '#/core/journal/codedError'
import { clearLiveQueryCache } from '#/core/session/lifestyle'
import { FakeLifestyle, FakeLifestyleProvider } from '#/core/session/testing/FakeLifestyle'
import { pass } from '#/core/session/testing/screenSteps'

import { LiveIncentiveScreen } from './LiveIncentiveScreen'
import { dividendReply, replyWith } from './dividend/testing'

/**
 * Answers the second read that the screen waits for; without it the gate would stand in place of
 * the figures.
 */
const home = {
  activated: true,
  status: 'WALKING',
  level: 7,
  steps: 10,
  requiredSteps: 3700,
  dailyReward: '5.8',
  businessDate: '2024-05-01',
  wallets: [],
  nextLevel: null,
}

beforeEach(() => {
  jest.useFakeTimers()
  clearLiveQueryCache()
})

/**
 * Renders the screen and lets the first reads settle. reads counts afresh on each call, so a test
 * compares two calls rather than relying on a total.
 */
const show = async (dividend: unknown) => {
  const lifestyle = new FakeLifestyle({ '210101': home, '210107': dividend, '210106': {} })
  const onNavigate = jest.fn()
  render(
    <FakeLifestyleProvider lifestyle={lifestyle}>
      <LiveIncentiveScreen bottomInset={82} onNavigate={onNavigate} />
    </FakeLifestyleProvider>,
  )
  await pass(0)
  const reads = () => lifestyle.sent.filter(({ code }) => code === '210107').length
  return { lifestyle, onNavigate, reads }
}

const contribute = async (amount: string) => {
  fireEvent.press(screen.getByRole('button', { name: '投入股权' }))
  fireEvent.changeText(screen.getByLabelText('投入股权数量'), amount)
  fireEvent.press(screen.getByRole('button', { name: '下一步' }))
  fireEvent.press(screen.getByRole('button', { name: /^确认投入/ }))
  await pass(0)
}

test.each([
  ['every 20 seconds', 'READY', 20_000],
  ['every 5 seconds while the day is being settled', 'PENDING_SNAPSHOT', 5_000],
])('reads the dividend %s', async (_name, status, everyMs) => {
  // One millisecond short of the interval must bring no read, and the next one exactly one more.
  // PENDING_SNAPSHOT makes isSettling true, which cuts the interval from 20 to 5 seconds.
  const { reads } = await show(replyWith('yesterday.status', status))
  const first = reads()
  await pass(everyMs - 1)
  expect(reads()).toBe(first)
  await pass(1)
  expect(reads()).toBe(first + 1)
})

test('a contribution is sent once and shows the state after it', async () => {
  const { lifestyle } = await show(dividendReply())
  // Changed only after the first read, so 107.5 can appear only if the screen reads again once the
  // contribution is through.
  lifestyle.answers['210107'] = replyWith('position', '107.5')
  await contribute('7.50')
  expect(lifestyle.sent.filter(({ code }) => code === '210106')).toEqual([
    { code: '210106', data: { amount: '7.5' }, scope: 'movement:contribute' },
  ])
  expect(screen.getByText('投入成功')).toBeTruthy()
  expect(screen.getByText('107.5')).toBeTruthy()
})

test('a read that fails leaves the last figures and offers another try', async () => {
  const { lifestyle } = await show(dividendReply())
  // A null today makes the reader throw, so the poll at 20 seconds ends in an error while the
  // earlier data stays on screen.
  lifestyle.answers['210107'] = replyWith('today', null)
  await pass(20_000)
  expect(screen.getByText('分红数据暂未同步完整，请刷新后重试。')).toBeTruthy()
  expect(screen.getByText('我的本期参与')).toBeTruthy()
  lifestyle.answers['210107'] = dividendReply()
  fireEvent.press(screen.getByRole('button', { name: '重新加载' }))
  await pass(0)
  expect(screen.queryByText('分红数据暂未同步完整，请刷新后重试。')).toBeNull()
})

test('where only walkers share, the page leads to the day’s equity', async () => {
  const { onNavigate } = await show({ ...replyWith('totalContributedEquity', undefined), effectiveToday: false })
  fireEvent.press(screen.getByRole('button', { name: '去运动领取股权' }))
  expect(onNavigate).toHaveBeenCalledWith('/?tab=sport')
})

test('another contribution waits until the open one is checked', async () => {
  const { lifestyle } = await show(dividendReply())
  const entry = {
    scope: 'movement:contribute',
    code: '210106',
    data: { amount: '5' },
    requestId: 'mh-1',
    createdAt: '',
  }
  act(() => lifestyle.setPending([entry]))
  await act(async () => lifestyle.refresh())
  expect(screen.getByRole('button', { name: '投入股权' })).toBeDisabled()
  fireEvent.press(screen.getByRole('button', { name: '核对原操作' }))
  await pass(0)
  expect(screen.getByRole('button', { name: '投入股权' })).toBeEnabled()
})

test('the refusal of a checked contribution stays readable until the user contributes anew', async () => {
  const { lifestyle } = await show(dividendReply())
  const data = { amount: '5' }
  const entry = { scope: 'movement:contribute', code: '210106', data, requestId: 'mh-1', createdAt: '' }
  act(() => lifestyle.setPending([entry]))
  // Clears the entry before it throws: the refusal settles the operation, so nothing is pending
  // any more, yet its reason must stay readable.
  lifestyle.answers['210106'] = () => {
    lifestyle.setPending([])
    throw codedError('INSUFFICIENT_BALANCE', '股权余额不足')
  }
  await act(async () => lifestyle.refresh())
  fireEvent.press(screen.getByRole('button', { name: '核对原操作' }))
  await pass(0)
  expect(screen.getByRole('alert')).toHaveTextContent('股权余额不足')
  expect(screen.queryByText('有一笔投入结果待确认')).toBeNull()

  // This contribution succeeds, and the forgetFailure that follows it takes the old alert away.
  lifestyle.answers['210106'] = {}
  await contribute('7')
  expect(screen.getByText('投入成功')).toBeOnTheScreen()
  expect(screen.queryByText('股权余额不足')).toBeNull()
})

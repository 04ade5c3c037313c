import { act, fireEvent, render, screen } from '@testing-library/react-native'
import type { ReactElement } from 'react'

import { codedError } from '#/core/journal/codedError'
import { clearLiveQueryCache, type PendingOperation } from '#/core/session/lifestyle'
import { FakeLifestyle, FakeLifestyleProvider } from '#/core/session/testing/FakeLifestyle'
import { pass, button, press } from '#/core/session/testing/screenSteps'

import { LiveMyRentalsScreen } from './leases/LiveMyRentalsScreen'
import { LiveRentalLeaseScreen } from './leases/LiveRentalLeaseScreen'
import { LiveRentalRecordsScreen } from './records/LiveRentalRecordsScreen'
import { claimReply, leaseReply, recordReply } from './testing'

beforeEach(() => {
  jest.useFakeTimers()
  clearLiveQueryCache()
})

const page = (rows: unknown[], change: object = {}) => ({
  rows,
  total: rows.length,
  offset: 0,
  limit: 20,
  serverTime: '',
  ...change,
})

const openClaim = (scope: string): PendingOperation => ({
  scope,
  code: '230106',
  data: { leaseId: '12' },
  requestId: 'mh-1',
  createdAt: '',
})

const show = async (screenOf: ReactElement, answers: object = {}, pending: PendingOperation[] = []) => {
  const lifestyle = new FakeLifestyle({
    230104: page([leaseReply()], { total: 45 }),
    230105: leaseReply(),
    230106: claimReply(),
    230107: page([recordReply(1)]),
    ...answers,
  })
  lifestyle.setPending(pending)
  render(<FakeLifestyleProvider lifestyle={lifestyle}>{screenOf}</FakeLifestyleProvider>)
  await pass()
  const sent = (code: number) => lifestyle.sent.filter(command => command.code === String(code))
  return { lifestyle, sent }
}

const go = { onBack: jest.fn(), onRecords: jest.fn(), onOpenLease: jest.fn() }
const lease = (id = '12') => <LiveRentalLeaseScreen id={id} {...go} />

test('two presses claim the share of the day once, and the lease is read again', async () => {
  const { lifestyle, sent } = await show(lease())
  lifestyle.answers[230105] = leaseReply({ claimStatus: 'CLAIMED', claimableDate: null })
  fireEvent.press(button('领取昨日收益'))
  await press('领取昨日收益')
  expect(sent(230106)).toEqual([{ code: '230106', data: { leaseId: '12' }, scope: 'rental:claim:12:2025-03-10' }])
  expect(screen.getByLabelText('2025-03-09 收益 21.33 糖果已入账')).toBeOnTheScreen()
  expect(button('今日已领取')).toBeDisabled()
})

test('a claim left open on an earlier day is settled before anything new', async () => {
  const scope = 'rental:claim:12:2025-03-09'
  const { sent } = await show(lease(), { 230105: leaseReply({ claimStatus: 'CLAIMED' }) }, [
    openClaim('rental:claim:123:2025-03-08'),
    openClaim(scope),
  ])
  expect(screen.getByText('有一笔领取结果尚未确认，请先确认上次结果。')).toBeOnTheScreen()
  await press('确认上次领取结果')
  expect(sent(230106).map(command => command.scope)).toEqual([scope])
  expect(button('今日已领取')).toBeDisabled()
})

test('a claim that was still on its way when the page opened leaves it once it is settled', async () => {
  const { lifestyle } = await show(lease(), {}, [openClaim('rental:claim:12:2025-03-10')])
  expect(button('确认上次领取结果')).toBeEnabled()
  lifestyle.answers[230105] = leaseReply({ claimStatus: 'CLAIMED' })
  act(() => lifestyle.setPending([]))
  act(lifestyle.refresh)
  await pass()
  expect(button('今日已领取')).toBeDisabled()
  expect(screen.queryAllByRole('alert')).toEqual([])
})

const UNCERTAIN = '上次领取结果尚未确认，请点击确认结果。重试不会重复入账。'
test.each([
  [codedError('RESULT_UNKNOWN', ''), UNCERTAIN, '确认上次领取结果'],
  [codedError('RESULT_UNKNOWN', '系统维护至 8 点'), `系统维护至 8 点。${UNCERTAIN}`, '确认上次领取结果'],
  [codedError('INVALID_ARGUMENT', ''), '当前尚不可领取或领取窗口已结束，请刷新状态。', '领取昨日收益'],
  [codedError('CONFLICT', ''), '本次操作未完成，请刷新状态后重试。', '领取昨日收益'],
  [claimReply({ amount: 5 }), '领取已处理，请刷新状态或查看领取记录确认入账金额。', '领取昨日收益'],
])('case %#: a claim answered with %p says %s', async (answer, text, next) => {
  await show(lease(), { 230106: answer })
  await press('领取昨日收益')
  expect(screen.getByText(text)).toBeOnTheScreen()
  expect(button(next)).toBeEnabled()
})

test('an address without a lease asks for none', async () => {
  const { sent } = await show(lease(''))
  expect(sent(230105)).toEqual([])
  expect(screen.getByText('租机信息暂时无法读取，请刷新重试')).toBeOnTheScreen()
})

test('leases turn their pages by the size that the server gives, and a filter starts over', async () => {
  const { sent } = await show(<LiveMyRentalsScreen {...go} />)
  await press('下一页')
  expect(sent(230104).at(-1)?.data).toEqual({ offset: 20 })
  fireEvent.press(screen.getByRole('tab', { name: '已到期' }))
  await pass()
  expect(sent(230104).at(-1)?.data).toEqual({ status: 'COMPLETED', offset: 0 })
  await press(/^查看晨曦 5/)
  expect(go.onOpenLease).toHaveBeenCalledWith('12')
})

test.each([
  ['12', { leaseId: '12', offset: 0 }],
  [undefined, { offset: 0 }],
])('the claims of lease %s', async (leaseId, data) => {
  const { sent } = await show(<LiveRentalRecordsScreen leaseId={leaseId} onBack={go.onBack} />)
  expect(sent(230107)[0]?.data).toEqual(data)
  await press('晨曦 5，领取 5.00 糖果，查看明细')
  expect(screen.getByText('2025-03-09 09:00')).toBeOnTheScreen()
})

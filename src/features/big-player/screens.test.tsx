import { fireEvent, render, screen } from '@testing-library/react-native'
import type { ReactElement } from 'react'

import { codedError } from '#/core/journal/codedError'
import { clearLiveQueryCache, type PendingOperation } from '#/core/session/lifestyle'
import { FakeLifestyle, FakeLifestyleProvider } from '#/core/session/testing/FakeLifestyle'
import { pass, button, press } from '#/core/session/testing/screenSteps'
import { tradePasswordCancelled } from '#/core/session/tradePasswordPayments'
import { AppFeedbackProvider } from '#/ui/feedback/AppFeedbackProvider'

import { LiveBigPlayerRecordsScreen } from './records/LiveBigPlayerRecordsScreen'
import { LiveBigPlayerScreen } from './seats/LiveBigPlayerScreen'
import { LiveSocialInfoScreen } from './social/LiveSocialInfoScreen'
import { bidReceipt, heldSeat, holderReply, overviewReply, recordsReply, refundReply } from './testing'

beforeEach(() => {
  jest.useFakeTimers()
  clearLiveQueryCache()
})

const shows = (text: string | RegExp) => screen.queryByText(text) !== null

const open = (code: string, data: object): PendingOperation => ({
  scope: 'big-player:action',
  code,
  data: { ...data },
  requestId: 'mh-1',
  createdAt: '2025-03-10T17:30:00Z',
})

const show = async (page: ReactElement, answers: Record<string, unknown> = {}, pending: PendingOperation[] = []) => {
  const lifestyle = new FakeLifestyle({
    240101: overviewReply(),
    240102: bidReceipt('900'),
    240104: refundReply(),
    240105: recordsReply([]),
    220115: {},
    ...answers,
  })
  lifestyle.setPending(pending)
  render(
    <AppFeedbackProvider>
      <FakeLifestyleProvider lifestyle={lifestyle}>{page}</FakeLifestyleProvider>
    </AppFeedbackProvider>,
  )
  await pass()
  const sent = (code: number) => lifestyle.sent.filter(command => command.code === String(code))
  return { lifestyle, sent }
}

const seats = <LiveBigPlayerScreen onBack={jest.fn()} onRecords={jest.fn()} />
const social = <LiveSocialInfoScreen onBack={jest.fn()} />
const bidOnFirst = /^参与竞拍，第 1 号席位$/

test('a bid starts at the least amount and goes out as the user saw the seat', async () => {
  const { sent } = await show(seats)
  await press(bidOnFirst)
  expect(screen.getByLabelText('出价后的总押金').props.value).toBe('900')
  await press('确认出价')
  expect(sent(240102)).toEqual([
    { code: '240102', data: { slotId: 1, expectedVersion: '3', amount: '900' }, scope: 'big-player:action' },
  ])
  expect(sent(240105)[0]?.data).toEqual({ kind: 'bids', offset: 0 })
  expect(shows('确认出价')).toBe(false)
})

test('a bid is told as soon as it stands, however slow its records are', async () => {
  await show(seats, { 240105: () => new Promise(() => undefined) })
  await press(bidOnFirst)
  await press('确认出价')
  expect(shows('出价已确认')).toBe(true)
})

test('someone else takes the seat while the user decides: nothing can be confirmed any more', async () => {
  let reply = overviewReply()
  const { sent } = await show(seats, { 240101: () => reply })
  await press(bidOnFirst)
  reply = overviewReply({}, [heldSeat(1, '900', { version: 4 })])
  await pass(8000)
  expect(shows('位置已发生变化，请返回查看最新状态，再重新确认。')).toBe(true)
  await press('返回查看最新位置')
  expect(sent(240102)).toEqual([])
  await press(bidOnFirst)
  expect(screen.getByLabelText('出价后的总押金').props.value).toBe('1000')
})

test.each<[string, unknown, { dialog: boolean; text?: string }]>([
  ['refused', codedError('INSUFFICIENT_BALANCE', '糖果余额不足'), { dialog: true, text: '糖果余额不足' }],
  ['given up at the password', tradePasswordCancelled(), { dialog: false }],
])('a bid that is %s leaves the page ready for the next', async (_, failure, { dialog, text }) => {
  await show(seats, { 240102: failure })
  await press(bidOnFirst)
  fireEvent.changeText(screen.getByLabelText('出价后的总押金'), '950')
  await press('确认出价')
  expect(screen.queryByLabelText('出价后的总押金')?.props.value).toBe(dialog ? '950' : undefined)
  if (text) expect(shows(text)).toBe(true)
  expect(screen.queryAllByRole('alert')).toHaveLength(text ? 1 : 0)
})

test('a bid whose outcome is open locks every seat until it has been checked', async () => {
  const { lifestyle, sent } = await show(seats, {
    240102: () => {
      if (sent(240102).length > 1) return bidReceipt('900')
      lifestyle.setPending([open('240102', { slotId: 1, expectedVersion: '3', amount: '900' })])
      throw codedError('RESULT_UNKNOWN', '操作结果待确认')
    },
  })
  await press(bidOnFirst)
  await press('确认出价')
  expect(shows(/^第 1 号席位出价，总押金 900 糖果。/)).toBe(true)
  // The notice stands at the head of a long page.
  expect(shows('操作结果待确认，请先核对上次操作')).toBe(true)
  expect(screen.getAllByRole('alert')).toHaveLength(1)
  expect(button(/第 4 号席位$/)).toBeDisabled()
  await press('核对原操作')
  expect(button(/第 4 号席位$/)).toBeEnabled()
  expect(screen.queryAllByRole('alert')).toHaveLength(0)
})

test('a quiet read, however slow, takes no button from under the thumb', async () => {
  const { lifestyle, sent } = await show(seats)
  const reads = sent(240101).length
  lifestyle.answers[240101] = () => new Promise(() => undefined)
  await pass(9000)
  expect(sent(240101).length).toBeGreaterThan(reads)
  expect(button(bidOnFirst)).toBeEnabled()
})

test('a holder applies for the whole deposit', async () => {
  const { sent } = await show(seats, { 240101: holderReply('6000') })
  await press('申请退款')
  await press('确认申请退款')
  expect(sent(240104)[0]?.data).toEqual({ slotId: 2, expectedVersion: '3' })
})

test.each([
  ['COMMAND_NOT_FOUND', '资料暂时无法查看，请稍后重试。', false],
  ['SERVER_BUSY', '资料暂时未能更新，请重新加载。', true],
])('after %s the seats say so', async (code, text, keepsSeats) => {
  const answers: Record<string, unknown> = { 240101: overviewReply() }
  const { lifestyle } = await show(seats, answers)
  lifestyle.answers[240101] = codedError(code, '')
  await pass(8000)
  expect([shows(text), shows('大玩家席位')]).toEqual([true, keepsSeats])
})

test('contacts are saved trimmed, and polls leave what the user types alone', async () => {
  const { sent } = await show(social, { 240103: {} })
  fireEvent.changeText(screen.getByLabelText('微信（选填）'), ' lu-lu ')
  await pass(8000)
  await press('保存社交信息')
  expect(sent(240103)[0]?.data).toEqual({ wechat: 'lu-lu', qq: '' })
  expect(screen.getByLabelText('微信（选填）').props.value).toBe('lu-lu')
})

test('an open save locks the form, and fills it once it is settled', async () => {
  const saved = { wechat: 'saved-before', qq: '42' }
  await show(social, { 240103: {} }, [open('240103', saved)])
  expect(button('保存社交信息')).toBeDisabled()
  await press('核对原操作')
  expect(screen.getByLabelText('QQ（选填）').props.value).toBe('42')
  expect(button('保存社交信息')).toBeEnabled()
})

test('another kind of record, or the same once more, begins at its first page', async () => {
  const { sent } = await show(<LiveBigPlayerRecordsScreen onBack={jest.fn()} />, {
    240105: ({ offset }: { offset: number }) => recordsReply([], { total: 120, offset }),
  })
  await press('下一页')
  expect(sent(240105).at(-1)?.data).toEqual({ kind: 'bids', offset: 50 })
  fireEvent.press(screen.getByRole('tab', { name: '退款' }))
  await pass()
  expect(sent(240105).at(-1)?.data).toEqual({ kind: 'refunds', offset: 0 })
})

/*
 * Runs the live blind-box screens against a fake service that answers by command code and keeps
 * what was sent. `show` renders a page with the usual answers, or with some replaced, and with the
 * journal entries that a test wants. The tests then press what a user would press and look at the
 * texts, the navigation callbacks and the commands sent. Most of them guard the rule that a box
 * must not be paid for while the outcome of an earlier opening is open.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'
import type { ReactElement } from 'react'

import { codedError } from '#/core/journal/codedError'
import { clearLiveQueryCache, type PendingOperation } from '#/core/session/lifestyle'
import { FakeLifestyle, FakeLifestyleProvider } from '#/core/session/testing/FakeLifestyle'
import { pass, press } from '#/core/session/testing/screenSteps'

import {
  LiveBlindBoxEquipmentDetailScreen,
  LiveBlindBoxEquipmentScreen,
  LiveBlindBoxRecordsScreen,
} from './equipment/LiveEquipmentScreens'
import { LiveBlindBoxScreen } from './home/LiveBlindBoxScreen'
import { equipmentReply, homeReply, pageReply, payoutReply, receiptReply, zoneReply } from './testing'
import { LiveBlindBoxZoneScreen } from './zone/LiveBlindBoxZoneScreen'

// The query cache outlives a rendered page, so without clearing it a test could show what an
// earlier one had read.
beforeEach(() => {
  jest.useFakeTimers()
  clearLiveQueryCache()
})

/**
 * Keyed by command code. An answer can also be an error, or a function of the data that was sent,
 * as tests below show.
 */
const answers = {
  250101: homeReply(),
  250102: zoneReply(),
  250103: receiptReply(),
  250104: pageReply([equipmentReply()], { total: 120 }),
  250105: equipmentReply(),
  250106: pageReply([payoutReply(1)]),
  220115: { candy: '100.129' },
}

const show = async (page: ReactElement, change: { answers?: object; pending?: PendingOperation[] } = {}) => {
  const lifestyle = new FakeLifestyle({ ...answers, ...change.answers })
  lifestyle.setPending(change.pending ?? [])
  render(<FakeLifestyleProvider lifestyle={lifestyle}>{page}</FakeLifestyleProvider>)
  await pass()
  // The codes are numbers as keys above but strings in the commands sent, hence the conversion.
  const sent = (code: number) => lifestyle.sent.filter(command => command.code === String(code))
  return { lifestyle, sent }
}

/**
 * Has the same scope, code and data as the opening that the zone page sends itself, so it counts
 * as a readable entry.
 */
const opening: PendingOperation = {
  scope: 'blind-box:open',
  code: '250103',
  data: { zoneId: '4', configVersion: '7' },
  requestId: 'mh-1',
  createdAt: '2025-03-10T17:30:00Z',
}
/**
 * Shared by all the tests here, so the checks ask what a callback was called with and not how
 * often.
 */
const go = { onZone: jest.fn(), onBack: jest.fn(), onEquipment: jest.fn(), onDetail: jest.fn(), onRecords: jest.fn() }
const home = <LiveBlindBoxScreen bottomInset={82} {...go} />
/**
 * The sample zone reply is about zone 4. Any other id gets the same reply, which the page must
 * then refuse.
 */
const zonePage = (id = '4') => <LiveBlindBoxZoneScreen id={id} {...go} />

test('the tab leads to a zone, and to the one where an opening is still open', async () => {
  await show(home, { pending: [opening] })
  await press(/^晨光衫盒，28\.00 糖果，剩余 5 个，20 期自动产出，查看奖池$/)
  expect(go.onZone).toHaveBeenLastCalledWith('2')
  await press('核对原操作')
  expect(go.onZone).toHaveBeenLastCalledWith('4')
})

// Each row spoils one part of a good entry: the code, the data, with numbers where the page sends
// strings, or the request id, where 49 characters are already too many. With such an entry nobody
// can tell what became of the earlier opening, so a new one must wait.
test.each([
  ['of another command', { code: '250102' }],
  ['of a zone that cannot be', { data: { zoneId: 7, configVersion: 7 } }],
  ['with a request id too long to send', { requestId: 'x'.repeat(49) }],
])('a journal entry %s keeps every box shut', async (_, change) => {
  await show(zonePage(), { pending: [{ ...opening, ...change }] })
  expect(screen.getByText('暂时无法核对上次开盒，请重新加载后再操作。')).toBeOnTheScreen()
  expect(screen.getByRole('button', { name: '开启盲盒' })).toBeDisabled()
})

test('an opening goes out as the user saw it, and leads to what was won', async () => {
  const { sent } = await show(zonePage())
  await press('开启盲盒')
  await press('确认支付并开盒')
  // The config version goes out beside the zone, which ties the payment to the offer that was on
  // the screen.
  expect(sent(250103)).toEqual([{ code: '250103', data: { zoneId: '4', configVersion: '7' }, scope: 'blind-box:open' }])
  // Leaves the animation at once, so the test need not sit through it.
  fireEvent(screen.getByLabelText('盲盒开盒动画'), 'accessibilityEscape')
  await pass()
  await press('查看装备')
  // This id is 2^53 + 1, which a JavaScript number cannot hold. It arrives intact only if it stays
  // a string all the way.
  expect(go.onEquipment).toHaveBeenCalledWith('9007199254740993')
})

test('the open opening is sent again from any zone', async () => {
  const { sent } = await show(zonePage(), { pending: [opening] })
  expect(screen.getByRole('button', { name: '开启盲盒' })).toBeDisabled()
  await press('核对原操作')
  expect(sent(250103)).toHaveLength(1)
  expect(screen.queryByText('上次开盒待确认')).toBeNull()
})

test.each([
  ['an address without a zone', zonePage(''), {}, '专区暂时未能更新，请重新加载。'],
  ['the reply of another zone', zonePage('3'), {}, '专区暂时未能更新，请重新加载。'],
  ['a service without boxes', home, { 250101: codedError('COMMAND_NOT_FOUND', '') }, '盲盒暂时无法查看，请稍后重试。'],
  [
    'equipment that is gone',
    <LiveBlindBoxEquipmentDetailScreen key="detail" id="5" {...go} />,
    { 250105: codedError('NOT_FOUND', '') },
    '装备不存在或暂时无法查看，请返回刷新。',
  ],
])('%s is explained', async (_, page, change, text) => {
  await show(page, { answers: change })
  expect(screen.getByText(text)).toBeOnTheScreen()
})

test('another status begins at the first page', async () => {
  const { sent } = await show(<LiveBlindBoxEquipmentScreen {...go} />)
  await press('下一页')
  // The sample total of 120 leaves room for a second page, which starts at row 50. `toEqual`
  // treats a status of undefined like an absent one.
  expect(sent(250104).at(-1)?.data).toEqual({ offset: 50 })
  fireEvent.press(screen.getByRole('tab', { name: '已完成' }))
  await pass()
  // The offset must fall back to 0, or the new list would open at its 51st row.
  expect(sent(250104).at(-1)?.data).toEqual({ status: 'COMPLETED', offset: 0 })
})

test('a list that grew shorter leaves the way back from the page past its end', async () => {
  // What the service says once just 50 rows are left: offset 50 is then past the end and brings
  // none.
  const past = pageReply([], { offset: 50, total: 50 })
  const { sent } = await show(<LiveBlindBoxEquipmentScreen {...go} />, {
    answers: { 250104: ({ offset }: { offset: number }) => (offset ? past : answers[250104]) },
  })
  await press('下一页')
  await press('上一页')
  expect(sent(250104).at(-1)?.data).toEqual({ offset: 0 })
})

// The last column is both the number of reads of the home data, which holds the totals, and how
// often their label appears.
test.each([
  ['of one piece of equipment need no totals', '12', 0],
  ['of all equipment come with their totals', undefined, 1],
])('the payouts %s', async (_, equipmentId, reads) => {
  const { sent } = await show(<LiveBlindBoxRecordsScreen equipmentId={equipmentId} {...go} />)
  expect(sent(250106)[0]?.data).toEqual({ ...(equipmentId && { equipmentId }), offset: 0 })
  expect(sent(250101)).toHaveLength(reads)
  expect(screen.queryAllByText('今日到账')).toHaveLength(reads)
})

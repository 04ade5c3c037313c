/*
 * Checks the dividend state from the raw reply to the words on screen. Fixtures are complete
 * replies with one path replaced, so a case fails or passes because of that single value. The
 * cases cover what the reader accepts and refuses, the remaining percentage of the pool, the delay
 * until the state can next change, and the labels.
 */
import { dividendBoundaryDelay, readMovementDividend, toIncentiveData } from './dividend'
import { participationText, periodText, shareText, timeLabel, yesterdayStatusText } from './labels'
import { dividendReply, dividendWith, replyWith } from './testing'

const REFUSAL = '分红数据暂未同步完整，请刷新后重试。'

describe('the dividend state', () => {
  // Nullable and optional are different rules: start_date may be null but not missing, while
  // totalContributedEquity may be missing but not null. A status the code does not know is
  // accepted too.
  test.each([
    ['totalContributedEquity', undefined],
    ['pool.start_date', null],
    ['today.ineligibleReason', 'NOT_CLAIMED'],
    ['today.shareRatio', '1'],
    ['today.status', 'SOMETHING_NEW'],
    ['yesterday.creditedAt', null],
    ['serverTime', '2024-05-01T04:00:00.000Z'],
    ['serverTime', '2024-05-01T12:00:00+0800'],
  ])('is read with %s %p', (path, value) => {
    expect(readMovementDividend(replyWith(path, value))).toMatchObject(replyWith(path, value))
  })

  // The share ratio stops at exactly 1, so an excess in the eighteenth decimal is already refused.
  // Times need a zone, since without one the same text would mean different moments on different
  // devices.
  test.each([
    ['totalContributedEquity', null],
    ['pool.start_date', undefined],
    ['pool.release_days', -1],
    ['pool.release_days', '3'],
    ['position', '01'],
    ['position', '1e3'],
    ['today.shareRatio', '1.000000000000000001'],
    ['today.plannedAmount', undefined],
    ['today.estimatedReleaseNo', 1.5],
    ['today.cutoffAt', '2024-05-01T12:00:00'],
    ['yesterday.creditedAt', undefined],
    ['yesterday', []],
    ['businessDate', '2024-5-1'],
    ['rewards', {}],
  ])('is refused with %s %p', (path, value) => {
    expect(() => readMovementDividend(replyWith(path, value))).toThrow(REFUSAL)
  })

  test('carries nothing that its reader does not know', () => {
    expect(readMovementDividend({ ...dividendReply(), extra: 1 })).toEqual(dividendReply())
  })
})

// Digits are cut, not rounded: 1 of 7 gives 10000 / 7 = 1428 and so 14.28, where rounding would
// give 14.29. More than the total counts as 100, and a zero total gives 0 only when nothing is
// held.
test.each([
  ['0', '0', 0],
  ['5', '0', null],
  ['7', '5', 100],
  ['1', '7', 14.28],
  ['2', '3', 66.66],
])('of a pool with %s of %s remain %p percent', (available, total, percent) => {
  const pool = { ...dividendReply().pool, pool_available: available, pool_total: total }
  expect(toIncentiveData(dividendWith('pool', pool), true).remainingPercent).toBe(percent)
})

/**
 * Earlier than every server time below, so it drops out of the moments ahead.
 */
const past = '2024-01-01T00:00:00Z'

// The nearest moment ahead wins, plus 250 ms. 12:00 UTC is 20:00 in Beijing, four hours before
// midnight: 14,400,000 + 250. An unreadable time gives the plain 20 seconds.
test.each([
  ['just before midnight', '2024-05-01T23:59:59.900+08:00', past, past, 350],
  ['in the evening', '2024-05-01T12:00:00Z', past, past, 14_400_250],
  ['at midnight, which does not count itself', '2024-05-02T00:00:00+08:00', past, past, 86_400_250],
  ['with a payout ahead', '2024-05-02T00:30:00+08:00', past, '2024-05-02T01:00:00+08:00', 1_800_250],
  ['with a cutoff ahead', '2024-05-02T00:30:00+08:00', '2024-05-02T00:31:00+08:00', past, 60_250],
  ['without a time', 'now', past, past, 20_000],
])('the state can next change: %s', (_name, serverTime, cutoffAt, payoutAt, delay) => {
  expect(dividendBoundaryDelay({ serverTime, today: { cutoffAt, payoutAt: past }, yesterday: { payoutAt } })).toBe(
    delay,
  )
})

// A credited reward outranks the status, and 0.00 counts as zero. The name constructor exists on
// every plain object, so a careless table lookup would find it instead of falling back.
test.each([
  [{ credited: true, status: 'SKIPPED', rewardAmount: null }, '已到账'],
  [{ credited: false, status: 'COMPLETED', rewardAmount: '0.00' }, '本期无分红'],
  [{ credited: false, status: 'COMPLETED', rewardAmount: '5' }, '待到账'],
  [{ credited: false, status: 'constructor', rewardAmount: null }, '状态待更新'],
])('yesterday %p is told as %s', (yesterday, text) => expect(yesterdayStatusText(yesterday)).toBe(text))

test('shares, times and participation in words', () => {
  expect(['0.125', '1', '0', null].map(shareText)).toEqual(['12.5%', '100%', '0%', '—'])
  // 17:00 UTC is already 01:00 of the next day in Beijing.
  expect([timeLabel('2024-05-01T17:00:00Z'), timeLabel('soon')]).toEqual(['05/02 01:00', '—'])
  const { today } = dividendWith('today.eligible', false)
  const reasons = ['NOT_CLAIMED', 'NO_EQUITY', null]
  expect(reasons.map(ineligibleReason => participationText({ ...today, ineligibleReason }))).toEqual([
    '待领取股权',
    '待投入股权',
    '资格待同步',
  ])
  expect(periodText(today)).toBe('05/02 01:00 发放 · 以零点结算为准')
  expect(periodText({ ...today, status: 'EXHAUSTED' })).toBe('糖果池已发放完毕')
})

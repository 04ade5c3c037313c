import {
  businessDayLeft,
  emptyPromotionFilters,
  promotionBusinessDate,
  promotionDateRange,
  promotionId,
  type PromotionFilters,
  promotionRewardRequest,
  validPromotionDate,
} from './filters'

const filters = (change: Partial<PromotionFilters>) => ({ ...emptyPromotionFilters, ...change })

test.each([
  ['TODAY', '2024-03-01', '2024-03-01', '2024-03-01'],
  ['YESTERDAY', '2025-01-01', '2024-12-31', '2024-12-31'],
  ['WEEK', '2024-03-01', '2024-02-24', '2024-03-01'],
  ['MONTH', '2024-03-01', '2024-02-01', '2024-03-01'],
] as const)('%s counts back from %s', (period, businessDate, startDate, endDate) =>
  expect(promotionDateRange(filters({ period }), businessDate)).toEqual({ startDate, endDate }),
)

test('own dates must be days of the calendar, in their order', () => {
  const range = (startDate: string, endDate: string) => () =>
    promotionDateRange(filters({ period: 'CUSTOM', startDate, endDate }), '')
  expect(range('2024-02-29', '2024-02-29')()).toEqual({ startDate: '2024-02-29', endDate: '2024-02-29' })
  expect(range('2024-03-02', '2024-03-01')).toThrow('结束日期不能早于开始日期')
  expect(range('2023-02-29', '2023-03-01')).toThrow('请输入有效日期')
  expect(() => promotionDateRange(filters({ period: 'TODAY' }), '')).toThrow('正在同步统计日期')
})

test.each(['1999-12-31', '2100-01-01', '2024-2-01', '2024-02-01 ', '2024-02-30', '2024-13-01'])(
  '%p is no business date',
  text => expect(validPromotionDate(text)).toBe(false),
)

test('the business date follows the clock over midnight in Beijing, and never goes back', () => {
  const clock = { businessDate: '2024-05-01', serverTime: '2024-05-01T15:59:30Z' }
  expect(promotionBusinessDate(clock, 29_999)).toBe('2024-05-01')
  expect(promotionBusinessDate(clock, 45_000)).toBe('2024-05-02')
  expect(promotionBusinessDate(clock, -90_000_000)).toBe('2024-05-01')
  expect(promotionBusinessDate({ ...clock, serverTime: '2024-04-30T12:00:00Z' })).toBe('2024-05-01')
  expect(businessDayLeft(clock)).toBe(30_000)
})

test('a request holds what is set, and only that', () => {
  expect(promotionRewardRequest(emptyPromotionFilters, '', 0)).toEqual({ offset: 0, limit: 20 })
  const set = filters({ sourceType: 'AI', kind: 'DIRECT', assetCode: 'CANDY', period: 'TODAY' })
  expect(promotionRewardRequest(set, '2024-05-01', 20, '42', 'TEAM')).toEqual({
    startDate: '2024-05-01',
    endDate: '2024-05-01',
    sourceType: 'AI',
    kind: 'DIRECT',
    assetCode: 'CANDY',
    friendId: '42',
    scope: 'TEAM',
    offset: 20,
    limit: 20,
  })
  expect(() => promotionRewardRequest(emptyPromotionFilters, '', 1_000_001)).toThrow('分页位置无效')
  expect(() => promotionRewardRequest(emptyPromotionFilters, '', 0, undefined, 'TEAM')).toThrow('请先选择')
})

test('friends are named by whole positive numbers up to 63 bits', () => {
  expect([promotionId(42), promotionId('9223372036854775807')]).toEqual(['42', '9223372036854775807'])
  for (const id of ['042', '0', '-1', '9223372036854775808', '', null])
    expect(() => promotionId(id)).toThrow('好友编号')
})

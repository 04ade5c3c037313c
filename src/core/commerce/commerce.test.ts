/*
 * Covers the readers and rules of the shop with small tables of examples. Values come first, then
 * reading by pages, the amounts and entries of a cloud round, and the flash sale from its raw
 * reply to the texts on screen. The readers are mostly strict: an unreadable id, amount or round
 * throws, while an unusable picture address merely becomes empty. Requests are mocked, so the
 * offsets asked for can be checked as well as the rows returned.
 */
import { readCloudAmounts, readCloudParticipation } from './cloudAmounts'
import { cloudOwnEntry } from './cloudEntries'
import { flashActivity } from './flashActivity'
import {
  canBuyFlashProduct,
  formatFlashSaleCountdown,
  formatFlashSalePeriod,
  formatFlashSaleRemaining,
  getFlashSalePhase,
  getFlashSaleStock,
} from './flashSaleRules'
import { findRow, readPages } from './pages'
import { beijingTime, id, imageUrl, money } from './values'

const UNREADABLE_ID = '数据暂不可用，请刷新后重试。'

describe('values', () => {
  // Ids are kept as text, which is why forty digits pass although no number could hold them
  // exactly.
  test.each([42, '42', '9'.repeat(40)])('takes the id %p', value => expect(id(value)).toBe(String(value)))
  // 2 ** 53 is refused because numbers from there on are no longer exact; '01' is refused so that
  // one id has one spelling.
  test.each([0, 1.5, 2 ** 53, '01', '-1', '', null, undefined])('refuses the id %p', value =>
    expect(() => id(value)).toThrow(UNREADABLE_ID),
  )

  test.each(['12.50', '0'])('keeps the amount %p as it came', value => expect(money(value)).toBe(value))
  // The number 5 is refused too: an amount must arrive as text.
  test.each(['01', '.5', '1.', '1e3', '1'.repeat(21), 5])('refuses the amount %p', value =>
    expect(() => money(value)).toThrow(),
  )

  // Beijing is eight hours ahead of UTC, so 08:00 without a zone is midnight UTC. An empty text
  // gives NaN instead of throwing, and callers have to reckon with that.
  test.each([
    ['2026-03-04T08:00:00', Date.UTC(2026, 2, 4)],
    ['2026-03-04T08:00:00Z', Date.UTC(2026, 2, 4, 8)],
    ['', NaN],
  ])('reads the time %p as Beijing’s unless it names a zone', (value, ms) => expect(beijingTime(value)).toBe(ms))

  test.each([
    [' https://example.com/a.webp ', 'https://example.com/a.webp'],
    ['HTTP://example.com/a', 'HTTP://example.com/a'],
    ['https://example.com/a b', ''],
    ['ftp://example.com/a', ''],
    ['/a.webp', ''],
    ['https://', ''],
    [null, ''],
  ])('takes the picture address %p as %p', (value, address) => expect(imageUrl(value)).toBe(address))
})

describe('pages', () => {
  // Serves rows numbered from 1, at most 50 a call. The limit is only what the reply claims and
  // doesn't change how many rows it holds, and a total of Infinity never runs out.
  const listOf = (total: number, limit = 50) =>
    jest.fn(async (_code: string, data?: Record<string, unknown>) => {
      const offset = Number(data?.offset)
      const rows = Array.from({ length: Math.min(50, total - offset) }, (_, index) => ({ id: offset + index + 1 }))
      return { rows, total, limit }
    })
  const offsetsOf = (request: jest.Mock) => request.mock.calls.map(([, data]) => data.offset)

  test.each([
    [120, [0, 50, 100]],
    [60, [0, 50]],
    [50, [0]],
  ])('reads no more than the %p rows that there are', async (total, offsets) => {
    const request = listOf(total)
    // The offset of 7 in the filter is overridden, since reading starts at 0. The limit is that of
    // the three pages asked for, 150, even when one page was enough.
    expect(await readPages(request, '220109', { offset: 7 }, 3)).toMatchObject({ total, limit: 150 })
    expect(offsetsOf(request)).toEqual(offsets)
  })

  // Ids are matched as text, so '9' replaces the row with the number 9 at index 8. The 52 rows
  // received thus become 51.
  it('shows a row that slipped onto the next page once, in its first place, as it is now', async () => {
    const first = Array.from({ length: 50 }, (_, index) => ({ id: index + 1, name: 'old' }))
    const request = jest
      .fn()
      .mockResolvedValueOnce({ rows: first, total: 52, limit: 50 })
      .mockResolvedValueOnce({ rows: [{ id: '9', name: 'new' }, { id: 51 }], total: 52, limit: 50 })
    const { rows } = await readPages(request, '220109', {}, 2)
    expect(rows).toHaveLength(51)
    expect(rows[8]).toEqual({ id: '9', name: 'new' })
  })

  it('refuses pages of another size', () =>
    expect(readPages(listOf(60, 20), '220109')).rejects.toThrow('列表信息暂不可用，请重新加载。'))

  it('looks a row up page by page and gives up at the last offset', async () => {
    expect(await findRow(listOf(120), '220108', 'id', '77')).toEqual({ id: 77 })
    expect(await findRow(listOf(120), '220108', 'id', '777')).toBeUndefined()
    // These rows have no entry_id, so nothing can match and the fixed last offset is what ends the
    // search.
    const endless = listOf(Infinity)
    expect(await findRow(endless, '220108', 'entry_id', '1')).toBeUndefined()
    expect(offsetsOf(endless).at(-1)).toBe(1_000_000)
  })
})

describe('cloud amounts', () => {
  // A round that adds up: 40 joined and 60 remaining make 100, and 3 shares at 2 make 6. Writing
  // 60.0 shows that amounts are compared by value and not by spelling.
  const row = {
    unitPrice: '2',
    targetAmount: '100',
    joinedAmount: '40',
    remainingAmount: '60.0',
    progressPercent: '40',
    myAmount: '6',
    myQuantity: 3,
  }
  const participation = { ...row, myEntryCount: 2, myEntriesTruncated: false, myWon: false }
  const OUT_OF_STEP = '云购金额信息尚未同步，请刷新后重试。'

  it('are absent for a fixed share, and kept as they came', () => {
    expect(readCloudAmounts({ price: '5' })).toBeUndefined()
    expect(readCloudParticipation({ myEntryCount: 1 })).toBeUndefined()
    expect(readCloudAmounts({ ...row, progressPercent: '100' })).toEqual({ ...row, progressPercent: '100' })
  })

  // Each change breaks one rule alone, such as 8 paid for 3 shares at 2, or a percentage over 100
  // by its eighteenth decimal. The last two fail by type, for a number or null is no amount text.
  test.each([
    { unitPrice: '0' },
    { joinedAmount: '101' },
    { remainingAmount: '59' },
    { myAmount: '8' },
    { myQuantity: 2.5 },
    { progressPercent: '100.000000000000000001' },
    { targetAmount: 100 },
    { myAmount: null },
  ])('must add up: %p', change => expect(() => readCloudAmounts({ ...row, ...change })).toThrow(OUT_OF_STEP))

  // The base has 3 shares, so zero entries contradict it; 51 entries would need the truncated
  // flag, and 50 must not have it.
  test.each([
    { myEntryCount: 0 },
    { myEntryCount: 51 },
    { myEntryCount: 50, myEntriesTruncated: true },
    { myWon: undefined },
  ])('must agree with the entries: %p', change =>
    expect(() => readCloudParticipation({ ...participation, ...change })).toThrow(OUT_OF_STEP),
  )
})

test('only the user’s own entries of the round are found, and none behind a malformed one', () => {
  const own = { id: 5, group_id: '9', user_id: 1 }
  // Of these four, one is no record, one belongs to another round and one to another user, which
  // leaves the last.
  const round = { id: 9, myEntries: [null, { ...own, id: 3, group_id: 8 }, { ...own, id: 4, user_id: 2 }, own] }
  expect(cloudOwnEntry(round, undefined, '1')).toBe(own)
  expect(cloudOwnEntry(round, '4', '1')).toBeUndefined()
  // The id '05' throws during the search, so the good entry behind it isn't reached.
  expect(cloudOwnEntry({ ...round, myEntries: [{ ...own, id: '05' }, own] }, '5')).toBeUndefined()
})

describe('a flash sale', () => {
  const item = { id: 1, product_id: 2, product_name: '水壶', price: '9.9', product_status: 'ACTIVE' }
  // An item without these fields can be bought while the sale is open. Once it brings them, it
  // also needs canBuy from the server, and a purchase limit other than 1 rules it out.
  const limits = { purchaseLimit: 1, quantityPerOrder: 1, purchased: false, remainingPurchases: 1 }
  const saleOf = (change: object, state = 'OPEN') => flashActivity({ id: 3, state, items: [{ ...item, ...change }] })
  const itemOf = (change: object, state?: string) => saleOf(change, state).products[0]

  // With 1 of 3 used, 2 are left, and they cap the stock of 9. Use beyond the quota stops at
  // 100.00 percent and 0 left, while a quota of 0 gives no percentage at all.
  test.each([
    [{ remainingStock: 0 }, { state: 'SOLD_OUT', canBuy: false, buttonText: '已抢完' }],
    [{}, { state: 'OPEN', canBuy: true, remainingQuantity: null }],
    [
      { ...limits, state: 'OPEN' },
      { state: 'OPEN', canBuy: false },
    ],
    [
      { ...limits, state: 'OPEN', canBuy: true },
      { canBuy: true, purchased: false },
    ],
    [
      { ...limits, state: 'OPEN', canBuy: true, purchaseLimit: 2 },
      { canBuy: false, purchaseLimit: 2 },
    ],
    [{ priceAssetCode: 'COUPON' }, { canBuy: false }],
    [
      { state: 'NEW', canBuy: true },
      { state: 'UNAVAILABLE', canBuy: false, buttonText: '暂不可购' },
    ],
    [
      { product_status: 'OFF_SALE', stock: 4, quota: 4, used_quota: 0 },
      { canBuy: false, remainingQuantity: 0 },
    ],
    [
      { quota: 3, used_quota: 1, stock: 9 },
      { soldPercent: '33.33', remainingQuota: 2, remainingQuantity: 2 },
    ],
    [
      { quota: 3, used_quota: 5 },
      { soldPercent: '100.00', remainingQuota: 0 },
    ],
    [{ quota: 0, used_quota: 0 }, { soldPercent: undefined }],
    [
      { referencePrice: '9.8', referencePriceAssetCode: 'CANDY' },
      { priceText: '9.9 糖果', image: { uri: '' } },
    ],
  ])('reads an item with %p', (change, shown) => {
    expect(itemOf(change)).toMatchObject(shown)
    // Holds for the last case too, where the reference price of 9.8 is below the price of 9.9.
    expect(itemOf(change)).not.toHaveProperty('referencePrice')
  })

  it('features each known item once, and fails whole on a price that can’t be read', () => {
    // 1 and '1' are the same product, and 7 isn't among the items, so one featured product
    // remains.
    const featuredItems = [{ id: 1 }, { id: '1' }, { id: 7 }]
    const sale = flashActivity({ id: 3, state: 'OPEN', items: [item], featuredItems })
    expect(sale.featuredProducts).toEqual(sale.products)
    expect(() => saleOf({ price: 9.9 })).toThrow('金额信息暂不可用，请刷新后重试。')
  })

  // Without a time of its own the phase is taken at serverTime, 1500. The start belongs to the
  // sale and the end doesn't: 1000 is active, 2000 has ended. A scheduled or closed status holds
  // back a sale whose window is open, but a closed one still counts as ended once its time is up.
  const sale = { ...saleOf({}), startsAt: 1000, endsAt: 2000, serverTime: 1500 }
  test.each([
    [null, undefined, 'none'],
    [sale, undefined, 'active'],
    [sale, 1000, 'active'],
    [sale, 999, 'scheduled'],
    [sale, 2000, 'ended'],
    [sale, NaN, 'unavailable'],
    [{ ...sale, endsAt: 1000 }, undefined, 'unavailable'],
    [{ ...sale, startsAt: NaN }, undefined, 'unavailable'],
    [{ ...sale, status: 'unavailable' as const }, undefined, 'unavailable'],
    [{ ...sale, status: 'scheduled' as const }, 1900, 'scheduled'],
    [{ ...sale, status: 'closed' as const }, 1900, 'closed'],
    [{ ...sale, status: 'closed' as const }, 2000, 'ended'],
  ])('%# stands where its times and its status agree', (activity, now, phase) =>
    expect(getFlashSalePhase(activity, now)).toBe(phase),
  )

  // Can be bought as it stands, with its total unknown; each change marked false is enough to stop
  // the sale by itself.
  const offer = { price: '9.9', totalQuantity: null, remainingQuantity: 3 }
  test.each([
    [{}, true],
    [{ canBuy: false }, false],
    [{ state: 'SOLD_OUT' as const }, false],
    [{ purchased: true }, false],
    [{ purchaseLimit: 2 }, false],
    [{ quantityPerOrder: 2 }, false],
    [{ remainingPurchases: 0 }, false],
    [{ price: '0.00' }, false],
    [{ remainingQuantity: 0 }, false],
    [{ remainingQuantity: 2.5 }, false],
    [{ totalQuantity: 2 }, false],
  ])('sells an item with %p: %p', (change, canBuy) => expect(canBuyFlashProduct({ ...offer, ...change })).toBe(canBuy))

  test('a stock above the quota is unknown', () => {
    // The remaining stock isn't cut down to 3 but becomes null, as the two figures contradict each
    // other.
    expect(getFlashSaleStock({ totalQuantity: 3, remainingQuantity: 5 })).toEqual({ total: 3, remaining: null })
  })

  // The clock rounds up to full seconds, so it reads zero only when time is up, and its hours run
  // past 24. The coarse text rounds down to minutes: 3599999 ms is 0 hours 59 there but 01:00:00
  // on the clock. From a day on, the precise text is the same as the coarse one.
  test.each([
    [0, '00:00:00', '已到期', '已到期'],
    [NaN, '00:00:00', '已到期', '已到期'],
    [1, '00:00:01', '不到 1 分钟', '00 时 00 分 01 秒'],
    [59_999, '00:01:00', '不到 1 分钟', '00 时 01 分 00 秒'],
    [3_599_999, '01:00:00', '0 时 59 分', '01 时 00 分 00 秒'],
    [90_061_000, '25:01:01', '1 天 1 时 01 分', '1 天 1 时 01 分'],
  ])('%p ms left read %p', (ms, clock, remaining, precise) => {
    expect([formatFlashSaleCountdown(ms), formatFlashSaleRemaining(ms), formatFlashSaleRemaining(ms, true)]).toEqual([
      clock,
      remaining,
      precise,
    ])
  })

  // The date is written once for a single day, the times are left out when both ends are midnight,
  // and the years appear when they differ. A period without length gets a placeholder.
  test.each([
    ['2024-05-01T10:00', '2024-05-01T12:00', '5月1日 10:00—12:00'],
    ['2024-05-01T00:00', '2024-05-03T00:00', '5月1日—5月3日'],
    ['2024-05-01T20:00', '2024-05-02T02:30', '5月1日 20:00—5月2日 02:30'],
    ['2024-12-31T20:00', '2025-01-01T08:00', '2024年12月31日 20:00—2025年1月1日 08:00'],
    ['2024-05-01T10:00', '2024-05-01T10:00', '时间待公布'],
  ])('from %p to %p', (start, end, period) =>
    expect(formatFlashSalePeriod(beijingTime(start), beijingTime(end))).toBe(period),
  )
})

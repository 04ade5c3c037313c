/*
 * Pins down the tribe's rules that need no device or server: amounts, checked wishes, failure
 * texts, reading times and wallet updates. Most cases are tables of input and expected result,
 * with `outcome` standing in for either a value or a thrown message. Times are fixed and carry
 * their offset, so the results do not hang on the clock or zone of the machine.
 */
import { outcome } from '../testing/outcome'
import {
  compareTribeAmounts,
  formatTribeAmount,
  formatTribeRate,
  maxTribeFirePurchaseQuantity,
  normalizeMarketPrice,
  normalizeMarketUnitPrice,
  normalizeTribeAmount,
  previewMarketPurchase,
  previewTribeExchange,
} from './amounts'
import { tribeFailure } from './failures'
import { type TribeOperationInput, validateTribeOperationInput } from './operation'
import type { TribePage } from './pages'
import { nextTribeBoundary, nextTribeRead } from './schedule'
import { PAGES } from './testing/replies'
import { projectTribeWallets } from './wallets'

// The limit of 1 000 000 000 is itself allowed, and one step of 0.00000001 above it is not. A
// number is refused even where its text would pass, and '.5' fails for want of a leading digit.
test.each<[unknown, string]>([
  [' 1.50 ', '1.5'],
  ['007', '7'],
  ['1000000000', '1000000000'],
  ['1000000000.00000001', '单次数量不能超过 10 亿'],
  ['0.00000000', '数量必须大于 0'],
  ['.5', '数量需为大于 0、最多 8 位小数的数字'],
  ['0.123456789', '数量需为大于 0、最多 8 位小数的数字'],
  [5, '请输入正确的数量'],
])('the typed amount %j gives %s', (typed, expected) => {
  expect(outcome(() => normalizeTribeAmount(typed))).toBe(expected)
})

test('amounts are exact: shown ones are cut, costs rounded up, proceeds down', () => {
  const market = { gemBalance: '3', firePerGem: '2', poolFireAvailable: '10' }
  const rates = { firePerGem: '2', gemPerFire: '0.4', hidePerGem: '3', hideSaleFeeRate: '0.1' }
  // Results are matched by position. Three gems at 2 crystals each buy 6, within the pool of 10;
  // one gem at a price of 0.3 buys 3.33333333, cut and not rounded. An unknown pool allows
  // nothing. A cost of 0.0000000001 is rounded up to the smallest step, 0.00000001.
  expect([
    formatTribeAmount('1.123456789'),
    compareTribeAmounts('0.000000001', '0'),
    formatTribeRate('0.015'),
    maxTribeFirePurchaseQuantity(market),
    maxTribeFirePurchaseQuantity({ ...market, gemBalance: '1', fireBuyGemPrice: '0.3' }),
    maxTribeFirePurchaseQuantity({ ...market, poolFireAvailable: undefined }),
    previewMarketPurchase('3', '0.07'),
    previewMarketPurchase('0.00000001', '0.01'),
    previewTribeExchange('BUY_FIRE', '1', { ...rates, fireBuyGemPrice: '0.333333333' }).gemAmount,
    outcome(() => normalizeMarketUnitPrice('1.234')),
    outcome(() => normalizeMarketPrice('10', { listingPriceScale: 2, listingMinPrice: '0.10', listingMaxPrice: '9' })),
  ]).toEqual([
    '1.12345678',
    1,
    '1.5%',
    '6',
    '3.33333333',
    '0',
    '0.21',
    '0.00000001',
    '0.33333334',
    '单价需为大于 0、最多 2 位小数的数字',
    '单价需在 0.10～9 之间',
  ])
  // Ten hides at 3 per gem give 3.33333333. The fee of a tenth is rounded up to 0.33333334, which
  // leaves 2.99999999.
  expect(previewTribeExchange('SELL_HIDE', '10', rates)).toMatchObject({
    gemAmount: '2.99999999',
    feeGem: '0.33333334',
    pointsChange: '-10',
    assetCode: 'HIDE',
  })
})

// SELL_FIRE drops a `configVersion`, while CANCEL refuses one. A null `cardId` counts as given.
// The listing id '0' is refused before the missing quantity is noticed. 'constructor' is a name
// every plain object inherits, so a careless lookup would take it for an action.
test.each<[object, unknown]>([
  [
    { action: 'SELL_FIRE', amount: '1.0', configVersion: 3 },
    { action: 'SELL_FIRE', amount: '1' },
  ],
  [{ action: 'SELL_FIRE', amount: '1', fireTradeAmountUnit: 'FIRE_CRYSTAL' }, '购买方式待更新，请刷新'],
  [{ action: 'BUY_FIRE', amount: 1 }, '兑换数量无效'],
  [{ action: 'ACTIVATE', cardId: ' ' }, '卡片信息无效，请刷新卡片列表'],
  [{ action: 'TOTEM_UPGRADE', cardId: null }, '操作参数无效，请重新确认'],
  [{ action: 'CANCEL', listingId: '1', configVersion: 3 }, '撤单参数无效，请重新确认'],
  [{ action: 'LIST', listingId: '1', quantity: '1', unitPrice: '1' }, '交易参数无效，请重新确认'],
  [{ action: 'LIST', quantity: '1', unitPrice: '1.234' }, '单价需为大于 0、最多 2 位小数的数字'],
  [{ action: 'BUY', listingId: '0' }, '挂单编号无效，请刷新列表'],
  [{ action: 'constructor' }, '不支持的部落操作'],
])('the wish %j becomes %j', (input, expected) => {
  expect(outcome(() => validateTribeOperationInput(input as TribeOperationInput))).toEqual(expected)
})

test('a reason counts under its own code only', () => {
  const reason = 'USER_BALANCE_INSUFFICIENT'
  // `toEqual` also proves that `poolCode` is not passed on.
  expect(tribeFailure('INSUFFICIENT_BALANCE', { reason, assetCode: 'HIDE', poolCode: 'tribe' })).toEqual({
    failure: { reason, recovery: 'refresh', assetCode: 'HIDE' },
    message: '兽皮不足',
  })
  // An asset without a name of its own falls back to the general text.
  expect(tribeFailure('INSUFFICIENT_BALANCE', { reason, assetCode: 'CANDY' })?.message).toBe('余额不足，请调整数量')
  expect(tribeFailure('CONFLICT', { reason: 'LISTING_NOT_FOUND' })).toBeNull()
})

const at = (time: string) => Date.parse(`2026-03-02T${time}+08:00`)

// In the last case the production time has already passed and is ignored, so midnight comes first.
test.each<[string, string | undefined, string]>([
  ['01:00:00', undefined, '02:00:00'],
  ['03:00:00', undefined, '24:00:00'],
  ['03:00:00', '05:00:00', '05:00:00'],
  ['03:00:00', '01:00:00', '24:00:00'],
])('at %s with production at %s the figures change at %s', (now, production, next) => {
  // '24:00:00' stands for the coming midnight, reached by adding a day to the last one.
  const expected = next === '24:00:00' ? at('00:00:00') + 86_400_000 : at(next)
  expect(nextTribeBoundary(at(now), production && `2026-03-02T${production}+08:00`)).toBe(expected)
})

test('an open settlement is looked at five times, then the next change is awaited', () => {
  const page = { ...PAGES.bonfire, dailySettlementPending: true } as unknown as TribePage
  const now = at('12:00:00')
  const delays = [0, 1, 4, 5].map(retries => nextTribeRead(page, now, retries).delayMs)
  // The sixth look finds no further delay in the table, so the wait runs to the next change: the
  // sample card expires at 15:00, three hours on, plus a margin of one second.
  expect(delays).toEqual([2000, 5000, 30_000, 3 * 3_600_000 + 1000])
})

test('a page follows newer wallets, and never another balance of its own version', () => {
  const page = { gemBalance: '5', hideBalance: '1', walletVersions: { GEM: '7' } }
  const gems = (available: string, versionText: string) =>
    projectTribeWallets(page, [{ assetCode: 'GEM', available, versionText }])
  expect(gems('6', '8')).toEqual({ ...page, gemBalance: '6', walletVersions: { GEM: '8' } })
  // At an equal version only the same value is accepted, though its new text is taken over.
  expect(gems('5.0', '7').gemBalance).toBe('5.0')
  // `toBe` asks for the very same object: a different balance at the same version, an older
  // version and an unchanged wallet must all return the page itself.
  for (const same of [gems('6', '7'), gems('9', '6'), gems('5', '7')]) expect(same).toBe(page)
})

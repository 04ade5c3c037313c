import { cardIssueLimit, cardProductInventory, formatCardPrice } from './cards/catalogue'
import { orderAmount, readCardOrder } from './cards/protocol'
import { formatAsset } from './formats'
import { isPositiveGemAmount } from './gems/amounts'
import { formatIncentiveAmount } from './people/protocol'

test.each([
  ['BONFIRE', '012.340', '¥12.34'],
  ['BONFIRE', '000', '¥0.00'],
  ['BONFIRE', '1.23456', '¥1.23456'],
  ['BONFIRE', '-1', '¥—'],
  ['BONFIRE', '5.', '¥—'],
  ['', '12.345', '¥12.34'],
  ['GEM_MINE', '12.50', '¥12.5'],
  ['GEM_MINE', '', '¥0'],
])('a %j card for %j costs %s', (code, amount, price) => expect(formatCardPrice(code, amount)).toBe(price))

test.each([
  [{ productCode: 'BONFIRE', displayAmount: '12' }, '12'],
  [{ productCode: 'BONFIRE', displayAmount: '' }, ''],
  [{ productCode: 'BONFIRE' }, '9.9'],
  [{ productCode: 'GEM_MINE', displayAmount: '12' }, '9.9'],
])('the order %j shows the amount %j', (order, amount) =>
  expect(orderAmount(readCardOrder({ ...order, paidAmount: '9.9' }))).toBe(amount),
)

test.each([
  [{ inventory: 7, inventoryByProduct: [{ productCode: 'BONFIRE', inventory: 3 }] }, 0, 3],
  [{ inventory: 7, inventoryByProduct: [{ productCode: 'GEM_MINE' }, null] }, 0, 0],
  [{ inventory: 7 }, 7, null],
  [{ inventory: 2.5 }, null, null],
  [{ inventoryByProduct: [{ productCode: 'BONFIRE', inventory: -1 }] }, 0, null],
  [null, null, null],
])('the dashboard %j holds %p mine and %p bonfire cards', (dashboard, mine, bonfire) => {
  expect(cardProductInventory(dashboard, 'GEM_MINE')).toBe(mine)
  expect(cardProductInventory(dashboard, 'BONFIRE')).toBe(bonfire)
})

test.each([
  ['GEM_MINE', false, 40, 1],
  ['GEM_MINE', true, 40, 40],
  ['BONFIRE', false, 400, 100],
  ['BONFIRE', false, null, 0],
])('of %s cards (uncapped: %p) %p in stock give a limit of %i', (code, isUncapped, inventory, limit) =>
  expect(cardIssueLimit(code, isUncapped, 1, inventory)).toBe(limit),
)

test.each([
  ['1', true],
  ['0.5', true],
  ['1.000000000000000001', true],
  ['1.0000000000000000001', false],
  ['0.00', false],
  ['01', false],
  ['.5', false],
  ['5.', false],
  ['1.2.3', false],
])('%s gems can be given: %p', (amount, accepted) => expect(isPositiveGemAmount(amount)).toBe(accepted))

test.each([
  ['12.345000000', '12.345'],
  ['+5', '5'],
  ['007.50', '7.5'],
  [' 3.5 ', '3.5'],
  ['-1.123456789', '-1.12345678'],
  ['-0.000000009', '0'],
  ['.5', '--'],
  ['5.', '--'],
  ['1e5', '--'],
  ['', '--'],
])('the reward %j reads %s', (amount, shown) => expect(formatIncentiveAmount(amount)).toBe(shown))

test('amounts are cut for display, and what is no amount stays as it is', () => {
  const shown = ['12.3400', '-0.000', '+5.', '.5', '007.10', '0.123456789', '', ' 3.50 ', '1e5'].map(text =>
    formatAsset(text),
  )
  expect(shown).toEqual(['12.34', '-0', '+5', '0.5', '007.1', '0.12345678', '0', '3.5', '1e5'])
  expect(formatAsset('1.987', 2)).toBe('1.98')
})

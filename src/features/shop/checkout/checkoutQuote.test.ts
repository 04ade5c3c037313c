import { address, product } from '../commerceReaders'
import { addressRow, goodsRow } from '../testing/replies'
import { type CheckoutGoods, checkoutQuote } from './checkoutQuote'

const goods = (change: object = {}, balance = '100'): CheckoutGoods => ({
  product: { ...product(goodsRow(7)), ...change },
  kind: 'NORMAL',
  balances: { equity: '', candy: balance, coupon: balance, gold: '0' },
  addresses: [addressRow(1), addressRow(2, true), addressRow(3)].map(address),
})

test.each([
  ['3', { price: '19.99' }, '59.97'],
  ['3', { price: '0.1' }, '0.3'],
  ['0002', { price: '12.50' }, '25'],
  ['', {}, undefined],
  ['0', {}, undefined],
  ['1.5', {}, undefined],
  ['21', { stock: 20 }, undefined],
  ['1', { stock: 0 }, undefined],
  ['1', { price: '-1' }, undefined],
])('%p pieces of %j cost %p', (quantityText, change, total) =>
  expect(checkoutQuote(goods(change), { quantityText, chosenAddressId: '' }).totalText).toBe(total),
)

test('no order takes more than 9,999 pieces, and a flash order one', () => {
  const choice = { quantityText: '5', chosenAddressId: '' }
  expect(checkoutQuote(goods({ stock: 20_000 }), choice).maxQuantity).toBe(9999)
  expect(checkoutQuote({ ...goods(), kind: 'FLASH' }, choice)).toMatchObject({ quantity: 1, maxQuantity: 1 })
})

test.each([
  ['1.239', '1.239', false],
  ['1.239', '1.238999999999999999', true],
  ['1.239', '', false],
])('a price of %s candy with a balance of %s: short is %p', (price, balance, short) =>
  expect(
    checkoutQuote(goods({ price, priceAsset: 'CANDY' }, balance), { quantityText: '1', chosenAddressId: '' })
      .balanceShort,
  ).toBe(short),
)

test('the parcel goes to the chosen address, else the default one, else the first', () => {
  const to = (chosenAddressId: string, { addresses }: Pick<CheckoutGoods, 'addresses'> = goods()) =>
    checkoutQuote({ ...goods(), addresses }, { quantityText: '1', chosenAddressId }).deliveryAddress?.id
  expect([to('3'), to('9'), to(''), to('', { addresses: [addressRow(4), addressRow(5)].map(address) })]).toEqual([
    '3',
    '2',
    '2',
    '4',
  ])
})

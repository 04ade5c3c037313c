import { FakeLifestyle } from '#/core/session/testing/FakeLifestyle'

import { recheckCost } from './recheckCost'

const answers = {
  '220102': { name: '跑步鞋', price: '329.5' },
  '220103': { rows: [{ id: 31 }, { id: 32 }], total: 2 },
  '220104': ({ id }: { id?: unknown }) => ({
    items: id === '32' ? [{ id: 5, product_name: '礼盒', price: '9.999' }] : [],
  }),
}
const order = { productId: '7', quantity: 2, addressId: '1' }

test.each([
  ['220105', order, '核对原商品订单\n跑步鞋 × 2\n若上次未成交，将按现价支付\n659 购物券'],
  [
    '220105',
    { ...order, itemId: '5', quantity: 1 },
    '核对原商品订单\n跑步鞋 × 1\n若上次未成交，将按现价支付\n9.999 糖果',
  ],
  ['220105', { ...order, itemId: '6', quantity: 1 }, undefined],
  ['220106', { itemId: '5' }, '核对原参与订单\n礼盒\n若上次未参与，将支付\n9.999 糖果'],
  ['220106', { itemId: '5', amount: '20' }, '核对原参与订单\n礼盒\n若上次未参与，将支付\n20 糖果'],
  ['220113', { orderId: '9' }, undefined],
])('%s of %j pays for: %s', async (code, data, cost) => {
  const { request } = new FakeLifestyle(answers).api()
  const operation = { scope: 'commerce:any', code, data, requestId: 'mh-1', createdAt: '' }
  expect(await recheckCost(request, operation)).toBe(cost)
})

import { FakeLifestyle } from '#/core/session/testing/FakeLifestyle'
import { ManualClock } from '#/platform/testing/ManualClock'

import type { OfferIds } from '../flashOffer'
import { goodsRow, saleReply } from '../testing/replies'
import { loadOffer } from './checkoutPage'
import { PurchaseController, type PurchaseServices } from './PurchaseController'

const flashOffer = { productId: '7', itemId: '5', activityId: '31' }

const answers = {
  '220102': goodsRow(7),
  '220104': saleReply(),
  '220105': { id: 88 },
}

const checkout = async (offer: OfferIds = { productId: '7' }) => {
  const lifestyle = new FakeLifestyle({ ...answers })
  const clock = new ManualClock()
  const purchase = new PurchaseController()
  const data = await loadOffer(lifestyle.api().request, offer, clock)
  const services: PurchaseServices = {
    api: lifestyle.api(),
    offer,
    page: { data, error: undefined, refresh: jest.fn(async () => {}) },
    clock,
    refreshLifestyle: jest.fn(),
    refreshPending: jest.fn(async () => {}),
    onNavigate: jest.fn(),
  }
  const buy = (quantity = 1, change: Partial<PurchaseServices> = {}) =>
    purchase.buy(quantity, '1', { ...services, ...change })
  const orders = () => lifestyle.sent.filter(({ code }) => code === '220105')
  return { lifestyle, clock, services, buy, orders }
}

test('a purchase names its cost exactly and opens the new order', async () => {
  const { services, buy, orders } = await checkout()
  const mutate = jest.spyOn(services.api, 'mutate')
  await buy(3)
  expect(orders()).toMatchObject([{ data: { productId: '7', quantity: 3, addressId: '1' }, scope: 'commerce:buy' }])
  expect(mutate.mock.calls[0]?.[3]).toBe('好物 7 × 3\n本次消耗 59.97 购物券')
  expect(services.onNavigate).toHaveBeenCalledWith('/order?id=88')
})

test.each([
  ['two pieces of a flash item', 2, {}, '每款秒杀商品限购 1 件，请重新确认订单。'],
  ['goods that failed to load', 1, { error: '连接暂不可用' }, '商品信息尚未更新，请刷新后再购买。'],
])('%s are not bought', async (_name, quantity, page, message) => {
  const { services, buy, orders } = await checkout(flashOffer)
  await expect(buy(quantity, { page: { ...services.page, ...page } })).rejects.toThrow(message)
  expect(orders()).toEqual([])
})

test('a sale that has ended on the way to the button sells nothing', async () => {
  const { clock, services, buy, orders } = await checkout(flashOffer)
  await clock.advance(60_000)
  await expect(buy()).rejects.toThrow('秒杀活动已变化，请刷新后再购买。')
  expect(orders()).toEqual([])
  expect(services.page.refresh).toHaveBeenCalled()
})

test('a price that has changed while the user confirmed it is not paid', async () => {
  const { lifestyle, buy, orders } = await checkout()
  lifestyle.answers['220102'] = goodsRow(7, { price: '2999' })
  await expect(buy()).rejects.toThrow('商品价格已变化')
  expect(orders()).toEqual([])
})

test('after an order whose number cannot be read, nothing more is bought', async () => {
  const { lifestyle, buy, orders } = await checkout()
  lifestyle.answers['220105'] = { id: 0 }
  await expect(buy()).rejects.toMatchObject({ code: 'RESULT_UNKNOWN', message: /无法读取订单回执/ })
  lifestyle.answers['220105'] = { id: 89 }
  await expect(buy()).rejects.toMatchObject({ code: 'RESULT_UNKNOWN', message: /请先查看订单确认结果/ })
  expect(orders()).toHaveLength(1)
})

test.each([
  ['half an offer', { productId: '7', itemId: '5' }, {}, '商品信息不完整，请返回商城重新选择。'],
  ['another product', {}, { '220102': goodsRow(8) }, '商品已下架，请返回重新选择。'],
  [
    'an item with a reason',
    flashOffer,
    { '220104': saleReply({ canBuy: false, unavailableReason: '您已购买过' }) },
    '您已购买过',
  ],
  [
    'a closed sale',
    flashOffer,
    { '220104': saleReply({}, { state: 'ENDED' }) },
    '秒杀活动或库存已变化，请返回秒杀页面重新选择。',
  ],
])('%s cannot be checked out', async (_name, offer, change, message) => {
  const { request } = new FakeLifestyle({ ...answers, ...change }).api()
  await expect(loadOffer(request, { productId: '7', ...offer }, new ManualClock())).rejects.toThrow(message)
})

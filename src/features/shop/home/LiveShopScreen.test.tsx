import { fireEvent, render, screen } from '@testing-library/react-native'

import { clearLiveQueryCache } from '#/core/session/lifestyle'
import { FakeLifestyle, FakeLifestyleProvider } from '#/core/session/testing/FakeLifestyle'
import { pass } from '#/core/session/testing/screenSteps'
import { device } from '#/platform/device'

import { goodsRow } from '../testing/replies'
import { LiveShopScreen } from './LiveShopScreen'

beforeEach(() => {
  jest.useFakeTimers()
  clearLiveQueryCache()
})

const catalogue = Array.from({ length: 120 }, (_, place) => goodsRow(place + 1))

const show = async (rows = catalogue) => {
  const pageOf = ({ offset }: { offset?: number }) => {
    const from = offset ?? 0
    return { rows: rows.slice(from, from + 50), total: rows.length, offset: from, limit: 50 }
  }
  const lifestyle = new FakeLifestyle({ '220101': pageOf })
  const onNavigate = jest.fn()
  render(
    <FakeLifestyleProvider lifestyle={lifestyle}>
      <LiveShopScreen bottomInset={82} onNavigate={onNavigate} />
    </FakeLifestyleProvider>,
  )
  await pass()
  /** What the server was asked since the last call. */
  const asked = () => lifestyle.sent.splice(0).map(({ data }) => data)
  return { lifestyle, onNavigate, asked }
}

const field = () => screen.getByLabelText('搜索精选商品名称或编码')
const press = async (name: string | RegExp, role: 'button' | 'tab' = 'button') => {
  fireEvent.press(screen.getByRole(role, { name }))
  await pass()
}

test('a search is trimmed, and the same search again reads again', async () => {
  const { asked } = await show()
  asked()
  fireEvent.changeText(field(), '  水壶 ')
  expect(asked()).toEqual([])
  await press('搜索商品')
  expect(asked()).toEqual([{ keyword: '水壶', sort: 'DEFAULT', offset: 0 }])
  expect(field().props.value).toBe('水壶')
  await press('搜索商品')
  expect(asked()).toEqual([{ keyword: '水壶', sort: 'DEFAULT', offset: 0 }])

  fireEvent.changeText(field(), '')
  await pass()
  expect(asked()).toEqual([{ keyword: '', sort: 'DEFAULT', offset: 0 }])
})

test('price and sales turn their direction with each press', async () => {
  const { asked } = await show()
  asked()
  for (const tab of [/^价格/, /^价格/, /^价格/, /^销量/, /^销量/, /^推荐/]) await press(tab, 'tab')
  expect(asked().map(({ sort }) => sort)).toEqual([
    'PRICE_ASC',
    'PRICE_DESC',
    'PRICE_ASC',
    'SALES_DESC',
    'SALES_ASC',
    'DEFAULT',
  ])
})

test('the products stay while more of them load, and give way to another search', async () => {
  const { lifestyle, asked } = await show()
  const answer = lifestyle.answers['220101']
  lifestyle.answers['220101'] = () => new Promise(() => undefined)
  asked()
  await press('加载更多商品')
  expect(screen.getByRole('button', { name: /好物 1，/ })).toBeOnTheScreen()
  expect(screen.getByRole('button', { name: '加载更多商品' })).toBeDisabled()
  lifestyle.answers['220101'] = answer
  fireEvent.changeText(field(), '别的')
  lifestyle.answers['220101'] = () => new Promise(() => undefined)
  await press('搜索商品')
  expect(screen.queryByRole('button', { name: /好物 1，/ })).toBeNull()
  expect(screen.queryByText('未找到相关商品')).toBeNull()
})

test('the device keeps the first products only, so that browsing leaves room for the payments’ journal', async () => {
  await show()
  await press('加载更多商品')
  fireEvent.changeText(field(), '水壶')
  await press('搜索商品')
  expect(await device.storage.keys('muhe.live-query')).toHaveLength(1)
})

test('a card tells everything about its product, and the name as it is written', async () => {
  const { onNavigate } = await show([
    goodsRow(7, { id: '9007199254740993', name: '100糖果礼盒', price: '199.90', stock: 0 }),
  ])
  await press('查看100糖果礼盒，品牌，正品，199.90 购物券，包邮，已售 0 件，已售罄')
  expect(screen.getByText('已售 0 件')).toBeOnTheScreen()
  expect(onNavigate).toHaveBeenCalledWith('/product-detail?productId=9007199254740993')
})

test('a search without a find can be taken back', async () => {
  const { asked } = await show([])
  expect(screen.getByText('暂无商品')).toBeOnTheScreen()
  fireEvent.changeText(field(), '没有')
  await press('搜索商品')
  asked()
  await press('清除搜索')
  expect(asked()).toMatchObject([{ keyword: '' }])
  expect(field().props.value).toBe('')
})

/*
 * Renders the product detail screen against a fake server and checks when a product can be bought,
 * what the button says otherwise, and how the page takes a failed refresh or changed data. `show`
 * mounts the screen with default answers for product 7 and its sale, lets the first read finish
 * and returns the fake with the navigation mocks. Tests vary the answers beforehand or change them
 * on the returned fake between reads. Timers are faked, so polls happen when `pass` moves the time
 * on.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'

import { codedError } from '#/core/journal/codedError'
import { clearLiveQueryCache } from '#/core/session/lifestyle'
import { FakeLifestyle, FakeLifestyleProvider } from '#/core/session/testing/FakeLifestyle'
import { pass } from '#/core/session/testing/screenSteps'

import type { OfferIds } from '../flashOffer'
import { goodsRow, saleReply } from '../testing/replies'
import { LiveProductDetailScreen } from './LiveProductDetailScreen'

// The query cache outlives a single render, so without clearing it a test could start with the
// product of the one before.
beforeEach(() => {
  jest.useFakeTimers()
  clearLiveQueryCache()
})

const flashOffer = { productId: '7', itemId: '5', activityId: '31' }

const show = async (offer: OfferIds, answers: Record<string, unknown> = {}) => {
  // Answers given by a test come last and replace the defaults for the same code.
  const lifestyle = new FakeLifestyle({ '220102': goodsRow(7), '220104': saleReply(), ...answers })
  const onNavigate = jest.fn()
  const onBack = jest.fn()
  render(
    <FakeLifestyleProvider lifestyle={lifestyle}>
      <LiveProductDetailScreen {...offer} onNavigate={onNavigate} onBack={onBack} />
    </FakeLifestyleProvider>,
  )
  await pass()
  return { lifestyle, onNavigate, onBack }
}

const buy = (name = '立即购买') => screen.getByRole('button', { name })

// `07` is refused although it is numerically 7, and an item without its activity is no whole flash
// offer. Both are settled before any request, hence the empty list of sent commands.
test.each([
  [{ productId: '07' }, '未找到这件商品，请返回商城重新选择。'],
  [{ productId: '7', itemId: '5' }, '秒杀信息不完整，请返回秒杀页面重新选择。'],
])('an address without a whole offer (%j) asks the server nothing', async (offer, message) => {
  const { lifestyle } = await show(offer)
  expect(screen.getByText(message)).toBeOnTheScreen()
  expect(lifestyle.sent).toEqual([])
})

// Three different causes share one message: a status, a refusal by the server, and a sale whose
// row names product 8 where 7 was asked for.
test.each([
  ['off sale', {}, { '220102': goodsRow(7, { status: 'OFF' }) }],
  ['unknown to the server', {}, { '220102': codedError('NOT_FOUND', '商品已下架') }],
  ['no longer in the flash sale', flashOffer, { '220104': saleReply({ product_id: 8 }) }],
])('a product that is %s offers the way back', async (_name, offer, answers) => {
  const { onBack } = await show({ productId: '7', ...offer }, answers)
  expect(screen.getByText('商品已下架或不存在')).toBeOnTheScreen()
  fireEvent.press(screen.getByRole('button', { name: '返回商品列表' }))
  expect(onBack).toHaveBeenCalled()
})

// Stock can run out in two places, the product's own stock and the remaining stock of the sale; an
// undefined remainder counts as sold out as well. Having bought already or a sale still to come
// gives the other label.
test.each([
  ['已售罄', { '220102': goodsRow(7, { stock: 0 }) }],
  ['已售罄', { '220104': saleReply({ remainingStock: undefined }) }],
  ['购买暂未开放', { '220104': saleReply({ purchased: true }) }],
  ['购买暂未开放', { '220104': saleReply({}, { state: 'UPCOMING' }) }],
])('a flash offer that cannot be bought says %s', async (label, answers) => {
  await show(flashOffer, answers)
  expect(buy(label)).toBeDisabled()
})

test('a sale that ended since the last read is read again instead of bought', async () => {
  const { lifestyle, onNavigate } = await show(flashOffer)
  expect(screen.getByLabelText('糖果 9.99')).toBeOnTheScreen()
  fireEvent.press(buy())
  expect(onNavigate).toHaveBeenCalledWith('/checkout?productId=7&itemId=5&activityId=31')

  // No poll comes through, so the page still shows the open sale when its time is over.
  onNavigate.mockClear()
  // Moves the clock a minute ahead without running the timers, so the press itself must notice
  // that the sale is over.
  const now = jest.spyOn(performance, 'now').mockReturnValue(performance.now() + 60_000)
  // Forgets the requests of the first load, so that the last expectation sees just those caused by
  // the press.
  lifestyle.sent.length = 0
  fireEvent.press(buy())
  await pass()
  // Restored before the expectations, so a failing one can't leave the clock fixed for later
  // tests.
  now.mockRestore()
  expect(onNavigate).not.toHaveBeenCalled()
  expect(lifestyle.sent.map(({ code }) => code)).toEqual(['220102', '220104'])
})

test('a failed refresh keeps the product on the page and its purchase closed', async () => {
  const { lifestyle } = await show({ productId: '7' })
  // Takes effect from the next request on; the product on the page comes from the first,
  // successful read.
  lifestyle.answers['220102'] = new Error('请稍后再试')
  fireEvent.press(screen.getByRole('button', { name: '刷新商品详情' }))
  // Checked before `pass`, while the refresh is still under way. After it has failed the label
  // changes, but the button stays disabled.
  expect(buy('正在更新商品')).toBeDisabled()
  await pass()
  expect(screen.getByText('请稍后再试')).toBeOnTheScreen()
  expect(screen.getByText('好物 7')).toBeOnTheScreen()
  expect(buy('商品信息待更新')).toBeDisabled()
})

test('the gallery stands on its last picture when the list has become shorter', async () => {
  const pictures = ['1', '2', '3'].map(name => `https://pictures.example/${name}.webp`)
  const { lifestyle } = await show({ productId: '7' }, { '220102': goodsRow(7, { carouselImages: pictures }) })
  const next = () => fireEvent.press(screen.getByRole('button', { name: '下一张商品图' }))
  next()
  next()
  expect(screen.getByText('3 / 3')).toBeOnTheScreen()
  lifestyle.answers['220102'] = goodsRow(7, { carouselImages: pictures.slice(0, 2) })
  // Fifteen seconds let a poll bring the shorter list. The gallery stood on picture 3 of 3, which
  // no longer exists, so it must move to 2 of 2, where there is no next picture.
  await pass(15_000)
  expect(screen.getByText('2 / 2')).toBeOnTheScreen()
  expect(screen.getByRole('button', { name: '下一张商品图' })).toBeDisabled()
})

import { codedError } from '#/core/journal/codedError'

import { cloudActivity } from './cloud/cloudActivity'
import { CloudOrder, selectedProduct } from './cloud/CloudOrder'
import { untilNextPhase } from './page/activityPage'
import { CloudJoin, type JoinServices } from './page/CloudJoin'
import { activity, item, round } from './testing'

const cloud = cloudActivity(activity, new Map([['3', round]]), '1')
const [product] = cloud.products
if (!product) throw new Error('No product')

describe('the candy field', () => {
  it('steps by whole shares between one and what is left', () => {
    const order = new CloudOrder()
    order.open(product)
    const typed = () => order.getSnapshot().input
    order.step(product, -1)
    expect(typed()).toBe('1')
    order.type('2.5')
    order.step(product, 1)
    expect(typed()).toBe('3.5')
    order.fillUp(product)
    order.step(product, 1)
    expect(typed()).toBe('10')
    order.type('x')
    order.step(product, 1)
    expect(typed()).toBe('1')
  })

  it('pays once, hides for the trade password, and returns with what went wrong', async () => {
    const order = new CloudOrder()
    order.open(product)
    order.type(' 4 ')
    const join = jest.fn(() => Promise.reject(codedError('RESULT_UNKNOWN', '结果待确认')))
    const paying = order.pay(product, 'open', join)
    // A second press on the pay button meets the product under the sheet.
    order.open(product)
    expect(selectedProduct(cloud, order.getSnapshot())).toBeUndefined()
    await Promise.all([paying, order.pay(product, 'open', join)])
    expect(join.mock.calls).toEqual([['7', '4']])
    expect(selectedProduct(cloud, order.getSnapshot())).toBe(product)
  })

  it('loses its product when the round moves on', () => {
    const order = new CloudOrder()
    order.open({ ...product, round: null })
    expect(selectedProduct(cloud, order.getSnapshot())).toBeUndefined()
  })
})

describe('a join', () => {
  const join = async (fresh: object, receipt: unknown = { entryId: 5, groupId: 3 }, candy = '100') => {
    const replies: Record<string, unknown> = {
      220104: { ...activity, items: [{ ...item, ...fresh }] },
      220115: { candy },
    }
    const read = jest.fn(async () => undefined)
    const services = {
      api: {
        sessionKey: 'session',
        request: jest.fn(async (code: string) => replies[code]),
        mutate: jest.fn(async () => {
          if (receipt instanceof Error) throw receipt
          return receipt
        }),
      },
      list: { error: undefined, refresh: read },
      detail: { data: { activity, cloud }, error: undefined, refresh: read, revalidate: read },
      refreshLifestyle: jest.fn(),
      onNavigate: jest.fn(),
    } satisfies JoinServices
    const controller = new CloudJoin()
    const attempt = () => controller.join('7', '4', services).then(() => '', String)
    return { ...services, attempt, failure: await attempt(), notice: controller.getSnapshot().notice }
  }

  it('pays for the round that the user saw, and shows the entry', async () => {
    const { api, onNavigate } = await join({})
    expect(api.mutate).toHaveBeenCalledWith(
      '220106',
      { itemId: '7', amount: '4' },
      'commerce:join',
      '跑步鞋\n本次消耗 4 糖果',
      undefined,
    )
    expect(onNavigate).toHaveBeenCalledWith('/entry?id=5')
  })

  test.each([
    [{ group_id: 4 }, '100', '期次或每份价格已变化'],
    [{ canJoin: false }, '100', '当前商品已不可投入'],
    [{ maxJoinAmount: '3' }, '100', '本期最多还可投入 3 糖果'],
    [{}, '3.99', '可用糖果不足'],
  ])('costs nothing when something has changed: %j with %s candy', async (fresh, candy, text) => {
    const { api, failure } = await join(fresh, undefined, candy)
    expect(failure).toContain(text)
    expect(api.mutate).not.toHaveBeenCalled()
  })

  it('reads the activities again when the server refuses it, and says why', async () => {
    const { notice, refreshLifestyle } = await join({}, codedError('CONFLICT', '本期仅剩 2 份'))
    expect(notice).toBe('本期仅剩 2 份')
    expect(refreshLifestyle).toHaveBeenCalled()
  })

  it('is not offered twice while its receipt can’t be read', async () => {
    const { api, attempt, failure } = await join({}, { entryId: 'x' })
    expect(failure).toContain('参与请求已受理')
    await attempt()
    expect(api.mutate).toHaveBeenCalledTimes(1)
  })
})

test('the page reads again just after the next boundary', () => {
  const at = (change: object) =>
    untilNextPhase({ activity, cloud: { ...cloud, serverTime: 1000, opensAt: 500, ...change } })
  expect(at({ endsAt: 4000 })).toBe(3030)
  expect(at({ opensAt: 2000, endsAt: 4000 })).toBe(1030)
  expect(at({ endsAt: 30 * 86_400_000 })).toBe(2 ** 31 - 1)
  expect(at({ endsAt: 900 })).toBeUndefined()
  expect(at({ serverTime: NaN, endsAt: 4000 })).toBeUndefined()
})

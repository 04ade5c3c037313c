import { entry, order, plan, product, productImages } from './commerceReaders'
import { resolveEntryImages } from './entryImages'

const goods = { id: 7, name: '1200 糖果色水壶', price: '79.90', priceAssetCode: 'COUPON' }
const bought = {
  id: '9007199254740993',
  kind: 'NORMAL',
  status: 'SHIPPED',
  payment_asset: 'COUPON',
  entry_id: null,
  product_id: 7,
  unit_price: '79.9',
  total_paid: '159.8',
  quantity: 2,
  address_json: '{"recipient_name":"林小鹿","phone":138}',
}
const joined = {
  id: 5,
  group_id: 6,
  kind: 'CLOUD',
  status: 'OPEN',
  price: '2',
  candy_paid: '2',
  coupon_paid: '0',
  quantity: 1,
}
const amounts = {
  unitPrice: '2',
  targetAmount: '4',
  joinedAmount: '4',
  remainingAmount: '0',
  progressPercent: '100',
  myAmount: '4',
  myQuantity: 2,
}

it('keeps names, ids and amounts exactly as they came', () => {
  expect(product(goods)).toMatchObject({ id: '7', name: goods.name, price: '79.90', stock: 0, image: { uri: '' } })
  expect(order(bought)).toMatchObject({
    id: bought.id,
    entryId: undefined,
    paid: '159.8',
    address: { id: 'snapshot', name: '林小鹿', phone: '' },
    trackingNo: undefined,
  })
})

test.each([
  [() => product({ ...goods, priceAssetCode: 'CANDY' }), '商品支付资产尚未同步，请刷新后再试。'],
  [() => order({ ...bought, payment_asset: 'GOLD', status: 'LOST' }), '订单支付资产尚未同步，请刷新后再试。'],
  [() => order({ ...bought, status: 'LOST', id: 0 }), '订单状态暂不可用，请刷新后重试。'],
  [() => entry({ ...joined, kind: 'FLASH' }), '参与信息暂不可用，请刷新后重试。'],
  [() => entry({ ...joined, status: 'LOST' }), '参与状态暂不可用，请刷新后重试。'],
  [() => entry({ ...joined, status: 'SETTLED' }), '开奖结果正在同步，请稍后刷新。'],
  [() => entry({ ...joined, ...amounts, quantity: 0 }), '本次购买份数尚未同步，请刷新。'],
  [() => plan({ id: 1, result: 'DRAW' }), '权益状态暂不可用，请刷新后重试。'],
])('%# fails with the text of its first broken rule', (read, message) => expect(read).toThrow(message))

it('takes how a round stands from the round, not from the older row', () => {
  const group = {
    ...amounts,
    id: 6,
    kind: 'CLOUD',
    status: 'SETTLED',
    winner_entry_id: 8,
    round_no: 3,
    myEntryCount: 2,
    myEntriesTruncated: false,
    myWon: true,
  }
  expect(entry(joined, group)).toMatchObject({ status: 'lost', myWon: true, winnerEntryId: '8', roundNo: 3 })
  expect(entry({ ...joined, id: 8 }, group)).toMatchObject({ status: 'won', quantity: 1 })
  expect(entry(joined)).toMatchObject({ status: 'waiting', product: { name: '活动商品' } })
})

test.each([
  [{ carouselImages: ['https://a.cn/1', 'x', 3], images_json: '["https://a.cn/2"]' }, ['https://a.cn/1']],
  [{ images_json: '["https://a.cn/2"]' }, ['https://a.cn/2']],
  [{ images_json: '[' }, []],
  [{ carouselImages: null, images_json: '["https://a.cn/2"]' }, []],
])('finds the pictures of %p', (row, pictures) => expect(productImages(row)).toEqual(pictures))

describe('missing pictures of participations', () => {
  const rows = [
    { id: 1, kind: 'CLOUD', group_id: 10, image_url: 'own' },
    { id: 2, kind: 'CLOUD', group_id: 11 },
    { id: 3, kind: 'CLOUD', group_id: 12 },
    { id: 4, kind: 'CLOUD', group_id: 13 },
  ]
  const replies: Record<string, unknown> = {
    '220107:11': { item_id: 100 },
    '220107:12': { item_id: 100 },
    '220103:': { rows: [{ id: 20 }, { id: 21 }], total: 2 },
    '220104:20': { items: [{ id: 100, image_url: 'found' }] },
  }
  const request = jest.fn(async (code: string, data: Record<string, unknown> = {}) => {
    const reply = replies[`${code}:${String(data.id ?? '')}`]
    if (!reply) throw new Error('offline')
    return reply
  })

  it('come from the activity that ran the round; what fails stays empty and nothing is asked twice', async () => {
    const pictures = new Map<string, string>()
    const resolved = await resolveEntryImages(request, rows, pictures)
    expect(resolved.map(row => row.image_url)).toEqual(['own', 'found', 'found', ''])
    request.mockClear()
    await resolveEntryImages(request, rows.slice(0, 3), pictures)
    expect(request).not.toHaveBeenCalled()
  })

  it('are searched again after a gap in the search, but not after a whole one without a find', async () => {
    const asked = jest.fn(async (code: string, data = {}) => {
      if (code === '220104') return { items: [] }
      return request(code, data)
    })
    const pictures = new Map<string, string>()
    const lost = rows.slice(1, 2)
    asked.mockRejectedValueOnce(new Error('offline'))
    await resolveEntryImages(asked, lost, pictures)
    await resolveEntryImages(asked, lost, pictures)
    expect(asked).toHaveBeenCalledTimes(1 + 4)
    await resolveEntryImages(asked, lost, pictures)
    expect(asked).toHaveBeenCalledTimes(1 + 4)
  })
})

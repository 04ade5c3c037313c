import type { RequestData } from '#/core/session/lifestyle'

// Replies of the shop's commands, as the server sends them.

export const goodsRow = (id: number, change: RequestData = {}) => ({
  id,
  name: `好物 ${id}`,
  product_code: `B-${id}`,
  description: '',
  thumbnailUrl: `https://pictures.example/${id}.webp`,
  price: '19.99',
  priceAssetCode: 'COUPON',
  stock: 20,
  sold: 0,
  ...change,
})

export const SALE_NOW = Date.parse('2024-05-01T10:00:00+08:00')

/** A flash sale that ends a minute after its reply, with one item: product 7 for candy. */
export const saleReply = (item: RequestData = {}, sale: RequestData = {}) => ({
  id: 31,
  kind: 'FLASH',
  title: '运动专场',
  state: 'OPEN',
  startsAt: '2024-05-01T09:00:00+08:00',
  endsAt: '2024-05-01T10:01:00+08:00',
  serverTime: new Date(SALE_NOW).toISOString(),
  items: [
    {
      id: 5,
      product_id: 7,
      product_name: '好物 7',
      price: '9.999',
      priceAssetCode: 'CANDY',
      product_status: 'ACTIVE',
      state: 'OPEN',
      canBuy: true,
      remainingStock: 3,
      ...item,
    },
  ],
  ...sale,
})

export const addressRow = (addressId: number, isDefault = false) => ({
  addressId,
  recipientName: `收货人${addressId}`,
  phone: '13800000001',
  region: '浙江省 杭州市',
  detailAddress: `文三路 ${addressId} 号`,
  isDefault,
})

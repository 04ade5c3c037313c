/** What a shop product or order is paid with. */
export const paymentCurrency = {
  CANDY: { asset: 'candy', label: '糖果' },
  COUPON: { asset: 'coupon', label: '购物券' },
} as const

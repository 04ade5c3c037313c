const reward = { candy: '1.5', coupon: '0' }
const payout = { player: reward, parent: reward, grandparent: reward }

/** The user's progress with a product that runs, by rules of version 7. */
export const progress = {
  status: 'RUNNING',
  totalCount: 5,
  winCount: 1,
  todayCount: 3,
  todayRemaining: 12,
  nextWinningSequence: 6,
  businessDate: '2024-02-29',
  acceptedVersion: '7',
  nextRunAt: '2024-02-29T12:01:00Z',
}
export const stopped = { ...progress, status: 'STOPPED', nextRunAt: null }

/** A product as the service sends it. */
export const product = {
  id: '9223372036854775807',
  productCode: 'A-1',
  zoneName: '轻享',
  name: '跑步鞋',
  imageUrl: '',
  description: '',
  price: '32.9',
  priceAssetCode: 'CANDY',
  winInterval: 5,
  firstWin: true,
  rewards: { win: payout, lose: payout },
  enabled: true,
  version: 7,
  sortOrder: 1,
  dailyLimit: 15,
  myProgress: progress,
}

export const pageOf = <Row>(rows: readonly Row[], total = rows.length, offset = 0) => ({
  rows,
  total,
  offset,
  limit: 50,
})

export const draw = {
  id: 1,
  subscription_id: 2,
  user_id: 3,
  product_id: 12,
  sequence_no: 4,
  play_date: '2024-02-29',
  daily_no: 15,
  won: true,
  price: '2',
  candy_reward: '3',
  coupon_reward: '0',
  created_at: '2024-02-29T12:00:00',
}

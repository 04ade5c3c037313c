/*
 * Gives four accounts their opening balances and a trade password, then books a month of past
 * ledger rows for two of them. All amounts go through `wallets.book`, the past ones inside
 * `world.history`. Opening balances come first, so the later changes build on them.
 */
import type { Amount, Asset, World } from '../../kit'
import { DEMO, EXTREMES, FRIEND, RESTRICTED } from '../account/people'

type Balances = Record<Asset, Amount>

/**
 * Amounts are texts because a double would round the longest ones, such as 20 whole digits with 18
 * places.
 */
const OPENING: [userId: number, balances: Balances][] = [
  [DEMO, { EQUITY: '2600', CANDY: '86000', GOLD: '12000', COUPON: '9800' }],
  [FRIEND, { EQUITY: '5200', CANDY: '180000', GOLD: '30000', COUPON: '4200.5' }],
  [RESTRICTED, { EQUITY: '300', CANDY: '5000', GOLD: '800', COUPON: '600' }],
  [
    EXTREMES,
    {
      EQUITY: '0.000000000000000001',
      CANDY: '12345678901234567890.123456789012345678',
      GOLD: '88888888888888888888',
      COUPON: '9999999.999999999999999999',
    },
  ],
]

/** What came and went on an ordinary day of the last month. */
const DAILY: [time: string, asset: Asset, change: string, changeType: string, description: string][] = [
  ['09:20', 'CANDY', '36.8', 'ACTIVITY_REWARD', '活动奖励'],
  ['12:05', 'GOLD', '15', 'DAILY_BONUS', '每日礼包'],
  ['15:40', 'CANDY', '-12.5', 'GAME_BET', '游戏投入'],
  ['18:10', 'COUPON', '8.88', 'ACTIVITY_REWARD', '活动奖励'],
  ['20:30', 'GOLD', '-6', 'GAME_BET', '游戏投入'],
]

const MONTH = 30
/**
 * At most 10: the row number is the second digit of the hour, from 10:15 to 19:15, and row 10
 * would give "110:15".
 */
const EXTREME_ROWS_A_DAY = 10

export const seedBalances = (world: World) => {
  const { wallets } = world
  for (const [userId, balances] of OPENING) {
    for (const [asset, amount] of Object.entries(balances) as [Asset, Amount][]) {
      wallets.book(userId, asset, amount, { changeType: 'OPENING', description: '账户初始余额' })
    }
    world.passwords.set(userId, '123456')
  }

  // Counts down, so that days are booked oldest first; the last is yesterday, and today gets no
  // rows.
  for (let daysAgo = MONTH; daysAgo > 0; daysAgo--) {
    for (const [time, asset, change, changeType, description] of DAILY) {
      world.history(daysAgo, time, () => wallets.book(DEMO, asset, change, { changeType, description }))
    }
    for (let row = 0; row < EXTREME_ROWS_A_DAY; row++) {
      // Even rows gain and odd rows lose, gain first, so the balance never drops below its
      // opening. Each pair adds 1111111111.000000000000000001, which also exercises the 18th
      // place.
      const change = row % 2 ? '-7777777777.000000000000000001' : '8888888888.000000000000000002'
      world.history(daysAgo, `1${row}:15`, () =>
        wallets.book(EXTREMES, 'CANDY', change, { changeType: 'GAME_SETTLEMENT', description: '游戏结算' }),
      )
    }
  }
}

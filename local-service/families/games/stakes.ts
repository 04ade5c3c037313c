import { dec, refuse, type Asset, type Call, type Dec, type World } from '../../kit'

const STAKES = ['1', '5', '10', '50', '100', '500']
const ASSETS = ['CANDY', 'GOLD'] as const

/** What every live game offers. */
export const betConfig = {
  betAmounts: STAKES,
  allowCustomBetAmount: false,
  minBetAmount: '1',
  maxBetAmount: '500',
}
export const betAssets = { allowedAssets: ASSETS, defaultAssetCode: 'CANDY' }

export type BetAsset = (typeof ASSETS)[number]

/** The stake of a bet, refused as the games refuse it. */
export const readStake = ({ input }: Call): { asset: BetAsset; amount: Dec } => {
  const asset = input.oneOf('assetCode', ASSETS)
  const text = input.fields.betAmount
  if (typeof text !== 'string' || !/^\d{1,20}(\.\d{1,18})?$/.test(text))
    refuse('GAME_BET_AMOUNT_INVALID', '投入数量不正确')
  const amount = dec(text as string)
  if (!STAKES.some(stake => amount.equals(stake))) refuse('GAME_BET_AMOUNT_NOT_ALLOWED', '该投入档位已下架，请重新选择')
  return { asset, amount }
}

/** Bets and payouts name the game in the ledger. */
export const bookGame = (world: World, userId: number, asset: Asset, change: Dec, game: string, businessNo: string) => {
  const isBet = change.isBelow(0)
  return world.wallets.book(userId, asset, change, {
    changeType: isBet ? 'GAME_BET' : 'GAME_SETTLEMENT',
    description: `${game}${isBet ? '投入' : '返还'}`,
    businessNo,
  })
}

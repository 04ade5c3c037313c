import { mapTransportPage, type TransportPage, type TransportPageSnapshot } from '../model/page'

/** A round that takes stakes for another half minute. */
export const rawPage = (change: TransportPage = {}): TransportPage => ({
  gameCode: 'VAV',
  gameId: 5,
  periodsNum: '03040012',
  status: 2,
  revision: 3,
  beginTime: Date.now() - 15_000,
  endTime: Date.now() + 30_000,
  enabled: true,
  config: { betAmounts: ['1', '5', '10'], allowCustomBetAmount: false, minBetAmount: '1', maxBetAmount: '10' },
  allowedAssets: ['CANDY', 'GOLD'],
  defaultAssetCode: 'CANDY',
  betOptionsInfo: { 0: { betAmount: '30', betNumber: 2 }, 1: { betAmount: '12', betNumber: 1 } },
  roomList: { 0: [{ userId: 7, betAmount: '10' }], 1: [{ userId: 8, betAmount: '12' }] },
  lookList: [],
  lastResult: 1,
  myBetRoom: null,
  myBetAmount: '0',
  myAssetCode: null,
  ...change,
})

export const pageSnapshot = (change?: TransportPage): TransportPageSnapshot => mapTransportPage(rawPage(change))

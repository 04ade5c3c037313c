import { read, readOrForced, request } from '#/core/backend/commands/table'

type Id = number | string

const page = (offset = 0, limit = 20) => ({ offset, limit })
const longPage = (offset = 0, limit = 50) => ({ offset, limit })
const typedPage = (type = 1, offset = 0, limit = 20) => ({ type, offset, limit })
const user = (userNo: string) => ({ userNo })
const card = (cardId: Id) => ({ cardId })
const inventory = (userNo: string, number: number, productCode = 'GEM_MINE') => ({ userNo, number, productCode })
const payment = (businessNo: string, amount: string) => ({ businessNo, amount })

/** What closed pages send as it is: the caller reads the reply, and nothing that is shared changes. */
export const PASSED_COMMANDS = {
  getIncentiveDetail: request('100020', (type: number, offset = 0, limit = 20) => ({ type, offset, limit })),
  getChannelInfo: read('100036'),
  submitChannelApplication: request('100037'),
  getPoolGameplayDescription: read('100048'),

  getFriendCounts: read('100003'),
  getFriends: read('100004', (type: number, offset = 0, limit = 50) => ({ type, offset, limit })),
  findGiftRecipient: read('100006', user),
  getGiftRecords: read('100008', typedPage),
  searchFriendByUserNo: read('100043', user),
  getInviteGemActivityRanking: read('100051', (offset = 0, limit = 100) => ({ offset, limit })),
  getInviteGemActivityInvitees: read('100052', (filter = 'ALL', offset = 0, limit = 50) => ({ filter, offset, limit })),

  getDailyTasks: read('100023'),
  getVireZivaOverview: read('100026'),
  getVireZivaRecords: read('100028', page),
  getCongBaoFountainOverview: read('100029'),
  getCongBaoFountainRecords: read('100032', page),

  getCardMineIncomeRecords: read('300008', page),
  getCardOrders: read('300013', (type = 0, offset = 0, limit = 20) => ({ type, offset, limit })),
  getCardOrderDetail: read('300015', (orderNo: string) => ({ orderNo })),

  getStoreManagers: read('300001', typedPage),
  searchStoreManagers: read('300009', (keyword: string) => ({ keyword })),
  getStoreManagerSales: read('300012', page),
  getSecondaryStoreManagers: read('300016'),
  appointSecondaryStoreManager: request('300017', user),
  revokeSecondaryStoreManager: request('300018', user),
  getStoreManagerStockTransfers: read('300020', page),
}

/** Steps of the operations that keep shared state current. */
export const CLOSED_COMMANDS = {
  getBackpack: read('100015'),
  saveSocialInfo: request('100016', (wx: string | null, qq: string | null) => ({ wx, qq })),
  getSocialInfo: read('100017'),
  getWorldInfo: read('100035'),
  getInternalTestActivityRanking: read('100044'),
  getIncomePreview: read('200101'),

  giftGems: request('100007', (userNo: string, number: Id, businessNo: string) => ({ userNo, number, businessNo })),
  claimDailyTaskReward: request('100024', (taskCode: string) => ({ taskCode })),
  claimDailyTaskExtraReward: request('100025'),
  contributeVireZiva: request('100027', (businessNo: string, assetCode: string, amount: string) => ({
    businessNo,
    assetCode,
    amount,
  })),
  depositCongBaoFountain: request('100030', payment),
  withdrawCongBaoFountain: request('100031', payment),

  getCards: readOrForced('300002'),
  transferCardById: request('300003', (cardId: Id, recipientUserId: Id) => ({ cardId, recipientUserId })),
  pickupCard: request('300005', card),
  activateCardMine: request('300006', card),
  getCardMines: read('300007'),
  pickupCardOrder: request('300014', (orderNo: string, addressId?: Id) => ({ orderNo, addressId })),

  getMyStoreManager: readOrForced('300010'),
  transferStoreManagerCards: request('300011', inventory),
  transferSecondaryStoreManagerInventory: request('300019', inventory),

  getCongVeinConfig: read('310001', (version?: number) => ({ version })),
  openCongVein: request('310002', (businessNo: string, productCode: string) => ({ businessNo, productCode })),
  getActiveCongVeins: read('310003'),
  getCongVeinHistory: read('310004', longPage),
}

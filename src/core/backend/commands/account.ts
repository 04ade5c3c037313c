import { outdating, read, readOrForced, request } from './table'

const PROFILE = '001001'
const WALLETS = '200001'

type Id = number | string

export interface ShippingAddressInput {
  /** Absent for a new address. */
  addressId?: Id
  recipientName: string
  phone: string
  region: string
  detailAddress: string
  isDefault: boolean
}

const page = (offset = 0, limit = 20) => ({ offset, limit })
const typedPage = (type = 1, offset = 0, limit = 20) => ({ type, offset, limit })

export const ACCOUNT_COMMANDS = {
  getUserProfile: readOrForced(PROFILE),
  updateNickname: request('100040', (nickname: string) => ({ nickname })),
  getVanityNumbers: request('100049', (query?: { offset?: number | null; limit?: number | null }) => ({
    offset: query?.offset ?? 0,
    limit: query?.limit ?? 20,
  })),
  purchaseVanityNumber: outdating(
    [PROFILE, WALLETS],
    request(
      '100050',
      ({ userNo, expectedPrice, requestId }: Record<'userNo' | 'expectedPrice' | 'requestId', string>) => ({
        userNo,
        expectedPrice,
        requestId,
      }),
    ),
  ),
  cancelAccount: request('100046'),

  getIdentityInfo: read('100013'),
  verifyIdentity: request('100014', (realName: string, cardNumber: string) => ({ realName, cardNumber })),
  initializeFaceVerification: request(
    '100038',
    (realName: string, cardNumber: string, metaInfo: string, retry = false) => ({
      realName,
      cardNumber,
      metaInfo,
      retry,
    }),
  ),
  getFaceVerificationResult: read('100039', (certifyId: string) => ({ certifyId })),

  bindInviter: request('100002', (inviteCode: string) => ({ inviteCode: inviteCode.trim() })),
  getParent: read('100005'),

  getShippingAddresses: read('100009'),
  setDefaultShippingAddress: request('100010', (addressId: Id) => ({ addressId })),
  deleteShippingAddress: request('100011', (addressId: Id) => ({ addressId })),
  saveShippingAddress: request('100012', (address: ShippingAddressInput) => address),

  getNotices: read('100021', page),
  getNoticeDetail: read('100022', (notice: object) => notice),
  getHomePopupNotices: read('100045'),
  getFeedback: read('100018', typedPage),
  closeFeedback: request('100019', (ticketNo: string) => ({ ticketNo })),
  openCustomerService: read('100041', (beforeId: Id | null = null, limit = 50) => ({ beforeId, limit })),
  sendCustomerServiceMessage: request('100042', (content: string) => ({ content })),

  getWallets: readOrForced(WALLETS),
  getAssetRecords: read('200002', typedPage),
}

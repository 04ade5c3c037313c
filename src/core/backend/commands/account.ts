/*
 * Declares the account commands as table rows: each pairs a wire code with a function that turns
 * the method's arguments into the command's data. Nothing is sent from here; commandsOf turns the
 * rows into methods on a channel. The helper chosen for a row decides how it is sent: reads may
 * share an identical one on its way, requests go out on their own, and the purchase also makes the
 * channel forget the profile and wallet reads once it has succeeded.
 */
import { CODES } from './codes'
import { outdating, read, readOrForced, request } from './table'

type Id = number | string

/**
 * Goes out as the command's data without being rebuilt, so these member names are the ones on the
 * wire.
 */
export interface ShippingAddressInput {
  /** Absent for a new address. */
  addressId?: Id
  recipientName: string
  phone: string
  region: string
  detailAddress: string
  isDefault: boolean
}

/**
 * The defaults replace absent arguments only, and a null would be sent as null. The vanity number
 * query therefore fills its own with ??, which covers both.
 */
const page = (offset = 0, limit = 20) => ({ offset, limit })
const typedPage = (type = 1, offset = 0, limit = 20) => ({ type, offset, limit })

export const ACCOUNT_COMMANDS = {
  getUserProfile: readOrForced(CODES.userSnapshot),
  updateNickname: request('100040', (nickname: string) => ({ nickname })),
  getVanityNumbers: request('100049', (query?: { offset?: number | null; limit?: number | null }) => ({
    offset: query?.offset ?? 0,
    limit: query?.limit ?? 20,
  })),
  purchaseVanityNumber: outdating(
    [CODES.userSnapshot, CODES.wallets],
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

  bindInviter: request(CODES.bindInviter, (inviteCode: string) => ({ inviteCode: inviteCode.trim() })),
  getParent: read(CODES.inviter),

  getShippingAddresses: read(CODES.addresses),
  setDefaultShippingAddress: request(CODES.setDefaultAddress, (addressId: Id) => ({ addressId })),
  deleteShippingAddress: request(CODES.deleteAddress, (addressId: Id) => ({ addressId })),
  saveShippingAddress: request(CODES.saveAddress, (address: ShippingAddressInput) => address),

  getNotices: read('100021', page),
  getNoticeDetail: read('100022', (notice: object) => notice),
  getHomePopupNotices: read('100045'),
  getFeedback: read('100018', typedPage),
  closeFeedback: request('100019', (ticketNo: string) => ({ ticketNo })),
  openCustomerService: read(CODES.supportConversation, (beforeId: Id | null = null, limit = 50) => ({
    beforeId,
    limit,
  })),
  sendCustomerServiceMessage: request(CODES.sendSupportMessage, (content: string) => ({ content })),

  getWallets: readOrForced(CODES.wallets),
  getAssetRecords: read(CODES.assetRecords, typedPage),
}

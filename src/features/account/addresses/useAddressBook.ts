import { CODES } from '#/core/backend/commands/codes'
import { useAccountRead, type AccountPlace } from '#/core/commerce/accountRead'
import { readAddresses } from '#/core/commerce/addresses'
import type { RecordId } from '#/core/commerce/values'
import { useLifestyleApi } from '#/core/session/lifestyle'
import { useSessionValue } from '#/core/session/useAppSession'

import { confirmed, UNANSWERED } from '../confirmed'
import type { AddressDraft } from './AddressForm'

const UNCONFIRMED = '地址操作结果暂未确认，请先刷新地址列表，不要重复新增。'
const ADDRESS_UNANSWERED = [...UNANSWERED, 'CONNECTION_CLOSED', 'NOT_CONNECTED', 'RESULT_UNKNOWN']

/** The address book and its changes, each of which settles when the book is read again. */
export const useAddressBook = (place: AccountPlace, options?: { cached: boolean }) => {
  const { request } = useLifestyleApi()
  const refreshLifestyle = useSessionValue(session => session.refreshLifestyle)
  const read = useAccountRead(() => readAddresses(request), place, options)

  const change = async (code: string, data: Record<string, unknown>) => {
    await confirmed(() => request(code, data), UNCONFIRMED, ADDRESS_UNANSWERED)
    await read.refresh()
    refreshLifestyle()
  }

  return {
    read,
    save: ({ name, phone, region, detail, isDefault }: AddressDraft, id?: RecordId) =>
      change(CODES.saveAddress, {
        ...(id && { addressId: id }),
        recipientName: name,
        phone,
        region,
        detailAddress: detail,
        isDefault,
      }),
    remove: (addressId: RecordId) => change(CODES.deleteAddress, { addressId }),
    setDefault: (addressId: RecordId) => change(CODES.setDefaultAddress, { addressId }),
  }
}

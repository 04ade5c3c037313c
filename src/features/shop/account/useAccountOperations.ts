/*
 * Gives the account pages their commands and makes sure that a failure says whether the command
 * may have taken effect. Address writes and feedback go through confirmed, which turns an
 * unanswered send into RESULT_UNKNOWN. Order changes go through mutate with a key for each action
 * and order, and look up the pending operations again when they fail. After a successful address
 * or order change the records are read again before the promise settles, so a page that waits for
 * it then shows the new state.
 */
import { NotSentError } from '#/core/backend/errors'
import type { RecordId } from '#/core/commerce/values'
import { codedError, errorCode } from '#/core/journal/codedError'
import { rowOf, text } from '#/core/commerce/values'
import { isUncertainResult, useLifestyleApi } from '#/core/session/lifestyle'
import { useSessionValue } from '#/core/session/useAppSession'
import type { UploadFile } from '#/platform/fetch'

import type { AddressDraft } from '../address/AddressForm'

/** Everything that the account pages do. Each settles when the page's records are read again. */
export interface AccountOperations {
  onSaveAddress: (address: AddressDraft & { id?: RecordId }) => Promise<void>
  onDeleteAddress: (addressId: RecordId) => Promise<void>
  onSetDefaultAddress: (addressId: RecordId) => Promise<void>
  onOrderAddress: (orderId: RecordId, addressId: RecordId) => Promise<void>
  onCancelOrder: (orderId: RecordId) => Promise<void>
  onReceiveOrder: (orderId: RecordId) => Promise<void>
  /** Answers with the ticket number. */
  onFeedback: (problemType: string, problem: string, pictures: UploadFile[]) => Promise<string>
  onUpdateNickname: (nickname: string) => Promise<void>
  onRefreshNickname: () => Promise<string>
  onLogout: () => Promise<void>
}

const UNANSWERED = ['TIMEOUT', 'NETWORK_ERROR', 'STALE_REQUEST']
/**
 * Address writes count more codes as open than feedback does. NOT_CONNECTED becomes RESULT_UNKNOWN
 * for an address, but reaches the caller unchanged for feedback.
 */
const ADDRESS_UNANSWERED = [...UNANSWERED, 'CONNECTION_CLOSED', 'NOT_CONNECTED', 'RESULT_UNKNOWN']

/** These commands have no journal: one that left the phone and got no answer may not be sent again unseen. */
const confirmed = async <T>(send: () => Promise<T>, unanswered: string[], message: string): Promise<T> => {
  try {
    return await send()
  } catch (failure) {
    // NotSentError is tested first because such a command never left, so it may be repeated
    // whatever its code is. A TIMEOUT from a sent command becomes RESULT_UNKNOWN with the given
    // message; a code outside the list is an answer and is passed on as it came.
    const isOpen = !(failure instanceof NotSentError) && unanswered.includes(errorCode(failure))
    throw isOpen ? codedError('RESULT_UNKNOWN', message) : failure
  }
}

export const useAccountOperations = (
  refresh: () => Promise<void>,
  /** Looks which operations the journal holds. */
  refreshPending: () => Promise<void>,
): AccountOperations => {
  const { request, mutate, ready } = useLifestyleApi()
  const refreshLifestyle = useSessionValue(session => session.refreshLifestyle)
  const submitFeedback = useSessionValue(session => session.submitFeedback)
  const updateNickname = useSessionValue(session => session.updateNickname)
  const refreshUserProfile = useSessionValue(session => session.refreshUserProfile)
  const logout = useSessionValue(session => session.logout)

  // If the write fails, neither refresh runs and the error goes to the caller. The page's own
  // records are awaited first, then the session is told to refresh without waiting for it.
  const writeAddress = async (code: string, data: Record<string, unknown>) => {
    await confirmed(
      () => request(code, data),
      ADDRESS_UNANSWERED,
      '地址操作结果暂未确认，请先刷新地址列表，不要重复新增。',
    )
    await refresh()
    refreshLifestyle()
  }

  const changeOrder = async (code: string, action: string, data: { orderId: RecordId; addressId?: RecordId }) => {
    try {
      // Cancelling order 42 gives the key commerce:cancel:42. The address id is not part of the
      // key, so two different addresses for one order share the same key.
      await mutate(code, data, `commerce:${action}:${data.orderId}`)
    } catch (failure) {
      // Until this is known, the page could offer another change.
      await refreshPending()
      // An open operation must show everywhere.
      if (isUncertainResult(failure)) refreshLifestyle()
      // Thrown again so the caller does not take the change as done; the refresh of the records
      // below is then skipped.
      throw failure
    }
    await refresh()
  }

  return {
    // A draft without an id is sent without addressId, so the same command serves for both a new
    // and an existing address.
    onSaveAddress: ({ id, name, phone, region, detail, isDefault }) =>
      writeAddress('100012', {
        ...(id && { addressId: id }),
        recipientName: name,
        phone,
        region,
        detailAddress: detail,
        isDefault,
      }),
    onDeleteAddress: addressId => writeAddress('100011', { addressId }),
    onSetDefaultAddress: addressId => writeAddress('100010', { addressId }),
    onOrderAddress: (orderId, addressId) => changeOrder('220111', 'address', { orderId, addressId }),
    onCancelOrder: orderId => changeOrder('220113', 'cancel', { orderId }),
    onReceiveOrder: orderId => changeOrder('220112', 'receive', { orderId }),
    // Does not read the page's records again; it only takes the ticket number out of the reply.
    onFeedback: async (problemType, problem, pictures) => {
      const reply = await confirmed(
        () => submitFeedback(problemType, problem, pictures),
        UNANSWERED,
        '反馈结果暂未确认，请勿重复提交。',
      )
      return text(rowOf(reply).ticketNo)
    },
    onUpdateNickname: async nickname => {
      // The session would look an unsent name up, fail at that too, and call it unconfirmed.
      if (!ready) throw new NotSentError('连接恢复后可继续操作')
      await updateNickname(nickname)
    },
    // An account without a nickname gives an empty string, so callers need not handle null.
    onRefreshNickname: async () => (await refreshUserProfile(true)).user.nickname ?? '',
    onLogout: logout,
  }
}

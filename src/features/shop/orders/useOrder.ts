import { CODES } from '#/core/backend/commands/codes'
import { useAccountRead } from '#/core/commerce/accountRead'
import { readAddresses } from '#/core/commerce/addresses'
import { useOpenShopOperations } from '#/core/commerce/openOperations'
import type { RecordId } from '#/core/commerce/values'
import { isUncertainResult, useLifestyleApi } from '#/core/session/lifestyle'
import { useSessionValue } from '#/core/session/useAppSession'

import { order } from '../commerceReaders'

/** One order with the addresses that it can go to, and its changes, which settle when it is read again. */
export const useOrder = (id?: RecordId) => {
  const { request, mutate } = useLifestyleApi()
  const refreshLifestyle = useSessionValue(session => session.refreshLifestyle)
  const { pending, refreshPending } = useOpenShopOperations('commerce:')
  const read = useAccountRead(async () => {
    if (!id) throw new Error('未指定订单，请返回订单列表。')
    const [row, addresses] = await Promise.all([request(CODES.order, { id }), readAddresses(request)])
    return { order: order(row), addresses }
  }, ['order', id])

  const change = async (code: string, action: string, data: { orderId: RecordId; addressId?: RecordId }) => {
    try {
      await mutate(code, data, `commerce:${action}:${data.orderId}`)
    } catch (failure) {
      // Until this is known, the page could offer another change.
      await refreshPending()
      // An open operation must show everywhere.
      if (isUncertainResult(failure)) refreshLifestyle()
      throw failure
    }
    await read.refresh()
  }

  return {
    read,
    /** The journal holds a change of this order, so it takes no other one. */
    isChangeOpen: pending.some(({ scope }) => scope.endsWith(`:${id}`)),
    sendTo: (orderId: RecordId, addressId: RecordId) =>
      change(CODES.setOrderAddress, 'address', { orderId, addressId }),
    cancel: (orderId: RecordId) => change(CODES.cancelOrder, 'cancel', { orderId }),
    receive: (orderId: RecordId) => change(CODES.receiveOrder, 'receive', { orderId }),
  }
}

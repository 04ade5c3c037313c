import { useState } from 'react'

import { CODES } from '#/core/backend/commands/codes'
import { useAccountRead } from '#/core/commerce/accountRead'
import { readAddresses } from '#/core/commerce/addresses'
import { useOpenShopOperations } from '#/core/commerce/openOperations'
import type { RecordId } from '#/core/commerce/values'
import { isUncertainResult, useLifestyleApi } from '#/core/session/lifestyle'
import { useSessionValue } from '#/core/session/useAppSession'

import { order } from '../commerceReaders'

const orderChanges = ['address', 'cancel', 'receive'] as const
type OrderChange = (typeof orderChanges)[number]

const scopeOf = (change: OrderChange, id?: RecordId) => `commerce:${change}:${id}`

/** One order with the addresses that it can go to, and its changes, which settle when it is read again. */
export const useOrder = (id?: RecordId) => {
  const { request, mutate } = useLifestyleApi()
  const refreshLifestyle = useSessionValue(session => session.refreshLifestyle)
  const { pending, refreshPending } = useOpenShopOperations('commerce:')
  const [unanswered, setUnanswered] = useState<OrderChange>()
  const read = useAccountRead(async () => {
    if (!id) throw new Error('未指定订单，请返回订单列表。')
    const [row, addresses] = await Promise.all([request(CODES.order, { id }), readAddresses(request)])
    return { order: order(row), addresses }
  }, ['order', id])

  const send = async (code: string, change: OrderChange, data: { orderId: RecordId; addressId?: RecordId }) => {
    try {
      await mutate(code, data, scopeOf(change, data.orderId))
    } catch (failure) {
      // Until this is known, the page could offer the same change again.
      await refreshPending()
      if (isUncertainResult(failure)) {
        setUnanswered(change)
        // An open operation must show everywhere.
        refreshLifestyle()
      }
      throw failure
    }
    await read.refresh()
  }

  const open = orderChanges.filter(change => pending.some(({ scope }) => scope === scopeOf(change, id)))
  return {
    read,
    /** An open change holds back its own kind, and every other one on the page that got no answer to it. */
    isLocked: (change: OrderChange) => open.some(each => each === change || each === unanswered),
    sendTo: (orderId: RecordId, addressId: RecordId) => send(CODES.setOrderAddress, 'address', { orderId, addressId }),
    cancel: (orderId: RecordId) => send(CODES.cancelOrder, 'cancel', { orderId }),
    receive: (orderId: RecordId) => send(CODES.receiveOrder, 'receive', { orderId }),
  }
}

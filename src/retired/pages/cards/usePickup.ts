import { router } from 'expo-router'
import { useEffect } from 'react'

import { displayMessage } from '#/core/backend/errors'
import type { AccountAddress } from '#/core/session/types'
import { useSessionValue } from '#/core/session/useAppSession'
import { openPrototypeScreen, type PrototypeScreenKey } from '#/features/account/screenKeys'
import { asName } from '#/ui/text/ownText'
import { useActs } from '../frame/Acts'
import { useConnection } from '../frame/useConnection'
import { useQuestion } from '../frame/useQuestion'
import { useRetiredSession } from '../operations'
import { cardProductName } from './catalogue'
import { pickupAddress, pickupGuardReason, structuredReason } from './pickupGuard'
import { type CardOrder, readPickup } from './protocol'

const missing = {
  REAL_NAME_REQUIRED: {
    title: '需要实名认证',
    message: '完成实名认证后才能提货。',
    confirmLabel: '去实名认证',
    page: 'identity',
  },
  ADDRESS_REQUIRED: {
    title: '需要收货地址',
    message: '请先设置收货地址后再提货。',
    confirmLabel: '去设置地址',
    page: 'addresses',
  },
} as const

/** Picks up one order at a time: checks who and where to, asks, sends, and hands on the order as it then is. */
export const usePickup = (onPickedUp: (order: CardOrder) => void) => {
  const held = useSessionValue(session => session.identityInfo)
  const addresses = useSessionValue(session => session.shippingAddresses)
  const { pickupCardOrder, getIdentityInfo, refreshShippingAddresses } = useRetiredSession()
  const { ready } = useConnection()
  const { acts, run, running } = useActs()
  const { ask, dialog } = useQuestion()

  useEffect(() => {
    // Without them the guard asks for an address, and the server decides anyway.
    if (ready) refreshShippingAddresses().catch(() => undefined)
  }, [ready, refreshShippingAddresses])

  const open = (page: PrototypeScreenKey) => {
    if (acts.isOpen) openPrototypeScreen(router, page)
  }

  const refusalOf = (failure: unknown) => {
    const reason = structuredReason(failure)
    if (reason === 'CARD_ORDER_REQUIRED') return '该卡缺少有效提货订单，请联系店长处理'
    if (reason === 'REAL_NAME_REQUIRED') {
      open('identity')
      return '请先完成实名认证后再提货'
    }
    const message = displayMessage(failure)
    if (message.includes('请先设置收货地址')) open('address-new')
    return message
  }

  const submit = ({ orderNo }: CardOrder, address: AccountAddress | undefined) =>
    void run(orderNo, async () => {
      const message = await pickupCardOrder(orderNo, address?.id)
        .then(reply => {
          const { order, cardCount } = readPickup(reply)
          onPickedUp(order)
          return `提货成功，已获得${cardCount}张${asName(cardProductName(order))}`
        })
        .catch(refusalOf)
      // Whoever has left the page finds the order as it is when they come back.
      return acts.isOpen ? message : undefined
    })

  const pickUp = (order: CardOrder) =>
    void run('check', async () => {
      const identity = held ?? (await getIdentityInfo().catch(() => undefined))
      if (!acts.isOpen) return
      if (identity === undefined) return '无法确认实名认证状态，请稍后重试'
      const reason = pickupGuardReason(identity, addresses)
      if (reason === 'IDENTITY_UNKNOWN') return '实名认证状态未知，请刷新后重试'
      if (reason) {
        const { page, ...question } = missing[reason]
        return ask({ ...question, onConfirm: () => open(page) })
      }
      const address = pickupAddress(addresses)
      const { recipientName = '', recipientPhone, region, detailAddress } = address ?? {}
      ask({
        title: '确认订单提货',
        message: `${asName(cardProductName(order))} ×${order.quantity}\n\n${asName(recipientName)} ${recipientPhone}\n${region}${detailAddress}`,
        confirmLabel: '确认提货',
        // To the address that the user has just read.
        onConfirm: () => submit(order, address),
      })
    })

  return {
    pickUp,
    dialog,
    disabled: !ready || running.length > 0,
    isBusy: (order: CardOrder) => running.includes(order.orderNo),
  }
}

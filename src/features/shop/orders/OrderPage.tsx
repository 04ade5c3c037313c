import { setStringAsync } from 'expo-clipboard'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'

import { AccountBody } from '#/ui/account/AccountBody'
import { AccountPage } from '#/ui/account/AccountPage'
import { ActionDialog } from '#/ui/account/ActionDialog'
import { openOutcome, useAccountActions } from '#/ui/account/useAccountActions'
import type { AppPath } from '#/ui/appPaths'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { GoldButton } from '#/ui/press/GoldButton'
import { EmptyState } from '#/ui/state/PageStates'
import { asName } from '#/ui/text/ownText'

import { AddressPicker } from '../AddressPicker'
import type { CommerceOrder, ShippingAddress } from '../commerceReaders'
import { paymentCurrency } from '../paymentCurrency'
import { OrderDetail } from './OrderDetail'
import { canCancel, orderStatusLabels, takesAddress } from './orderTexts'
import { useOrder } from './useOrder'

const TOLD_MS = 4000

const entryPath = ({ entryId, kind }: CommerceOrder): AppPath =>
  entryId ? `/entry?id=${entryId}` : kind === 'AI' ? '/ai-history' : '/cloud-records'

const addressText = ({ name, phone, region, detail }: ShippingAddress) =>
  asName(`${name}  ${phone}\n${region} ${detail}`)

export interface OrderPageProps {
  id?: string
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

/** One order and the steps that its state allows. */
export const OrderPage = ({ id, onNavigate, onBack }: OrderPageProps) => {
  const { read, isLocked, ...changes } = useOrder(id)
  const { showToast } = useAppFeedback()
  const { actions, state, ...page } = useAccountActions({
    unconfirmed: openOutcome(() => {
      onNavigate('/orders')
      // The list may be long, and offers the check at its end.
      showToast('操作结果待确认，请在列表底部核实', TOLD_MS)
    }),
    isJournalled: true,
    onBack,
  })
  const [choosing, setChoosing] = useState(false)
  const { showDialog } = actions
  const addressLocked = page.locked || isLocked('address')
  // The server may answer with another order's row.
  const order = read.data?.order.id === id ? read.data?.order : undefined

  const copyOrderField = async (label: string, value: string) => {
    const copied = await setStringAsync(value).catch(() => false)
    showToast(copied ? `已复制${label}` : `复制失败，请长按${label}复制。`)
  }

  const cancel = ({ id: orderId, product, paid, paymentAsset }: CommerceOrder) =>
    showDialog({
      title: '取消这笔订单',
      message: `取消「${asName(product.name)}」后，已支付的 ${paid} ${paymentCurrency[paymentAsset].label}将退回可用余额。`,
      label: '确认取消订单',
      danger: true,
      action: () => changes.cancel(orderId),
    })

  const receive = ({ id: orderId, product }: CommerceOrder) =>
    showDialog({
      title: '确认已收到商品',
      message: `请确认已收到「${asName(product.name)}」。确认后订单将完成。`,
      label: '确认收货',
      action: () => changes.receive(orderId),
    })

  const chooseAddress = (address: ShippingAddress) => {
    setChoosing(false)
    if (!order) return
    showDialog({
      title: '确认订单收货地址',
      message: addressText(address),
      label: '使用此地址',
      action: () => changes.sendTo(order.id, address.id),
    })
  }

  const nextStep =
    order && takesAddress(order) && !order.address
      ? { label: '填写收货地址', disabled: addressLocked, onPress: () => setChoosing(true) }
      : order?.status === 'SHIPPED'
        ? { label: '确认收货', disabled: page.locked || isLocked('receive'), onPress: () => receive(order) }
        : null

  return (
    <>
      <AccountPage
        title={order ? orderStatusLabels[order.status] : '订单详情'}
        onBack={page.goBack}
        backDisabled={state.busy}
        onRefresh={read.refresh}
        bottomAction={
          nextStep ? (
            <View style={styles.bottom}>
              <GoldButton flat {...nextStep} />
            </View>
          ) : null
        }
      >
        <AccountBody read={read} onNavigate={onNavigate}>
          {() =>
            order ? (
              <OrderDetail
                key={order.id}
                order={order}
                addressLocked={addressLocked}
                cancelLocked={page.locked || isLocked('cancel')}
                onEditAddress={() => setChoosing(true)}
                onCancel={canCancel(order) ? () => cancel(order) : undefined}
                onViewEntry={() => onNavigate(entryPath(order))}
                onCopy={(label, value) => void copyOrderField(label, value)}
              />
            ) : (
              <EmptyState title="订单不存在或暂时无法查看，请返回订单列表。" />
            )
          }
        </AccountBody>
      </AccountPage>
      {choosing ? (
        <AddressPicker
          visible
          manageLabel="管理收货地址"
          addresses={read.data?.addresses ?? []}
          onChoose={chooseAddress}
          onManage={() => {
            setChoosing(false)
            onNavigate('/addresses')
          }}
          onClose={() => setChoosing(false)}
        />
      ) : null}
      <ActionDialog actions={actions} state={state} />
    </>
  )
}

const styles = StyleSheet.create({ bottom: { alignSelf: 'flex-end', minWidth: 126, maxWidth: '100%' } })

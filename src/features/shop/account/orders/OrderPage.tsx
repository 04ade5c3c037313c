/*
 * Finds one order by the page's id and offers what can be done with it. The steps that change the
 * order go through showDialog, which gets the command as an action, so pressing a button here
 * sends nothing by itself. Choosing an address takes two stages: the picker sets which one, then a
 * dialog repeats it in full. The busy, locked, loading and error states come from the page's
 * props; only the open picker is kept here.
 */
import { setStringAsync } from 'expo-clipboard'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'

import { orderStatusLabels, paymentCurrency } from '#/core/backend/strictDecimals'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { GoldButton } from '#/ui/press/GoldButton'
import { EmptyState } from '#/ui/state/PageStates'
import { asName } from '#/ui/text/ownText'

import { AddressPicker } from '../../address/AddressPicker'
import type { CommerceOrder, ShippingAddress } from '../../commerceReaders'
import type { AccountPartProps } from '../accountPage'
import { AccountPage } from '../frame/AccountPage'
import { PageBody } from '../frame/PageBody'
import { OrderDetail } from './OrderDetail'
import { canCancel, takesAddress } from './orderTexts'

/**
 * An order with entryId 7 leads to /entry?id=7. Without one there is no single record to open, so
 * the path falls back to a list: the AI history for kind AI, the cloud records for the rest.
 */
const entryPath = ({ entryId, kind }: CommerceOrder) =>
  entryId ? `/entry?id=${entryId}` : kind === 'AI' ? '/ai-history' : '/cloud-records'

const addressText = ({ name, phone, region, detail }: ShippingAddress) =>
  asName(`${name}  ${phone}\n${region} ${detail}`)

/** One order and the steps that its state allows. */
export const OrderPage = ({ orders, addresses, ...page }: AccountPartProps) => {
  const { id, loading, error, state, locked, onNavigate } = page
  const { showDialog } = page.actions
  const { showToast } = useAppFeedback()
  const [choosing, setChoosing] = useState(false)
  // Undefined when no order has this id, also while the orders are still being read; each use
  // below has to allow for that.
  const order = orders.find(each => each.id === id)

  const copyOrderField = async (label: string, value: string) => {
    // A rejected copy counts as a false result, so both ways of failing end in the toast that
    // tells the user to copy by a long press.
    const copied = await setStringAsync(value).catch(() => false)
    showToast(copied ? `已复制${label}` : `复制失败，请长按${label}复制。`)
  }

  const cancel = ({ id: orderId, product, paid, paymentAsset }: CommerceOrder) =>
    showDialog({
      title: '取消这笔订单',
      message: `取消「${asName(product.name)}」后，已支付的 ${paid} ${paymentCurrency[paymentAsset].label}将退回可用余额。`,
      label: '确认取消订单',
      danger: true,
      // The promise goes back to the dialog, so a failed cancellation reaches it and is not lost
      // here.
      action: () => page.onCancelOrder(orderId),
    })

  const receive = ({ id: orderId, product }: CommerceOrder) =>
    showDialog({
      title: '确认已收到商品',
      message: `请确认已收到「${asName(product.name)}」。确认后订单将完成。`,
      label: '确认收货',
      action: () => page.onReceiveOrder(orderId),
    })

  const chooseAddress = (address: ShippingAddress) => {
    // The picker is closed before the dialog opens, so the two do not stand over each other.
    setChoosing(false)
    // The order can be gone from a newer read while the picker is open; then the choice ends here
    // without a dialog.
    if (!order) return
    showDialog({
      title: '确认订单收货地址',
      message: addressText(address),
      label: '使用此地址',
      action: () => page.onOrderAddress(order.id, address.id),
    })
  }

  // At most one step is offered, and a missing address comes first. An order that takes an address
  // and has none gets the address step whatever its status; otherwise only SHIPPED gives a step,
  // the receipt. In every other case the bar is absent.
  const nextStep =
    order && takesAddress(order) && !order.address
      ? { label: '填写收货地址', onPress: () => setChoosing(true) }
      : order?.status === 'SHIPPED'
        ? { label: '确认收货', onPress: () => receive(order) }
        : null

  // The step is hidden while loading or after an error, because PageBody then shows no order it
  // could refer to. While locked it stays visible but cannot be pressed.
  return (
    <AccountPage
      title={order ? orderStatusLabels[order.status] : '订单详情'}
      onBack={page.onBack}
      backDisabled={state.busy}
      onRefresh={page.onRefresh}
      bottomAction={
        nextStep && !loading && !error ? (
          <View style={styles.bottom}>
            <GoldButton flat {...nextStep} disabled={locked} />
          </View>
        ) : null
      }
    >
      <PageBody {...page}>
        {order ? (
          <OrderDetail
            key={order.id}
            order={order}
            locked={locked}
            onEditAddress={() => setChoosing(true)}
            onCancel={canCancel(order) ? () => cancel(order) : undefined}
            onViewEntry={() => onNavigate(entryPath(order))}
            onCopy={(label, value) => void copyOrderField(label, value)}
          />
        ) : (
          <EmptyState title="订单不存在或暂时无法查看，请返回订单列表。" />
        )}
      </PageBody>
      {choosing ? (
        <AddressPicker
          visible
          manageLabel="管理收货地址"
          addresses={addresses}
          onChoose={chooseAddress}
          onManage={() => {
            // Closed before leaving, so the picker is not still open when the user comes back to
            // this page.
            setChoosing(false)
            onNavigate('/addresses')
          }}
          onClose={() => setChoosing(false)}
        />
      ) : null}
    </AccountPage>
  )
}

const styles = StyleSheet.create({ bottom: { alignSelf: 'flex-end', minWidth: 126, maxWidth: '100%' } })

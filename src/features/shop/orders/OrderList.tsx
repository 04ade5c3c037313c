import { StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { Glyph } from '#/ui/icons/Glyph'
import { ProductThumbnail } from '#/ui/picture/ProductThumbnail'
import { Press } from '#/ui/press/Press'
import { EmptyState } from '#/ui/state/PageStates'
import { displayDate } from '#/ui/text/displayDate'
import { glaze, homeLabelStyle, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import type { CommerceOrder } from '../commerceReaders'
import { paymentCurrency } from '../paymentCurrency'
import { isAward, isFinished, orderKindGlyphs, orderKindLabels, orderStatusLabels, spokenPayment } from './orderTexts'

export interface OrderListProps {
  orders: readonly CommerceOrder[]
  /** A status, or "all". */
  selected: string
  onOpen: (id: string) => void
}

export const OrderList = ({ orders, selected, onOpen }: OrderListProps) => {
  // A row can have moved on since the server chose the rows of this status.
  const shown = selected === 'all' ? orders : orders.filter(({ status }) => status === selected)
  if (shown.length === 0) return <EmptyState title={selected === 'all' ? '暂无订单' : '暂无此状态的订单'} />
  return shown.map(order => <OrderRow key={order.id} order={order} onOpen={onOpen} />)
}

const OrderRow = ({ order, onOpen }: { order: CommerceOrder; onOpen: (id: string) => void }) => {
  const { kind, status, product, quantity, createdAt, paid, paymentAsset } = order
  const name = product.name || '商品名称待更新'
  const color = isFinished(order) ? palette.inkMuted : palette.violet
  const [date] = displayDate(createdAt).split(' ')
  const value = `${orderKindLabels[kind]}，${orderStatusLabels[status]}，共${quantity}件，${spokenPayment(order)}`
  return (
    <Press
      label={`查看${name}订单`}
      accessibilityValue={{ text: value }}
      onPress={() => onOpen(order.id)}
      style={styles.row}
    >
      <View style={styles.top}>
        <Glyph name={orderKindGlyphs[kind]} size={17} color={glaze.plum} />
        <Text style={styles.kind}>{orderKindLabels[kind]}</Text>
        {createdAt ? <Text style={styles.date}>{date}</Text> : null}
        <View style={styles.status}>
          <Text style={[styles.statusText, { color }]}>{orderStatusLabels[status]}</Text>
          <Glyph name="chevron-forward" size={13} color={color} />
        </View>
      </View>
      <View style={styles.item}>
        <ProductThumbnail source={product.image} label={name} contentFit="contain" style={styles.picture} />
        <View style={styles.words}>
          <Text numberOfLines={2} style={styles.name}>
            {name}
          </Text>
          <View style={styles.sum}>
            <Text style={styles.note}>{`×${quantity}`}</Text>
            {isAward(order) ? (
              <Text style={styles.note}>活动获奖</Text>
            ) : (
              <View style={styles.paid}>
                <Text style={styles.note}>实付</Text>
                <AssetAmount asset={paymentCurrency[paymentAsset].asset} value={paid} size={17} style={styles.amount} />
              </View>
            )}
          </View>
        </View>
      </View>
    </Press>
  )
}

const styles = StyleSheet.create({
  row: { gap: 12, padding: 14, borderRadius: 16, backgroundColor: palette.white },
  // Large text takes a second line.
  top: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6 },
  kind: { ...homeLabelStyle, fontSize: 14, lineHeight: 20, color: glaze.plum },
  date: { ...homeTextStyle, fontSize: 12, lineHeight: 20, color: palette.inkMuted },
  status: { marginLeft: 'auto', flexDirection: 'row', alignItems: 'center', gap: 2 },
  statusText: { ...homeLabelStyle, fontSize: 14, lineHeight: 20 },
  item: { flexDirection: 'row', gap: 12 },
  picture: { width: 80, height: 80, borderRadius: 12 },
  words: { flex: 1, minWidth: 0, justifyContent: 'space-between' },
  name: { ...homeTitleStyle, fontSize: 15, lineHeight: 22, color: palette.ink },
  sum: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  paid: {
    flexShrink: 1,
    minWidth: 0,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-end',
    columnGap: 6,
  },
  amount: { maxWidth: '100%' },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
})

import { useState } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { Glyph } from '#/ui/icons/Glyph'
import { DisclosureTitle } from '#/ui/press/Disclosure'
import { Press } from '#/ui/press/Press'
import { displayDate } from '#/ui/text/displayDate'
import { glaze, homeLabelStyle, homeNumberStyle, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import { Section } from '#/ui/account/Section'
import type { CommerceOrder, ShippingAddress } from '../commerceReaders'
import { ProductLine } from '../ProductLine'
import { paymentCurrency } from '../paymentCurrency'
import { isAward, maskedPhone, orderKindLabels, takesAddress } from './orderTexts'

export interface OrderDetailProps {
  order: CommerceOrder
  /** Something runs, or the outcome of the last such change is open. */
  addressLocked: boolean
  cancelLocked: boolean
  onEditAddress: () => void
  /** Without it the order can't be cancelled any more. */
  onCancel?: () => void
  onViewEntry: () => void
  onCopy: (label: string, value: string) => void
}

export const OrderDetail = ({
  order,
  addressLocked,
  cancelLocked,
  onEditAddress,
  onCancel,
  onViewEntry,
  onCopy,
}: OrderDetailProps) => {
  const { status, address } = order
  const isCancelled = status === 'CANCELLED'
  const isShipped = status === 'SHIPPED' || status === 'COMPLETED'
  const canEdit = takesAddress(order)
  const addressBlock =
    address || canEdit ? (
      <AddressBlock address={address} locked={addressLocked} onEdit={canEdit && address ? onEditAddress : undefined} />
    ) : null
  return (
    <>
      {!isCancelled && (isShipped || addressBlock) ? (
        <Section>
          {isShipped ? <Logistics order={order} onCopy={onCopy} /> : null}
          {isShipped && addressBlock ? <View style={styles.divider} /> : null}
          {addressBlock}
        </Section>
      ) : null}
      <Bought order={order} onViewEntry={onViewEntry} />
      <OrderFacts order={order} cancelLocked={cancelLocked} onCancel={onCancel} onCopy={onCopy} />
      {isCancelled && addressBlock ? <Section>{addressBlock}</Section> : null}
    </>
  )
}

interface InlineButtonProps {
  text: string
  label: string
  disabled?: boolean
  onPress: () => void
}

const InlineButton = ({ text, label, disabled, onPress }: InlineButtonProps) => (
  <Press label={label} disabled={disabled} onPress={onPress} style={styles.inline}>
    <Text style={styles.chip}>{text}</Text>
  </Press>
)

const Logistics = ({ order, onCopy }: Pick<OrderDetailProps, 'order' | 'onCopy'>) => {
  const { shippingCompany = '物流信息', trackingNo } = order
  return (
    <View style={styles.line}>
      <View style={styles.mark}>
        <Glyph name="cube-outline" size={21} color={palette.violet} />
      </View>
      <View style={styles.words}>
        <Text style={styles.strong}>{shippingCompany}</Text>
        <Text selectable style={styles.note}>
          {trackingNo ? `运单号 ${trackingNo}` : '运单号待更新'}
        </Text>
      </View>
      {trackingNo ? (
        <InlineButton text="复制" label="复制物流单号" onPress={() => onCopy('物流单号', trackingNo)} />
      ) : null}
    </View>
  )
}

interface AddressBlockProps {
  address?: ShippingAddress
  locked: boolean
  onEdit?: () => void
}

const AddressBlock = ({ address, locked, onEdit }: AddressBlockProps) => (
  <View style={styles.line}>
    <View style={address && styles.mark}>
      <Glyph name="location-outline" size={21} color={palette.violet} />
    </View>
    {address ? (
      <View style={styles.words}>
        <Text selectable style={styles.strong}>
          {[address.region, address.detail].filter(Boolean).join(' ')}
        </Text>
        <Text selectable style={styles.note}>
          {`${address.name}\u3000${maskedPhone(address.phone)}`}
        </Text>
      </View>
    ) : (
      <Text style={[styles.strong, styles.words]}>尚未填写收货地址</Text>
    )}
    {onEdit ? <InlineButton text="修改" label="修改收货地址" disabled={locked} onPress={onEdit} /> : null}
  </View>
)

const Bought = ({ order, onViewEntry }: Pick<OrderDetailProps, 'order' | 'onViewEntry'>) => {
  const { kind, status, product, quantity, paid, paymentAsset } = order
  const award = isAward(order)
  return (
    <Section style={styles.bought}>
      <View style={styles.heading}>
        <Glyph name={award ? 'gift-outline' : 'storefront-outline'} size={18} color={glaze.plum} />
        <Text accessibilityRole="header" style={styles.title}>
          {orderKindLabels[kind]}
        </Text>
      </View>
      <ProductLine product={product} selectable pictureStyle={styles.picture}>
        <Text style={styles.note}>{`数量 ×${quantity}`}</Text>
      </ProductLine>
      <View style={styles.summary}>
        <Text style={styles.note}>{award ? '活动获奖' : status === 'CANCELLED' ? '已退回' : '实付'}</Text>
        {award ? (
          <Press
            label={kind === 'AI' ? '查看Ai 购参与记录' : '查看云购参与记录'}
            onPress={onViewEntry}
            style={styles.link}
          >
            <Text style={styles.linkText}>查看参与记录</Text>
            <Glyph name="chevron-forward" size={15} color={palette.violet} />
          </Press>
        ) : (
          <AssetAmount
            selectable
            asset={paymentCurrency[paymentAsset].asset}
            value={paid}
            size={21}
            style={styles.paid}
            textStyle={styles.paidText}
          />
        )}
      </View>
    </Section>
  )
}

const OrderFacts = ({
  order,
  cancelLocked,
  onCancel,
  onCopy,
}: Pick<OrderDetailProps, 'order' | 'cancelLocked' | 'onCancel' | 'onCopy'>) => {
  const [expanded, setExpanded] = useState(false)
  const cancel = () => {
    setExpanded(false)
    onCancel?.()
  }
  const { number, createdAt } = order
  return (
    <Section style={styles.facts}>
      <View style={[styles.fact, styles.factsHead]}>
        <Text accessibilityRole="header" style={styles.title}>
          订单信息
        </Text>
        {onCancel ? (
          <DisclosureTitle
            title="更多"
            label="更多订单操作"
            expanded={expanded}
            onPress={() => setExpanded(!expanded)}
          />
        ) : null}
      </View>
      {expanded && onCancel ? (
        <View style={styles.more}>
          <InlineButton text="取消订单" label="取消订单" disabled={cancelLocked} onPress={cancel} />
        </View>
      ) : null}
      <View style={styles.fact}>
        <Text style={styles.note}>订单编号</Text>
        <View style={styles.number}>
          <Text selectable style={styles.value}>
            {number || '待更新'}
          </Text>
          {number ? <InlineButton text="复制" label="复制订单编号" onPress={() => onCopy('订单编号', number)} /> : null}
        </View>
      </View>
      <View style={styles.fact}>
        <Text style={styles.note}>下单时间</Text>
        <Text selectable style={styles.value}>
          {displayDate(createdAt)}
        </Text>
      </View>
    </Section>
  )
}

const styles = StyleSheet.create({
  line: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  // Beside the first line of a text of any length.
  mark: { alignSelf: 'flex-start', marginTop: 1 },
  divider: { height: StyleSheet.hairlineWidth, marginVertical: 12, backgroundColor: '#DCD0EE' },
  words: { flex: 1, minWidth: 0, gap: 3 },
  strong: { ...homeLabelStyle, fontSize: 15, lineHeight: 22, color: palette.ink },
  note: { ...homeTextStyle, fontSize: 14, lineHeight: 20, color: glaze.plumMuted },
  inline: { minWidth: 44, minHeight: 44, alignItems: 'flex-end', justifyContent: 'center' },
  chip: {
    ...homeLabelStyle,
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: 8,
    overflow: 'hidden',
    fontSize: 13,
    lineHeight: 18,
    color: glaze.action,
    backgroundColor: glaze.lilacPale,
  },
  picture: { width: 88, height: 88 },
  bought: { gap: 12, paddingBottom: 4 },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  title: { ...homeTitleStyle, fontSize: 15, lineHeight: 22, color: glaze.plum },
  summary: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 16,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: '#DCD0EE',
  },
  paid: { flexShrink: 1 },
  paidText: { ...homeNumberStyle, fontSize: 19, fontWeight: '700' },
  link: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 2 },
  linkText: { ...homeLabelStyle, fontSize: 14, lineHeight: 20, color: palette.violet },
  facts: { paddingVertical: 6 },
  factsHead: { minHeight: 44 },
  fact: { minHeight: 40, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 16 },
  more: { alignItems: 'flex-end' },
  number: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: 4 },
  value: { ...homeTextStyle, flexShrink: 1, fontSize: 14, lineHeight: 20, textAlign: 'right', color: palette.ink },
})

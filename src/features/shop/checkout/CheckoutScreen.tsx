import { StatusBar } from 'expo-status-bar'
import { type ReactNode, useState, useSyncExternalStore } from 'react'
import { KeyboardAvoidingView, ScrollView, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { useStandingFailure } from '#/core/session/lifestyle'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import type { AppPath } from '#/ui/appPaths'
import { Alert } from '#/ui/feedback/Alert'
import { Glyph } from '#/ui/icons/Glyph'
import { DetailRow } from '#/ui/list/DetailRow'
import { PageBar } from '#/ui/page/PageBar'
import { ProductThumbnail } from '#/ui/picture/ProductThumbnail'
import { GoldButton } from '#/ui/press/GoldButton'
import { Press } from '#/ui/press/Press'
import { ErrorState, LoadingState } from '#/ui/state/PageStates'
import { FitText } from '#/ui/text/FitText'
import { glaze, homeLabelStyle, homeNumberStyle, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import { AddressPicker } from '../AddressPicker'
import type { ShippingAddress } from '../commerceReaders'
import { Tag } from '../Tag'
import { type Buy, CheckoutForm, type CheckoutFormState, mayBuy } from './CheckoutForm'
import { type CheckoutGoods, type CheckoutQuote, checkoutQuote } from './checkoutQuote'
import { QuantityStepper } from './QuantityStepper'

export interface CheckoutScreenProps extends Partial<CheckoutGoods> {
  kind: CheckoutGoods['kind']
  onBuy: Buy
  onBack: () => void
  onAddresses: () => void
  onNavigate: (path: AppPath) => void
  /** Nobody knows yet whether an earlier purchase was made, so no other one is. */
  purchaseOpen?: boolean
  /** The connection stands. */
  ready?: boolean
  /** Why the goods can't be trusted as shown; empty when they can. */
  serviceError?: string
  refreshing?: boolean
  onRefresh: () => void
  /** Below the purchase bar. */
  children?: ReactNode
}

const CheckoutHeader = ({ onBack, busy = false }: { onBack: () => void; busy?: boolean }) => (
  <View style={[styles.column, { paddingTop: useSafeAreaInsets().top + 4 }]}>
    <PageBar title="确认订单" backLabel="返回商品" backDisabled={busy} onBack={onBack} />
  </View>
)

const Hint = ({ children }: { children: string }) => <Text style={styles.hint}>{children}</Text>

const AddressRow = ({
  address,
  disabled,
  onPress,
}: {
  address?: ShippingAddress
  disabled: boolean
  onPress: () => void
}) => (
  <Press onPress={onPress} disabled={disabled} style={[styles.card, styles.addressRow]}>
    <View style={styles.pin}>
      <Glyph name="location-outline" size={22} color={palette.violet} />
    </View>
    {address ? (
      <View style={styles.words}>
        <Tag>收货地址</Tag>
        <View style={styles.receiver}>
          <Text style={styles.person}>{address.name}</Text>
          <FitText style={styles.person}>{address.phone}</FitText>
        </View>
        <Text style={styles.place}>{`${address.region} ${address.detail}`}</Text>
      </View>
    ) : (
      <Text style={[styles.words, styles.person]}>添加收货地址</Text>
    )}
    {address ? <Text style={styles.change}>更换</Text> : null}
    <Glyph name="chevron-forward" size={16} color={glaze.plumMuted} />
  </Press>
)

const QuantityNotes = ({ kind, quote }: { kind: CheckoutGoods['kind']; quote: CheckoutQuote }) => {
  const { quantity, maxQuantity, quantityValid } = quote
  const isSoldOut = maxQuantity <= 0
  return (
    <>
      {kind === 'FLASH' ? <Hint>同场同款每人限购 1 单，每单 1 件</Hint> : null}
      {isSoldOut ? <Hint>当前商品已售罄</Hint> : null}
      {!isSoldOut && kind === 'NORMAL' && quantity >= maxQuantity ? (
        <Hint>{`最多可购买 ${maxQuantity} 件`}</Hint>
      ) : null}
      {!isSoldOut && !quantityValid ? <Alert>{`请输入 1～${maxQuantity} 的整数数量`}</Alert> : null}
    </>
  )
}

const purchaseLabel = ({ deliveryAddress, balanceShort, totalText, payment }: CheckoutQuote) => {
  if (!deliveryAddress) return '请先添加地址'
  if (balanceShort) return `${payment.label}余额不足`
  return totalText === undefined ? '金额待确认' : '提交订单'
}

interface ActionProps extends CheckoutScreenProps {
  quote: CheckoutQuote
  form: CheckoutForm
  state: CheckoutFormState
}

/** The one thing to do next: look for the open order, look at the changed goods, or buy. */
const CheckoutAction = ({
  quote,
  form,
  state: { submitting, failure },
  purchaseOpen = false,
  serviceError,
  refreshing = false,
  onNavigate,
  onRefresh,
  onBuy,
}: ActionProps) => {
  const look = { flat: true, compact: true, refined: false }
  // The purchase under way is in the journal too.
  if (purchaseOpen && !submitting) {
    return <GoldButton {...look} label="查看订单" onPress={() => onNavigate('/orders')} />
  }
  if (serviceError || failure?.kind === 'goodsChanged') {
    const refresh = () => {
      form.forgetFailure()
      onRefresh()
    }
    return <GoldButton {...look} label="刷新商品信息" busy={refreshing} onPress={refresh} />
  }
  return (
    <GoldButton
      {...look}
      label={purchaseLabel(quote)}
      busy={submitting}
      disabled={refreshing || !mayBuy(quote)}
      onPress={() => void form.submit(quote, onBuy)}
    />
  )
}

const Checkout = ({ goods, ...page }: CheckoutScreenProps & { goods: CheckoutGoods; form: CheckoutForm }) => {
  const { form, onBack, onAddresses, purchaseOpen, ready = false, serviceError, children } = page
  const { product, kind, balances, addresses } = goods
  const state = useSyncExternalStore(form.subscribe, form.getSnapshot, form.getSnapshot)
  const { submitting } = state
  const { text: failureText = '', kind: failureKind } = state.failure ?? {}
  const standingFailure = useStandingFailure(failureText, { ready })
  const failure = (failureKind === 'open' ? purchaseOpen : standingFailure) ? state.failure : null
  const insets = useSafeAreaInsets()
  const quote = checkoutQuote(goods, state)
  const { payment, quantity, deliveryAddress, totalText } = quote

  const manageAddresses = () => {
    form.closePicker()
    onAddresses()
  }

  return (
    <>
      <CheckoutHeader onBack={onBack} busy={submitting} />
      <ScrollView
        style={styles.scroller}
        contentContainerStyle={[styles.column, styles.content]}
        keyboardShouldPersistTaps="handled"
      >
        <AddressRow
          address={deliveryAddress}
          disabled={submitting}
          onPress={deliveryAddress ? form.openPicker : onAddresses}
        />

        <View style={styles.card}>
          <View style={styles.product}>
            <ProductThumbnail source={product.image} label={product.name} style={styles.picture} />
            <View style={styles.words}>
              <Text numberOfLines={3} style={styles.name}>
                {product.name}
              </Text>
              {kind === 'FLASH' ? <Tag onSale>秒杀商品</Tag> : null}
              <View style={styles.unitPrice}>
                <AssetAmount
                  asset={payment.asset}
                  value={product.price}
                  style={styles.shrinking}
                  textStyle={styles.figures}
                />
                <Text style={styles.hint}>/ 件</Text>
              </View>
            </View>
          </View>
          <View style={styles.line} />
          <View style={styles.quantityRow}>
            <Text style={styles.label}>购买数量</Text>
            {kind === 'FLASH' ? (
              <Text style={styles.figures}>1 件</Text>
            ) : (
              <QuantityStepper
                text={state.quantityText}
                quantity={quantity}
                max={quote.maxQuantity}
                locked={submitting}
                onChange={form.changeQuantity}
              />
            )}
          </View>
          <QuantityNotes kind={kind} quote={quote} />
        </View>

        <View style={styles.card}>
          <Text accessibilityRole="header" style={styles.heading}>
            金额明细
          </Text>
          <DetailRow
            label={quote.quantityValid ? `商品金额（${quantity} 件）` : '商品金额'}
            asset={payment.asset}
            value={totalText}
          />
          <DetailRow label={`可用${payment.label}`} asset={payment.asset} value={balances[payment.asset]} />
          <Hint>成交价以提交时为准。</Hint>
        </View>
      </ScrollView>

      <View style={[styles.footer, { paddingBottom: Math.max(insets.bottom, 8) }]}>
        <View style={[styles.column, styles.alerts]}>
          {quote.balanceShort ? (
            <Alert>{`${payment.label}余额不足，${kind === 'FLASH' ? '请选择其他商品。' : '请减少数量或选择其他商品。'}`}</Alert>
          ) : null}
          {serviceError && failure?.kind !== 'goodsChanged' ? <Alert>{serviceError}</Alert> : null}
          {failure ? <Alert>{failure.text}</Alert> : null}
        </View>
        <View style={[styles.column, styles.bar]}>
          <View style={styles.total}>
            <Text style={styles.hint}>合计</Text>
            <AssetAmount selectable asset={payment.asset} value={totalText} size={22} textStyle={styles.totalFigures} />
          </View>
          <View style={styles.action}>
            <CheckoutAction {...page} quote={quote} state={state} />
          </View>
        </View>
        {children}
      </View>

      <AddressPicker
        visible={state.pickerVisible}
        addresses={addresses}
        selected={deliveryAddress}
        manageLabel="管理地址"
        onChoose={({ id }) => form.chooseAddress(id)}
        onManage={manageAddresses}
        onClose={form.closePicker}
      />
    </>
  )
}

/** The caller keys it by session and offer, so that each begins with a form of its own. */
export const CheckoutScreen = (page: CheckoutScreenProps) => {
  const { product, kind, balances, addresses, serviceError, refreshing, onRefresh, onBack, children } = page
  // Held here, so that it outlives the moments in which the goods are missing.
  const [form] = useState(() => new CheckoutForm())
  return (
    <KeyboardAvoidingView behavior="padding" style={styles.page}>
      <StatusBar style="dark" />
      {product && balances && addresses ? (
        <Checkout {...page} goods={{ product, kind, balances, addresses }} form={form} />
      ) : (
        <>
          <CheckoutHeader onBack={onBack} />
          <View style={styles.waiting}>
            {refreshing ? (
              <LoadingState label="正在加载订单信息" />
            ) : (
              <ErrorState message={serviceError || '订单信息暂时无法加载'} retryLabel="重新加载" onRetry={onRefresh} />
            )}
          </View>
          {children}
        </>
      )}
    </KeyboardAvoidingView>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: '#F4F0FB' },
  column: { width: '100%', maxWidth: 600, alignSelf: 'center' },
  scroller: { flex: 1 },
  content: { gap: 12, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  card: { gap: 10, padding: 14, borderRadius: 18, backgroundColor: palette.white },
  addressRow: { flexDirection: 'row', alignItems: 'center' },
  pin: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: glaze.lilacPale,
  },
  words: { flex: 1, minWidth: 0, gap: 4 },
  // Large text takes a line for each, so that no phone number is cut in two.
  receiver: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 8 },
  person: { ...homeTitleStyle, fontSize: 15, lineHeight: 22, color: palette.ink },
  place: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  change: { ...homeLabelStyle, fontSize: 13, lineHeight: 20, color: glaze.action },
  product: { flexDirection: 'row', gap: 12 },
  picture: { width: 72, height: 72, borderRadius: 12 },
  name: { ...homeLabelStyle, fontSize: 15, lineHeight: 22, color: palette.ink },
  unitPrice: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  shrinking: { flexShrink: 1 },
  figures: { ...homeNumberStyle, fontSize: 16, lineHeight: 22, color: glaze.plum },
  line: { height: 1, backgroundColor: glaze.lilacLine },
  quantityRow: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  label: { ...homeLabelStyle, fontSize: 14, lineHeight: 20, color: glaze.plum },
  hint: { ...homeTextStyle, fontSize: 12, lineHeight: 18, color: glaze.plumMuted },
  heading: { ...homeTitleStyle, fontSize: 16, lineHeight: 23, color: palette.ink },
  footer: { backgroundColor: palette.white, boxShadow: '0 -4px 14px rgba(91, 63, 168, 0.10)' },
  alerts: { gap: 2, paddingHorizontal: 16, paddingTop: 8 },
  bar: { flexDirection: 'row', alignItems: 'center', gap: 14, paddingHorizontal: 16, paddingVertical: 6 },
  total: { flex: 1, minWidth: 0 },
  totalFigures: { ...homeNumberStyle, fontSize: 22, lineHeight: 30, color: glaze.plum },
  action: { width: '48%' },
  waiting: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 14, padding: 24, paddingBottom: 96 },
})

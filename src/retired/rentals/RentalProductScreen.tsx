import { useRef, useState } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import type { AmountText } from '#/core/backend/walletAmounts'
import { errorCode } from '#/core/journal/codedError'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import { Alert } from '#/ui/feedback/Alert'
import { DetailRow } from '#/ui/list/DetailRow'
import { TextButton } from '#/ui/press/Buttons'
import { DisclosureTitle } from '#/ui/press/Disclosure'
import { GoldButton } from '#/ui/press/GoldButton'
import { glaze, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import { Feedback, type LoadState } from '#/features/rentals/frame/Feedback'
import { Phone } from '#/features/rentals/frame/Phone'
import { RentalPageFrame } from '#/features/rentals/frame/RentalPageFrame'
import { RentalRules } from '#/features/rentals/frame/RentalRules'
import type { RentalProduct } from './products'
import { hasOwnLastShare, isRentable, RentConfirmation, type RentState } from './RentConfirmation'

/** Longer descriptions begin folded. */
const LONGEST_OPEN = 60

const Description = ({ text }: { text: string }) => {
  const [isOpen, setIsOpen] = useState(false)
  const isLong = text.length > LONGEST_OPEN
  return (
    <>
      <Text numberOfLines={isLong && !isOpen ? 2 : undefined} style={styles.description}>
        {text}
      </Text>
      {isLong ? (
        <DisclosureTitle
          title={isOpen ? '收起介绍' : '展开介绍'}
          expanded={isOpen}
          onPress={() => setIsOpen(!isOpen)}
        />
      ) : null}
    </>
  )
}

const Product = ({ product }: { product: RentalProduct }) => (
  <>
    <Phone large uri={product.image_url} name={product.name} />
    <Text accessibilityRole="header" style={styles.name}>
      {product.name}
    </Text>
    <Text style={styles.note}>{product.project_name}</Text>
    <View style={styles.figures}>
      <View style={styles.figure}>
        <Text style={styles.note}>周期</Text>
        <Text style={styles.number}>{product.duration_days} 天</Text>
      </View>
      <View style={styles.figure}>
        <Text style={styles.note}>预计每日领取</Text>
        <AssetAmount selectable asset="candy" value={product.dailyReward} textStyle={styles.number} />
      </View>
    </View>
    {hasOwnLastShare(product) ? (
      <DetailRow lined asset="candy" label="末期预计领取" value={product.lastDayReward} />
    ) : null}
    <DetailRow lined asset="candy" accent label="预计总领取（含本金）" value={product.total_reward} />
    <DetailRow lined label="当前库存" value={`${product.stock} 台`} />
    {product.description ? <Description text={product.description} /> : null}
  </>
)

const unavailableText = (failure: unknown) =>
  errorCode(failure) === 'NOT_FOUND' ? '该机型已下架或不存在，请选择其他机型。' : '暂时无法确认最新价格和库存，请重试'

export interface RentalProductScreenProps extends LoadState, RentState {
  product?: RentalProduct
  balance?: AmountText
  /** It cannot be rented, or no longer exists. */
  unavailable: boolean
  /** Reads the latest price and stock. */
  onPrepare: () => Promise<RentalProduct>
  /** Rents one, or settles the last rent. */
  onRent: () => void
  onOpenMine?: () => void
  onOpenCatalog?: () => void
  onBack: () => void
}

export const RentalProductScreen = ({
  product,
  balance,
  unavailable,
  onPrepare,
  onRent,
  onOpenMine,
  onOpenCatalog,
  onBack,
  busy,
  mutationError,
  uncertain,
  settled,
  ...load
}: RentalProductScreenProps) => {
  const [showsRules, setShowsRules] = useState(false)
  const [offer, setOffer] = useState<RentalProduct>()
  const [isPreparing, setIsPreparing] = useState(false)
  const [message, setMessage] = useState('')
  const isStarted = useRef(false)
  const canPay = !unavailable && !load.loading && !load.error

  // What the user was asked to accept must still hold, except while a rent is on its way.
  const terms = product && [
    ...[product.id, product.status, product.stock, product.price, product.duration_days],
    ...[product.total_reward, product.dailyReward, product.lastDayReward],
  ]
  const situation = JSON.stringify([terms, unavailable, mutationError, busy, uncertain, settled])
  const [seen, setSeen] = useState(situation)
  if (seen !== situation) {
    setSeen(situation)
    if (!busy && !uncertain && !settled) setOffer(undefined)
  }

  const prepare = async () => {
    if (isStarted.current || !canPay) return
    isStarted.current = true
    setIsPreparing(true)
    setMessage('')
    try {
      const latest = await onPrepare()
      if (isRentable(latest)) setOffer(latest)
      else setMessage('当前机型暂不可租或库存不足，请选择其他机型。')
    } catch (failure) {
      setMessage(unavailableText(failure))
    }
    isStarted.current = false
    setIsPreparing(false)
  }

  const button = { compact: true, flat: true }
  const footer = uncertain ? (
    <GoldButton {...button} label="确认上次租用结果" busy={busy} onPress={onRent} />
  ) : settled ? (
    onOpenMine && <GoldButton {...button} label="查看我的租机" onPress={onOpenMine} />
  ) : unavailable ? (
    <GoldButton {...button} label="返回可租列表" onPress={onOpenCatalog ?? onBack} />
  ) : product ? (
    <View style={styles.footer}>
      <AssetAmount
        selectable
        asset="candy"
        value={product.price}
        size={24}
        style={styles.price}
        textStyle={styles.candy}
      />
      <View style={styles.rent}>
        <GoldButton
          {...button}
          label={isRentable(product) ? '租用一台' : '暂不可租'}
          busy={isPreparing}
          disabled={!isRentable(product) || !canPay}
          onPress={() => void prepare()}
        />
      </View>
    </View>
  ) : undefined

  return (
    <RentalPageFrame
      title="项目详情"
      onBack={onBack}
      action={<TextButton light label="规则" onPress={() => setShowsRules(true)} />}
      footer={offer ? undefined : footer}
    >
      <Feedback {...load} hasData={product !== undefined} />
      {!offer && mutationError ? <Alert>{mutationError}</Alert> : null}
      {product && !unavailable ? <Product product={product} /> : null}
      {message ? <Alert>{message}</Alert> : null}
      {offer ? (
        <RentConfirmation
          offer={offer}
          balance={balance}
          canPay={canPay}
          onRent={onRent}
          onOpenMine={onOpenMine}
          onClose={() => setOffer(undefined)}
          busy={busy}
          mutationError={mutationError}
          uncertain={uncertain}
          settled={settled}
        />
      ) : null}
      <RentalRules visible={showsRules} onClose={() => setShowsRules(false)} />
    </RentalPageFrame>
  )
}

const styles = StyleSheet.create({
  name: { ...homeTitleStyle, fontSize: 20, lineHeight: 28, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  figures: { flexDirection: 'row', gap: 12, marginVertical: 12 },
  figure: { flex: 1, minWidth: 0, gap: 2, padding: 12, borderRadius: 14, backgroundColor: glaze.lilacPale },
  number: { ...homeTitleStyle, fontSize: 17, lineHeight: 25, color: glaze.plum },
  description: { ...homeTextStyle, marginTop: 12, fontSize: 14, lineHeight: 22, color: glaze.indigo },
  footer: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  price: { flex: 1 },
  candy: { fontSize: 23 },
  rent: { width: 150 },
})

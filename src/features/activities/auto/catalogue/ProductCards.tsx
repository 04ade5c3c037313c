import type { ReactNode } from 'react'
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native'

import { formatCandyAmount } from '#/core/backend/walletAmounts'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import { SportGradient } from '#/ui/backdrop/SportGradient'
import { Glyph } from '#/ui/icons/Glyph'
import { ProductThumbnail } from '#/ui/picture/ProductThumbnail'
import { Press } from '#/ui/press/Press'
import { ProgressBar } from '#/ui/state/ProgressBar'
import { glaze, homeLabelStyle, homeNumberStyle, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import { isRunning, nextParticipation, stateText } from '../participation'
import { type AutoProduct, DAILY_LIMIT } from '../protocol'

export interface ProductCardProps {
  product: AutoProduct
  onPress: () => void
}

const actionOf = (product: AutoProduct) => {
  if (isRunning(product)) return '管理参与'
  if (!stateText(product).action) return '查看详情'
  return product.myProgress.status === 'NOT_STARTED' ? '查看并开启' : '查看并恢复'
}

const Badge = ({ running, children }: { running: boolean; children: string }) => (
  <View style={[styles.badge, running && styles.runningBadge]}>
    <Glyph name={running ? 'play' : 'pause'} size={11} color={running ? '#1F6B4E' : glaze.plumMuted} />
    <Text numberOfLines={1} style={[styles.badgeText, running && styles.runningText]}>
      {children}
    </Text>
  </View>
)

const Price = ({ product, unit }: { product: AutoProduct; unit?: string }) => (
  <View style={styles.price}>
    <Text style={styles.note}>每次消耗</Text>
    <AssetAmount asset="candy" value={product.price} size={18} style={styles.shrinking} textStyle={styles.figures} />
    {unit ? <Text style={styles.note}>{unit}</Text> : null}
  </View>
)

const Counts = ({ product: { myProgress } }: { product: AutoProduct }) => (
  <View style={styles.counts}>
    <Text style={styles.note}>
      今日 <Text style={styles.count}>{`${myProgress.todayCount}/${DAILY_LIMIT}`}</Text> 次
    </Text>
    <View style={styles.divider} />
    <Text style={styles.note}>
      累计 <Text style={styles.count}>{myProgress.totalCount}</Text> 次
    </Text>
  </View>
)

const Card = ({
  product,
  state,
  onPress,
  children,
}: ProductCardProps & {
  /** Spoken with the name. */
  state: string
  children: ReactNode
}) => (
  <Press
    label={`${product.name}，每次消耗 ${formatCandyAmount(product.price)} 糖果，${state}，查看详情与管理`}
    onPress={onPress}
    style={styles.card}
  >
    <SportGradient colors={['#FFFFFF', '#F7F0FF']} />
    {children}
  </Press>
)

const Head = ({ product, children }: { product: AutoProduct; children: ReactNode }) => (
  <View style={styles.head}>
    <ProductThumbnail
      source={{ uri: product.imageUrl }}
      label={product.name}
      contentFit="contain"
      style={styles.picture}
    />
    <View style={styles.words}>
      <Text numberOfLines={2} style={styles.name}>
        {product.name}
      </Text>
      {children}
    </View>
  </View>
)

const NARROW = 350
const LARGE_FONT = 1.15
const LONG_PRICE = 8

/** A product of the catalogue, with how far the user has come today. */
export const CatalogueCard = ({ product, onPress }: ProductCardProps) => {
  const { width, fontScale } = useWindowDimensions()
  const isCompact = width < NARROW || fontScale > LARGE_FONT || formatCandyAmount(product.price).length > LONG_PRICE
  const { title, description } = stateText(product)
  const { todayCount, todayRemaining } = product.myProgress
  const isWaiting = isRunning(product) && todayRemaining > 0
  return (
    <Card product={product} state={title} onPress={onPress}>
      <Head product={product}>
        <Badge running={isRunning(product)}>{isRunning(product) ? '自动参与中' : title}</Badge>
        {isCompact ? null : <Price product={product} unit="糖果" />}
      </Head>
      {isCompact ? <Price product={product} unit="糖果" /> : null}
      <Counts product={product} />
      <ProgressBar label="今日自动参与次数" value={todayCount} max={DAILY_LIMIT} />
      <View style={[styles.foot, isCompact && styles.wrapping]}>
        <Text style={[styles.note, styles.footNote]}>{isWaiting ? nextParticipation(product) : description}</Text>
        <View style={styles.chip}>
          <SportGradient vertical colors={['#FFF58D', '#FFD84A']} />
          <Text style={styles.chipText}>{actionOf(product)}</Text>
        </View>
      </View>
    </Card>
  )
}

/** The same in the list of what the user has ever started. */
export const ProductRow = ({ product, onPress }: ProductCardProps) => {
  const { title, description } = stateText(product)
  return (
    <Card product={product} state={title} onPress={onPress}>
      <Head product={product}>
        <Price product={product} />
        <Badge running={isRunning(product)}>{title}</Badge>
      </Head>
      <Counts product={product} />
      <View style={styles.foot}>
        <Text style={[styles.note, styles.footNote]}>
          {isRunning(product) ? nextParticipation(product) : description}
        </Text>
        <View style={styles.link}>
          <Text style={styles.linkText}>{actionOf(product)}</Text>
          <Glyph name="chevron-forward" size={14} color={palette.violet} />
        </View>
      </View>
    </Card>
  )
}

const styles = StyleSheet.create({
  card: {
    gap: 10,
    padding: 14,
    borderRadius: 20,
    overflow: 'hidden',
    backgroundColor: palette.white,
    boxShadow: '0 4px 14px rgba(91, 63, 168, 0.12)',
  },
  head: { flexDirection: 'row', gap: 12 },
  picture: { width: 92, height: 92, borderRadius: 14 },
  words: { flex: 1, minWidth: 0, alignItems: 'flex-start', gap: 5 },
  name: { ...homeTitleStyle, fontSize: 15, lineHeight: 21, color: palette.ink },
  badge: {
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 7,
    paddingVertical: 2,
    borderRadius: 8,
    backgroundColor: '#EFEDF3',
  },
  runningBadge: { backgroundColor: '#DDF5EA' },
  badgeText: { ...homeLabelStyle, flexShrink: 1, fontSize: 12, lineHeight: 17, color: glaze.plumMuted },
  runningText: { color: '#1F6B4E' },
  price: { maxWidth: '100%', flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 5 },
  shrinking: { flexShrink: 1 },
  figures: { ...homeNumberStyle, fontSize: 17, lineHeight: 24, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 19, color: glaze.plumMuted },
  counts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 10 },
  count: { ...homeNumberStyle, color: palette.ink },
  divider: { width: 1, height: 12, backgroundColor: '#D5C7EA' },
  foot: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  wrapping: { flexWrap: 'wrap', justifyContent: 'flex-end' },
  footNote: { flex: 1, minWidth: 140, fontSize: 12, lineHeight: 18 },
  chip: { paddingHorizontal: 14, paddingVertical: 7, borderRadius: 16, overflow: 'hidden' },
  chipText: { ...homeTitleStyle, fontSize: 13, lineHeight: 18, color: glaze.plum },
  link: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  linkText: { ...homeLabelStyle, fontSize: 13, lineHeight: 20, color: palette.violet },
})

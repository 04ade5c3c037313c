import { StyleSheet, Text, useWindowDimensions, View } from 'react-native'

import { formatCandyAmount } from '#/core/backend/walletAmounts'
import { vireZivaAmountNeedsFullWidth } from '#/ui/amount/VireZivaAmount'
import { SportGradient } from '#/ui/backdrop/SportGradient'
import { ProductThumbnail } from '#/ui/picture/ProductThumbnail'
import { Press } from '#/ui/press/Press'
import { ProgressBar } from '#/ui/state/ProgressBar'
import { glaze, homeLabelStyle, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import type { CloudProduct } from '../cloudActivity'
import { type CloudPhase, getCloudProductState } from '../cloudPurchaseRules'
import { CloudStatusRibbon } from './CloudStatusBadges'
import { progressPercent, progressText, ribbonOf, roundText } from '../cloudTexts'
import { OfferPanel } from './OfferPanel'

const LARGE_FONT = 1.4

/** A long amount gets the card's whole width, below the picture. */
const needsWholeWidth = ({ valueText, participationPrice }: CloudProduct, width: number, fontScale: number) =>
  vireZivaAmountNeedsFullWidth(
    [valueText, formatCandyAmount(participationPrice)],
    (Math.min(width, 480) - 44) * 0.654 - 18,
    fontScale,
  )

export const CloudProgress = ({ product }: { product: CloudProduct }) => {
  const percent = progressPercent(product)
  const text = progressText(product)
  return (
    <View style={styles.progress}>
      <Text style={styles.note}>{text}</Text>
      {percent === undefined ? null : <ProgressBar label="本期筹集进度" value={percent} max={100} text={text} />}
    </View>
  )
}

export interface CloudProductCardProps {
  product: CloudProduct
  phase: CloudPhase
  onOpen: () => void
  onViewEntry: () => void
}

export const CloudProductCard = ({ product, phase, onOpen, onViewEntry }: CloudProductCardProps) => {
  const { width, fontScale } = useWindowDimensions()
  const { name, image, participationPrice, joinedByMe, amounts, participationDisabledReason } = product
  const isStacked = fontScale > LARGE_FONT || needsWholeWidth(product, width, fontScale)
  const { actionLabel } = getCloudProductState(product, phase)
  const viewsEntry = joinedByMe && !amounts
  return (
    <View style={styles.card}>
      <Press label={`查看${name}云购详情`} onPress={onOpen} style={[styles.top, isStacked && styles.stacked]}>
        <ProductThumbnail
          source={image}
          label={name}
          contentFit="contain"
          style={[styles.picture, isStacked && styles.widePicture]}
        />
        <View style={[styles.words, isStacked && styles.wideWords]}>
          <Text numberOfLines={fontScale > LARGE_FONT ? undefined : 3} style={styles.name}>
            {name}
          </Text>
          <OfferPanel product={product} />
        </View>
      </Press>
      <View style={styles.ribbon} pointerEvents="none">
        <CloudStatusRibbon {...ribbonOf(product, phase)} />
      </View>
      {participationPrice ? <Text style={styles.pill}>{`${participationPrice} 糖果参与，有机会获得`}</Text> : null}
      <CloudProgress product={product} />
      <View style={styles.foot}>
        <Text style={styles.status}>{roundText(product, phase, 'card')}</Text>
        <Press
          label={viewsEntry ? `查看${name}参与详情` : `${actionLabel}：${name}`}
          onPress={viewsEntry ? onViewEntry : onOpen}
          style={styles.action}
        >
          <SportGradient vertical colors={['#FFF58D', '#FFE95B', '#FFCE31']} />
          <Text style={styles.actionText}>{actionLabel}</Text>
        </Press>
      </View>
      {participationDisabledReason ? <Text style={styles.reason}>{participationDisabledReason}</Text> : null}
    </View>
  )
}

const styles = StyleSheet.create({
  card: {
    gap: 10,
    padding: 12,
    borderRadius: 20,
    backgroundColor: palette.white,
    boxShadow: '0 4px 14px rgba(91, 63, 168, 0.12)',
  },
  top: { flexDirection: 'row', gap: 12 },
  stacked: { flexDirection: 'column' },
  picture: { width: '32%', aspectRatio: 1, alignSelf: 'flex-start', borderRadius: 14 },
  widePicture: { width: '100%', aspectRatio: 1.8 },
  words: { flex: 1, minWidth: 0, justifyContent: 'space-between', gap: 8 },
  wideWords: { flex: 0 },
  name: { ...homeTitleStyle, fontSize: 15, lineHeight: 21, color: palette.ink },
  ribbon: { position: 'absolute', top: 8, left: 16 },
  pill: {
    ...homeLabelStyle,
    alignSelf: 'flex-start',
    paddingHorizontal: 10,
    paddingVertical: 3,
    borderRadius: 12,
    overflow: 'hidden',
    fontSize: 12,
    lineHeight: 18,
    color: '#9A4A12',
    backgroundColor: '#FFF3D6',
  },
  progress: { gap: 5 },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 19, color: glaze.plumMuted },
  foot: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  status: { ...homeLabelStyle, flex: 1, fontSize: 13, lineHeight: 19, color: glaze.plum },
  action: {
    minHeight: 40,
    justifyContent: 'center',
    paddingHorizontal: 18,
    borderRadius: 20,
    overflow: 'hidden',
  },
  actionText: { ...homeTitleStyle, fontSize: 14, lineHeight: 20, color: glaze.plum },
  reason: { ...homeTextStyle, fontSize: 12, lineHeight: 18, color: '#925020' },
})

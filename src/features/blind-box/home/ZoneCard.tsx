import { StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { SportGradient } from '#/ui/backdrop/SportGradient'
import { Glyph } from '#/ui/icons/Glyph'
import { Press } from '#/ui/press/Press'
import { glaze, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import { BoxImage } from '../BoxImage'
import { type BlindBoxZone, formatBlindBoxAmount } from '../protocol'
import { unavailableStyle } from '../unavailableStyle'

/** What keeps the user from a box that is in stock. */
const closedReason = ({ canOpen, stock, unavailableReason }: BlindBoxZone) =>
  canOpen || stock === 0 ? null : unavailableReason || '暂不可开盒'

const stockText = ({ stock }: BlindBoxZone) => (stock > 0 ? `剩余 ${stock} 个` : '已售罄')

const spokenZone = (zone: BlindBoxZone) =>
  [
    zone.name,
    `${formatBlindBoxAmount(zone.price)} 糖果`,
    stockText(zone),
    `${zone.durationDays} 期自动产出`,
    closedReason(zone),
    '查看奖池',
  ]
    .filter(Boolean)
    .join('，')

export interface ZoneCardProps {
  zone: BlindBoxZone
  compact: boolean
  onPress: () => void
}

export const ZoneCard = ({ zone, compact, onPress }: ZoneCardProps) => {
  const reason = closedReason(zone)
  return (
    <Press
      label={spokenZone(zone)}
      onPress={onPress}
      style={[styles.card, compact && styles.compactCard]}
      pressedStyle={styles.pressed}
    >
      <View style={styles.surface} pointerEvents="none" aria-hidden importantForAccessibility="no-hide-descendants">
        <SportGradient colors={['#FFF6E2', '#F1E5FD', '#DFD4F5']} />
        <View style={styles.rim} />
        <View style={[styles.spark, { right: 14, bottom: 10 }]}>
          <Glyph name="sparkles" size={14} color="#AF8BCB" />
        </View>
        <View style={[styles.spark, { left: 8, top: 8 }]}>
          <Glyph name="sparkles" size={9} color="#C6A56F" />
        </View>
      </View>
      <BoxImage uri={zone.imageUrl} zoneId={zone.id} style={compact ? styles.compactPicture : styles.picture} />
      <View style={styles.words}>
        <View style={styles.heading}>
          <Text numberOfLines={2} style={styles.name}>
            {zone.name}
          </Text>
          <View style={styles.price}>
            <AssetAmount asset="candy" value={zone.price} size={18} style={styles.amount} textStyle={styles.number} />
            <Text style={styles.unit}>/ 盒</Text>
            <Glyph name="chevron-forward" size={15} color={glaze.plum} />
          </View>
        </View>
        <Text style={styles.terms}>
          <Text style={zone.stock === 0 && styles.unavailable}>{stockText(zone)}</Text>
          {` · ${zone.durationDays} 期自动产出`}
        </Text>
        {reason ? <Text style={[styles.terms, styles.unavailable]}>{reason}</Text> : null}
      </View>
    </Press>
  )
}

const styles = StyleSheet.create({
  card: {
    minHeight: 88,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingLeft: 12,
    paddingRight: 10,
    paddingVertical: 12,
    borderRadius: 20,
    boxShadow: '0 4px 12px rgba(91, 63, 168, 0.16)',
  },
  compactCard: { minHeight: 64, gap: 10, paddingVertical: 8 },
  pressed: { opacity: 0.86, transform: [{ translateY: 1 }] },
  surface: { ...StyleSheet.absoluteFill, borderRadius: 20, overflow: 'hidden' },
  rim: {
    ...StyleSheet.absoluteFill,
    borderRadius: 20,
    borderWidth: 1.5,
    borderColor: 'rgba(255, 255, 255, 0.85)',
  },
  spark: { position: 'absolute', opacity: 0.65 },
  picture: { width: 64, height: 64 },
  compactPicture: { width: 44, height: 44 },
  words: { flex: 1, minWidth: 0, gap: 4 },
  heading: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  name: { ...homeTitleStyle, flexShrink: 1, fontSize: 17, lineHeight: 24, color: glaze.plum },
  price: { maxWidth: '62%', flexShrink: 0, flexDirection: 'row', alignItems: 'center', gap: 3 },
  amount: { flexShrink: 1 },
  number: { fontSize: 17, color: glaze.plum },
  unit: { ...homeTextStyle, fontSize: 12, lineHeight: 18, color: glaze.plumMuted },
  terms: { ...homeTextStyle, fontSize: 13, lineHeight: 19, color: glaze.plumMuted },
  unavailable: unavailableStyle,
})

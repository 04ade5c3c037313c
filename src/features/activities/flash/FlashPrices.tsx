import { StyleSheet, Text, View } from 'react-native'
import Svg, { Circle, Path } from 'react-native-svg'

import type { FlashItem } from '#/core/commerce/flashActivity'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import { ProgressBar } from '#/ui/state/ProgressBar'
import { glaze, homeLabelStyle, homeNumberStyle, homeTextStyle } from '#/ui/theme'

import { dearerPrice, soldPercentOf, stockText } from './flashTexts'

/** Dark enough for white words on it. */
export const saleRed = '#C4431F'

/** Down from the old price, and a little up again. */
const PriceDrop = () => (
  <Svg width={22} height={12} viewBox="0 0 22 12" aria-hidden>
    <Path d="M1 11H21" stroke="#CDBDE6" strokeWidth={0.8} strokeDasharray="2 1.6" />
    <Path d="M3 2.5L11 9L19 5.5" stroke={saleRed} strokeWidth={1.4} fill="none" />
    {[
      [3, 2.5],
      [11, 9],
      [19, 5.5],
    ].map(([x, y]) => (
      <Circle key={x} cx={x} cy={y} r={1.6} fill={saleRed} />
    ))}
  </Svg>
)

export const PriceComparison = ({ item }: { item: FlashItem }) => {
  const price = dearerPrice(item)
  return price === undefined ? null : (
    <View style={styles.comparison}>
      <PriceDrop />
      <Text style={styles.note}>糖果参考价</Text>
      <AssetAmount asset="candy" value={price} size={9} style={styles.shrinking} textStyle={styles.reference} />
    </View>
  )
}

export const ActivityPrice = ({ item, compact = false }: { item: FlashItem; compact?: boolean }) => (
  <View style={styles.price}>
    {compact ? null : <Text style={styles.caption}>秒杀价</Text>}
    <AssetAmount
      asset="candy"
      value={item.price}
      size={compact ? 12 : 13}
      style={styles.shrinking}
      textStyle={[styles.figures, compact && styles.compactFigures]}
    />
  </View>
)

/** How much of the item is gone, or what is left while nobody says. */
export const SaleProgress = ({ item, featured = false }: { item: FlashItem; featured?: boolean }) => {
  const percent = soldPercentOf(item)
  const label = <Text style={styles.note}>{percent === undefined ? stockText(item) : `已抢${item.soldPercent}%`}</Text>
  return (
    <View style={[styles.progress, featured && styles.featured]}>
      {featured ? null : label}
      {percent === undefined ? null : (
        <View style={styles.bar}>
          <ProgressBar label={`${item.name}已抢比例`} value={percent} max={100} />
        </View>
      )}
      {featured ? label : null}
    </View>
  )
}

const styles = StyleSheet.create({
  comparison: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  shrinking: { flexShrink: 1 },
  reference: {
    ...homeTextStyle,
    fontSize: 12,
    lineHeight: 18,
    color: glaze.plumMuted,
    textDecorationLine: 'line-through',
  },
  price: { flexShrink: 1, minWidth: 0 },
  caption: { ...homeLabelStyle, fontSize: 11, lineHeight: 15, color: saleRed },
  figures: { ...homeNumberStyle, fontSize: 24, lineHeight: 32, color: saleRed },
  compactFigures: { fontSize: 15, lineHeight: 21 },
  note: { ...homeTextStyle, fontSize: 11, lineHeight: 16, color: glaze.plumMuted },
  progress: { alignItems: 'center', gap: 3 },
  featured: { width: '100%', alignItems: 'stretch' },
  bar: { width: '100%' },
})

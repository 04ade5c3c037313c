import { StyleSheet, Text, useWindowDimensions, View } from 'react-native'

import type { FlashItem } from '#/core/commerce/flashActivity'
import { SportGradient } from '#/ui/backdrop/SportGradient'
import { ProductThumbnail } from '#/ui/picture/ProductThumbnail'
import { Press } from '#/ui/press/Press'
import { FitText } from '#/ui/text/FitText'
import { glaze, homeTitleStyle, palette } from '#/ui/theme'

import { ActivityPrice, PriceComparison, SaleProgress } from './FlashPrices'

const LARGE_FONT = 1.4

export interface FlashProductRowProps {
  item: FlashItem
  /** The button's words. */
  label: string
  /** Absent while the item can't be bought. */
  onBuy?: (item: FlashItem) => void
  onView: (item: FlashItem) => void
}

const BuyButton = ({ item, label, onBuy }: FlashProductRowProps) => (
  <Press
    label={`${item.name}，${label}`}
    hitSlop={{ top: 6, bottom: 6 }}
    onPress={() => onBuy?.(item)}
    disabled={!onBuy}
    style={styles.button}
    pressedStyle={styles.pressed}
  >
    {onBuy ? <SportGradient vertical colors={['#FFE55F', '#FFCD35']} /> : null}
    <FitText minimumFontScale={0.7} style={[styles.buttonText, !onBuy && styles.disabledText]}>
      {label}
    </FitText>
  </Press>
)

export const FlashProductRow = (props: FlashProductRowProps) => {
  const { item, onView } = props
  const isLarge = useWindowDimensions().fontScale > LARGE_FONT
  return (
    <View style={[styles.row, isLarge && styles.stacked]}>
      <Press
        label={`查看${item.name}商品详情`}
        onPress={() => onView(item)}
        style={isLarge ? styles.widePicture : styles.picture}
      >
        <ProductThumbnail source={item.image} label={item.name} contentFit="contain" style={styles.image} />
      </Press>
      <View style={[styles.words, isLarge && styles.wideWords]}>
        <Text numberOfLines={isLarge ? 2 : 1} style={styles.name}>
          {item.name}
        </Text>
        <PriceComparison item={item} />
        <View style={styles.offer}>
          <ActivityPrice item={item} />
          <View style={styles.buying}>
            <BuyButton {...props} />
            <SaleProgress item={item} />
          </View>
        </View>
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    gap: 12,
    padding: 10,
    borderRadius: 20,
    backgroundColor: palette.white,
    boxShadow: '0 4px 14px rgba(91, 63, 168, 0.12)',
  },
  stacked: { flexDirection: 'column' },
  picture: { width: '35%' },
  widePicture: { width: '100%' },
  image: { width: '100%', aspectRatio: 1, borderRadius: 14 },
  words: { flex: 1, minWidth: 0, justifyContent: 'space-between', gap: 4 },
  wideWords: { flex: 0 },
  name: { ...homeTitleStyle, fontSize: 15, lineHeight: 22, color: palette.ink },
  offer: { flexDirection: 'row', alignItems: 'flex-end', justifyContent: 'space-between', gap: 8 },
  buying: { width: 78, gap: 5 },
  button: {
    minHeight: 34,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 6,
    borderRadius: 17,
    overflow: 'hidden',
    backgroundColor: '#EEEAF2',
    // Why it can't be bought must stay readable.
    opacity: 1,
  },
  pressed: { opacity: 0.75 },
  buttonText: { ...homeTitleStyle, fontSize: 14, lineHeight: 20, color: glaze.plum, textAlign: 'center' },
  disabledText: { color: '#81758F' },
})

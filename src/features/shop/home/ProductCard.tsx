import { StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { Glyph, type GlyphName } from '#/ui/icons/Glyph'
import { ProductThumbnail } from '#/ui/picture/ProductThumbnail'
import { Press } from '#/ui/press/Press'
import { asName, formatOwnText } from '#/ui/text/ownText'
import { cardPressedStyle, glaze, homeLabelStyle, homeNumberStyle, homeTextStyle, palette } from '#/ui/theme'

import { paymentCurrency } from '../paymentCurrency'
import type { ShopRow } from './shopProducts'

const promises: readonly { label: string; icon?: GlyphName }[] = [
  { label: '品牌', icon: 'shield-checkmark' },
  { label: '正品', icon: 'ribbon' },
  { label: '包邮' },
]

const spokenCard = ({ name, priceText, sold, stock }: ShopRow) =>
  formatOwnText(
    [
      `查看${asName(name)}`,
      '品牌',
      '正品',
      priceText,
      '包邮',
      ...(sold === undefined ? [] : [`已售 ${sold} 件`]),
      ...(stock === 0 ? ['已售罄'] : []),
    ].join('，'),
  )

export const ProductCard = ({ product, onOpen }: { product: ShopRow; onOpen: (product: ShopRow) => void }) => {
  const { name, image, price, priceAsset, sold, stock } = product
  const isSoldOut = stock === 0
  return (
    <Press
      label={spokenCard(product)}
      onPress={() => onOpen(product)}
      style={styles.card}
      pressedStyle={cardPressedStyle}
    >
      <ProductThumbnail source={image} label={name} contentFit="contain" style={styles.picture} />
      <View style={styles.words}>
        <Text numberOfLines={2} style={styles.name}>
          {name}
        </Text>
        <View style={styles.promises}>
          {promises.map(({ label, icon }) => (
            <View key={label} style={styles.promise}>
              {icon ? <Glyph name={icon} size={10} color={glaze.action} /> : null}
              <Text maxFontSizeMultiplier={1.2} style={styles.promiseLabel}>
                {label}
              </Text>
            </View>
          ))}
        </View>
        <View style={styles.foot}>
          <AssetAmount
            asset={paymentCurrency[priceAsset].asset}
            value={price}
            size={20}
            style={styles.price}
            textStyle={styles.amount}
          />
          {sold === undefined ? null : <Text style={styles.sold}>{`已售 ${sold} 件`}</Text>}
        </View>
        {isSoldOut ? <Text style={styles.soldOut}>已售罄</Text> : null}
      </View>
    </Press>
  )
}

const styles = StyleSheet.create({
  card: {
    flex: 1,
    minWidth: 0,
    borderRadius: 16,
    overflow: 'hidden',
    backgroundColor: palette.white,
    boxShadow: '0 4px 12px rgba(91, 63, 168, 0.12)',
  },
  picture: { width: '100%', aspectRatio: 1, backgroundColor: palette.white },
  words: { flex: 1, gap: 6, paddingHorizontal: 10, paddingTop: 8, paddingBottom: 12 },
  name: { ...homeLabelStyle, fontSize: 14, lineHeight: 20, color: palette.ink },
  promises: { flexDirection: 'row', flexWrap: 'wrap', gap: 4 },
  promise: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 2,
    paddingHorizontal: 5,
    borderRadius: 4,
    backgroundColor: glaze.lilacPale,
  },
  promiseLabel: { ...homeTextStyle, fontSize: 10, lineHeight: 16, color: glaze.action },
  foot: {
    marginTop: 'auto',
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: 6,
  },
  price: { maxWidth: '100%' },
  amount: { ...homeNumberStyle, fontSize: 17, lineHeight: 24, color: glaze.plum },
  sold: { ...homeTextStyle, fontSize: 11, lineHeight: 18, color: glaze.plumMuted },
  soldOut: { ...homeLabelStyle, fontSize: 12, lineHeight: 17, color: glaze.danger },
})

import type { ReactNode } from 'react'
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native'

import { ProductThumbnail } from '#/ui/picture/ProductThumbnail'
import { homeLabelStyle, palette } from '#/ui/theme'

import type { ShopProduct } from './commerceReaders'

/** What a record is about: the product's picture and name, and what is said beside them. */
export const ProductLine = ({
  product,
  selectable = false,
  pictureStyle,
  children,
}: {
  product: Pick<ShopProduct, 'name' | 'image'>
  selectable?: boolean
  pictureStyle?: StyleProp<ViewStyle>
  children?: ReactNode
}) => (
  <View style={styles.line}>
    <ProductThumbnail
      source={product.image}
      label={product.name}
      contentFit="contain"
      style={[styles.picture, pictureStyle]}
    />
    <View style={styles.words}>
      <Text selectable={selectable} numberOfLines={selectable ? undefined : 2} style={styles.name}>
        {product.name}
      </Text>
      {children}
    </View>
  </View>
)

const styles = StyleSheet.create({
  line: { flexDirection: 'row', gap: 12 },
  picture: { width: 80, height: 80, borderRadius: 12 },
  words: { flex: 1, minWidth: 0, gap: 4, justifyContent: 'center' },
  name: { ...homeLabelStyle, fontSize: 15, lineHeight: 21, color: palette.ink },
})

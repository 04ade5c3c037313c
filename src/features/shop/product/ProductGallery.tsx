import { useRef, useState } from 'react'
import { ScrollView, StyleSheet, Text, View } from 'react-native'

import { Glyph } from '#/ui/icons/Glyph'
import { pictureKey } from '#/ui/picture/RemotePicture'
import { IconButton } from '#/ui/press/Buttons'
import { glaze, homeNumberStyle, homeTextStyle, palette } from '#/ui/theme'

import { ProductImage } from './ProductImage'
import type { ProductPage } from './productPage'

const PALE_GREY = '#C9C5D1'

const picturesOf = ({ images, image }: Pick<ProductPage, 'images' | 'image'>) => {
  const pictures = images.filter(pictureKey)
  return pictures.length > 0 || !pictureKey(image) ? pictures : [image]
}

/** The product's pictures, one page each. */
export const ProductGallery = ({ product }: { product: Pick<ProductPage, 'name' | 'images' | 'image'> }) => {
  const strip = useRef<ScrollView>(null)
  const [width, setWidth] = useState(0)
  const [index, setIndex] = useState(0)
  const pictures = picturesOf(product)
  const last = Math.max(0, pictures.length - 1)
  const current = Math.min(index, last)

  const show = (place: number) => {
    setIndex(place)
    strip.current?.scrollTo({ x: place * width, animated: false })
  }

  if (pictures.length === 0) {
    return (
      <View style={[styles.gallery, styles.empty]}>
        <Glyph name="image-outline" size={44} color={glaze.lilac} />
        <Text style={styles.note}>暂无商品图片</Text>
      </View>
    )
  }
  return (
    <View style={styles.gallery} onLayout={({ nativeEvent: { layout } }) => setWidth(layout.width)}>
      <ScrollView
        ref={strip}
        horizontal
        pagingEnabled
        bounces={false}
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={100}
        onScroll={({ nativeEvent: { contentOffset } }) => {
          if (width > 0) setIndex(Math.min(last, Math.max(0, Math.round(contentOffset.x / width))))
        }}
        // A new width or a shorter list leaves the strip between two pictures.
        onContentSizeChange={() => show(current)}
      >
        {pictures.map((picture, place) => (
          <View key={`${place}:${pictureKey(picture)}`} style={{ width }}>
            <ProductImage source={picture} label={`${product.name}，商品图 ${place + 1}`} />
          </View>
        ))}
      </ScrollView>
      {pictures.length > 1 ? (
        <View style={styles.control}>
          <IconButton
            icon="chevron-back"
            label="上一张商品图"
            size={18}
            color={current === 0 ? PALE_GREY : glaze.plum}
            disabled={current === 0}
            onPress={() => show(current - 1)}
          />
          <Text accessibilityLiveRegion="polite" style={styles.counter}>{`${current + 1} / ${pictures.length}`}</Text>
          <IconButton
            icon="chevron-forward"
            label="下一张商品图"
            size={18}
            color={current === last ? PALE_GREY : glaze.plum}
            disabled={current === last}
            onPress={() => show(current + 1)}
          />
        </View>
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  gallery: { width: '100%', aspectRatio: 1, backgroundColor: palette.white },
  empty: { alignItems: 'center', justifyContent: 'center', gap: 8, backgroundColor: glaze.lilacPale },
  note: { ...homeTextStyle, fontSize: 14, lineHeight: 20, color: glaze.plumMuted },
  control: {
    position: 'absolute',
    right: 12,
    bottom: 12,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: 22,
    backgroundColor: 'rgba(255, 255, 255, 0.9)',
    boxShadow: '0 2px 8px rgba(91, 63, 168, 0.16)',
  },
  counter: { ...homeNumberStyle, minWidth: 36, fontSize: 13, lineHeight: 18, color: glaze.plum, textAlign: 'center' },
})

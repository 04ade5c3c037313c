import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'

import { Picture } from '#/ui/picture/Picture'
import { RemotePicture } from '#/ui/picture/RemotePicture'
import { Line, Words } from '../frame/Card'
import { type CardProduct, cardProductName, cardProductPicture } from './catalogue'

interface CardProductLineProps {
  product: CardProduct
  imageUrl?: string
  notes: readonly string[]
  /** At the right end. */
  children?: ReactNode
}

export const CardProductLine = ({ product, imageUrl, notes, children }: CardProductLineProps) => {
  const name = cardProductName(product)
  return (
    <Line>
      <RemotePicture
        source={{ uri: imageUrl }}
        label={`${name}缩略图`}
        contentFit="contain"
        style={styles.picture}
        fallback={
          <Picture
            source={cardProductPicture(product)}
            style={StyleSheet.absoluteFill}
            contentFit="contain"
            accessibilityLabel={`${name}缩略图`}
          />
        }
      />
      <View style={styles.words}>
        <Words as="title" numberOfLines={2}>
          {name}
        </Words>
        {notes.map(note => (
          <Words key={note} selectable>
            {note}
          </Words>
        ))}
      </View>
      {children}
    </Line>
  )
}

const styles = StyleSheet.create({
  picture: { width: 63, height: 84, borderRadius: 8 },
  words: { flex: 1, minWidth: 0, gap: 2 },
})

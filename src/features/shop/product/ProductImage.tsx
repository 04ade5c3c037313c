import { useState } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { Glyph } from '#/ui/icons/Glyph'
import { Picture } from '#/ui/picture/Picture'
import { type PictureSource, pictureKey } from '#/ui/picture/RemotePicture'
import { TextButton } from '#/ui/press/Buttons'
import { glaze, homeTextStyle, palette } from '#/ui/theme'

export interface ProductImageProps {
  source: PictureSource
  label: string
  /** As high as the picture is, once that is known; square otherwise. */
  fullHeight?: boolean
}

export const ProductImage = ({ source, label, fullHeight = false }: ProductImageProps) => {
  const key = pictureKey(source)
  const [ratio, setRatio] = useState<number>()
  const [failedKey, setFailedKey] = useState<string | null>(null)
  const [reloads, setReloads] = useState(0)
  const hasFailed = key === failedKey

  const reload = () => {
    setFailedKey(null)
    setReloads(count => count + 1)
  }

  return (
    <View
      style={[
        styles.frame,
        { aspectRatio: (fullHeight && !hasFailed && ratio) || 1 },
        ratio !== undefined && styles.loaded,
      ]}
    >
      {hasFailed ? (
        <View style={styles.failure}>
          <Glyph name="image-outline" size={34} color={glaze.lilac} />
          <Text style={styles.note}>图片暂未加载</Text>
          <TextButton label="重新加载" spoken={`重新加载${label}`} onPress={reload} />
        </View>
      ) : (
        <Picture
          key={reloads}
          source={typeof source === 'number' ? source : { uri: key }}
          style={StyleSheet.absoluteFill}
          contentFit="contain"
          transition={120}
          accessible
          accessibilityRole="image"
          accessibilityLabel={label}
          onLoad={({ source: { width, height } }) => {
            if (width > 0 && height > 0) setRatio(width / height)
          }}
          onError={() => setFailedKey(key)}
        />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  frame: { width: '100%', overflow: 'hidden', backgroundColor: glaze.lilacPale },
  loaded: { backgroundColor: palette.white },
  failure: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    backgroundColor: glaze.lilacPale,
  },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 19, color: glaze.plumMuted },
})

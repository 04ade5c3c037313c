import { type ReactNode, useState } from 'react'
import {
  type ImageRequireSource,
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  View,
  type ViewStyle,
} from 'react-native'

import { Glyph } from '../icons/Glyph'
import { glaze, homeTextStyle } from '../theme'
import { Picture, type ImageContentFit } from './Picture'

export type PictureSource = ImageRequireSource | { uri?: string | null } | null | undefined

export const pictureKey = (source: PictureSource) =>
  typeof source === 'number' ? String(source) : (source?.uri?.trim() ?? '')

export const PicturePlaceholder = ({ label, text }: { label: string; text: string }) => (
  <View style={styles.placeholder} accessible accessibilityRole="image" accessibilityLabel={`${label}${text}`}>
    <Glyph name="image-outline" size={26} color={glaze.lilac} />
    <Text numberOfLines={1} style={styles.note}>
      {text}
    </Text>
  </View>
)

export interface RemotePictureProps {
  source: PictureSource
  label: string
  style?: StyleProp<ViewStyle>
  contentFit?: ImageContentFit
  /** Stands where there is no picture or it failed. */
  fallback?: ReactNode
  /** A failed picture offers to be loaded again; not inside another press area. */
  retryable?: boolean
}

/** A picture in a frame of the caller's size: its ground while it loads, a fallback when it fails. */
export const RemotePicture = ({
  source,
  label,
  style,
  contentFit = 'cover',
  fallback,
  retryable = false,
}: RemotePictureProps) => {
  const key = pictureKey(source)
  const [failedKey, setFailedKey] = useState<string | null>(null)
  const failed = key === failedKey
  const replacement = fallback ?? <PicturePlaceholder label={label} text="暂无图片" />
  return (
    <View style={[styles.frame, style]}>
      {key && !failed ? (
        <Picture
          source={typeof source === 'number' ? source : { uri: key }}
          style={StyleSheet.absoluteFill}
          contentFit={contentFit}
          transition={120}
          accessible
          accessibilityRole="image"
          accessibilityLabel={label}
          onError={() => setFailedKey(key)}
        />
      ) : failed && retryable ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`重新加载${label}`}
          onPress={() => setFailedKey(null)}
          style={styles.placeholder}
        >
          <Glyph name="refresh-outline" size={26} color={glaze.lilac} />
          <Text style={styles.note}>点击重新加载</Text>
        </Pressable>
      ) : (
        replacement
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  frame: { overflow: 'hidden', backgroundColor: glaze.lilacPale },
  placeholder: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    backgroundColor: glaze.lilacPale,
  },
  note: { ...homeTextStyle, fontSize: 11, lineHeight: 16, color: glaze.plumMuted },
})

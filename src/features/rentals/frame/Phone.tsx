/*
 * Shows a model's picture in a fixed frame, with a glyph and a note as the fallback. The name
 * labels the picture for screen readers, and the fallback carries it too, so the model is still
 * announced without an image.
 */
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native'

import { Glyph } from '#/ui/icons/Glyph'
import { RemotePicture } from '#/ui/picture/RemotePicture'
import { glaze, homeTextStyle } from '#/ui/theme'

export interface PhoneProps {
  uri: string
  name: string
  large?: boolean
  style?: StyleProp<ViewStyle>
}

/** A phone model's picture, shown whole. */
export const Phone = ({ uri, name, large = false, style }: PhoneProps) => (
  <RemotePicture
    source={{ uri }}
    label={name}
    contentFit="contain"
    style={[styles.frame, large && styles.large, style]}
    fallback={
      <View style={styles.none} accessible accessibilityRole="image" accessibilityLabel={`${name}暂无图片`}>
        <Glyph name="phone-portrait-outline" size={large ? 64 : 44} color={glaze.lilac} />
        <Text style={styles.note}>暂无图片</Text>
      </View>
    }
  />
)

/**
 * The caller's style is applied after frame and large, so it can override either size. The
 * fallback is positioned absolutely and adds nothing to the frame's height.
 */
const styles = StyleSheet.create({
  frame: { width: 88, height: 128, borderRadius: 14 },
  large: { width: '100%', height: 216, marginBottom: 24 },
  none: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', gap: 4 },
  note: { ...homeTextStyle, fontSize: 12, lineHeight: 18, color: glaze.plumMuted },
})

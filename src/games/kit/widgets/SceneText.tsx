import { type StyleProp, StyleSheet, Text, type TextProps, type TextStyle } from 'react-native'

import { FitText } from '#/ui/text/FitText'
import { homeTitleStyle } from '#/ui/theme'

export interface SceneTextProps extends TextProps {
  style?: StyleProp<TextStyle>
  size: number
  /** Shrinks to its place, on one line. */
  fits?: boolean
  /** For texts that stand on the scene itself. */
  shadowed?: boolean
}

/** White letters in units of the canvas, which has no room for the system's larger ones. */
export const SceneText = ({ size, fits, shadowed, style, ...text }: SceneTextProps) => {
  const Letters = fits ? FitText : Text
  return (
    <Letters
      allowFontScaling={false}
      {...text}
      style={[styles.text, { fontSize: size }, shadowed && styles.shadowed, style]}
    />
  )
}

const styles = StyleSheet.create({
  text: { ...homeTitleStyle, fontWeight: '700', color: '#FFFFFF' },
  shadowed: { textShadowColor: '#000000', textShadowOffset: { width: 3, height: 3 }, textShadowRadius: 2 },
})

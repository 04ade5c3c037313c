import { StyleSheet, Text, type TextProps, useWindowDimensions } from 'react-native'

/** One line that shrinks until it fits, down to `minimumFontScale` of its size; Android knows no limit but 4 dp. */
export const FitText = ({ minimumFontScale = 0.4, style, ...rest }: TextProps) => {
  const isEnlarged = useWindowDimensions().fontScale > 1 && rest.allowFontScaling !== false
  return (
    <Text
      {...rest}
      numberOfLines={1}
      adjustsFontSizeToFit
      minimumFontScale={minimumFontScale}
      style={[styles.text, style, isEnlarged && styles.ownHeight]}
    />
  )
}

const styles = StyleSheet.create({
  text: { flexShrink: 1 },
  /** A line's height grows with the user's letters but never shrinks with them: in a low box they would fall to 4 dp. */
  ownHeight: { lineHeight: undefined },
})

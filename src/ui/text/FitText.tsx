import { StyleSheet, Text, type TextProps } from 'react-native'

/** One line that shrinks until it fits, down to `minimumFontScale` of its size. */
export const FitText = ({ minimumFontScale = 0.4, style, ...rest }: TextProps) => (
  <Text
    {...rest}
    numberOfLines={1}
    adjustsFontSizeToFit
    minimumFontScale={minimumFontScale}
    style={[styles.text, style]}
  />
)

const styles = StyleSheet.create({ text: { flexShrink: 1 } })

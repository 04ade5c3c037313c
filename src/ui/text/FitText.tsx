import { StyleSheet, Text, type TextProps } from 'react-native'

/** One line that shrinks until it fits, down to `minimumFontScale` of its size; Android knows no limit but 4 dp. */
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

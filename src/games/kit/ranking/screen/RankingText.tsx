import { type StyleProp, StyleSheet, Text, type TextProps, type TextStyle, View, type ViewStyle } from 'react-native'

import { homeTitleStyle } from '#/ui/theme'
import { FitText } from '#/ui/text/FitText'

const RIM = '#292820'
const RIM_WIDTH = 4
const DIRECTIONS = [
  [-1, 0],
  [1, 0],
  [0, -1],
  [0, 1],
  [-0.7, -0.7],
  [-0.7, 0.7],
  [0.7, -0.7],
  [0.7, 0.7],
] as const

export interface RankingTextProps extends Omit<TextProps, 'style'> {
  style?: StyleProp<TextStyle>
  /** Place and size of the text. */
  box?: StyleProp<ViewStyle>
}

/** Light letters with a dark rim: a phone draws only one shadow, so copies behind the text make it. */
export const RankingText = ({ style, box, children, ...text }: RankingTextProps) => {
  const Letters = text.adjustsFontSizeToFit ? FitText : Text
  return (
    <View style={box}>
      <View style={StyleSheet.absoluteFill} aria-hidden importantForAccessibility="no-hide-descendants">
        {DIRECTIONS.map(([x, y]) => (
          <Letters
            key={`${x}:${y}`}
            {...text}
            accessibilityLabel={undefined}
            style={[rankingStyles.text, style, styles.rim, { left: x * RIM_WIDTH, top: y * RIM_WIDTH }]}
          >
            {children}
          </Letters>
        ))}
      </View>
      <Letters {...text} style={[rankingStyles.text, style]}>
        {children}
      </Letters>
    </View>
  )
}

const styles = StyleSheet.create({ rim: { position: 'absolute', width: '100%', color: RIM } })

export const rankingStyles = StyleSheet.create({
  text: { ...homeTitleStyle, color: '#FFFFFF', fontWeight: '700' },
  shadowed: { textShadowColor: RIM, textShadowOffset: { width: 2, height: 2 }, textShadowRadius: 2 },
})

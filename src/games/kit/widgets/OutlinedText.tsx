import { type StyleProp, StyleSheet, View, type ViewProps, type ViewStyle } from 'react-native'
import Svg, { Text as SvgText } from 'react-native-svg'

export interface OutlinedTextProps extends Omit<ViewProps, 'style' | 'children'> {
  children: string
  size: number
  width: number
  align?: 'start' | 'middle'
  colour?: string
  rim?: number
  rimColour?: string
  fontFamily?: string
  style?: StyleProp<ViewStyle>
}

/** Line height and baseline in letter sizes, with room for the rim. */
const LINE = 1.4
const BASELINE = 1.02
const SYSTEM = 'sans-serif'

/** One line of letters with a rim, for busy scenes. The system's own text knows no outline. */
export const OutlinedText = ({
  children,
  size,
  width,
  align = 'middle',
  colour = '#FFFFFF',
  rim = 8,
  rimColour = '#1B1533',
  fontFamily = SYSTEM,
  style,
  ...view
}: OutlinedTextProps) => {
  const letters = {
    x: align === 'middle' ? width / 2 : rim / 2,
    y: size * BASELINE,
    fontSize: size,
    // The display faces come in one weight; a browser would smear them into a bolder one.
    fontWeight: fontFamily === SYSTEM ? '800' : '400',
    fontFamily,
    textAnchor: align,
  } as const
  return (
    <View accessible accessibilityLabel={children} {...view} style={[styles.untouched, style]}>
      <Svg width={width} height={size * LINE} aria-hidden>
        <SvgText {...letters} fill="none" stroke={rimColour} strokeWidth={rim} strokeLinejoin="round">
          {children}
        </SvgText>
        <SvgText {...letters} fill={colour}>
          {children}
        </SvgText>
      </Svg>
    </View>
  )
}

const styles = StyleSheet.create({ untouched: { pointerEvents: 'none' } })

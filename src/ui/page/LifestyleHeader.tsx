import type { ReactNode } from 'react'
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native'
import Svg, { Path } from 'react-native-svg'

import { FitText } from '../text/FitText'
import { glaze, homeDisplayStyle, palette } from '../theme'

export interface LifestyleHeaderProps {
  title: string
  /** Stands at the right end: a page that can go back puts its button here. */
  action?: ReactNode
  compact?: boolean
  /** The title's colour on a ground that is not the sky. */
  color?: string
}

/** Longer ones come from the server; they are set smaller and may take two lines. */
const LONGEST_ON_ONE_LINE = 8

export const LifestyleHeader = ({ title, action, compact = false, color = palette.white }: LifestyleHeaderProps) => {
  const isLong = title.length > LONGEST_ON_ONE_LINE
  // A fitting line ends right below its letters once the system enlarges them.
  const endsAtLetters = useWindowDimensions().fontScale > 1 && !isLong
  const Line = isLong ? Text : FitText
  return (
    <View style={[styles.row, compact && styles.compactRow]}>
      <View style={styles.heading}>
        <Line
          accessibilityRole="header"
          maxFontSizeMultiplier={1.2}
          style={[styles.title, compact && styles.compactTitle, compact && isLong && styles.longTitle, { color }]}
        >
          {title}
        </Line>
        <View style={[styles.swoosh, endsAtLetters && styles.lowSwoosh]} pointerEvents="none" aria-hidden>
          <Svg width={compact ? 54 : 70} height={10} viewBox="0 0 70 10" preserveAspectRatio="none">
            <Path d="M1 7.6C16 3.4 44 .6 69 1.2C48 3.2 26 5.8 4 9.6C1.4 10-.6 8.2 1 7.6Z" fill={glaze.swoosh} />
          </Svg>
        </View>
      </View>
      {action ? <View style={styles.action}>{action}</View> : null}
    </View>
  )
}

const styles = StyleSheet.create({
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    marginBottom: 16,
  },
  compactRow: { minHeight: 52, gap: 8, marginBottom: 0 },
  // Its own order keeps the stroke before the page's ground.
  heading: { flexShrink: 1, minWidth: 0, alignItems: 'flex-start', zIndex: 0 },
  title: { ...homeDisplayStyle, fontSize: 32, lineHeight: 40 },
  compactTitle: {
    fontSize: 26,
    lineHeight: 36,
    textShadowColor: 'rgba(89,59,159,0.12)',
    textShadowOffset: { width: 0, height: 2 },
    textShadowRadius: 3,
  },
  longTitle: { fontSize: 18, lineHeight: 24 },
  // Behind the words, whose feet it touches.
  swoosh: { marginTop: -6, marginLeft: -2, zIndex: -1 },
  lowSwoosh: { marginTop: -2 },
  action: { flexShrink: 0 },
})

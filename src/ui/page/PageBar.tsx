import type { ReactNode } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { IconButton } from '../press/Buttons'
import { homeTitleStyle, palette } from '../theme'

export interface PageBarProps {
  title: string
  onBack: () => void
  /** Spoken by the back button. */
  backLabel?: string
  backDisabled?: boolean
  /** Beside longer actions the title stands at the left. */
  titleAtLeft?: boolean
  /** At the right end. */
  children?: ReactNode
}

/** The plain header of pages that are about goods and records: the way back and the title in the middle. */
export const PageBar = ({ title, onBack, backLabel = '返回', backDisabled, titleAtLeft, children }: PageBarProps) => (
  <View style={styles.bar}>
    <IconButton icon="chevron-back" label={backLabel} disabled={backDisabled} onPress={onBack} />
    <Text
      accessibilityRole="header"
      numberOfLines={1}
      maxFontSizeMultiplier={1.4}
      style={[styles.title, titleAtLeft && styles.atLeft]}
    >
      {title}
    </Text>
    {children ?? <View style={styles.balance} />}
  </View>
)

const styles = StyleSheet.create({
  bar: { minHeight: 48, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 6 },
  title: {
    ...homeTitleStyle,
    flex: 1,
    minWidth: 0,
    fontSize: 18,
    lineHeight: 26,
    textAlign: 'center',
    color: palette.ink,
  },
  atLeft: { textAlign: 'left' },
  // As wide as the way back, which keeps the title in the middle.
  balance: { width: 44 },
})

/*
 * Draws a rounded text button that can't be pressed, and is announced as busy, while its `busy`
 * flag is set.
 */
import { Pressable, StyleSheet } from 'react-native'

import { useVodCanvasScale } from '../canvas/canvasScale'
import { ReadableText } from '../widgets/ReadableText'
import { ink } from './ink'

const TOUCH_DP = 44

interface PaperButtonProps {
  label: string
  busy?: boolean
  onPress: () => void
}

export const PaperButton = ({ label, busy = false, onPress }: PaperButtonProps) => {
  // Canvas units shrink with the canvas, so the height grows to keep 44 on the screen: at scale
  // 0.25 it is 44 / 0.25 = 176, at 0.5 the 88 gives way to the minimum of 120.
  const minHeight = Math.max(120, TOUCH_DP / useVodCanvasScale())
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-busy={busy}
      disabled={busy}
      onPress={onPress}
      style={({ pressed }) => [styles.button, { minHeight }, pressed && styles.pressed]}
    >
      <ReadableText size={36} style={styles.text}>
        {label}
      </ReadableText>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  button: {
    minWidth: 290,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 40,
    borderRadius: 60,
    backgroundColor: '#FFE95B',
  },
  pressed: { opacity: 0.7 },
  text: { color: ink.text },
})

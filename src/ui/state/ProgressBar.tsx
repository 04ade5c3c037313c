import { StyleSheet, View } from 'react-native'

import { SportGradient } from '../backdrop/SportGradient'
import { glaze } from '../theme'

export interface ProgressBarProps {
  label: string
  value: number
  /** With 0 the bar stays empty. */
  max: number
  /** Spoken in place of the value. */
  text?: string
}

export const ProgressBar = ({ label, value, max, text }: ProgressBarProps) => (
  <View
    accessible
    role="progressbar"
    aria-label={label}
    aria-valuemin={0}
    aria-valuemax={max}
    aria-valuenow={value}
    aria-valuetext={text}
    style={styles.track}
  >
    <View style={[styles.fill, { width: `${max > 0 ? Math.min(100, Math.max(0, (value / max) * 100)) : 0}%` }]}>
      <SportGradient horizontal colors={['#9B86FF', '#6950E8']} />
    </View>
  </View>
)

const styles = StyleSheet.create({
  track: { height: 7, borderRadius: 4, overflow: 'hidden', backgroundColor: glaze.lilacLine },
  fill: { height: 7, borderRadius: 4, overflow: 'hidden' },
})

/*
 * Draws a horizontal bar filled in proportion to value and max, and tells screen readers the same
 * numbers. A value of 3 with max 4 fills 75%; 5 with max 4 would be 125% and is held at 100%.
 */
import { StyleSheet, View } from 'react-native'

import { SportGradient } from '#/ui/backdrop/SportGradient'
import { glaze } from '#/ui/theme'

/** Empty while `max` is 0. */
export const ProgressBar = ({ label, value, max }: { label: string; value: number; max: number }) => (
  <View
    accessible
    accessibilityRole="progressbar"
    accessibilityLabel={label}
    accessibilityValue={{ min: 0, max, now: value }}
    style={styles.track}
  >
    <View style={[styles.fill, { width: `${max > 0 ? Math.min(100, (value / max) * 100) : 0}%` }]}>
      <SportGradient horizontal colors={['#9B86FF', '#6950E8']} />
    </View>
  </View>
)

const styles = StyleSheet.create({
  track: { height: 8, borderRadius: 4, overflow: 'hidden', backgroundColor: glaze.lilacLine },
  fill: { height: 8, borderRadius: 4, overflow: 'hidden' },
})

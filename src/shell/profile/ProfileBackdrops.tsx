/*
 * Draws two decorative SVG backgrounds that take no touches and are hidden from screen readers.
 * Each drawing has its own coordinate box and is stretched to its container without keeping
 * proportions, so path numbers are box units, not screen points. Fills find their gradients by id,
 * so an id and its `url(#…)` must change together. In the team card the body ends at 168 of 176
 * units, and the tab takes the last 8, centred on 179, half of the 358 width.
 */
import { StyleSheet, View } from 'react-native'
import Svg, { Defs, LinearGradient, Path, Rect, Stop } from 'react-native-svg'

/** Lilac morning light over the top of the profile tab. */
export const AccountBackground = () => (
  <View pointerEvents="none" aria-hidden importantForAccessibility="no-hide-descendants" style={styles.light}>
    <Svg width="100%" height="100%" viewBox="0 0 390 430" preserveAspectRatio="none">
      <Defs>
        <LinearGradient id="profileLight" x1="0" y1="0" x2="0.3" y2="1">
          <Stop offset="0" stopColor="#D9CFFF" />
          <Stop offset="0.55" stopColor="#EBE4FF" />
          <Stop offset="1" stopColor="#F7F5FC" />
        </LinearGradient>
        <LinearGradient id="profileRay" x1="0" y1="0" x2="1" y2="1">
          <Stop offset="0" stopColor="#FFFFFF" stopOpacity="0.55" />
          <Stop offset="1" stopColor="#FFFFFF" stopOpacity="0" />
        </LinearGradient>
      </Defs>
      <Rect width="390" height="430" fill="url(#profileLight)" />
      <Path d="M150 0L236 0L40 430L-60 430Z" fill="url(#profileRay)" />
      <Path d="M300 0L340 0L190 430L130 430Z" fill="url(#profileRay)" />
    </Svg>
  </View>
)

/** The purple card of the team, with a small tab in the middle of its lower edge. */
export const TeamBackground = () => (
  <View
    pointerEvents="none"
    aria-hidden
    importantForAccessibility="no-hide-descendants"
    style={StyleSheet.absoluteFill}
  >
    <Svg width="100%" height="100%" viewBox="0 0 358 176" preserveAspectRatio="none">
      <Defs>
        <LinearGradient id="teamGlaze" x1="0" y1="0" x2="0.8" y2="1">
          <Stop offset="0" stopColor="#9B86FF" />
          <Stop offset="0.5" stopColor="#7652D8" />
          <Stop offset="1" stopColor="#5B3DBE" />
        </LinearGradient>
        <LinearGradient id="teamGloss" x1="0" y1="0" x2="0" y2="1">
          <Stop offset="0" stopColor="#FFFFFF" stopOpacity="0.3" />
          <Stop offset="1" stopColor="#FFFFFF" stopOpacity="0" />
        </LinearGradient>
      </Defs>
      <Path
        d="M24 0H334Q358 0 358 24V144Q358 168 334 168H208Q200 168 196 172Q192 176 186 176H172Q166 176 162 172Q158 168 150 168H24Q0 168 0 144V24Q0 0 24 0Z"
        fill="url(#teamGlaze)"
      />
      <Path d="M24 0H334Q358 0 358 24V34Q200 78 0 52V24Q0 0 24 0Z" fill="url(#teamGloss)" />
    </Svg>
  </View>
)

/**
 * Fixes the light at 380 high across the full width of its parent, whatever the screen height. The
 * 430 units of the drawing are therefore squeezed to about 0.88 vertically, while the width
 * follows the parent.
 */
const styles = StyleSheet.create({ light: { position: 'absolute', top: 0, left: 0, right: 0, height: 380 } })

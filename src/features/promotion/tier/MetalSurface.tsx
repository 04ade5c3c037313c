/*
 * Paints a plate from one slanting gradient with three sets of fine lines over it and a bright
 * line along the top. The line paths are built once when the module loads and shared by every
 * plate; a render adds only the finish's colours and a gradient id of its own.
 */
import { useId } from 'react'
import { StyleSheet, View } from 'react-native'
import Svg, { Defs, LinearGradient, Path, Rect, Stop } from 'react-native-svg'

import type { MemberFinish } from './finishes'

const lines = (count: number, line: (at: number) => string) =>
  Array.from({ length: count }, (_, at) => line(at)).join('')

/**
 * Remainders scatter the strokes without chance, so each load gives the same pattern. Row 1 runs
 * from 53 to 212, skips 9 units and goes on from 221 to 274, at y = 3.4.
 */
const grain = lines(72, at => {
  const start = (53 * at) % 94
  const end = start + 100 + ((59 * at) % 185)
  return `M${start} ${3 * at + 0.4}H${end}M${end + 9} ${3 * at + 0.4}h${40 + ((13 * at) % 85)}`
})
const engraving = lines(55, at => `M${(29 * at) % 75} ${4 * at + 1}h${80 + ((73 * at) % 266)}`)
/**
 * Each band starts above the top edge, bends left and ends on the bottom one: -4 + 92 + 18 + 102 =
 * 208.
 */
const bands = lines(8, at => `M${272 + 7 * at} -4l-54 92q-5 9 4 18l68 102`)

/** Brushed metal that fills its parent. */
export const MetalSurface = ({ finish: { base, face, shine, edge, ink } }: { finish: MemberFinish }) => {
  const id = `surface-${useId().replace(/[^\w-]/g, '')}`
  // Without a kept aspect ratio the 360 by 208 box stretches to whatever shape the parent has,
  // leaving no bare margin.
  return (
    <View
      style={StyleSheet.absoluteFill}
      pointerEvents="none"
      aria-hidden
      importantForAccessibility="no-hide-descendants"
    >
      <Svg width="100%" height="100%" viewBox="0 0 360 208" preserveAspectRatio="none">
        <Defs>
          <LinearGradient id={id} x1="0" y1="0.65" x2="1" y2="0.3">
            <Stop offset="0" stopColor={base} />
            <Stop offset="0.34" stopColor={face} />
            <Stop offset="0.58" stopColor={base} />
            <Stop offset="0.71" stopColor={shine} />
            <Stop offset="0.77" stopColor={face} />
            <Stop offset="1" stopColor={edge} />
          </LinearGradient>
        </Defs>
        <Rect width="360" height="208" fill={`url(#${id})`} />
        <Path d={grain} fill="none" stroke="#FFFFFF" strokeWidth={0.65} strokeOpacity={0.22} />
        <Path d={engraving} fill="none" stroke={ink} strokeWidth={0.45} strokeOpacity={0.13} />
        <Path d={bands} fill="none" stroke={ink} strokeWidth={0.8} strokeOpacity={0.1} />
        <Path d="M0 1H360" stroke="#FFFFFF" strokeWidth={1.6} strokeOpacity={0.73} />
      </Svg>
    </View>
  )
}

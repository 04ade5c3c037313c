import { useId } from 'react'
import { StyleSheet, View } from 'react-native'
import Svg, { Defs, LinearGradient, Path, Stop } from 'react-native-svg'

import { FitText } from '#/ui/text/FitText'
import { homeTitleStyle } from '#/ui/theme'

const palettes = {
  open: { top: '#FFF7DA', bottom: '#F2DEFF', edge: '#B082DE', inset: '#F3CF77', ink: '#74429C', fold: '#9B6CC9' },
  pending: { top: '#F6F0FC', bottom: '#E8DFF3', edge: '#C6B2DC', inset: '#DBCEE9', ink: '#77618E', fold: '#B7A1CE' },
  closed: { top: '#F8F0FF', bottom: '#E7D5F7', edge: '#C7A2E6', inset: '#DCC4F0', ink: '#80509E', fold: '#BA8FDC' },
} as const

export type BadgeTone = keyof typeof palettes

export interface BadgeProps {
  tone: BadgeTone
  label: string
  /** Spoken in place of the label. */
  spoken?: string
  size?: number
}

const SHADOW = '#5B3FA8'
const OUTLINE = '#FFFDFF'
const POINTS = 96
const CENTRE = { x: 32, y: 30 }

/** Twelve round lobes: a curve through the middles between points whose distance from the centre swings. */
const rosette = (() => {
  const points = Array.from({ length: POINTS }, (_, place) => {
    const angle = (place * 2 * Math.PI) / POINTS
    const distance = 25.5 + 1.5 * Math.cos(12 * angle)
    return { x: CENTRE.x + distance * Math.sin(angle), y: CENTRE.y - distance * Math.cos(angle) }
  })
  const text = (x: number, y: number) => `${x.toFixed(2)} ${y.toFixed(2)}`
  const curves = points.map((point, place) => {
    const next = points[(place + 1) % POINTS] ?? point
    return `Q${text(point.x, point.y)} ${text((point.x + next.x) / 2, (point.y + next.y) / 2)}`
  })
  const [first = CENTRE] = points
  const last = points.at(-1) ?? first
  return `M${text((first.x + last.x) / 2, (first.y + last.y) / 2)}${curves.join('')}Z`
})()

const BANNER = 'M3 3H43V23.6Q43 27 39.6 26.1L23 22.9L6.4 26.1Q3 27 3 23.6Z'
const FOLD = 'M2.6 .7H43.4Q45.6 .7 45.6 2.9V4.8H.4V2.9Q.4 .7 2.6 .7Z'

/** Gradients are named for the whole page, so each badge needs names of its own. */
const useOwnName = (kind: string) => `cloud-${kind}-${useId().replace(/[^\w-]/g, '')}`

/** A filter would blur each badge anew on the phone's main thread, so a pale rim stands for the soft edge. */
const Shadow = ({ shape, softness, shift }: { shape: string; softness: number; shift: string }) => (
  <Path
    d={shape}
    transform={shift}
    fill={SHADOW}
    fillOpacity={0.14}
    stroke={SHADOW}
    strokeOpacity={0.07}
    strokeWidth={softness * 2}
  />
)

const spokenAs = ({ label, spoken = label }: BadgeProps) =>
  ({ accessible: true, accessibilityRole: 'text', accessibilityLabel: spoken, pointerEvents: 'none' }) as const

/** A scalloped seal with a tilted word. */
export const CloudStatusSeal = (badge: BadgeProps) => {
  const { tone, label, size = 56 } = badge
  const { top, bottom, edge, inset, ink } = palettes[tone]
  const name = useOwnName('seal')
  const ring = (scale: number) => `translate(${CENTRE.x * (1 - scale)} ${CENTRE.y * (1 - scale)}) scale(${scale})`
  return (
    <View {...spokenAs(badge)} style={{ width: size, height: size }}>
      <Svg width={size} height={size} viewBox="0 0 64 64" aria-hidden>
        <Shadow shape={rosette} softness={1.6} shift="translate(1 3)" />
        <Defs>
          <LinearGradient id={name} x1="0" y1="0" x2="0.8" y2="1">
            <Stop offset="0" stopColor={top} />
            <Stop offset="1" stopColor={bottom} />
          </LinearGradient>
        </Defs>
        <Path d={rosette} fill={`url(#${name})`} stroke={OUTLINE} strokeWidth={1.7} />
        <Path d={rosette} transform={ring(0.95)} fill="none" stroke={edge} strokeWidth={1.6} />
        <Path d={rosette} transform={ring(0.87)} fill="none" stroke={OUTLINE} strokeWidth={1.1} />
        <Path d={rosette} transform={ring(0.83)} fill="none" stroke={inset} strokeWidth={0.6} />
      </Svg>
      <View style={[styles.label, { bottom: size * 0.06 }]} aria-hidden importantForAccessibility="no-hide-descendants">
        <FitText
          minimumFontScale={0.65}
          allowFontScaling={false}
          style={[styles.sealText, { width: size * 0.76, fontSize: size * 0.235, lineHeight: size * 0.34, color: ink }]}
        >
          {label}
        </FitText>
      </View>
    </View>
  )
}

/** A small banner that hangs from its fold. */
export const CloudStatusRibbon = (badge: BadgeProps) => {
  const { tone, label, size = 46 } = badge
  const { top, bottom, inset, ink, fold } = palettes[tone]
  const name = useOwnName('ribbon')
  const height = (size * 32) / 46
  return (
    <View {...spokenAs(badge)} style={{ width: size, height }}>
      <Svg width={size} height={height} viewBox="0 0 46 32" aria-hidden>
        <Shadow shape={BANNER} softness={1} shift="translate(0 1.6)" />
        <Defs>
          <LinearGradient id={name} x1="0" y1="0" x2="1" y2="0">
            <Stop offset="0" stopColor={bottom} />
            <Stop offset="0.45" stopColor={top} />
            <Stop offset="1" stopColor={bottom} />
          </LinearGradient>
        </Defs>
        <Path d={FOLD} fill={fold} />
        <Path d={BANNER} fill={`url(#${name})`} stroke={OUTLINE} strokeWidth={0.85} />
        <Path d="M5 4.4H41M5 5V25.8M41 5V25.8" stroke={inset} strokeWidth={0.65} />
      </Svg>
      <View
        style={[styles.label, { bottom: height * 0.3 }]}
        aria-hidden
        importantForAccessibility="no-hide-descendants"
      >
        <FitText
          minimumFontScale={0.65}
          allowFontScaling={false}
          style={[styles.text, { width: size * 0.83, fontSize: size * 0.22, lineHeight: height * 0.5, color: ink }]}
        >
          {label}
        </FitText>
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  label: { position: 'absolute', top: 0, left: 0, right: 0, alignItems: 'center', justifyContent: 'center' },
  text: { ...homeTitleStyle, textAlign: 'center' },
  sealText: { ...homeTitleStyle, fontWeight: '700', textAlign: 'center', transform: [{ rotate: '-15deg' }] },
})

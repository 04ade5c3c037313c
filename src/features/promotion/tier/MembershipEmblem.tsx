/*
 * Draws a tier's emblem as a stack of SVG layers: a faint shadow below, the outline in the dark
 * colour moved down 3 units as thickness, the metal rim, the face and at last the sign. SVG paints
 * in source order, so moving a layer changes what it hides. The level picks both the palette and,
 * through Insignia, the sign. Rim, face and thickness are the same outline drawn three times, and
 * rim and sign share one metal gradient.
 */
import { useId } from 'react'
import { View } from 'react-native'
import Svg, { Circle, Defs, Ellipse, G, LinearGradient, Path, Stop } from 'react-native-svg'

import { emblemOf } from './finishes'

interface InsigniaProps {
  level: number
  ink: string
  light: string
  /**
   * Not a palette colour but a reference to the rim's gradient, which has to be defined in the
   * same Svg.
   */
  metal: string
}

/**
 * Lies around y = 0, from -16 to 11, and is centred on x = 48, the middle of the box; each use
 * moves it down into place.
 */
const CHEVRON = 'M30 0L48 -16L66 0V11L48 -5L30 11Z'

/** The sign in the middle of an emblem. */
const Insignia = ({ level, ink, light, metal }: InsigniaProps) => {
  const cast = { fill: metal, stroke: ink, strokeLinejoin: 'round' } as const
  switch (level) {
    case 1:
      return <Path {...cast} strokeWidth={1.4} d={CHEVRON} transform="translate(0 49)" />
    // The copies stand 17 units apart and a chevron is 11 thick, which leaves 6 units of the face
    // between them.
    case 2:
      return (
        <G {...cast} strokeWidth={1.3}>
          <Path d={CHEVRON} transform="translate(0 41)" />
          <Path d={CHEVRON} transform="translate(0 58)" />
        </G>
      )
    case 3:
      return (
        <>
          <Path
            {...cast}
            strokeWidth={1.3}
            d="M48 24L54.2 37.5L69 39.2L58 49.2L61 63.8L48 56.5L35 63.8L38 49.2L27 39.2L41.8 37.5Z"
          />
          <Path fill={light} fillOpacity={0.7} d="M48 26.5V46L29.5 40L42.6 38.4Z" />
        </>
      )
    case 4:
      return (
        <>
          <Path {...cast} strokeWidth={1.2} d="M35 29H61L71 41L48 66L25 41Z" />
          <Path fill={light} d="M35.8 30.4L40 40H27Z" />
          <Path
            fill="none"
            stroke={ink}
            strokeWidth={1.2}
            strokeLinejoin="round"
            d="M25 41H71M35 29L40 41L48 66L56 41L61 29M40 41L48 29L56 41"
          />
        </>
      )
    case 5:
      return (
        <>
          <Path {...cast} strokeWidth={1.4} d="M48 21Q51 42 70 45Q51 48 48 69Q45 48 26 45Q45 42 48 21Z" />
          <G fill={light} fillOpacity={0.8}>
            <Path d="M48 25V45L31 44.6Q45.5 41.5 48 25Z" />
            <Path d="M48 65V45L65 45.4Q50.5 48.5 48 65Z" />
          </G>
          <Circle cx={64} cy={30} r={2} fill={light} />
        </>
      )
    // The middle ball sits at 27 and the outer ones at 32, one unit above their tips at 28 and 33.
    case 6:
      return (
        <>
          <Path {...cast} strokeWidth={1.4} d="M29 33L39 43L48 28L57 43L67 33L63.5 55H32.5Z" />
          <Path {...cast} strokeWidth={1.4} d="M32.5 57H63.5V62.5H32.5Z" />
          <Path fill={ink} d="M48 42.5L52 48L48 53.5L44 48Z" />
          {[29, 48, 67].map(x => (
            <Circle key={x} cx={x} cy={x === 48 ? 27 : 32} r={2.3} fill={light} stroke={ink} strokeWidth={0.6} />
          ))}
        </>
      )
    // Level 0 and levels without a case end here, in step with emblemOf, which gives them its
    // plain palette.
    default:
      return (
        <G transform="rotate(-25 48 46)" stroke={ink} strokeWidth={1.3} strokeLinejoin="round">
          <Path fill={light} d="M39 43L25 36L28 46L25 56L39 49Z" />
          <Path fill={light} d="M57 43L71 36L68 46L71 56L57 49Z" />
          <Circle cx={48} cy={46} r={10} fill={metal} />
          <Path fill="none" stroke={light} strokeWidth={2} strokeLinecap="round" d="M42 44Q44 39.5 49 39.5" />
        </G>
      )
  }
}

/** The sign of a membership tier; a level that it doesn't know wears the first one. */
export const MembershipEmblem = ({ level, size = 80 }: { level: number; size?: number }) => {
  // On the web a gradient's id is looked up in the whole page, so each emblem needs its own. useId
  // can bring punctuation such as colons, which is taken out because the id goes into url(#...).
  const id = useId().replace(/[^\w-]/g, '')
  const { light, metal, face, dark, outline } = emblemOf(level)
  // At size 80 the view is 80 by 84; the drawing scales by 80/96 to about 78 high and the rest is
  // split above and below. The face shrinks towards the middle, since 7.7 + 48 × 0.84 is about 48
  // again; another scale needs another translate.
  return (
    <View pointerEvents="none" aria-hidden importantForAccessibility="no-hide-descendants">
      <Svg width={size} height={size * 1.05} viewBox="0 0 96 94">
        <Defs>
          <LinearGradient id={`metal-${id}`} x1="0" y1="0" x2="0.85" y2="1">
            <Stop offset="0" stopColor={metal} />
            <Stop offset="0.24" stopColor={light} />
            <Stop offset="0.53" stopColor={metal} />
            <Stop offset="0.63" stopColor={light} />
            <Stop offset="1" stopColor={metal} />
          </LinearGradient>
          <LinearGradient id={`face-${id}`} x1="0.03" y1="0" x2="0.9" y2="1">
            <Stop offset="0" stopColor={light} />
            <Stop offset="0.44" stopColor={face} />
            <Stop offset="1" stopColor={dark} />
          </LinearGradient>
        </Defs>
        <Ellipse cx={48} cy={85} rx={23} ry={2.5} fill={dark} fillOpacity={0.14} />
        <Path
          d={outline}
          transform="translate(0 3)"
          fill={dark}
          stroke={dark}
          strokeWidth={1.5}
          strokeLinejoin="round"
        />
        <Path d={outline} fill={`url(#metal-${id})`} stroke={light} strokeWidth={1.4} strokeLinejoin="round" />
        <Path
          d={outline}
          transform="translate(7.7 7.1) scale(0.84)"
          fill={`url(#face-${id})`}
          stroke={dark}
          strokeWidth={1.1}
          strokeLinejoin="round"
        />
        <Insignia level={level} ink={dark} light={light} metal={`url(#metal-${id})`} />
      </Svg>
    </View>
  )
}

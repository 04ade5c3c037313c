import { StyleSheet } from 'react-native'
import Svg, { Circle, Defs, Ellipse, G, LinearGradient, Path, RadialGradient, Stop } from 'react-native-svg'

import { star } from '../stage/StageHalo'

const BULB = 28
const parallels = [-16, 0, 16].map(offset => ({ offset, rx: Math.sqrt(BULB ** 2 - offset ** 2) }))

/** The beam that falls on the prize, 208 × 282. It thins out before it would pale the picture. */
export const Spotlight = () => (
  <Svg style={StyleSheet.absoluteFill} viewBox="0 0 208 282">
    <Defs>
      <LinearGradient id="reveal-beam" x1="0" y1="0" x2="0" y2="1">
        <Stop offset="0" stopColor="#FFF3B8" stopOpacity={0.8} />
        <Stop offset="0.34" stopColor="#FFEFAE" stopOpacity={0.4} />
        <Stop offset="0.5" stopColor="#FFE9A0" stopOpacity={0.06} />
        <Stop offset="1" stopColor="#FFE9A0" stopOpacity={0.04} />
      </LinearGradient>
      <RadialGradient id="reveal-pool">
        <Stop offset="0" stopColor="#FFF6CF" stopOpacity={0.8} />
        <Stop offset="1" stopColor="#FFF6CF" stopOpacity={0} />
      </RadialGradient>
    </Defs>
    <Path d="M90 0H118L202 264Q104 286 6 264Z" fill="url(#reveal-beam)" />
    <Path d="M98 0H110L151 264Q104 272 57 264Z" fill="url(#reveal-beam)" />
    <Path d="M90 0L6 264M118 0L202 264" stroke="#FFFFFF" strokeOpacity={0.22} />
    <Ellipse cx={104} cy={264} rx={102} ry={18} fill="url(#reveal-pool)" />
    <Ellipse cx={104} cy={264} rx={72} ry={11} fill="none" stroke="#FFFFFF" strokeOpacity={0.5} />
  </Svg>
)

/** The globe that the light comes from, 120 × 120. */
export const Lamp = () => (
  <Svg style={StyleSheet.absoluteFill} viewBox="0 0 120 120">
    <Defs>
      <RadialGradient id="reveal-glow">
        <Stop offset="0" stopColor="#FFF3B0" stopOpacity={0.9} />
        <Stop offset="0.5" stopColor="#FFDF7A" stopOpacity={0.36} />
        <Stop offset="1" stopColor="#FFDF7A" stopOpacity={0} />
      </RadialGradient>
      <RadialGradient id="reveal-bulb" cx="36%" cy="28%" r="80%">
        <Stop offset="0" stopColor="#FFFFFF" />
        <Stop offset="0.55" stopColor="#FFEFA8" />
        <Stop offset="1" stopColor="#FFC64A" />
      </RadialGradient>
    </Defs>
    <Circle cx={60} cy={60} r={60} fill="url(#reveal-glow)" />
    <Circle cx={60} cy={60} r={30} fill="none" stroke="#FFFFFF" strokeOpacity={0.7} />
    <Circle cx={60} cy={60} r={BULB} fill="url(#reveal-bulb)" />
    <G fill="none" stroke="#FFFFFF" strokeOpacity={0.7}>
      <Ellipse cx={60} cy={60} rx={10} ry={BULB} />
      <Ellipse cx={60} cy={60} rx={20} ry={BULB} />
      {parallels.map(({ offset, rx }) => (
        <Ellipse key={offset} cx={60} cy={60 + offset} rx={rx} ry={5} />
      ))}
    </G>
    <Ellipse cx={60} cy={94} rx={16} ry={5} fill="url(#reveal-glow)" />
    <Path d={star(24, 30, 7)} fill="#FFFFFF" />
    <Path d={star(98, 82, 5)} fill="#FFFFFF" />
  </Svg>
)

/** What circles the lamp, 132 × 120. */
export const LampRing = () => (
  <Svg style={StyleSheet.absoluteFill} viewBox="0 0 132 120">
    <G fill="none" stroke="#FFF0B8">
      <Ellipse cx={66} cy={60} rx={51} ry={17} strokeOpacity={0.25} strokeWidth={6} />
      <Ellipse cx={66} cy={60} rx={51} ry={17} strokeOpacity={0.9} strokeWidth={1.5} />
      <Ellipse cx={66} cy={60} rx={57} ry={22} strokeOpacity={0.55} strokeDasharray="10 8 3 8" />
    </G>
    <Circle cx={15} cy={60} r={4} fill="#FFFFFF" />
    <Circle cx={117} cy={60} r={4} fill="#FFE37A" />
  </Svg>
)

import { useId } from 'react'
import { StyleSheet } from 'react-native'
import Svg, { Defs, Ellipse, LinearGradient, Path, RadialGradient, Stop } from 'react-native-svg'

import { ORBIT, STAGE } from './orbit'

/** A four-pointed star with curved sides, from its middle to a tip. */
export const star = (x: number, y: number, tip: number) => {
  const waist = tip * 0.18
  return `M${x} ${y - tip}Q${x + waist} ${y - waist} ${x + tip} ${y}Q${x + waist} ${y + waist} ${x} ${y + tip}Q${x - waist} ${y + waist} ${x - tip} ${y}Q${x - waist} ${y - waist} ${x} ${y - tip}Z`
}

const beams = ['M133 225L54 98L166 225Z', 'M267 225L346 98L234 225Z']
const corners = [
  { x: 42, y: 44, tip: 7 },
  { x: 356, y: 38, tip: 9 },
  { x: 30, y: 186, tip: 5 },
  { x: 374, y: 176, tip: 6 },
]

/** The light around the box. */
export const StageHalo = () => {
  // Several stages may be drawn at once, and a gradient's name counts for the whole page.
  const id = useId().replace(/[^A-Za-z0-9_-]/g, '')
  const orbit = {
    cx: ORBIT.x,
    cy: ORBIT.y,
    rx: ORBIT.rx,
    ry: ORBIT.ry,
    fill: 'none',
    transform: `rotate(${ORBIT.tilt} ${ORBIT.x} ${ORBIT.y})`,
  }
  return (
    <Svg style={StyleSheet.absoluteFill} viewBox={`0 0 ${STAGE.width} ${STAGE.height}`}>
      <Defs>
        <RadialGradient id={`${id}-halo`}>
          <Stop offset="0" stopColor="#FFFFFF" stopOpacity={0.95} />
          <Stop offset="0.45" stopColor="#FFF6D8" stopOpacity={0.6} />
          <Stop offset="1" stopColor="#FFF6D8" stopOpacity={0} />
        </RadialGradient>
        <LinearGradient id={`${id}-beam`} x1="0" y1="1" x2="0" y2="0">
          <Stop offset="0" stopColor="#FFFFFF" stopOpacity={0.6} />
          <Stop offset="1" stopColor="#FFFFFF" stopOpacity={0} />
        </LinearGradient>
      </Defs>
      <Ellipse cx={200} cy={131} rx={159} ry={128} fill={`url(#${id}-halo)`} />
      <Ellipse
        cx={200}
        cy={119}
        rx={106}
        ry={107}
        fill="none"
        stroke="#FFFFFF"
        strokeOpacity={0.45}
        strokeWidth={1.5}
      />
      {beams.map(beam => (
        <Path key={beam} d={beam} fill={`url(#${id}-beam)`} />
      ))}
      <Ellipse cx={200} cy={208} rx={64} ry={12} fill="#5B3FA8" fillOpacity={0.16} />
      <Ellipse {...orbit} stroke="#FFFFFF" strokeOpacity={0.3} strokeWidth={7} />
      <Ellipse {...orbit} stroke="#FFFFFF" strokeOpacity={0.85} strokeWidth={1.5} />
      {corners.map(({ x, y, tip }) => (
        <Path key={x} d={star(x, y, tip)} fill="#FFFFFF" fillOpacity={0.9} />
      ))}
    </Svg>
  )
}

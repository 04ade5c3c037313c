/*
 * Draws an outline as a square SVG in a single colour, scaled from its own grid to the wanted
 * size, and hidden from screen readers and touches.
 */
import Svg, { Path } from 'react-native-svg'

import type { Outline } from './outlines'

export const OutlineIcon = ({
  outline,
  grid,
  size,
  color,
}: {
  outline: Outline
  grid: number
  size: number
  color: string
}) => {
  // A plain string is a filled shape without a line. Otherwise the entry holds fill, line and line
  // width, the width in grid units and 32 if left out.
  const [fill, line, width = 32] = typeof outline === 'string' ? [outline, ''] : outline
  return (
    <Svg width={size} height={size} viewBox={`0 0 ${grid} ${grid}`} aria-hidden pointerEvents="none">
      {fill ? <Path d={fill} fill={color} /> : null}
      {line ? (
        <Path d={line} fill="none" stroke={color} strokeWidth={width} strokeLinecap="round" strokeLinejoin="round" />
      ) : null}
    </Svg>
  )
}

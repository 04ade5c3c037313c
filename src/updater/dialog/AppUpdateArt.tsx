/*
 * Draws the header picture of the update dialog as one vector image on a fixed canvas of 700 by
 * 360 units. Shapes that repeat are kept as data and placed by translate, rotate and scale, while
 * the large rocket, its trail and the clouds are written out. Later shapes cover earlier ones, so
 * their order in the tree is the depth of the picture.
 */
import { useId } from 'react'
import type { DimensionValue } from 'react-native'
import Svg, { Circle, Defs, Ellipse, G, LinearGradient, Path, Rect, Stop } from 'react-native-svg'

/**
 * The paths are drawn around the origin, the tip at y -92 and the foot of the hull at 62, so a
 * rocket turns and scales about its own body. The large one and the drifting ones share them.
 */
const ROCKET = {
  hull: 'M0 -92C30 -66 42 -30 42 6C42 30 36 48 28 62H-28C-36 48 -42 30 -42 6C-42 -30 -30 -66 0 -92Z',
  fins: 'M-40 14C-62 26 -72 46 -72 74C-58 62 -44 58 -30 60ZM40 14C62 26 72 46 72 74C58 62 44 58 30 60Z',
  nose: 'M0 -92C14 -80 24 -66 31 -50C12 -58 -12 -58 -31 -50C-24 -66 -14 -80 0 -92Z',
}

/**
 * The x values serve as React keys here and in the two lists below, so within a list they must
 * differ.
 */
const puffs = [
  { x: 96, y: 118, size: 1 },
  { x: 590, y: 92, size: 1.25 },
  { x: 520, y: 196, size: 0.7 },
  { x: 188, y: 208, size: 0.75 },
]
/**
 * Each entry is x, y and radius; as const keeps them as tuples of three.
 */
const dots = [
  [60, 62, 4],
  [212, 74, 5],
  [272, 150, 3],
  [452, 52, 4],
  [470, 140, 5],
  [646, 172, 4],
  [142, 158, 3],
] as const
/**
 * Turn is in degrees, clockwise when positive. At 0.26 the hull, 154 units high, comes to about
 * 40.
 */
const driftingRockets = [
  { x: 168, y: 112, turn: 38, size: 0.26 },
  { x: 548, y: 152, turn: -34, size: 0.3 },
]

/**
 * Coordinates left out count as 0. The bar reaches down to y 15, level with the left circle, which
 * gives the cloud its flat base.
 */
const Puff = ({ x, y, size }: { x: number; y: number; size: number }) => (
  <G transform={`translate(${x} ${y}) scale(${size})`} fill="#FFFFFF" opacity={0.5}>
    <Circle cx={-22} r={15} />
    <Circle cy={-9} r={21} />
    <Circle cx={24} r={14} />
    <Rect x={-36} width={74} height={15} rx={7.5} />
  </G>
)

/** A rocket leaves the clouds for a sky that turns from day to dusk. */
export const AppUpdateArt = ({
  width = '100%',
  height = '100%',
}: {
  width?: DimensionValue
  height?: DimensionValue
}) => {
  // Addresses in a drawing take no other characters.
  const id = useId().replace(/\W/g, '')
  // The generated id keeps the gradients of two drawings on one web page apart. With slice the
  // picture fills its box and the overhang is cut evenly: a box of 360 by 150 scales by 0.51 and
  // loses about 35 units of height. The trail runs down to y 360, and the clouds come last to hide
  // its end.
  return (
    <Svg
      width={width as number | string}
      height={height as number | string}
      viewBox="0 0 700 360"
      preserveAspectRatio="xMidYMid slice"
      pointerEvents="none"
      aria-hidden
    >
      <Defs>
        <LinearGradient id={`sky${id}`} x1="0" y1="0" x2="1" y2="1">
          <Stop offset="0" stopColor="#6FDDF2" />
          <Stop offset="0.48" stopColor="#6BA6FA" />
          <Stop offset="1" stopColor="#9A79F0" />
        </LinearGradient>
        <LinearGradient id={`hull${id}`} x1="0" y1="0" x2="1" y2="0">
          <Stop offset="0" stopColor="#FFFFFF" />
          <Stop offset="0.55" stopColor="#F7F5FF" />
          <Stop offset="1" stopColor="#CDC6F2" />
        </LinearGradient>
      </Defs>
      <Rect width={700} height={360} fill={`url(#sky${id})`} />
      {driftingRockets.map(({ x, y, turn, size }) => (
        <G key={x} transform={`translate(${x} ${y}) rotate(${turn}) scale(${size})`} fill="#FFFFFF" opacity={0.34}>
          <Path d={ROCKET.fins} />
          <Path d={ROCKET.hull} />
        </G>
      ))}
      {puffs.map(puff => (
        <Puff key={puff.x} {...puff} />
      ))}
      {dots.map(([x, y, r]) => (
        <Circle key={x} cx={x} cy={y} r={r} fill="#FFFFFF" opacity={0.7} />
      ))}
      <Path d="M322 214C326 262 316 312 292 360H408C384 312 374 262 378 214Z" fill="#FFFFFF" opacity={0.55} />
      <Path d="M334 214C336 268 330 318 318 360H382C370 318 364 268 366 214Z" fill="#FFFFFF" opacity={0.85} />
      <G transform="translate(350 146)">
        <Path d="M-18 60C-16 84 -8 100 0 116C8 100 16 84 18 60Z" fill="#FFC93C" />
        <Path d="M-9 60C-8 74 -4 84 0 94C4 84 8 74 9 60Z" fill="#FFF3B0" />
        <Path d={ROCKET.fins} fill="#8E6FEA" />
        <Path d={ROCKET.hull} fill={`url(#hull${id})`} />
        <Path d={ROCKET.nose} fill="#FFD84A" />
        <Circle cy={-12} r={21} fill="#8E6FEA" />
        <Circle cy={-12} r={14.5} fill="#8FE3F5" />
        <Path d="M-8 -16A10 10 0 0 1 1 -23" stroke="#FFFFFF" strokeWidth={4} strokeLinecap="round" fill="none" />
        <Rect x={-24} y={38} width={48} height={7} rx={3.5} fill="#D9D2F6" />
      </G>
      <G fill="#E3E2FF">
        <Ellipse cx={90} cy={352} rx={130} ry={52} />
        <Ellipse cx={262} cy={350} rx={96} ry={44} />
        <Ellipse cx={442} cy={350} rx={102} ry={46} />
        <Ellipse cx={616} cy={350} rx={132} ry={56} />
      </G>
      <G fill="#FFFFFF">
        <Ellipse cx={20} cy={362} rx={110} ry={44} />
        <Ellipse cx={176} cy={366} rx={96} ry={36} />
        <Ellipse cx={350} cy={368} rx={116} ry={42} />
        <Ellipse cx={524} cy={366} rx={98} ry={36} />
        <Ellipse cx={684} cy={362} rx={112} ry={46} />
      </G>
    </Svg>
  )
}

import { glazeOf, mix } from '../kit/colours'
import { gloss, leaf } from '../kit/glaze'
import { lettering } from '../kit/lettering'
import { block, disc, down, line, oval, place, shape, times } from '../kit/svg'

export interface Livery {
  number: number
  name: string
  body: string
  trim: string
  hub: string
  /** What makes the car known by outline, drawn behind its body. */
  tail: (livery: Livery) => string
  /** What is painted on its side. */
  paint?: (livery: Livery) => string
  wide?: boolean
  narrow?: boolean
}

const glazed = (colour: string) => down(...glazeOf(colour))
const dark = (colour: string) => mix(colour, '#4A1A5C', 0.35)

const strut = (colour: string) => shape('M16-22L8-58L24-62L36-22Z', dark(colour))
const plane = (y: number, width: number, colour: string) =>
  shape(
    `M2 ${y - 8}Q-2 ${y + 10} 8 ${y + 11}L${width - 6} ${y + 15}Q${width + 2} ${y + 6} ${width - 6} ${y}Z`,
    glazed(colour),
  )

const star = (x: number, y: number, size: number, colour: string) =>
  place(
    x,
    y,
    -12,
    size,
    shape(
      'M0-30L9-11L30-9L14 5L19 27L0 16L-19 27L-14 5L-30-9L-9-11Z',
      colour,
      `stroke="${colour}" stroke-width="7" stroke-linejoin="round"`,
    ),
  )

const flames = ({ body, trim, hub }: Livery) =>
  leaf(66, -6, -42, 0.5, glazed(body)) +
  leaf(72, -10, -18, 0.46, glazed(trim)) +
  leaf(62, 0, -50, 0.34, glazed(trim)) +
  leaf(70, -6, -32, 0.3, hub)
const wing = ({ trim }: Livery) => strut(trim) + plane(-68, 60, trim)
const fin = ({ body, trim }: Livery) =>
  shape('M8-14L18-98Q22-110 36-105Q66-88 96-22Z', glazed(body)) + shape('M21-54L25-86Q42-78 60-54Z', trim)
const spines = ({ hub }: Livery) =>
  [
    [22, -12, -30, 0.22],
    [44, -18, -26, 0.27],
    [70, -28, -22, 0.31],
    [98, -44, -16, 0.31],
    [126, -48, -8, 0.24],
  ]
    .map(([x = 0, y = 0, turn = 0, size = 0]) => leaf(x, y, turn, size, glazed(hub)))
    .join('')
const wedge = ({ body, trim }: Livery) =>
  shape('M2-10L8-84L34-84L104-26L60-10Z', glazed(trim)) + shape('M12-84H34L62-61H16Z', glazed(body))
const starOnRibbon = ({ trim, body }: Livery) =>
  line('M66-14C20-22 66-42 36-62', 15, dark(body)) +
  line('M66-16C20-24 66-44 36-64', 11, trim) +
  star(36, -76, 0.88, '#FFD23F')
const doubleWing = ({ body, trim }: Livery) =>
  strut(body) + shape('M14-50L10-80L22-82L32-52Z', dark(body)) + plane(-58, 70, body) + plane(-92, 56, trim)
const falcon = ({ trim, body }: Livery) =>
  leaf(112, -14, -72, 0.56, glazed(trim)) +
  leaf(110, -18, -52, 0.6, glazed(mix(trim, body, 0.4))) +
  leaf(106, -20, -32, 0.52, glazed(body))
const pulse = ({ trim }: Livery) => {
  const d = 'M8-16L22-16L32-60L46-30L62-94L76-22H96'
  return line(d, 22, trim, 'opacity=".28"') + line(d, 10, trim) + line(d, 4, '#ffffff')
}
const bolt = ({ trim }: Livery) =>
  shape(
    'M48-8L6-56L34-60L22-104L92-52L62-46L84-10Z',
    down('#FFF58D', trim, '#F0A02A'),
    'stroke="#2B2F4A" stroke-width="5" stroke-linejoin="round"',
  )

const scales = ({ hub }: Livery) =>
  times(8, i => line(`M${24 + i * 26} ${i % 2 ? 2 : 8}q9 12 18 0`, 4, hub, 'opacity=".6"'))
const pulseOnSide = ({ trim }: Livery) => line('M150 16H176L184 0L196 28L204 12H236', 5, trim)

/** The ten cars by their folders, in the order of their numbers. */
export const cars = {
  chiyan: { number: 1, name: '赤焰', body: '#E8402F', trim: '#FF9A2E', hub: '#FFD23F', tail: flames },
  yaochi: { number: 2, name: '耀驰', body: '#FFC62E', trim: '#FFFFFF', hub: '#E8402F', tail: wing },
  chenxiao: { number: 3, name: '宸霄', body: '#2F6BFF', trim: '#C9D8F5', hub: '#FFFFFF', tail: fin },
  youkui: {
    number: 4,
    name: '幽蝰',
    body: '#1FA463',
    trim: '#16302A',
    hub: '#B8F26B',
    tail: spines,
    paint: scales,
    narrow: true,
  },
  zhuofeng: { number: 5, name: '灼锋', body: '#FF7A1A', trim: '#3A3340', hub: '#FFD9A0', tail: wedge },
  xingwan: { number: 6, name: '星绾', body: '#F062B0', trim: '#FFD6F0', hub: '#FFFFFF', tail: starOnRibbon },
  qifeng: { number: 7, name: '柒锋', body: '#16B8C4', trim: '#F2FFFF', hub: '#0B5C6B', tail: doubleWing },
  yinsun: { number: 8, name: '银隼', body: '#C9D3E0', trim: '#2B3C66', hub: '#FFFFFF', tail: falcon },
  maichong: {
    number: 9,
    name: '脉冲',
    body: '#7A4DFF',
    trim: '#43E0F0',
    hub: '#FFFFFF',
    tail: pulse,
    paint: pulseOnSide,
  },
  benlei: { number: 10, name: '奔雷', body: '#2B2F4A', trim: '#FFD23F', hub: '#FFFFFF', tail: bolt, wide: true },
} satisfies Record<string, Livery>

/** A wheel, centred. */
export const wheel = ({ hub, wide }: Livery, fast = false) =>
  disc(0, 0, wide ? 32 : 29, '#1B2236') +
  disc(0, 0, 17, glazed(hub)) +
  (fast
    ? disc(0, 0, 12, 'none', 'stroke="#fff" stroke-width="5" opacity=".35"') +
      line('M-21-7A22 22 0 0 1 8-21', 4, '#ffffff66')
    : times(5, i => place(0, 0, i * 72, 1, block(-2.5, -15, 5, 15, 0, '#1B2236')))) +
  disc(0, 0, 5, '#1B2236')

/** Everything but the wheels. */
export const carBody = (livery: Livery) => {
  const { body, trim, number, tail, paint, narrow } = livery
  const glass = narrow ? 'M78-25C98-44 138-46 158-25Z' : 'M72-21C92-52 136-54 160-23Z'
  return `${tail(livery)}
  <path d="M6 44C-2 0 20-18 62-22C86-58 142-62 170-26C214-22 246-2 250 26C251 38 246 44 238 44Z" fill="${glazed(body)}"/>
  <path d="${glass}" fill="${down('#3A4A78', '#22304E')}"/><path d="M84-27C98-43 112-45 122-45L114-27Z" fill="#fff" opacity=".5"/>
  <path d="M6 30C80 14 170 14 250 32Q250 44 238 44H6Z" fill="${down(trim, mix(trim, '#6950E8', 0.22))}"/>${paint?.(livery) ?? ''}${line('M24-8C44-14 54-15 64-15', 6, '#ffffff99')}${gloss(196, -6, 22, 5, 0.6)}
  ${disc(126, 8, 19, '#fff')}${lettering(String(number), 126, 16, number > 9 ? 22 : 27, { face: 'noto', fill: '#22304E', anchor: 'middle' })}${oval(240, 10, 8, 7, '#FFF7C8')}`
}

/** A car: rear on x 0, 250 long, tyres on y 65, facing right. */
export const car = (livery: Livery, fast = false) =>
  carBody(livery) + [58, 196].map(x => place(x, livery.wide ? 33 : 36, 0, 1, wheel(livery, fast))).join('')

/** The car at full speed on 720 × 450, leaves in its wake. */
export const racingCar = (livery: Livery) => {
  const wake = [
    [70, 196, 0.34],
    [26, 262, 0.44],
    [96, 312, 0.3],
    [40, 356, 0.26],
  ] as const
  return `${oval(420, 402, 290, 18, '#2A1F4D', 'opacity=".22"')}${line('M20 236H150M60 286H140M10 334H130', 9, '#ffffff99')}
   ${wake.map(([x, y, size], i) => leaf(x + 40, y, 262 + i * 8, size, glazed(livery.body))).join('')}${place(126, 252, -2, 2.26, car(livery, true))}`
}

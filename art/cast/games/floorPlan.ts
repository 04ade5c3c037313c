import { mix } from '../../kit/colours'
import { block, both, disc, down, line, mist, oval, scatter, shape, svg, times } from '../../kit/svg'
import { belt, furnishings, gumball, mixer, plant } from './furniture'

interface Room {
  key: keyof typeof furnishings
  name: string
  walls: readonly [x: number, y: number, width: number, height: number]
  door: readonly [side: 'above' | 'below' | 'left' | 'right', at: number]
  floor: string
}

/** The eight rooms in the order of the game. */
export const rooms: Room[] = [
  { key: 'office', name: '办公室', walls: [4, 466, 383, 298], door: ['below', 306], floor: '#7A6AA8' },
  { key: 'storage', name: '杂物间', walls: [418, 467, 352, 297], door: ['below', 510], floor: '#8A6A58' },
  { key: 'infirmary', name: '医务室', walls: [805, 477, 275, 287], door: ['below', 903], floor: '#4F7B8D' },
  { key: 'lounge', name: '休息区', walls: [0, 797, 194, 435], door: ['right', 1023], floor: '#9E6284' },
  { key: 'lab', name: '实验室', walls: [394, 966, 407, 266], door: ['below', 746], floor: '#457C8B' },
  { key: 'kitchen', name: '厨房', walls: [834, 968, 246, 576], door: ['left', 1343], floor: '#946D46' },
  { key: 'restroom', name: '卫生间', walls: [0, 1437, 333, 312], door: ['above', 280], floor: '#58769E' },
  { key: 'comms', name: '通讯室', walls: [367, 1437, 291, 312], door: ['above', 421], floor: '#5F6FB0' },
]

const wall = '#D9CDF5'
const thick = 10
const gap = 84

const tiles = (x: number, y: number, width: number, height: number, colour: string) => {
  const size = 62
  const across = times(Math.floor(width / size), i => `M${x + (i + 1) * size} ${y}V${y + height}`)
  const down = times(Math.floor(height / size), i => `M${x} ${y + (i + 1) * size}H${x + width}`)
  return shape(across + down, 'none', `stroke="${colour}" stroke-width="3" opacity=".22"`)
}

const doorway = ({ walls: [x, y, width, height], door: [side, at], floor }: Room) => {
  const post = (px: number, py: number, upright: boolean) =>
    upright
      ? block(px - 7, py - 17, 14, 34, 7, down('#FFF58D', '#FFE344', '#F0A02A'))
      : block(px - 17, py - 7, 34, 14, 7, down('#FFF58D', '#FFE344', '#F0A02A'))
  const mat = (mx: number, my: number, w: number, h: number) => block(mx, my, w, h, 8, '#FFE344', 'opacity=".5"')
  if (side === 'above' || side === 'below') {
    const edge = side === 'above' ? y : y + height
    const open =
      side === 'above'
        ? block(at - gap / 2, edge - 2, gap, 88, 0, down(mix(floor, '#1E1838', 0.3), floor))
        : block(at - gap / 2, edge - thick - 4, gap, thick + 20, 0, floor)
    return (
      open +
      mat(at - 33, side === 'above' ? edge + 16 : edge - 12, 66, 20) +
      both(s => post(at + s * (gap / 2 + 3), edge, true))
    )
  }
  const edge = side === 'left' ? x : x + width
  return (
    block(edge - thick - 3, at - gap / 2, 2 * thick + 6, gap, 0, floor) +
    mat(edge - 10, at - 33, 20, 66) +
    both(s => post(edge, at + s * (gap / 2 + 3), false))
  )
}

const room = (one: Room) => {
  const {
    walls: [x, y, width, height],
    floor,
    key,
  } = one
  const inner = [x + thick, y + thick, width - 2 * thick, height - 2 * thick] as const
  const paper = 78
  return `${block(x - 5, y + 8, width + 10, height + 18, 24, '#150F2C', 'opacity=".34"')}${block(x, y, width, height + 12, 20, '#A99BD6')}${block(x, y, width, height, 20, wall)}
   ${block(...inner, 12, down(mix(floor, '#FFFFFF', 0.1), floor, mix(floor, '#2A1F4D', 0.18)))}${tiles(inner[0], inner[1] + paper, inner[2], inner[3] - paper, mix(floor, '#1E1838', 0.6))}
   ${block(inner[0], inner[1], inner[2], paper, 12, down(mix(floor, '#2A1F4D', 0.3), mix(floor, '#2A1F4D', 0.08)))}${block(inner[0], inner[1] + paper - 9, inner[2], 9, 0, mix(floor, '#FFFFFF', 0.66))}${block(inner[0], inner[1] + paper, inner[2], 12, 0, '#1E1440', 'opacity=".2"')}
   ${oval(x + width / 2, y + height * 0.62, width * 0.56, height * 0.42, mist('#FFE0A0', 0.42))}${doorway(one)}${furnishings[key]}`
}

/** The corridors that figures walk, as lines of a lighter runner. */
const corridors = [
  'M295 875V1343',
  'M295 875H903',
  'M208 1023H295',
  'M280 1343H880',
  'M750 1343V1900',
  'M306 780V875',
  'M510 780V875',
  'M903 780V875',
  'M746 1246V1343',
  'M280 1343V1424',
  'M421 1343V1424',
].join('')

const night = () => {
  const random = scatter('factory night')
  const stars = times(46, () =>
    disc(
      Math.round(random() * 1080),
      Math.round(random() * 400),
      1.5 + random() * 2.5,
      '#C9BFFF',
      `opacity="${(0.2 + random() * 0.5).toFixed(2)}"`,
    ),
  )
  return `${block(0, 0, 1080, 2400, 0, down('#171130@0', '#1E1838@12', '#2A2152@19', '#2F2656@74', '#2B2251@83', '#1E1838@91', '#171130@100'))}${oval(160, 60, 460, 240, mist('#8F7BE8', 0.3))}${stars}`
}

const yard = `${block(-20, 1770, 1120, 222, 0, down('#3A3068', '#352B60', '#2B2251'))}${oval(380, 1900, 460, 130, mist('#FFD98A', 0.28))}
  ${block(14, 1836, 690, 146, 30, '#1A1332', 'opacity=".5"')}${block(14, 1826, 690, 142, 30, '#8F7BE8')}${block(14, 1826, 690, 130, 30, down('#6C5FA8', '#584B93'))}${times(17, i => block(34 + i * 39, 1958, 22, 8, 4, i % 2 ? '#FFFFFF' : '#F78BA0'))}
  ${line('M44 1896H674', 4, '#ffffff', 'opacity=".14"')}`

const gate = `${oval(750, 1908, 92, 34, mist('#FFE344', 0.5))}${both(side => `${block(750 + side * 62 - 13, 1862, 26, 88, 12, '#2A1F4D')}${block(750 + side * 62 - 9, 1866, 18, 80, 9, down('#FFFFFF', '#F78BA0', '#F05B63'))}${disc(750 + side * 62, 1856, 30, mist('#FFE58A', 0.8))}${disc(750 + side * 62, 1856, 13, '#FFF3B0')}`)}`

/** Where the killer waits: a puddle of syrup that glows. */
const puddle = `${oval(1000, 1940, 150, 74, mist('#C04BE0', 0.7))}${oval(1000, 1944, 74, 25, '#3B1360')}${oval(1000, 1940, 70, 22, down('#E07BF5', '#A43BCB', '#6A1F9E'))}${oval(978, 1933, 17, 5, '#fff', 'opacity=".6"')}${disc(1062, 1918, 7, '#C04BE0')}${disc(940, 1964, 5, '#C04BE0')}`

export const floorPlan = svg(
  1080,
  2400,
  `${night()}${yard}
   ${block(-30, 436, 1140, 1348, 0, '#150F2C', 'opacity=".4"')}${block(-30, 430, 1140, 1344, 0, '#A99BD6')}${block(-30, 430, 1140, 1328, 0, wall)}${block(-30, 442, 1140, 1304, 0, down('#3F3570', '#4C4180', '#3F3570'))}
   ${line(corridors, 98, '#FFFFFF', 'opacity=".1"')}${line(corridors, 88, '#5B4F94')}${line(corridors, 4, '#FFE344', 'opacity=".3" stroke-dasharray="2 26"')}
   ${block(702, 1744, 96, 34, 0, '#5B4F94')}${both(side => block(750 + side * 54 - 8, 1736, 16, 46, 8, down('#FFF58D', '#FFE344', '#F0A02A')))}
   ${[
     [295, 935],
     [600, 875],
     [820, 875],
     [295, 1240],
     [590, 1343],
     [750, 1480],
     [750, 1660],
   ]
     .map(([x = 0, y = 0]) => disc(x, y, 130, mist('#FFD98A', 0.5)))
     .join('')}
   ${rooms.map(room).join('')}
   ${gumball(1010, 944)}${plant(367, 1010)}${plant(367, 1222)}${plant(222, 968, 48)}${gumball(64, 1426)}${belt(122, 1424, 106)}${plant(682, 1500, 46)}${plant(682, 1740, 46)}${mixer(838, 1734)}
   ${gate}${puddle}`,
)

/*
 * Builds furniture as strings of SVG markup. Small helpers turn a left edge `x`, a baseline `foot`
 * and a few sizes into one piece, and the room constants join such pieces at fixed canvas
 * coordinates. Later markup paints over earlier markup, so shadows and bodies come before details.
 * The rooms are put together once, when the module loads; const functions are not hoisted, so
 * helpers and glazes must stand above the rooms that use them.
 */
import type { Glaze } from '../../kit/colours'
import { gloss, grain } from '../../kit/glaze'
import { icon } from '../../kit/icons'
import { block, both, cycle, disc, down, line, oval, shape, sphere, times } from '../../kit/svg'
import { sweet } from '../sweets'

// Everything is seen from above and from the front, and stands with its foot on `foot`.
const wood: Glaze = ['#F2C795', '#D9A066', '#A9703F']
const white: Glaze = ['#FFFFFF', '#EDE8FB', '#B9AEDC']
const bench: Glaze = ['#8E80CC', '#6A5CAE', '#463B80']
const steel: Glaze = ['#E9F3FA', '#B9CBDD', '#7F93B3']
const violet: Glaze = ['#B9A9FF', '#7C66E6', '#4A34B5']
const pink: Glaze = ['#FFD3EA', '#F08CC2', '#B9558F']
const mint: Glaze = ['#C4F5E6', '#5BCBA8', '#2A8F78']

/**
 * The half-width is 0.54 of the piece, so the shadow shows 4% on either side: a piece 100 wide
 * gets one 108 across. It has to come first in a piece, or it would darken the front.
 */
const ground = (x: number, foot: number, width: number) =>
  oval(x + width / 2, foot, width * 0.54, 9, '#1E1440', 'opacity=".28"')

/** A piece with a top of this depth and a front of this height. */
export const chest = (
  x: number,
  foot: number,
  width: number,
  height: number,
  depth: number,
  [light, own, deep]: Glaze,
) =>
  `${ground(x, foot, width)}${block(x, foot - height - depth, width, height + depth, 12, down(own, deep))}${block(x, foot - height - depth, width, depth + 8, 12, light)}
   ${block(x + 8, foot - height - depth + 5, width * 0.4, 5, 3, '#ffffff', 'opacity=".7"')}`

/**
 * Lays pale panels and knobs over a front that is already drawn. Panels run from 16 below the top
 * of the front to 8 above the foot, so `height` must exceed 24.
 */
const doors = (x: number, foot: number, width: number, height: number, count: number) =>
  times(count, i => {
    // With width 86 and two doors each share is 38: panels 34 wide start at x + 7 and x + 45,
    // which leaves 7 free at both ends and 4 between them.
    const wide = (width - 10) / count
    return (
      block(x + 7 + i * wide, foot - height + 16, wide - 4, height - 24, 7, '#ffffff', 'opacity=".2"') +
      disc(x + 7 + i * wide + wide - 14, foot - height / 2 + 4, 4, '#FFE344')
    )
  })
const cupboard = (x: number, foot: number, width: number, height: number, glaze: Glaze, count = 2) =>
  chest(x, foot, width, height, 26, glaze) + doors(x, foot, width, height, count)

/**
 * Each floor, counted from the top down, gets a dark recess, then its icons, and last the board,
 * which covers their lower edge. The index moves on by two per floor, so with two icons a floor
 * the next one continues in `things` where the last one stopped.
 */
const shelf = (x: number, foot: number, width: number, height: number, glaze: Glaze, things: string[]) => {
  // Height 92 gives round(1.59) = 2 floors, a gap of 46 and icons of 38; height 60 gives one floor
  // and icons capped at 44. Below 29 this rounds to 0 and the gap becomes infinite, so a shelf
  // must be taller.
  const floors = Math.round(height / 58)
  const gap = height / floors
  return `${ground(x, foot, width)}${block(x, foot - height - 14, width, height + 14, 10, glaze[2])}${block(x, foot - height - 14, width, 16, 8, glaze[0])}
   ${times(floors, floor => {
     const low = foot - height + gap * (floor + 1) - 6
     const count = Math.max(1, Math.floor((width - 12) / 40))
     return (
       block(x + 6, low - gap + 10, width - 12, gap - 8, 6, '#1E1440', 'opacity=".35"') +
       times(count, i =>
         icon(
           cycle(things, i + floor * 2),
           x + 6 + ((width - 12) * (i + 0.5)) / count,
           low - 20,
           Math.min(44, gap - 8),
         ),
       ) +
       block(x + 4, low - 2, width - 8, 7, 3, glaze[1])
     )
   })}`
}
/**
 * Turns a standing height into the middle that the icon is placed by: size 58 on foot 745 is drawn
 * at y 716.
 */
const on = (name: string, x: number, foot: number, size: number) => icon(name, x, foot - size / 2, size)

/**
 * The top face spans foot - 66 to foot - 34, so the computer stands at its front edge and the cup
 * 8 further back. The single door takes the right 48 of the 112 units.
 */
const desk = (x: number, foot: number) =>
  `${chest(x, foot, 112, 34, 32, wood)}${doors(x + 64, foot, 48, 36, 1)}${on('desktop-computer', x + 44, foot - 34, 66)}${on('hot-beverage', x + 92, foot - 42, 28)}`

const office = `${shelf(42, 640, 92, 92, wood, ['books', 'ledger', 'card-file-box'])}${desk(144, 652)}${desk(262, 652)}`

/**
 * The top face spans 0.62 to 0.96 of `size`, and the sweet lies near its middle at 0.78. `pick`
 * selects the sweet and also sets its turn: 0.84 gives 42.
 */
const crate = (x: number, foot: number, size: number, pick: number) =>
  `${chest(x, foot, size, size * 0.62, size * 0.34, wood)}${line(`M${x + 8} ${foot - size * 0.3}H${x + size - 8}`, 5, '#8A5A30', 'opacity=".5"')}${sweet(pick, x + size / 2, foot - size * 0.78, pick * 50, size * 0.0042)}`
const storage = `${shelf(430, 668, 86, 112, steel, ['package', 'toolbox', 'honey-pot'])}${shelf(536, 622, 122, 60, steel, ['package', 'card-file-box', 'honey-pot'])}
  ${crate(694, 626, 62, 0.12)}${crate(700, 690, 58, 0.52)}${crate(688, 748, 70, 0.84)}${on('broom', 446, 745, 58)}`

/**
 * Just the blanket takes the glaze. It overlaps the foot end by 4 units, so no sheet shows between
 * the two.
 */
const bed = (x: number, foot: number, [light, own, deep]: Glaze) =>
  `${ground(x, foot, 74)}${block(x, foot - 112, 74, 112, 14, '#FFFFFF')}${block(x, foot - 14, 74, 14, 7, '#B9AEDC')}${block(x + 9, foot - 104, 56, 28, 12, down('#FFFFFF', '#DDE8FF'))}${block(x + 3, foot - 70, 68, 60, 12, down(light, own, deep))}${line(`M${x + 12} ${foot - 56}H${x + 46}`, 5, '#ffffff88')}`
/**
 * The red cross is centred on x 933, the middle of the cupboard (890 + 86 / 2). Both are absolute
 * numbers and must be moved together.
 */
const infirmary = `${cupboard(890, 616, 86, 50, white)}${line('M933 570V594M921 582H945', 8, '#F05B63')}${on('lotion-bottle', 954, 564, 34)}
  ${bed(994, 662, mint)}${bed(814, 742, ['#FFD6DC', '#F58F9C', '#C9566B'])}${on('adhesive-bandage', 1040, 742, 36)}`

/**
 * The parts mirror around x + 75, half the fixed width. Cushions span x + 15 to x + 73 and x + 77
 * to x + 135; the arms follow, cover the outer ends and stick out by 4.
 */
const sofa = (x: number, foot: number, [light, own, deep]: Glaze) =>
  `${ground(x, foot, 150)}${block(x, foot - 84, 150, 84, 24, down(own, deep))}${block(x + 10, foot - 88, 130, 44, 20, down(light, own))}${both(side => block(x + 75 + side * 31 - 29, foot - 48, 58, 34, 13, light))}${both(side => block(x + 75 + side * 66 - 13, foot - 60, 26, 56, 13, down(light, deep)))}`
const lounge = `${sofa(20, 984, violet)}${oval(97, 1124, 74, 54, '#FFE6B4', 'opacity=".2"')}${oval(97, 1124, 60, 42, 'none', 'stroke="#FFE6B4" stroke-width="4" opacity=".3"')}${grain(97, 1096, 0.24, '#FFE6B455')}${on('potted-plant', 34, 1212, 50)}`

/**
 * The filling starts 30 below the rim and ends 16 above the foot, so `height` must exceed 46.
 * Bubbles zigzag upwards: at 60 × 124 they sit at x + 20.4 and x + 38.4 in turn, each 18.6 higher
 * than the last.
 */
const vat = (x: number, foot: number, width: number, height: number, [light, own, deep]: Glaze) =>
  `${ground(x, foot, width)}${block(x, foot - height, width, height, width * 0.34, down('#FFFFFF', '#C9D9EE'))}${block(x + 9, foot - height + 30, width - 18, height - 46, width * 0.26, down(light, own, deep))}${oval(x + width / 2, foot - height + 26, width * 0.36, 10, light)}
   ${times(4, i => disc(x + width * (0.34 + (i % 2) * 0.3), foot - 28 - i * height * 0.15, 5 + (i % 3), '#ffffff', 'opacity=".55"'))}${block(x + 17, foot - height + 46, 8, height * 0.4, 4, '#ffffff', 'opacity=".6"')}`
const lab = `${chest(414, 1086, 296, 34, 32, bench)}${doors(414, 1086, 296, 36, 5)}${on('test-tube', 572, 1044, 38)}${on('microscope', 624, 1044, 52)}${on('alembic', 680, 1044, 50)}
  ${vat(728, 1142, 60, 124, pink)}`

const kitchen = `${cupboard(850, 1140, 84, 56, steel)}${on('pot-of-food', 892, 1080, 60)}${cupboard(938, 1140, 64, 56, steel, 1)}${on('cooking', 971, 1076, 50)}
  ${ground(1006, 1148, 62)}${block(1006, 1030, 62, 118, 14, down('#E9FBF8', '#9BDCE0', '#4FA3B5'))}${line('M1006 1078H1068', 5, '#4FA3B5')}${block(1016, 1056, 7, 16, 3, '#fff')}${block(1016, 1090, 7, 30, 3, '#fff')}
  ${chest(1018, 1424, 52, 240, 18, wood)}${on('cupcake', 1044, 1230, 44)}${on('doughnut', 1044, 1290, 44)}${on('cookie', 1044, 1348, 42)}${on('birthday-cake', 1044, 1402, 46)}
  ${chest(862, 1528, 140, 34, 38, wood)}${on('honey-pot', 896, 1484, 46)}${on('jar', 942, 1484, 46)}${on('takeout-box', 984, 1482, 38)}`

/**
 * The top face spans foot - 52 to foot - 24, which puts the bowl at foot - 38 in its middle.
 */
const basin = (x: number, foot: number) =>
  `${chest(x, foot, 70, 24, 28, white)}${oval(x + 35, foot - 38, 24, 10, '#8FD4EE')}${line(`M${x + 35} ${foot - 58}v12`, 7, '#B9AEDC')}`
const restroom = `${block(36, 1452, 60, 44, 14, down('#6C9CC8', '#3F6C9E'))}${block(112, 1452, 60, 44, 14, down('#6C9CC8', '#3F6C9E'))}${basin(30, 1552)}${basin(106, 1552)}
  ${on('toilet', 54, 1630, 70)}${ground(14, 1738, 84)}${block(12, 1634, 86, 102, 36, '#FFFFFF')}${block(22, 1644, 66, 78, 28, down('#BFEFFF', '#6FC6EA'))}${[
    [40, 1664, 13],
    [60, 1676, 16],
    [44, 1694, 12],
  ]
    .map(([x = 0, y = 0, r = 0]) => disc(x, y, r, '#fff', 'opacity=".85"'))
    .join('')}`

const comms = `${chest(470, 1556, 176, 36, 30, violet)}${times(6, i => disc(490 + i * 27, 1536, 6, cycle(['#FFE344', '#F05B63', '#5BCBA8'], i)))}
  ${both(side => block(558 + side * 42 - 38, 1452, 76, 52, 10, '#2A1F4D') + block(558 + side * 42 - 32, 1458, 64, 40, 6, down('#8FE9FF', '#3FA7E0')))}${line('M492 1480l9-10 9 16 9-12 9 6', 4, '#fff')}${disc(600, 1478, 13, 'none', 'stroke="#fff" stroke-width="4"')}
  ${on('telephone', 616, 1520, 34)}${on('satellite-antenna', 624, 1734, 64)}`

export const furnishings = { office, storage, infirmary, lounge, lab, kitchen, restroom, comms }

/** The machines that keep the empty corners of the factory busy. */
export const gumball = (x: number, foot: number) =>
  `${ground(x - 46, foot, 92)}${shape(`M${x - 46} ${foot}L${x - 34} ${foot - 62}H${x + 34}L${x + 46} ${foot}Z`, down('#FF9A9A', '#F05B63', '#B93A52'))}${disc(x, foot - 96, 52, sphere('#FFFFFF', '#D3C6FF', '#8A6CF2'))}
   ${[0.03, 0.3, 0.52, 0.71, 0.88, 0.16, 0.6].map((pick, i) => sweet(pick, x - 27 + (i % 4) * 18, foot - 74 - Math.floor(i / 4) * 20, i * 40, 0.2)).join('')}${block(x - 40, foot - 64, 80, 14, 7, '#FFD23F')}${disc(x, foot - 28, 12, '#FFD23F')}${gloss(x - 20, foot - 124, 16, 8, 0.8)}`
export const plant = (x: number, foot: number, size = 54) => on('potted-plant', x, foot, size)
/**
 * The pipe is painted first so that the vats hide its ends: they reach 18 below the rim of the
 * left vat and 10 below that of the right one.
 */
export const mixer = (x: number, foot: number) =>
  `${line(`M${x + 54} ${foot - 120}V${foot - 152}H${x + 166}V${foot - 100}`, 14, '#C9D9EE')}${vat(x, foot, 108, 138, pink)}${vat(x + 122, foot + 12, 86, 122, mint)}${grain(x + 54, foot - 88, 0.2, '#fff')}`
/**
 * Counts follow from the width: 300 gives 7 sweets, the last at x + 252, and 10 rollers, the last
 * at x + 279. The remainder keeps each pick below 1: 0.1, 0.47, 0.84, then 0.21.
 */
export const belt = (x: number, foot: number, width: number) =>
  `${ground(x, foot, width)}${block(x, foot - 58, width, 58, 20, down('#8C80C4', '#4A3F86'))}${block(x + 4, foot - 54, width - 8, 32, 14, '#2A1F4D')}${times(Math.floor(width / 40), i => sweet((i * 0.37 + 0.1) % 1, x + 24 + i * 38, foot - 42, i * 30, 0.27))}${times(Math.floor(width / 30), i => disc(x + 18 + i * 29, foot - 12, 5, '#D9CDF5'))}`

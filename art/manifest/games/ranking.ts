/*
 * Draws the ranking screen's hall, ribbon, tabs, player plates and medals, along with the jackpot
 * panel, and exports them as one list of pictures. Small helpers return SVG strings for a given
 * colour, place or lit side, and the list at the end binds them to names and sizes. The drawing
 * functions run when a picture's draw is called. The older set of pictures looks up several of
 * these rows by full path, so a new name or folder here must be carried over there.
 */
import { darkBar, label, rim, yellow } from '../../cast/games/controls'
import { goldRibbon } from '../../cast/games/papers'
import { sweet } from '../../cast/sweets'
import { mix, plum, violet } from '../../kit/colours'
import { coin, gloss, leaf } from '../../kit/glaze'
import { icon } from '../../kit/icons'
import { lettering } from '../../kit/lettering'
import { block, both, disc, down, line, mist, oval, scatter, shape, times } from '../../kit/svg'
import { inFolder, type Picture, picture } from '../row'

/**
 * Three icons stand on shelves 150 apart; an icon 84 high centred at 400 ends at 442, just above
 * its shelf at 446. The hall places cabinets at -58 and 1006, so each shows 74 of its 132 on a
 * page 1080 wide.
 */
const cabinet = (x: number, things: string[]) =>
  `${block(x, 330, 132, 470, 26, '#1B1540', 'opacity=".55"')}${times(3, i => icon(things[i] ?? '', x + 66, 400 + i * 150, 84) + block(x + 8, 446 + i * 150, 116, 9, 4, '#7C6BCB'))}`

/** A hall of trophies by night with three soft lights for the best. */
export const hall = () =>
  `${block(0, 0, 1080, 2400, 0, down('#1F1944@0', '#2B2357@12', '#372D70@30', '#2B2357@36', '#2B2357@80', '#211A48@100'))}
   ${times(7, i => block(i * 180 - 4, 0, 8, 800, 0, '#150F33', 'opacity=".28"'))}${both(side => `<g opacity=".2">${cabinet(side < 0 ? -58 : 1006, ['trophy', 'crown', 'sports-medal'])}</g>`)}
   ${[213, 536, 899].map((x, i) => shape(`M${x - 34} 0H${x + 34}L${x + 150} 732H${x - 150}Z`, down(i === 1 ? '#FFE9A855' : '#C9B8FF44', i === 1 ? '#FFE9A80A' : '#C9B8FF08')) + oval(x, 470, 170, 270, mist(i === 1 ? '#FFD98A' : '#B9A9FF', 0.5)) + oval(x, 724, 146, 22, i === 1 ? '#FFE9A8' : '#C9B8FF', 'opacity=".2"')).join('')}
   ${block(0, 738, 1080, 5, 0, '#8F7BE8', 'opacity=".4"')}${block(0, 743, 1080, 74, 0, down('#150F3366', '#150F3300'))}`

/** A title on a ribbon that grows out of the left edge. */
const titleRibbon = () =>
  `${shape('M-10 6H398L364 55L398 104H-10Z', rim)}${shape('M-10 12H386L356 55L386 98H-10Z', '#D9861C')}${shape('M-10 12H386L359 50L384 90H-10Z', down(...goldRibbon))}${line('M-10 21H354', 5, '#ffffffaa')}${icon('trophy', 50, 53, 76)}
   ${lettering('排行榜', 218, 79, 76, { face: 'qingke', fill: plum, anchor: 'middle', spacing: 4 })}`

/**
 * The lit index doubles as an offset: 0 puts the yellow face at 11 and 1 puts it at 258, a step of
 * 247. The words use the same step, at 133 and 380, so face and word must move together.
 */
const tabs = (lit: 0 | 1) =>
  `${block(0, 4, 512, 113, 52, rim)}${block(5, 9, 502, 103, 47, down('#352B6B', '#4A3F86'))}${block(11 + lit * 247, 15, 243, 91, 42, '#D9861C')}${block(11 + lit * 247, 15, 243, 84, 40, down(...yellow))}${gloss(62 + lit * 247, 30, 22, 6, 0.8)}
   ${['本期', '上期'].map((word, i) => lettering(word, 133 + i * 247, 78, 52, { face: 'noto', fill: i === lit ? plum : '#D9CDF5', anchor: 'middle' })).join('')}`

/** A plate for one player; nothing but one gloss line lies on it. */
const plate = (own: string) =>
  `${block(2, 4, 1010, 187, 40, rim, 'opacity=".75"')}${block(6, 6, 1002, 178, 36, mix(own, '#1B1540', 0.45))}${block(6, 6, 1002, 170, 36, down(mix(own, '#FFFFFF', 0.16), own, mix(own, '#1B1540', 0.16)))}${line('M52 24H236', 6, '#ffffff', 'opacity=".5"')}`

/**
 * Each key becomes part of a file name, as in row-first.png, so renaming a key renames the
 * picture.
 */
const plates = { first: '#956D23', second: '#6A7588', third: '#A16642', normal: '#4A3F86', self: violet.own }

/** A heap of sweets, then a dark plate with free room for an amount. */
const jackpot = () => {
  // The generator is made inside the function, so one drawing doesn't carry on from the numbers
  // used by another. Each sweet takes three numbers in turn, for its kind, its shift and its tilt;
  // an extra call would change the sweets after it.
  const random = scatter('jackpot')
  // Rows of 2, 3 and 4 are centred on 118 with steps of 55: the middle row starts from 63, 118 and
  // 173 before the shift. Lower rows are joined later and lie in front.
  const rows = [2, 3, 4].map((count, row) =>
    Array.from({ length: count }, (_, i) =>
      sweet(random(), 118 + (i - (count - 1) / 2) * 55 + random() * 6, 44 + row * 43, random() * 60 - 30, 0.62),
    ).join(''),
  )
  return `${block(96, 8, 676, 154, 60, rim)}${block(101, 13, 666, 144, 55, down('#FFE07A', '#C27A2A'))}${block(107, 19, 654, 132, 50, down('#241B45', '#3A2F68'))}
   ${rows.join('')}${coin(214, 128, 32)}${lettering('糖果奖池', 270, 65, 42, { face: 'noto', fill: '#FFE07A', spacing: 4 })}`
}

/**
 * The name parameter holds the finished drawing of the disc, laid last so that it covers the inner
 * ends of the leaves. Leaf positions and scale follow the height: at 112, the lowest pair stands
 * 33.6 from the middle.
 */
const medal = (name: string, width: number, height: number, side: string) =>
  `${both(s => [0, 1, 2].map(i => leaf(width / 2 + s * height * (0.3 + i * 0.07), height * (0.9 - i * 0.22), s * (74 - i * 22), height * 0.0021, side)).join(''))}${name}`

/** A medal of the icon set without its band: only the disc below it. */
const bare = (place: number, width: number, height: number) => {
  // The icon is enlarged and moved up so that its disc meets the middle of the picture. At a
  // height of 112 the icon is 159 large and 24.7 higher, and the clip circle has a radius of 51.
  const size = height * 1.42
  // The id is fixed, which works because each medal picture draws one disc; two in the same
  // drawing would share it.
  const clip = `<clipPath id="disc"><circle cx="${width / 2}" cy="${height / 2}" r="${height * 0.455}"/></clipPath>`
  return `${clip}<g clip-path="url(#disc)">${icon(`${['1st', '2nd', '3rd'][place]}-place-medal`, width / 2, height / 2 - size * 0.155, size)}</g>`
}

/**
 * These go to the escape game's own folder and not to the shared ranking folder, so they are kept
 * apart from the list below.
 */
const medals: Picture[] = [
  picture('medal-first.png', 166, 112, () => medal(bare(0, 166, 112), 166, 112, down('#FFF58D', '#FFC93C', '#E0862A'))),
  picture('medal-second.png', 142, 100, () =>
    medal(bare(1, 142, 100), 142, 100, down('#FFFFFF', '#C4D0E0', '#7F8FA8')),
  ),
  picture('medal-third.png', 142, 100, () => medal(bare(2, 142, 100), 142, 100, down('#FFDDBB', '#D98F5A', '#9A5A32'))),
]

export const ranking: Picture[] = [
  ...inFolder('assets/game/shared-ranking', [
    { ...picture('background.png', 1080, 2400, hall), opaque: true },
    picture('title.png', 402, 110, titleRibbon),
    picture('current.png', 512, 121, () => tabs(0)),
    picture('previous.png', 512, 121, () => tabs(1)),
    picture(
      'avatar-base.png',
      180,
      180,
      () => disc(90, 90, 88, rim) + disc(90, 90, 84, down('#A794FF', violet.own, violet.deep)),
    ),
    picture(
      'avatar-frame.png',
      180,
      180,
      () =>
        `${disc(90, 90, 85, 'none', 'stroke="#2A1F4D" stroke-width="9"')}${disc(90, 90, 84.5, 'none', `stroke="${down(...yellow)}" stroke-width="7"`)}`,
    ),
    ...Object.entries(plates).map(([name, own]) => picture(`row-${name}.png`, 1014, 193, () => plate(own))),
    picture('unranked.png', 137, 50, () => label('未上榜', 68, 39, 42, '#E4DBFF', 3)),
    picture('value-panel.png', 216, 48, () => darkBar(0, 0, 216, 48)),
  ]),
  ...inFolder('assets/game/shared-jackpot', [picture('candy-jackpot-sweets.webp', 776, 170, jackpot)]),
  ...inFolder('assets/game/ri-ded-aziri/doomsday/ranking', medals),
]

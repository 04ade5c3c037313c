/*
 * Draws the racing game's pictures as SVG strings and lists them with file names and pixel sizes.
 * Fixed pieces, such as the finish line and the result stage, are built once at load, while pieces
 * that vary take a colour, a mode or a lit flag and are called from the list at the end. Later
 * shapes lie over earlier ones, so the order inside a string matters. The coordinates fit the
 * sizes in that list, and the two must change together.
 */
import { car, cars, type Livery, racingCar } from '../../cast/car'
import { rim, roundButton, trendFace, yellow } from '../../cast/games/controls'
import { coast, road } from '../../cast/games/track'
import { mix, plum } from '../../kit/colours'
import { gloss, leaf } from '../../kit/glaze'
import { icon } from '../../kit/icons'
import { lettering } from '../../kit/lettering'
import { across, block, both, disc, down, line, mist, oval, place, shape, sphere, times } from '../../kit/svg'
import { inFolder, type Picture, picture, type Row } from '../row'
import { glyphPage } from './raceGlyphs'

/**
 * Dark squares stand where row plus column is odd; the gaps show the white strip laid beneath. 96
 * rows of 22 make 2112, just past the strip's 2111, so the pattern reaches the end.
 */
const chequers = times(2, column =>
  times(96, row => ((row + column) % 2 ? block(11 + column * 22, row * 22, 22, 22, 0, '#2A3350') : '')),
)
const finish = `${block(1, 0, 64, 2111, 8, down('#FFF58D', '#FFC93C', '#F0A02A'))}${block(11, 0, 44, 2111, 0, '#FFFFFF')}${chequers}`

const lampsAt = [78.5, 202.5, 326.5]
/** The holes are cut out, since the lamps lie below the housing's edge. */
const traffic = () => {
  // Two half arcs of radius 52 make each circle; the first, around 78.5, starts at 26.5. Inside
  // the housing's path the evenodd rule turns these circles into openings.
  const holes = lampsAt.map(x => `M${x - 52} 79a52 52 0 1 0 104 0a52 52 0 1 0-104 0Z`).join('')
  const housing = (inset: number, fill: string) =>
    `<path fill-rule="evenodd" d="M48 ${inset}H357Q${405 - inset} ${inset} ${405 - inset} 48V110Q${405 - inset} ${158 - inset} 357 ${158 - inset}H48Q${inset} ${158 - inset} ${inset} 110V48Q${inset} ${inset} 48 ${inset}Z${holes}" fill="${fill}"/>`
  // Insets of 1 and 6 leave a rim 5 wide. The rings, radius 54 and stroke 5, reach from 51.5 to
  // 56.5 and so cover the cut edge at 52.
  return `${housing(1, rim)}${housing(6, down('#8C9AC4', '#55648F', '#3A466E'))}${lampsAt.map(x => disc(x, 79, 54, 'none', 'stroke="#232C4C" stroke-width="5"')).join('')}${line('M52 15H170', 5, '#ffffff88')}`
}
const lamp = (width: number, height: number, [light, own, deep]: readonly [string, string, string]) =>
  `${disc(width / 2, height / 2, 58, mist(own, 0.95))}${disc(width / 2, height / 2, 49, sphere(light, own, deep))}${gloss(width / 2 - 16, height / 2 - 24, 16, 8, 0.75)}`

const coinOf = (x: number, r: number, fill: string) => disc(x, 30, r, rim) + disc(x, 30, r - 3, fill)
const modes = {
  betWinner: { word: '', sign: () => icon('trophy', 144, 31, 37) },
  betSize: {
    word: '猜大小',
    // The yellow coin darkens when lit, since the lit tab has a yellow face of its own.
    sign: (lit: boolean) => coinOf(126, 11, lit ? '#D7982F' : '#FFC93C') + coinOf(158, 18, '#3D78BC'),
  },
  betParity: {
    word: '猜单双',
    sign: (lit: boolean) =>
      coinOf(112, 12, '#F05B63') +
      coinOf(154, 12, lit ? '#D7982F' : '#FFC93C') +
      coinOf(180, 12, lit ? '#D7982F' : '#FFC93C'),
  },
  betTop3: {
    word: '猜前3名',
    sign: () =>
      block(96, 26, 32, 20, 5, '#C9D3E0') + block(128, 12, 32, 34, 5, '#FFC93C') + block(160, 32, 32, 14, 5, '#D98F5A'),
  },
}
const tab = (mode: keyof typeof modes, lit: boolean) => {
  const { word, sign } = modes[mode]
  const face = lit ? down(...yellow) : down('#5E52A0', '#4A3F86')
  // An empty word passes through && as an empty string, so that tab shows its sign alone. Four
  // characters are set at 52 and three at 56 to fit the same width.
  const written =
    word &&
    lettering(word, 144, 97, word.length > 3 ? 52 : 56, {
      face: 'noto',
      fill: lit ? plum : '#FFFFFF',
      anchor: 'middle',
    })
  // The face is 8 shorter than the block under it, which leaves a darker lip along the bottom.
  return `${block(2, 2, 284, 164, 36, rim)}${block(7, 7, 274, 154, 31, lit ? '#D9861C' : '#352B6B')}${block(7, 7, 274, 146, 31, face)}${line('M40 15H96', 5, '#ffffff', `opacity="${lit ? 0.85 : 0.35}"`)}${sign(lit)}${written}`
}

const stage = `${oval(480, 236, 440, 150, mist('#FFE58A', 0.9))}${both(side => [26, 50, 74].map(turn => leaf(480 + side * 250, 300, side * turn, 0.62, down('#FFF9C488', '#FFD23FCC'))).join(''))}
  ${oval(480, 330, 430, 72, '#B9822A')}${oval(480, 316, 430, 72, down(...yellow))}${oval(480, 308, 396, 58, down('#FFFFFF', '#FFF3C4'))}${oval(480, 306, 300, 38, mist('#FFD23F', 0.8))}`

/**
 * The two notched tails come first, so that the plate from 56 to 664 hides their inner ends.
 */
const heading = `${shape('M4 22H92V112H4L40 67Z', down('#D9E7F7', '#AFC6E4'))}${shape('M716 22H628V112H716L680 67Z', down('#D9E7F7', '#AFC6E4'))}${block(56, 6, 608, 92, 22, down('#FFFFFF', '#F1F7FF', '#D3E3F6'))}${line('M84 17H300', 5, '#ffffff')}`

/** The car's own colour, deep enough for white words. */
const card = (livery: Livery) => {
  const ground = (part: number) => mix(livery.body, '#2A1F4D', part)
  // The three slanted stripes shift by 62 and grow stronger to the right, with opacities of 0.05,
  // 0.08 and 0.11. The shadow precedes the car so that the wheels stand on it.
  return `${block(0, 0, 570, 198, 0, across(ground(0.62), ground(0.5), ground(0.16)))}${[0, 1, 2].map(i => shape(`M${360 + i * 62} 0H${392 + i * 62}L${322 + i * 62} 198H${290 + i * 62}Z`, '#ffffff', `opacity="${0.05 + i * 0.03}"`)).join('')}
   ${oval(462, 158, 100, 9, '#1B1540', 'opacity=".32"')}${place(370, 111, 0, 0.73, car(livery, true))}`
}

const ofCars = Object.entries<Livery>(cars).flatMap(([folder, livery]): Picture[] =>
  inFolder(`cars/${folder}`, [
    { ...picture('card.png', 570, 198, () => card(livery)), opaque: true },
    picture('result.png', 720, 450, () => racingCar(livery)),
  ]),
)

/**
 * The glyph page is a product with its own make step, not a drawn picture, so the list is typed
 * with the wider Row.
 */
export const racing: Row[] = inFolder<Row>('assets/game/vori-duva-vov-ezur', [
  ...inFolder<Row>('ui', [
    glyphPage,
    { file: 'background.jpg', width: 1650, height: 264, opaque: true, draw: coast },
    { file: 'road.jpg', width: 540, height: 1104, opaque: true, draw: road },
    picture('startLine.png', 13, 1993, () => block(1, 0, 11, 1993, 5, '#FFFFFF')),
    picture('finishLine.png', 66, 2111, () => finish),
    picture('trafficFrame.png', 405, 158, traffic),
    picture('trafficRed.png', 119, 122, () => lamp(119, 122, ['#FFC0B8', '#FF4B4B', '#B3203A'])),
    picture('trafficGreen.png', 117, 120, () => lamp(117, 120, ['#D8FFD9', '#3DDC84', '#138A5A'])),
    picture('trendButton.png', 114, 124, () => roundButton(trendFace, '走势')),
    ...(['betWinner', 'betSize', 'betParity', 'betTop3'] as const).flatMap(mode => [
      picture(`${mode}.png`, 288, 168, () => tab(mode, false)),
      picture(`${mode}Selected.png`, 288, 168, () => tab(mode, true)),
    ]),
    picture('resultFrame.png', 960, 420, () => stage),
    picture('rulesTitleFrame.png', 720, 120, () => heading),
  ]),
  ...ofCars,
])

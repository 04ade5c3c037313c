import { gold } from './colours'
import { down, line, oval, place, shape, both } from './svg'

/** One leaf makes manes, ears of grain, crests and sparks. Its root is at 0,0; it points up, 190 tall. */
const leafLine = 'M0 20C-78-20-74-120 0-190C74-120 78-20 0 20Z'
export const leaf = (x: number, y: number, turn: number, size: number, colour: string) =>
  place(x, y, turn, size, shape(leafLine, colour))

/** The ear of grain, our sign: its top leaf stands on 0,0, the stalk ends at y 230. */
export const grain = (x: number, y: number, size: number, colour: string = gold.brush, turn = 0) =>
  place(
    x,
    y,
    turn,
    size,
    line('M0 30V230', 20, colour) +
      leaf(0, 0, 0, 0.42, colour) +
      [60, 130].map(low => both(side => leaf(side * 8, low, side * 42, 0.42, colour))).join(''),
  )

export const gloss = (x: number, y: number, rx: number, ry: number, opacity = 0.45) =>
  oval(x, y, rx, ry, '#fff', `opacity="${opacity}" transform="rotate(-14 ${x} ${y})"`)

export const contactShadow = (x: number, y: number, rx: number, ry = rx * 0.16) =>
  oval(x, y, rx, ry, '#5B3FA8', 'opacity=".16"')

/** A gold coin with the ear of grain, centred. */
export const coin = (x: number, y: number, r: number) =>
  place(
    x,
    y,
    0,
    r / 100,
    `<circle cy="7" r="96" fill="${down('#F0A02A', '#D9761C')}"/><circle cy="-3" r="95" fill="${down('#FFF08A', '#FFD23C', '#FFB52B')}"/>
     <circle cy="-3" r="74" fill="${down('#FFC02E', '#FFD84A')}"/>${grain(0, -32, 0.42, '#E08A1E')}${grain(0, -36, 0.42, '#FFF7C4')}${gloss(-42, -62, 28, 11, 0.75)}`,
  )

/** A candy in its wrapper, centred, 200 wide. */
export const wrapped = (x: number, y: number, turn: number, size: number, light: string, own: string, deep: string) =>
  place(
    x,
    y,
    turn,
    size,
    both(side =>
      shape(
        `M${side * 44} 0L${side * 96}-38Q${side * 88}-14 ${side * 104} 0Q${side * 88} 14 ${side * 96} 38Z`,
        down(light, own, deep),
      ),
    ) +
      `<circle r="56" fill="${down(light, own, deep)}"/><path d="M-22-51Q10-10-8 55L14 54Q36-8 6-56Z" fill="#fff" opacity=".42"/>${gloss(-24, -28, 17, 9, 0.65)}`,
  )

/** A quiet plate under a word: the brush stroke of the wordmarks. */
export const brushStroke = (x: number, y: number, width: number, height: number, colour: string = gold.brush) =>
  `<g transform="translate(${x} ${y}) scale(${width / 100} ${height / 20})"><path d="M2 13C-1 8 3 4 10 4C34 1 66 2 90 0C98 0 101 5 98 9C95 13 99 15 92 16C66 17 40 16 14 20C6 21 5 16 2 13Z" fill="${colour}"/></g>`

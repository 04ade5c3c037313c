/** How the card of a tier is plated. */
export interface MemberFinish {
  base: string
  face: string
  shine: string
  edge: string
  /**
   * Must stay six-digit hex, because the card appends alpha digits to it: '#282A3D' becomes
   * '#282A3D30'.
   */
  ink: string
  accent: string
}

/**
 * Six strings in a row: the compiler can't notice two that are swapped, so keep to the order of
 * the parameters.
 */
const finish = (
  base: string,
  face: string,
  shine: string,
  edge: string,
  ink: string,
  accent: string,
): MemberFinish => ({
  base,
  face,
  shine,
  edge,
  ink,
  accent,
})

/**
 * Named because it serves twice, as the finish of level 0 and as the fallback.
 */
const silver = finish('#CDD0D7', '#ECEEF2', '#FFFFFF', '#ACB0C2', '#282A3D', '#54576B')

/**
 * The place in the list is the tier's level, 0 to 6, so a new finish goes at the end. The last
 * plate is dark and therefore has a light ink.
 */
const finishes = [
  silver,
  finish('#CF9F81', '#EDD1AF', '#FFF4D8', '#AD7C68', '#34231C', '#714328'),
  finish('#B6C8D6', '#DFE7EE', '#FAFFFF', '#93A4BC', '#253647', '#465B74'),
  finish('#D8B66F', '#F2DCA1', '#FFFADE', '#B88D51', '#392B17', '#705126'),
  finish('#9DCACF', '#D1EFEA', '#F6FFFF', '#88B9CF', '#203B44', '#32646C'),
  finish('#B7A7D4', '#D8CFF0', '#F8EBFF', '#A09CC5', '#322441', '#574178'),
  finish('#242333', '#363346', '#726047', '#2C2939', '#FFF0C7', '#E7C580'),
]

/**
 * Level 7, -1 or 2.5 finds no entry and gets silver.
 */
export const finishOf = (level: number): MemberFinish => finishes[level] ?? silver

export interface EmblemPalette {
  light: string
  metal: string
  face: string
  dark: string
  /** The emblem's edge as a path, on a box of 96 by 94. */
  outline: string
}

/**
 * A turn of 0 points straight up and turns grow clockwise, since y runs downwards: radius 39 gives
 * "48.00 6.00" at turn 0 and "87.00 45.00" at 0.25.
 */
const point = (radius: number, turn: number) =>
  `${(48 + radius * Math.sin(turn * 2 * Math.PI)).toFixed(2)} ${(45 - radius * Math.cos(turn * 2 * Math.PI)).toFixed(2)}`

/** A star with many short points, like the edge of a seal. */
const seal = (points: number, outer: number, inner: number) =>
  `M${Array.from({ length: points * 2 }, (_, at) => point(at % 2 ? inner : outer, at / (points * 2))).join('L')}Z`

/**
 * The circle is made of two half arcs, as SVG leaves out an arc that ends where it starts.
 */
const plain: EmblemPalette = {
  light: '#FFFDFF',
  metal: '#B7ACBB',
  face: '#EAE3EC',
  dark: '#756D81',
  outline: 'M48 9A37 37 0 1 1 48 83A37 37 0 1 1 48 9Z',
}

/**
 * Indexed by level like finishes; the two lists have to grow together, or a tier gets its plate
 * with the plain emblem. seal(9, 39, 32) makes 18 corners, 20 degrees apart, by turns on the outer
 * and the inner radius.
 */
const emblems: EmblemPalette[] = [
  plain,
  {
    light: '#FFE6BB',
    metal: '#CF8C5D',
    face: '#C48559',
    dark: '#714331',
    outline: 'M48 8Q63 17 80 17V46Q80 70 48 84Q16 70 16 46V17Q33 17 48 8Z',
  },
  {
    light: '#F6FEFF',
    metal: '#B8CEDA',
    face: '#9EAFCA',
    dark: '#485675',
    outline:
      'M48 9Q59 17 70 17L91 12Q91 26 79 32L89 31Q87 43 77 46Q74 71 48 84Q22 71 19 46Q9 43 7 31L17 32Q5 26 5 12L26 17Q37 17 48 9Z',
  },
  { light: '#FFF3C8', metal: '#E8B655', face: '#D29236', dark: '#84551F', outline: seal(9, 39, 32) },
  {
    light: '#E7FFFF',
    metal: '#91DEE7',
    face: '#67C7DC',
    dark: '#28647E',
    outline: 'M29 10H67L87 31L78 58L48 85L18 58L9 31Z',
  },
  { light: '#FBEBFF', metal: '#BAA2F3', face: '#8F77D8', dark: '#49376F', outline: seal(11, 40, 31) },
  {
    light: '#FFF2BC',
    metal: '#DCAF5A',
    face: '#504459',
    dark: '#322538',
    outline: 'M48 12Q58 20 68 17L85 6Q88 20 83 30Q84 64 48 85Q12 64 13 30Q8 20 11 6L28 17Q38 20 48 12Z',
  },
]

export const emblemOf = (level: number): EmblemPalette => emblems[level] ?? plain

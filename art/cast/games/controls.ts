import { gold, violet } from '../../kit/colours'
import { gloss } from '../../kit/glaze'
import { lettering, type faces } from '../../kit/lettering'
import { block, blur, disc, down, faded, line, place, shape, times } from '../../kit/svg'

/** Stands around everything that lies on a busy scene. */
export const rim = '#2A1F4D'
export const yellow = ['#FFF58D', gold.brush, '#FFB52B'] as const

interface Toy {
  face?: keyof typeof faces
  fill?: string
  edge?: string
  rim?: number
  depth?: number
  anchor?: 'start' | 'middle' | 'end'
  spacing?: number
}

/** Letters like sugar toys: glazed, with a thick lower edge and a dark rim. */
export const toyWord = (text: string, x: number, y: number, size: number, style: Toy = {}) => {
  const { face = 'qingke', fill = down(...yellow), edge = '#D9761C', rim: width = 6, depth = 5 } = style
  const common = { face, anchor: style.anchor ?? ('middle' as const), spacing: style.spacing ?? 0 }
  return [depth, 0]
    .map(low => lettering(text, x, y + low, size, { ...common, fill: edge, rim: width, rimColour: rim }))
    .concat(lettering(text, x, y, size, { ...common, fill }))
    .join('')
}

/** A small word under or on a control. */
export const label = (text: string, x: number, y: number, size: number, fill = '#fff', rimWidth = 4) =>
  lettering(text, x, y, size, { face: 'noto', fill, rim: rimWidth, rimColour: rim, anchor: 'middle' })

/** A dark bar for live white text. */
export const darkBar = (x: number, y: number, width: number, height: number, round = height / 2) =>
  block(x, y, width, height, round, rim) +
  block(x + 4, y + 4, width - 8, height - 8, round - 4, down('#8F7BE8', '#5A4A9E')) +
  block(x + 7, y + 7, width - 14, height - 14, round - 7, down('#2B2152', '#3D3172'))

/** The golden button, centred. */
export const goldenButton = (x: number, y: number, width: number, height: number) => {
  const left = x - width / 2
  const top = y - height / 2
  const round = height * 0.36
  return `${block(left, top, width, height, round, rim)}${block(left + 5, top + 5, width - 10, height - 10, round - 5, '#E0862A')}
   ${block(left + 5, top + 5, width - 10, height - 22, round - 5, down('#FFF9B8', gold.own, gold.deep, '#FFB52B'))}${gloss(left + width * 0.26, top + height * 0.2, width * 0.13, height * 0.065, 0.85)}`
}

export const clockFace = `${disc(0, 0, 25, '#fff')}${line('M0-13V2L10 8', 6, violet.deep)}`
export const listFace = times(
  3,
  i => disc(-17, -15 + i * 15, 4.5, gold.brush) + line(`M-5 ${-15 + i * 15}H18`, 7, '#fff'),
)
export const trendFace = `${line('M-20 16L-7 1L4 9L20-14', 8, '#fff')}${line('M6-16H21V-1', 8, gold.brush)}`

/** A round button of 114 × 124 with a word at its foot. */
export const roundButton = (face: string, word: string) =>
  `${disc(57, 48, 46, rim)}${disc(57, 50, 41, violet.deep)}${disc(57, 46, 41, down('#B3A2FF', violet.own, '#5A3FD0'))}${gloss(38, 20, 14, 6, 0.6)}${place(57, 47, 0, 1, face)}${label(word, 57, 117, 27, '#fff', 5)}`

/** A tab that grows out of the left edge, with an arrow. */
export const backTab = (width: number, height: number) => {
  const tab = (inset: number, fill: string) =>
    shape(
      `M-9 ${inset}H${width - 46}Q${width - inset} ${inset} ${width - inset} ${height / 2}Q${width - inset} ${height - inset} ${width - 46} ${height - inset}H-9Z`,
      fill,
    )
  return `${tab(3, rim)}${tab(8, violet.deep)}${shape(`M-9 8H${width - 46}Q${width - 8} 8 ${width - 8} ${height / 2 - 4}Q${width - 8} ${height - 18} ${width - 46} ${height - 18}H-9Z`, down('#B3A2FF', violet.own, '#5A3FD0'))}
   ${line(`M${width * 0.62} ${height / 2 - 4}H${width * 0.3}M${width * 0.44} ${height / 2 - 28}L${width * 0.27} ${height / 2 - 4}L${width * 0.44} ${height / 2 + 20}`, 13, '#fff')}`
}

/** A frame of light whose middle is clear. */
export const lightFrame = (width: number, height: number, colour: string = gold.brush, round = 22) => {
  const ring = (inset: number, thick: number, more: string) =>
    block(
      inset + thick / 2,
      inset + thick / 2,
      width - 2 * inset - thick,
      height - 2 * inset - thick,
      round,
      'none',
      `stroke="${colour}" stroke-width="${thick}" ${more}`,
    )
  return `${faded(0.6, ring(0, 30, blur(9)))}${ring(0, 12, '')}${block(4, 4, width - 8, height - 8, round + 4, 'none', 'stroke="#FFFFFF" stroke-width="3" opacity=".75"')}`
}

export const signBoard = (width: number, height: number, word: string) =>
  `${block(0, 0, width, height, 14, rim)}${block(4, 4, width - 8, height - 8, 11, violet.deep)}${block(4, 4, width - 8, height - 12, 11, down(violet.light, violet.own))}
   ${lettering(word, width / 2, height / 2 + 10, 32, { face: 'noto', anchor: 'middle' })}`

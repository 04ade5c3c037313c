/*
 * Draws paper panels, a seal, ribbons and small marks as SVG markup, mostly by stacking a darker
 * shape under a lighter one so that a rim stays visible. The panels, the ribbon and the brush
 * stroke are computed from the size passed in, while the tick and the cross are fixed strings.
 */
import { coral } from '../../kit/colours'
import { gloss, leaf } from '../../kit/glaze'
import { block, both, disc, down, line, place, shape } from '../../kit/svg'

const brown = '#6B4A2E'

/** Cream paper for much text; its upper corners may be larger than the lower ones. */
export const paper = (x: number, y: number, width: number, height: number, round: number, edge = 8) =>
  block(x, y, width, height, round, '#B98F5E') +
  block(x, y, width, height - 6, round, down('#F3E0BE', '#E8D3B0')) +
  block(
    x + edge,
    y + edge,
    width - 2 * edge,
    height - 2 * edge - 6,
    round - edge,
    down('#FFFBF1', '#FFF7E8', '#FDEFD8'),
  )

/** A small box of paper for a name and a number. */
export const creamTile = (width: number, height: number) =>
  paper(0, 0, width, height, Math.min(width, height) * 0.17, 5)

/** A coral wax seal with a cross, centred, 96 across. */
export const seal = (x: number, y: number, size = 1) =>
  place(
    x,
    y,
    0,
    size,
    `${shape('M-4-47C16-50 24-40 36-31C50-20 45-8 47 4C49 20 38 26 30 36C20 49 6 44-6 47C-24 49-28 38-37 28C-50 18-45 4-47-8C-47-26-35-28-27-37C-20-45-14-46-4-47Z', down('#FF9A9A', coral, '#C23A4E'))}
     ${disc(0, 0, 33, '#D24756')}${disc(0, 2, 33, down('#EE6069', '#F47A80'))}${line('M-12-12L12 12M12-12L-12 12', 9, '#fff')}${gloss(-22, -33, 9, 4, 0.6)}`,
  )

/** A ribbon with swallow tails, for a heading. */
export const ribbon = (x: number, y: number, width: number, height: number, [light, own, deep]: readonly string[]) => {
  const fold = height * 0.3
  // At height 100 the tails reach 54 inwards from each end and the folds 30 further, while the
  // band ends at 84. The band is what remains between the tails, so `width` must exceed 1.08 times
  // the height.
  const end = height * 0.54
  const low = y + height * 0.84
  // Side -1 is the left tail, 1 the right; subtracting `side * end` leads inwards on both. The
  // band is painted afterwards and hides the upper part of each fold, which leaves a dark triangle
  // below it.
  return `${both(side => {
    const far = side < 0 ? x : x + width
    const edge = far - side * end
    return `${shape(`M${far} ${y + height * 0.2}H${edge}V${y + height}H${far}L${far - side * end * 0.42} ${y + height * 0.6}Z`, down(own ?? '', deep ?? ''))}${shape(`M${edge} ${y + height}V${low - 14}H${edge - side * fold}V${low}Z`, '#2A1F4D', 'opacity=".75"')}`
  })}
  ${block(x + end, y, width - end * 2, height * 0.84, 12, down(light ?? '', own ?? '', deep ?? ''))}${line(`M${x + end + 18} ${y + 11}H${x + width - end - 18}`, 4, '#ffffff88')}`
}

export const violetRibbon = ['#A794FF', '#6950E8', '#4A34B5'] as const
export const goldRibbon = ['#FFF58D', '#FFD23F', '#F0A02A'] as const

/**
 * The dark disc is larger by 1 and lower by 2, so it shows as a rim of 3 at the bottom and not at
 * the top.
 */
export const tick = `${disc(31, 30, 28, '#2F8F63')}${disc(31, 28, 27, down('#8EE6B0', '#3DBE7E', '#2F9E68'))}${line('M18 30L28 40L46 19', 8.5, '#fff')}`
/** A red cross, on it two drops of jelly. */
export const cross = `${line('M15 13L47 45M47 13L15 45', 14, '#9C2B3A')}${line('M15 11L47 43M47 11L15 43', 13, down('#FF8F8F', coral))}${leaf(14, 55, 0, 0.1, '#C04BE0')}${disc(14, 53, 5.5, '#C04BE0')}${leaf(51, 56, 0, 0.075, '#C04BE0')}${disc(51, 54, 4, '#C04BE0')}`
/**
 * Heights are shares of `height`, but the ends keep fixed distances from the sides, so mainly the
 * middle stretches. Below a width of 60 the lower edge would cross itself.
 */
export const brush = (width: number, height: number) =>
  shape(
    `M14 ${height * 0.34}C${width * 0.2} ${height * 0.06} ${width * 0.8} ${height * 0.12} ${width - 12} ${height * 0.16}C${width - 2} ${height * 0.5} ${width - 26} ${height * 0.72} ${width - 30} ${height * 0.86}C${width * 0.6} ${height * 0.82} ${width * 0.3} ${height * 0.96} 30 ${height * 0.94}C8 ${height * 0.8} 4 ${height * 0.5} 14 ${height * 0.34}Z`,
    brown,
  )

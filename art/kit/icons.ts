/** A glossy icon of the openly licensed set, centred on x, y. With a ramp (dark to light) it takes these colours. */
export const icon = (
  name: string,
  x: number,
  y: number,
  size: number,
  style: { ramp?: readonly string[]; turn?: number; flip?: boolean } = {},
) => {
  const { ramp = [], turn = 0, flip = false } = style
  return `<g transform="translate(${x} ${y}) rotate(${turn})${flip ? ' scale(-1 1)' : ''}"><image href="icon:${[name, ...ramp].join(',')}" x="${-size / 2}" y="${-size / 2}" width="${size}" height="${size}"/></g>`
}

const weights = [0.3, 0.59, 0.11]
const channels = (hex = '#000000') => [1, 3, 5].map(at => parseInt(hex.slice(at, at + 2), 16))
const brightness = (hex: string) => channels(hex).reduce((sum, value, i) => sum + (value / 255) * (weights[i] ?? 0), 0)
const long = (hex: string) => (hex.length === 4 ? '#' + [...hex.slice(1)].map(digit => digit + digit).join('') : hex)
const colours = /#(?:[0-9a-fA-F]{6}|[0-9a-fA-F]{3})\b/g
// The tints of inner shadows stand as numbers in matrices that keep nothing of the picture but its alpha.
const tints = /<feColorMatrix values="0 0 0 0 ([\d.]+) 0 0 0 0 ([\d.]+) 0 0 0 0 ([\d.]+) 0 0 0/g

/** Recolours an icon by brightness, from the ramp's first colour (dark) to its last (light). */
export const recolour = (body: string, ramp: readonly string[]) => {
  const all = (body.match(colours) ?? []).map(colour => brightness(long(colour)))
  const dark = Math.min(...all)
  const light = Math.max(...all)
  const turned = (bright: number) => {
    const at = Math.min(0.999, Math.max(0, 0.12 + (0.8 * (bright - dark)) / (light - dark || 1))) * (ramp.length - 1)
    const i = Math.floor(at)
    const to = channels(ramp[i + 1])
    return channels(ramp[i]).map((from, k) => Math.round(from + ((to[k] ?? 0) - from) * (at - i)))
  }
  return body
    .replace(
      colours,
      colour =>
        '#' +
        turned(brightness(long(colour)))
          .map(part => part.toString(16).padStart(2, '0'))
          .join(''),
    )
    .replace(tints, (_, red, green, blue) => {
      const tint = turned(0.3 * red + 0.59 * green + 0.11 * blue).map(part => `0 0 0 0 ${(part / 255).toFixed(3)}`)
      return `<feColorMatrix values="${tint.join(' ')} 0 0 0`
    })
}

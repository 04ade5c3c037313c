import { leaf } from '../kit/glaze'
import { disc, faded, halo, mist, oval, place, scatter, shape, times } from '../kit/svg'

// Light is drawn nearly white, so that slots can colour it. All shapes stand around 0,0 and are told by their radius.

export const glow = (r: number, colour = '#FFFFFF', strength = 1) => disc(0, 0, r, mist(colour, strength))

/** A flash with a hot middle. */
export const flash = (r: number, colour = '#FFFFFF') =>
  disc(0, 0, r, halo(`${colour}ff`, `${colour}cc@18`, `${colour}44@46`, `${colour}00`))

/** A stroke along a circle, from `turn` over `sweep` degrees: its head is thick, its tail runs out. */
export const swoosh = (r: number, turn: number, sweep: number, thick: number, colour: string) => {
  const steps = 14
  const at = (i: number, away: number) => {
    const angle = ((turn + (sweep * i) / steps - 90) * Math.PI) / 180
    return `${(Math.cos(angle) * away).toFixed(1)} ${(Math.sin(angle) * away).toFixed(1)}`
  }
  const fat = (i: number) => thick * Math.sin(Math.PI * (i / steps) ** 1.7)
  const outer = Array.from({ length: steps + 1 }, (_, i) => at(i, r + fat(i) * 0.35))
  const inner = Array.from({ length: steps + 1 }, (_, i) => at(steps - i, r - fat(steps - i) * 0.65))
  return shape(`M${[...outer, ...inner].join('L')}Z`, colour)
}

/** Light that is brightest on a circle and fades to both sides. */
export const aura = (r: number, colour: string, strength: number) => {
  const hex = (part: number) =>
    colour +
    Math.round(255 * strength * part)
      .toString(16)
      .padStart(2, '0')
  return disc(0, 0, r, halo(`${hex(0)}@30`, `${hex(0.35)}@58`, `${hex(1)}@80`, `${hex(0.4)}@91`, `${hex(0)}@100`))
}

/** A ring of leaves that fly outwards, their tips turned by `swirl`. */
export const leafRing = (count: number, r: number, size: number, colour: string, turn = 0, swirl = 0) =>
  times(count, i => {
    const angle = turn + (i * 360) / count
    return place(0, 0, angle, 1, leaf(0, -r, swirl, size, colour))
  })

/** Round puffs that drift apart while they shrink; `part` is their age from 0 to 1. */
export const puffs = (seed: string, part: number, r: number, colour: string, shade: string) => {
  const random = scatter(seed)
  const spread = r * (0.28 + 0.34 * part)
  const fat = r * (0.42 - 0.26 * part)
  return times(9, i => {
    const angle = i * 2.4 + random()
    const away = spread * (0.35 + 0.65 * random())
    const [x, y] = [Math.cos(angle) * away, Math.sin(angle) * away * 0.86 - part * r * 0.12]
    const size = fat * (0.6 + 0.5 * random())
    return faded(
      1 - 0.45 * part,
      oval(x, y, size, size, shade) + oval(x - size * 0.14, y - size * 0.18, size * 0.8, size * 0.76, colour),
    )
  })
}

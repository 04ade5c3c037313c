import { leaf } from '../../kit/glaze'
import { disc, faded, halo, place, shape, times } from '../../kit/svg'
import { leafRing, puffs, swoosh } from '../light'

// All of these are light: nearly white, around 0,0, within 110 of it. `part` is their age from 0 to 1.

/** The air behind a straight blow: it comes from the left and ends at 0,0. */
export const streak = (part: number) => {
  const lines = [
    [0, 108, 15],
    [-24, 84, 9],
    [22, 92, 10],
    [-40, 56, 5],
    [38, 62, 5],
  ] as const
  return lines
    .map(([y, length, thick]) => {
      const [tail, head, fat] = [-length * (1 - part * 0.25), -4 - 64 * part, thick * (1 - part * 0.7)]
      return shape(
        `M${tail} ${y}Q${head - 24} ${y - fat} ${head} ${y}Q${head - 24} ${y + fat} ${tail} ${y}Z`,
        '#FFFFFF',
      )
    })
    .join('')
}

/** The air behind a blow that comes up from below, forwards and high; its tail catches up with its head. */
export const arc = (part: number) => {
  const stroke = (r: number, thick: number, colour: string, late: number) =>
    swoosh(r, 190 - 130 * part - late, -(185 - 135 * part - late), thick * (1 - part * 0.8) + 2, colour)
  return `${stroke(92, 40, '#D5E3FF', 0)}${stroke(88, 22, '#FFFFFF', 12)}${stroke(62, 11, '#FFFFFF', 30)}
    ${times(4, i => place(0, 0, 150 - 34 * i - 60 * part, 1, leaf(0, -100 + 10 * (i % 2), -96, 0.07 + 0.07 * (1 - part), '#FFFFFF')))}`
}

/** A flame that licks upwards. */
export const flame = (part: number) => {
  const lick = (i: number) => Math.sin((part * 2 + i * 0.31) * Math.PI * 2)
  const tongue = (i: number, size: number, colour: string) =>
    leaf(-26 + 26 * i + 6 * lick(i), 62, 10 * lick(i + 2) + (i - 1) * 14, size * (1 + 0.14 * lick(i + 1)), colour)
  return `${[0, 2, 1].map(i => tongue(i, i === 1 ? 0.76 : 0.52, '#E8DCDC')).join('')}${[0, 2, 1].map(i => tongue(i, i === 1 ? 0.48 : 0.3, '#FFFFFF')).join('')}`
}

/** Sparks drawn into a point. */
export const gather = (part: number) =>
  `${leafRing(9, 16 + 78 * (1 - part), 0.08 + 0.1 * part, '#FFFFFF', part * 120, 150)}${disc(0, 0, 18 + 30 * part, halo('#FFFFFFff', '#FFFFFF88@40', '#FFFFFF00'))}`

/** A bolt of light that bursts into leaves. */
export const burst = (part: number) =>
  `${leafRing(10, 10 + 70 * part, 0.46 * (1 - part) + 0.06, '#FFFFFF', 12)}${part < 0.7 ? faded(1 - part / 0.7, disc(0, 0, 60, halo('#FFFFFFff', '#FFFFFF99@40', '#FFFFFF00'))) : ''}`

export const smoke = (part: number) => puffs('fist smoke', part, 100, '#FFFFFF', '#D9D2EA')

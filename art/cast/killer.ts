/*
 * Stacks the figure from separate parts that share one origin, the middle of the foot, so that a
 * caller can also take the parts alone. Tentacles go first, because the body has to cover their
 * upper ends.
 */
import { gold } from '../kit/colours'
import { both, line, sphere } from '../kit/svg'

/** The killer without his tentacles. */
export const killerParts = {
  body: `<path d="M0-207C52-207 66-150 66-96C66-40 50-8 0-8C-50-8-66-40-66-96C-66-150-52-207 0-207Z" fill="${sphere('#FF9BE8', '#C04BE0@45', '#4A1A8C')}"/>`,
  band: `<path d="M-60-150Q0-126 60-150L64-118Q0-92-64-118Z" fill="${gold.brush}" opacity=".9"/><ellipse cx="-26" cy="-176" rx="18" ry="9" fill="#fff" opacity=".55" transform="rotate(-28-26-176)"/>`,
  eyes: both(
    side =>
      `<path d="M${side * 26 - 17}-96Q${side * 26}-112 ${side * 26 + 17}-96Q${side * 26}-66 ${side * 26 - 17}-96Z" fill="#fff"/><circle cx="${side * 26 + 4}" cy="-88" r="7" fill="#2A0E52"/>${line(`M${side * 44}-112L${side * 12}-100`, 8, '#2A0E52')}`,
  ),
  mouth: `<path d="M-30-52Q0-34 30-52Q24-22 0-22Q-24-22-30-52Z" fill="#2A0E52"/><path d="M-20-46l8 10 8-8 8 8 8-10Z" fill="#fff"/>`,
}

/**
 * Each pair holds the x where a tentacle leaves the body and the x of its tip. The bend lies
 * halfway: -46 and -86 give -66.
 */
const feet = [
  [-46, -86],
  [-20, -34],
  [14, 22],
  [44, 78],
] as const

/** The candy killer: a jelly sweet with tentacles, 132 × 207, foot on 0,0. */
export const killer =
  feet.map(([from, to]) => line(`M${from}-28Q${(from + to) / 2} 6 ${to}-4`, 24, '#7A2BB0')).join('') +
  killerParts.body +
  killerParts.band +
  killerParts.eyes +
  killerParts.mouth

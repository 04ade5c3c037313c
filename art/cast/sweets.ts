/*
 * Draws glazed sweets around 0,0 and heaps them into a tile that repeats sideways. A single number
 * from 0 to 1 settles both the kind and the glaze of a sweet, and the heap takes its numbers from
 * one seeded source. Those draws happen in a fixed order for each sweet, so adding or moving one
 * changes the sweets after it.
 */
import { gloss, wrapped } from '../kit/glaze'
import type { Glaze } from '../kit/colours'
import { block, cycle, disc, down, halo, line, place, scatter, sphere, svg, times } from '../kit/svg'

const glazes: Glaze[] = [
  ['#FFB3C7', '#F0607F', '#C93A6B'],
  ['#FFF3A6', '#FFC93C', '#F0932B'],
  ['#B9F5DC', '#3DC99F', '#1F9A86'],
  ['#D3C6FF', '#8A6CF2', '#5F42C9'],
  ['#FFD8F6', '#F490DD', '#C75BC0'],
  ['#BFF0FF', '#41C3EC', '#2C8BD1'],
  ['#FFD9B0', '#FF9650', '#E0622F'],
]

const ball = ([light, own, deep]: Glaze) => disc(0, 0, 56, sphere(light, own, deep)) + gloss(-20, -27, 18, 10, 0.7)
/**
 * Each petal covers about 26° of its 60° at the rim, so the white ball shows between the six.
 */
const swirl = ([light, own, deep]: Glaze) =>
  disc(0, 0, 56, sphere('#FFFFFF', '#FFF1F6', '#E9D3EE')) +
  times(6, i =>
    place(0, 0, i * 60, 1, `<path d="M0 0Q26-14 24-50A56 56 0 0 0 0-56Q8-26 0 0Z" fill="${down(light, own, deep)}"/>`),
  ) +
  gloss(-20, -27, 18, 10, 0.65)
const bean = ([light, own, deep]: Glaze) =>
  `<path d="M-54 6C-58-34-22-42 0-30C22-42 60-32 54 8C50 40 18 34 0 28C-20 36-50 38-54 6Z" fill="${sphere(light, own, deep)}"/>${gloss(-24, -12, 17, 8, 0.7)}`
const heart = ([light, own, deep]: Glaze) =>
  `<path d="M0 54C-30 32-60 8-56-22C-52-52-14-56 0-28C14-56 52-52 56-22C60 8 30 32 0 54Z" fill="${sphere(light, own, deep)}"/>${gloss(-28, -24, 13, 8, 0.7)}`
const stripe = ([light, own, deep]: Glaze) =>
  block(-56, -34, 112, 68, 32, sphere(light, own, deep)) +
  line('M-14-30L-26 30M18-30L6 30', 12, '#ffffff99') +
  gloss(-30, -18, 14, 7, 0.6)
/**
 * At 0.8 the wrapper's wings reach 83 to either side, wider than the other kinds.
 */
const twist = ([light, own, deep]: Glaze) => wrapped(0, 0, 0, 0.8, light, own, deep)

/** One sweet of many kinds, some 112 across, centred. */
export const sweet = (pick: number, x: number, y: number, turn: number, size: number) => {
  // Twist and swirl stand twice and so come up twice as often. The 8 below must match this list's
  // length. A pick of 0.5 gives index 4, the heart, and glaze index 48, which cycle must bring
  // within the seven glazes.
  const kinds = [ball, swirl, twist, bean, heart, twist, stripe, swirl]
  return place(x, y, turn, size, cycle(kinds, Math.floor(pick * 8))(cycle(glazes, Math.floor(pick * 97))))
}

/** Sweets packed edge to edge; the left and right edges join. */
export const packed = (width: number, height: number, seed: string) => {
  const random = scatter(seed)
  // Whole columns are what let the edges join: a width of 375 gives 4 columns of 93.75. Under 46
  // it rounds to none, and only the ground is drawn.
  const columns = Math.round(width / 92)
  const step = width / columns
  // Two spare rows carry the heap past the top: the last row's centre lies at -54 or higher, give
  // or take 9.
  const rows = Math.ceil(height / 74) + 2
  const heap = Array.from({ length: rows * columns }, (_, i) => {
    const row = Math.floor(i / columns)
    return {
      x: ((i % columns) + (row % 2) / 2 + (random() - 0.5) * 0.3) * step,
      y: height + 20 - row * 74 + (random() - 0.5) * 18,
      turn: random() * 70 - 35,
      pick: random(),
      size: 0.94 + random() * 0.22,
    }
  })
  // Those in front hide those behind, so the heap is drawn from the top down.
  const drawn = heap.reverse().map(({ x, y, turn, pick, size }) =>
    [-width, 0, width]
      .filter(shift => x + shift > -110 && x + shift < width + 110)
      .map(
        shift =>
          disc(x + shift + 3, y + 10, 72, halo('#4A1A8C66@60', '#4A1A8C00@100')) +
          sweet(pick, x + shift, y, turn, size),
      )
      .join(''),
  )
  return svg(width, height, block(0, 0, width, height, 0, down('#B56BD8', '#7A3FB5')) + drawn.join(''))
}

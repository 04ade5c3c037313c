import { scatter } from '../kit/svg'

export interface Size {
  width: number
  height: number
}

export interface Spot {
  x: number
  y: number
  /** Lies on its side. */
  turned: boolean
}

interface Rectangle extends Size {
  x: number
  y: number
}

const overlap = (a: Rectangle, b: Rectangle) =>
  a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height
const holds = (a: Rectangle, b: Rectangle) =>
  a.x <= b.x && a.y <= b.y && a.x + a.width >= b.x + b.width && a.y + a.height >= b.y + b.height

/** What stays free of a free rectangle around a taken one: up to four strips, which may overlap. */
const around = (free: Rectangle, taken: Rectangle): Rectangle[] =>
  [
    { ...free, width: taken.x - free.x },
    { ...free, height: taken.y - free.y },
    { ...free, x: taken.x + taken.width, width: free.x + free.width - taken.x - taken.width },
    { ...free, y: taken.y + taken.height, height: free.y + free.height - taken.y - taken.height },
  ].filter(({ width, height }) => width > 0 && height > 0)

/** Lays the sizes into the page in this order, each where it leaves the narrowest gap. */
const lay = (page: Size, sizes: readonly Size[], order: readonly number[]) => {
  const spots: Spot[] = []
  let free: Rectangle[] = [{ x: 0, y: 0, ...page }]
  for (const i of order) {
    const { width, height } = sizes[i] ?? { width: 0, height: 0 }
    let best: (Rectangle & Spot) | undefined
    let [gap, rest] = [Infinity, Infinity]
    for (const room of free)
      for (const turned of width === height ? [false] : [false, true]) {
        const [w, h] = turned ? [height, width] : [width, height]
        const [short, long] = [room.width - w, room.height - h].sort((a, b) => a - b) as [number, number]
        if (short < 0 || short > gap || (short === gap && long >= rest)) continue
        ;[gap, rest] = [short, long]
        best = { x: room.x, y: room.y, width: w, height: h, turned }
      }
    if (!best) return null
    const taken = best
    spots[i] = { x: taken.x, y: taken.y, turned: taken.turned }
    const cut = free.filter(room => overlap(room, taken)).flatMap(room => around(room, taken))
    const kept = free.filter(room => !overlap(room, taken))
    free = [
      ...kept,
      ...cut.filter(
        (room, k) =>
          !kept.some(other => holds(other, room)) &&
          !cut.some((other, l) => l !== k && holds(other, room) && (l < k || !holds(room, other))),
      ),
    ]
  }
  return spots
}

/** Finds a place for every size on the page: first with a pixel of air between them, then without. */
export const pack = (name: string, page: Size, sizes: readonly Size[]): Spot[] => {
  const random = scatter(name)
  const weights = [
    ({ width, height }: Size) => Math.max(width, height),
    ({ width, height }: Size) => width * height,
    ({ width, height }: Size) => width + height,
    ({ width, height }: Size) => Math.min(width, height),
  ]
  for (const air of [1, 0]) {
    const padded = sizes.map(({ width, height }) => ({ width: width + air, height: height + air }))
    const area = padded.reduce((sum, { width, height }) => sum + width * height, 0)
    if (area > (page.width + air) * (page.height + air)) continue
    for (let round = 0; round < 240; round++) {
      const weight = weights[round % weights.length] ?? (() => 0)
      const blur = (0.5 * Math.floor(round / weights.length)) / 60
      const rank = padded.map(size => weight(size) * (1 - blur * random()))
      const order = padded.map((_, i) => i).sort((a, b) => (rank[b] ?? 0) - (rank[a] ?? 0))
      const spots = lay({ width: page.width + air, height: page.height + air }, padded, order)
      if (spots) return spots
    }
  }
  const area = sizes.reduce((sum, { width, height }) => sum + width * height, 0)
  throw new Error(`${name} is too full: ${Math.round((100 * area) / (page.width * page.height))} % of its page`)
}

/**
 * Works out how a race whose order of arrival is already known looks on the way. First planRace
 * spreads the finishing times and gives some cars a boost or a brake, then drive turns both into
 * points of time and distance, and from those comes the place of each prop. The course and the
 * order are fixed; rhythm, gaps and props are random.
 */
const COURSE = 600
const STEP_MS = 400
const PROPS = 7

export interface Plan {
  ranking: readonly number[]
  runners: { id: number; finishMs: number; points: [ms: number, distance: number][] }[]
  props: { lane: number; atMs: number; endMs: number; type: 'accelerate' | 'slowdown'; distance: number }[]
}

interface Stretch {
  lane: number
  type: 'accelerate' | 'slowdown'
  /** Parts of the car's own time. */
  from: number
  to: number
}

const between = (low: number, high: number) => low + Math.random() * (high - low)

export const shuffled = (cars: readonly number[]) =>
  cars
    .map(id => ({ id, place: Math.random() }))
    .sort((a, b) => a.place - b.place)
    .map(({ id }) => id)

/** A car surges and tires in its own rhythm, so the lead changes until shortly before the end. */
const drive = (finishMs: number, stretches: readonly Stretch[]) => {
  const waves = [1, 2, 3].map(turns => ({
    turns,
    height: between(-0.17, 0.17) / turns,
    shift: between(0, 2 * Math.PI),
  }))
  const speedAt = (part: number) => {
    const rhythm = waves.reduce(
      (sum, { turns, height, shift }) => sum + height * Math.sin(2 * Math.PI * turns * part + shift),
      1,
    )
    const pushed = stretches.find(({ from, to }) => part >= from && part < to)
    const start = Math.min(1, 0.25 + part * 9)
    return Math.max(0.25, rhythm) * start * (pushed ? (pushed.type === 'accelerate' ? 1.7 : 0.45) : 1)
  }
  const steps = Math.ceil(finishMs / STEP_MS)
  const ways = [0]
  for (let step = 1; step <= steps; step++) ways.push((ways.at(-1) ?? 0) + speedAt((step - 0.5) / steps))
  // Dividing by the whole way makes a car end at exactly 600 at its own finish time, whatever its
  // rhythm; the speeds shape only the course between.
  const whole = ways.at(-1) ?? 1
  return ways.map((way, step): [number, number] => [
    Math.round((finishMs * step) / steps),
    Math.round((way / whole) * COURSE * 100) / 100,
  ])
}

/**
 * Between points at 400 ms and 800 ms with distances 10 and 20, 600 ms gives 15. Past the last
 * point it gives the full course.
 */
const distanceAt = (points: readonly [number, number][], ms: number) => {
  const next = points.findIndex(([at]) => at >= ms)
  const [to = COURSE, before] = [points[next]?.[1], points[next - 1]]
  const [fromMs, from] = before ?? [0, 0]
  const toMs = points[next]?.[0] ?? ms
  return from + ((to - from) * (ms - fromMs)) / Math.max(1, toMs - fromMs)
}

/** How a race with a known end runs. The last car is in when it is over. */
export const planRace = (ranking: readonly number[], raceMs: number): Plan => {
  const gaps = ranking.map((_, place) => (place ? between(0.3, 1) : 0))
  const allGaps = gaps.reduce((sum, gap) => sum + gap, 0)
  const first = raceMs * 0.88
  const stretches = shuffled(ranking)
    .slice(0, PROPS)
    .map((lane): Stretch => {
      // The stretch ends at 0.84 at the latest, so a boost or brake is over before the finish.
      const from = between(0.15, 0.75)
      return { lane, from, to: from + 0.09, type: Math.random() < 0.6 ? 'accelerate' : 'slowdown' }
    })
  let behind = 0
  const runners = ranking.map((id, place) => {
    behind += gaps[place] ?? 0
    // The winner arrives at 88 % of the race time and the last car at 99 %: for 20 s at 17.6 s and
    // 19.8 s, with the others between by their gaps.
    const finishMs = Math.round(first + (raceMs * 0.11 * behind) / allGaps)
    const own = stretches.filter(({ lane }) => lane === id)
    return { id, finishMs, points: drive(finishMs, own) }
  })
  const props = stretches.flatMap(({ lane, type, from, to }) => {
    const runner = runners.find(({ id }) => id === lane)
    if (!runner) return []
    const atMs = Math.round(from * runner.finishMs)
    const endMs = Math.round(to * runner.finishMs)
    return [{ lane, type, atMs, endMs, distance: Math.round(distanceAt(runner.points, (atMs + endMs) / 2)) }]
  })
  return { ranking, runners, props }
}

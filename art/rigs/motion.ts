import type { BoneEntry, BoneTimelines } from '#/games/kit/skeleton/document'

/** How a bone leaves its setup pose: turned by degrees, moved, stretched. */
export interface Joint {
  turn?: number
  x?: number
  y?: number
  wide?: number
  tall?: number
}

export type Pose = Record<string, Joint>

type Ease = (part: number) => number

const smooth: Ease = part => part * part * (3 - 2 * part)
export const eases = {
  smooth,
  even: (part: number) => part,
  /** Hits its target at full speed. */
  strike: (part: number) => part ** 3,
  /** Leaves at full speed and comes to rest. */
  settle: (part: number) => 1 - (1 - part) ** 3,
  /** Shoots past its target and swings back. */
  spring: (part: number) => 1 - Math.exp(-5 * part) * Math.cos(9 * part) * (1 - part),
  hold: () => 0,
}

type Stop<C> = readonly [time: number, controls: Partial<C>, ease?: keyof typeof eases]

/** Key poses over a set of controls. A key names only what it changes; its ease leads up to it. */
export const score = <C extends object>(rest: C, stops: readonly Stop<C>[]) => {
  const tracks = Object.entries(rest).map(([name, start]) => {
    const keys = stops.flatMap(([time, controls, ease = 'smooth']) => {
      const value = (controls as Record<string, number | undefined>)[name]
      return value === undefined ? [] : [{ time, value, ease: eases[ease] }]
    })
    return [
      name,
      (time: number) => {
        let last = { time: 0, value: start as number }
        for (const key of keys) {
          if (key.time > time)
            return last.value + (key.value - last.value) * key.ease((time - last.time) / (key.time - last.time))
          last = key
        }
        return last.value
      },
    ] as const
  })
  return (time: number) => Object.fromEntries(tracks.map(([name, at]) => [name, at(time)])) as C
}

/** A wave over a loop: `beats` whole swings in its duration. */
export const wave = (time: number, duration: number, beats = 1, phase = 0) =>
  Math.sin(2 * Math.PI * ((time / duration) * beats + phase))

const round = (value: number, digits: number) => Number(value.toFixed(digits))

/** The fewest of these points between which straight lines stay within the tolerance. */
const thinned = (points: readonly number[][], tolerance: number, from = 0, to = points.length - 1): number[] => {
  let worst = tolerance
  let at = -1
  const [first = [], last = []] = [points[from], points[to]]
  for (let i = from + 1; i < to; i++) {
    const part = (i - from) / (to - from)
    const off = Math.max(
      ...(points[i] ?? []).map((value, k) =>
        Math.abs(value - (first[k] ?? 0) - ((last[k] ?? 0) - (first[k] ?? 0)) * part),
      ),
    )
    if (off > worst) [worst, at] = [off, i]
  }
  return at < 0 ? [from, to] : [...thinned(points, tolerance, from, at), ...thinned(points, tolerance, at, to).slice(1)]
}

const perSecond = 30

/** Turns a pose over time into the timelines of its bones, with no more keys than the eye needs. */
export const bake = (duration: number, pose: (time: number) => Pose): Record<string, BoneTimelines> => {
  const count = Math.round(duration * perSecond)
  const times = Array.from({ length: count + 1 }, (_, i) => Math.min(duration, i / perSecond))
  const poses = times.map(pose)
  const bones = [...new Set(poses.flatMap(Object.keys))]
  return Object.fromEntries(
    bones.flatMap(bone => {
      const channel = <K>(
        read: (joint: Joint) => number[],
        rest: number,
        tolerance: number,
        key: (v: number[]) => K,
      ) => {
        const points = poses.map(joints => read(joints[bone] ?? {}))
        if (points.every(values => values.every(value => Math.abs(value - rest) < tolerance / 2))) return undefined
        return thinned(points, tolerance).map(i => ({ time: round(times[i] ?? 0, 4), ...key(points[i] ?? []) }))
      }
      const pair =
        (digits: number) =>
        ([x = 0, y = 0]: number[]) => ({ x: round(x, digits), y: round(y, digits) })
      const rotate = channel(
        joint => [joint.turn ?? 0],
        0,
        0.4,
        ([angle = 0]) => ({ angle: round(angle, 1) }),
      )
      const translate = channel(joint => [joint.x ?? 0, joint.y ?? 0], 0, 0.25, pair(1))
      const scale = channel(joint => [joint.wide ?? 1, joint.tall ?? 1], 1, 0.005, pair(3))
      const lines = { ...(rotate && { rotate }), ...(translate && { translate }), ...(scale && { scale }) }
      return Object.keys(lines).length ? [[bone, lines]] : []
    }),
  )
}

/** Where the bones of a setup pose lie: the images of both axes and the origin. */
export const setupWorld = (bones: readonly BoneEntry[]) => {
  const placed = new Map<string, readonly [number, number, number, number, number, number]>()
  for (const { name, parent = '', x = 0, y = 0, rotation = 0, scaleX = 1, scaleY = 1 } of bones) {
    const [a, b, c, d, left, up] = placed.get(parent) ?? [1, 0, 0, 1, 0, 0]
    const angle = (rotation * Math.PI) / 180
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)]
    placed.set(name, [
      (a * cos + c * sin) * scaleX,
      (b * cos + d * sin) * scaleX,
      (c * cos - a * sin) * scaleY,
      (d * cos - b * sin) * scaleY,
      a * x + c * y + left,
      b * x + d * y + up,
    ])
  }
  return placed
}

/** A point of the world as a bone sees it. */
export const seenFrom = (world: readonly number[], x: number, y: number): [number, number] => {
  const [a = 1, b = 0, c = 0, d = 1, left = 0, up = 0] = world
  const area = a * d - b * c
  return [(d * (x - left) - c * (y - up)) / area, (a * (y - up) - b * (x - left)) / area]
}

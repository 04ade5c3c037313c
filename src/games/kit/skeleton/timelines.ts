/*
 * Compiles an animation entry into functions that write its values at a given time into a pose.
 * Names, colours, curves and draw orders are worked out once, so a frame only looks up keys and
 * blends numbers. Bone values are added to or multiplied with what the pose holds, so it must be
 * back at its setup values before the timelines run, or movements pile up. Slot colours,
 * attachments and the draw order are replaced instead. Keys must be in ascending time.
 */
import type { AnimationEntry, Key } from './document'

/** What a timeline writes to: every value of a pose, laid out flat. */
export interface PoseValues {
  /** Seven for each bone: x, y, rotation, scale x and y, shear x and y. */
  bones: Float32Array
  /** Red, green, blue, alpha of each slot. */
  colours: Float32Array
  /**
   * The attachment key each slot shows, or null for nothing.
   */
  attachments: (string | null)[]
  /** Slot indices, first drawn first. */
  order: readonly number[]
}

export type Timeline = (pose: PoseValues, time: number) => void

export interface Animation {
  name: string
  /** Seconds: the time of its last key. */
  duration: number
  /**
   * Each writes to values of its own, so they may run in any order.
   */
  timelines: Timeline[]
}

export const BONE_VALUES = 7
/**
 * A table has one entry more than this, as both ends are included.
 */
const curveSteps = 24

/**
 * Reads two hex digits for each part; a missing part counts as ff. So ff0000 is opaque red, and
 * ff000080 has an alpha of 128/255, about 0.502.
 */
export const readColour = (text = 'ffffffff'): [number, number, number, number] => {
  const part = (at: number) => parseInt(text.slice(at, at + 2) || 'ff', 16) / 255
  return [part(0), part(2), part(4), part(6)]
}

/** A curve from 0,0 to 1,1 as a table of its heights at even steps, so that drawing never solves one. */
const curveTable = (x1: number, y1: number, x2: number, y2: number) => {
  // One coordinate of a cubic Bézier curve with its ends fixed at 0 and 1; a and b are that
  // coordinate of the two control points.
  const along = (a: number, b: number, t: number) => 3 * a * t * (1 - t) ** 2 + 3 * b * t * t * (1 - t) + t ** 3
  // For each even step across, halving finds the t that reaches it, and the height is taken there.
  // This needs x to rise with t, which holds for control points with x from 0 to 1.
  return Float32Array.from({ length: curveSteps + 1 }, (_, i) => {
    let from = 0
    let to = 1
    for (let round = 0; round < 24; round++) {
      const middle = (from + to) / 2
      if (along(x1, x2, middle) < i / curveSteps) from = middle
      else to = middle
    }
    return along(y1, y2, (from + to) / 2)
  })
}

type Lead = 'linear' | 'stepped' | Float32Array

/**
 * `curve` and `c2` are the first control point, `c3` and `c4` the second. A key without a curve
 * leads on in a straight line.
 */
const leadOf = ({ curve, c2 = 0, c3 = 1, c4 = 1 }: Key): Lead =>
  curve === undefined ? 'linear' : curve === 'stepped' ? 'stepped' : curveTable(curve, c2, c3, c4)

const ease = (lead: Lead, part: number) => {
  if (lead === 'linear') return part
  if (lead === 'stepped') return 0
  const at = part * curveSteps
  // Part 0.51 gives 12.24: entry 12 plus 0.24 of the way to entry 13. The limit keeps i + 1 inside
  // the table even for part 1.
  const i = Math.min(curveSteps - 1, Math.floor(at))
  const from = lead[i] ?? 0
  return from + ((lead[i + 1] ?? 1) - from) * (at - i)
}

/** The last key at or before a time, or -1 before the first. */
const keyAt = (times: Float64Array, time: number) => {
  // Halves the range until `from` is the first key later than the time. For times 0, 1, 2 and time
  // 1 it ends at 2, so the answer is 1. Of keys at the same time the last one wins.
  let from = 0
  let to = times.length
  while (from < to) {
    const middle = (from + to) >> 1
    if ((times[middle] ?? 0) <= time) from = middle + 1
    else to = middle
  }
  return from - 1
}

const timesOf = (keys: readonly { time?: number }[]) => Float64Array.from(keys, key => key.time ?? 0)

/** Numbers that flow from key to key. Before its first key a timeline leaves the setup pose alone. */
const flow = <K extends Key>(
  keys: readonly K[],
  size: number,
  valuesOf: (key: K) => readonly number[],
  write: (pose: PoseValues, i: number, value: number) => void,
): Timeline => {
  const times = timesOf(keys)
  const values = Float32Array.from(keys.flatMap(valuesOf))
  const leads = keys.map(leadOf)
  return (pose, time) => {
    const k = keyAt(times, time)
    if (k < 0) return
    const start = times[k] ?? 0
    // After the last key the part is 0, which holds its values. The next key is later than the
    // time, so the division never meets a zero span.
    const part = k + 1 < times.length ? ease(leads[k] ?? 'linear', (time - start) / ((times[k + 1] ?? 0) - start)) : 0
    for (let i = 0; i < size; i++) {
      const from = values[k * size + i] ?? 0
      write(pose, i, part ? from + ((values[(k + 1) * size + i] ?? from) - from) * part : from)
    }
  }
}

/** A turn takes the shorter way round to the next key. */
const unwound = <K extends { angle?: number }>(keys: readonly K[]) => {
  let last = 0
  return keys.map((key, i) => {
    const angle = key.angle ?? 0
    // The difference is brought into -180 up to 180 and added to the angle before. From 350 to 10
    // it is 20, so the key becomes 370 and the blend passes 360 instead of 180.
    last = i ? last + ((((angle - last) % 360) + 540) % 360) - 180 : angle
    return { ...key, angle: last }
  })
}

/**
 * Offsets count from a slot's setup place. Moved slots claim their new places first, then the
 * others fill the gaps in their old order: for a, b with b at -1 the result is 1, 0. No offsets
 * restore the setup order.
 */
const shuffled = (slots: readonly string[], offsets: readonly { slot: string; offset: number }[] = []) => {
  const order: (number | undefined)[] = slots.map(() => undefined)
  const moved = new Set<number>()
  for (const { slot, offset } of offsets) {
    const i = slots.indexOf(slot)
    if (i < 0) throw new Error(`The draw order names an unknown slot: ${slot}`)
    order[i + offset] = i
    moved.add(i)
  }
  const rest = slots.map((_, i) => i).filter(i => !moved.has(i))
  return order.map(slot => slot ?? rest.shift() ?? 0)
}

export const readAnimation = (
  name: string,
  { bones = {}, slots = {}, drawOrder }: AnimationEntry,
  boneNames: readonly string[],
  slotNames: readonly string[],
): Animation => {
  const timelines: Timeline[] = []
  let duration = 0
  // An empty list makes no timeline. The last key is taken as the latest.
  const add = (keys: readonly { time?: number }[] | undefined, make: () => Timeline) => {
    if (!keys?.length) return
    timelines.push(make())
    duration = Math.max(duration, keys.at(-1)?.time ?? 0)
  }
  const find = (names: readonly string[], wanted: string) => {
    const i = names.indexOf(wanted)
    if (i < 0) throw new Error(`Animation ${name} moves something unknown: ${wanted}`)
    return i
  }
  for (const [bone, { rotate = [], translate = [], scale = [], shear = [] }] of Object.entries(bones)) {
    const at = find(boneNames, bone) * BONE_VALUES
    // Keys hold differences from the setup pose: a setup x of 10 and a key of 25 give 35.
    const adds = (first: number) => (pose: PoseValues, i: number, value: number) => {
      pose.bones[at + first + i] = (pose.bones[at + first + i] ?? 0) + value
    }
    // Scale keys are factors, so a key without x or y counts as 1 and changes nothing.
    const scales = (pose: PoseValues, i: number, value: number) => {
      pose.bones[at + 3 + i] = (pose.bones[at + 3 + i] ?? 1) * value
    }
    add(rotate, () => flow(unwound(rotate), 1, key => [key.angle], adds(2)))
    add(translate, () => flow(translate, 2, ({ x = 0, y = 0 }) => [x, y], adds(0)))
    add(scale, () => flow(scale, 2, ({ x = 1, y = 1 }) => [x, y], scales))
    add(shear, () => flow(shear, 2, ({ x = 0, y = 0 }) => [x, y], adds(5)))
  }
  for (const [slot, { attachment = [], color = [] }] of Object.entries(slots)) {
    const i = find(slotNames, slot)
    add(attachment, () => {
      const times = timesOf(attachment)
      return (pose, time) => {
        // Before the first key the index is -1, which finds no key and leaves the setup
        // attachment. A key whose name is null does count and empties the slot.
        const key = attachment[keyAt(times, time)]
        if (key) pose.attachments[i] = key.name
      }
    })
    // Replaces the setup colour rather than multiplying with it.
    const tint = (pose: PoseValues, part: number, value: number) => {
      pose.colours[i * 4 + part] = value
    }
    add(color, () => flow(color, 4, key => readColour(key.color), tint))
  }
  add(drawOrder, () => {
    const times = timesOf(drawOrder ?? [])
    const orders = drawOrder?.map(key => shuffled(slotNames, key.offsets)) ?? []
    return (pose, time) => {
      // Before the first key the order stays as it was.
      pose.order = orders[keyAt(times, time)] ?? pose.order
    }
  })
  return { name, duration, timelines }
}

import type { Pose } from '../motion'
import { lengths } from './limbs'

/** What moves a fighter. Points are in units of the whole figure from the ground under him, x forwards, y up. */
export interface Controls {
  hipX: number
  hipY: number
  /** Degrees, forwards positive. */
  hips: number
  lean: number
  head: number
  /** Gloves, seen from their shoulders. */
  handX: number
  handY: number
  farHandX: number
  farHandY: number
  /** Ankles. */
  footX: number
  footY: number
  toe: number
  farFootX: number
  farFootY: number
  farToe: number
  /** The whole figure squashes below 1 and stretches above. */
  tall: number
  glove: number
  farGlove: number
  /** Turns the scarf, where the ground would be in its way. */
  scarf: number
}

export const guard: Controls = {
  hipX: 0,
  hipY: 116,
  hips: 0,
  lean: 0,
  head: 0,
  handX: 44,
  handY: -40,
  farHandX: 66,
  farHandY: -22,
  footX: 46,
  footY: 24,
  toe: 0,
  farFootX: -58,
  farFootY: 24,
  farToe: 0,
  tall: 1,
  glove: 1,
  farGlove: 1,
  scarf: 0,
}

/** Where things hang from on the standing figure, y up. */
export const joints = {
  hip: [0, 116],
  waist: [0, 122],
  neck: [4, 240],
  shoulder: [-30, 212],
  farShoulder: [30, 212],
  thigh: [18, 112],
  farThigh: [-16, 112],
} as const

const radians = Math.PI / 180
type Point = readonly [x: number, y: number]

const turned = ([x, y]: Point, degrees: number): Point => {
  const [cos, sin] = [Math.cos(degrees * radians), Math.sin(degrees * radians)]
  return [x * cos - y * sin, x * sin + y * cos]
}
const from = ([x, y]: Point, [left, up]: Point): Point => [x - left, y - up]
const plus = ([x, y]: Point, [right, up]: Point): Point => [x + right, y + up]

/** Two bones that hang down at rest reach for a point. `bend` is 1 where the joint breaks forwards. Angles in the world. */
const reach = (to: Point, upper: number, lower: number, bend: 1 | -1) => {
  const far = Math.hypot(...to)
  const stretch = Math.min(1.3, Math.max(1, far / (upper + lower - 1)))
  const distance = Math.min(Math.max(far / stretch, Math.abs(upper - lower) + 4), upper + lower - 0.5)
  const aim = Math.atan2(to[0], -to[1]) / radians
  const open = Math.acos((upper ** 2 + distance ** 2 - lower ** 2) / (2 * upper * distance)) / radians
  const first = aim + bend * open
  const [x, y] = turned([0, -upper], first)
  const end = turned([0, -distance], aim)
  return { first, second: Math.atan2(end[0] - x, -(end[1] - y)) / radians, stretch }
}

export interface Body {
  pose: Pose
  /** The neck and the hip in the world, with the turn of the head and trunk: what loose things hang from. */
  neck: Point
  skull: number
  trunk: number
}

/** Bends a fighter so that gloves and feet are where the controls want them. */
export const bend = (c: Controls): Body => {
  const hip: Point = [c.hipX, c.hipY]
  const onHips = (point: Point) => plus(hip, turned(from(point, joints.hip), -c.hips))
  const waist = onHips(joints.waist)
  const trunk = -c.hips - c.lean
  const onTrunk = (point: Point) => plus(waist, turned(from(point, joints.waist), trunk))
  const skull = trunk - c.head

  const near = reach([c.handX, c.handY], lengths.upperArm, lengths.foreArm, -1)
  const far = reach([c.farHandX, c.farHandY], lengths.upperArm, lengths.foreArm, -1)
  // On tiptoe, or back on the heel, the ankle rises with the boot.
  const ankle = (y: number, toe: number) => y + Math.sin(Math.abs(toe) * radians) * (toe > 0 ? 50 : 20)
  const leg = reach(from([c.footX, ankle(c.footY, c.toe)], onHips(joints.thigh)), lengths.thigh, lengths.shin, 1)
  const farLeg = reach(
    from([c.farFootX, ankle(c.farFootY, c.farToe)], onHips(joints.farThigh)),
    lengths.thigh,
    lengths.shin,
    1,
  )

  const arm = (name: string, { first, second, stretch }: typeof near, size: number): Pose => ({
    [`${name}1`]: { turn: first - trunk, tall: stretch },
    [`${name}2`]: { turn: second - first },
    [`${name}3`]: { wide: size, tall: size },
  })
  const legs = (name: string, { first, second, stretch }: typeof near, toe: number): Pose => ({
    [`${name}1`]: { turn: first + c.hips, tall: stretch },
    [`${name}2`]: { turn: second - first },
    [`${name}3`]: { turn: -toe - second },
  })
  return {
    pose: {
      whole: { wide: 1 / Math.sqrt(c.tall), tall: c.tall },
      hip: { x: c.hipX, y: c.hipY - joints.hip[1], turn: -c.hips },
      chest: { turn: -c.lean },
      head: { turn: -c.head },
      ...arm('arm', near, c.glove),
      ...arm('farArm', far, c.farGlove),
      ...legs('leg', leg, c.toe),
      ...legs('farLeg', farLeg, c.farToe),
    },
    neck: onTrunk(joints.neck),
    skull,
    trunk,
  }
}

/** Something loose: it trails behind whatever it hangs from. */
export interface Strand {
  bone: string
  on: 'head' | 'trunk'
  /** Its place from the neck, and the way it points at rest: degrees from hanging down, forwards positive. */
  at: Point
  points: number
  stiff: number
  drag: number
}

const step = 1 / 60

/** Lets strands swing through a whole animation. A loop is run through twice, so that its end meets its start. */
export const swing = (duration: number, loops: boolean, body: (time: number) => Body, strands: readonly Strand[]) => {
  const count = Math.round(duration / step)
  const angles = new Map(strands.map(({ bone }) => [bone, new Float64Array(count + 1)]))
  for (const { bone, on, at, points, stiff, drag } of strands) {
    let [angle, speed] = [0, 0]
    const place = (i: number) => {
      const { neck, skull, trunk } = body(Math.max(0, i) * step)
      const turn = on === 'head' ? skull : trunk
      return { where: plus(neck, turned(at, turn)), turn }
    }
    for (let i = loops ? -count : 0; i <= count; i++) {
      const k = i < 0 ? i + count : i
      const now = place(k)
      const before = place(k - 1)
      const [x, y] = from(now.where, before.where)
      // Air holds the strand back, across its own direction; and it lags behind every turn of what it hangs from.
      const across = turned([1, 0], now.turn + points)
      const pull = -(x * across[0] + y * across[1]) / step
      const lag = -(now.turn - before.turn) / step
      speed += (drag * (pull * 1.6 + lag * 1.2) - stiff * angle - 2 * 0.32 * Math.sqrt(stiff) * speed) * step
      angle = Math.max(-70, Math.min(70, angle + speed * step))
      const track = angles.get(bone)
      if (track && i >= 0) track[i] = angle
    }
  }
  return (time: number): Pose =>
    Object.fromEntries(
      strands.map(({ bone }) => [bone, { turn: angles.get(bone)?.[Math.min(count, Math.round(time / step))] ?? 0 }]),
    )
}

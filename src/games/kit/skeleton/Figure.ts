/*
 * Poses a skeleton and turns its visible attachments into triangles in world space. `show` writes
 * an animation's bone values, colours, attachments and drawing order into the figure's own pose.
 * Drawing and measuring then work out the bones' world frames from that pose and walk the visible
 * slots, placing each attachment's vertices in turn. Frames are worked out anew on each call, so
 * changes to the figure's position or scale count at once. The placed vertices go through one
 * buffer shared by all figures.
 */
import type { Attachment, SkeletonData, Skin } from './skeletonData'
import { type Animation, BONE_VALUES, type PoseValues } from './timelines'
import type { TriangleBatch } from './TriangleBatch'

export interface Bounds {
  x: number
  y: number
  width: number
  height: number
}

/** The images of the two axes, then the origin. */
export type Frame = [a: number, b: number, c: number, d: number, x: number, y: number]

/** Floats of a bone's place in the world: the images of its two axes, and its origin. */
const WORLD = 6
const radians = Math.PI / 180
/**
 * Scratch space for one attachment at a time. The next attachment overwrites it, so whoever visits
 * must read or copy the points before returning.
 */
let points = new Float32Array(1024)

/** One figure on the stage. Its pose is a pure function of animation and time; nothing is mixed or carried over. */
export class Figure {
  x = 0
  y = 0
  /** A negative value mirrors the figure. */
  scaleX = 1
  scaleY = 1
  colour: [number, number, number, number] = [1, 1, 1, 1]

  private readonly pose: PoseValues
  private readonly world: Float32Array
  private readonly skin: Skin
  /**
   * Reused for each attachment to spare an allocation; the batch takes its four numbers out during
   * the call.
   */
  private readonly tint: [number, number, number, number] = [1, 1, 1, 1]

  constructor(
    readonly data: SkeletonData,
    skin = 'default',
  ) {
    const worn = data.skins.get(skin)
    if (!worn) throw new Error(`The skeleton has no skin ${skin}`)
    this.skin = worn
    this.world = new Float32Array(data.parents.length * WORLD)
    // Bones, colours and attachments are copied because `show` writes into them, while skeleton
    // data may serve several figures. The order is shared, so a timeline must replace that array
    // and never change it in place.
    this.pose = {
      bones: data.setupBones.slice(),
      colours: data.setupColours.slice(),
      attachments: [...data.setupAttachments],
      order: data.setupOrder,
    }
  }

  /** Takes the pose of an animation at a time in seconds; past the last key the last pose holds. */
  show(animation: Animation, seconds: number) {
    const { data, pose } = this
    // Everything returns to the setup pose first; otherwise values that this animation doesn't set
    // would linger from the one shown before.
    pose.bones.set(data.setupBones)
    pose.colours.set(data.setupColours)
    for (let i = 0; i < pose.attachments.length; i++) pose.attachments[i] = data.setupAttachments[i] ?? null
    pose.order = data.setupOrder
    for (const timeline of animation.timelines) timeline(pose, seconds)
  }

  draw(batch: TriangleBatch, texture: number) {
    this.placeBones()
    this.eachVisible((slot, attachment, count) => {
      const { tint, colour, pose } = this
      // Figure, slot and attachment colours multiply: alphas of 0.5, 0.5 and 1 give 0.25.
      for (let i = 0; i < 4; i++)
        tint[i] = (colour[i] ?? 1) * (pose.colours[slot * 4 + i] ?? 1) * (attachment.colour[i] ?? 1)
      if (count && tint[3] > 0)
        batch.add(texture, points, attachment.uvs, attachment.triangles, tint, this.data.slots[slot]?.additive ?? false)
    })
  }

  /** The box around everything that can be seen, or only around the slots whose names begin so; null if nothing can. */
  visibleBounds(slotPrefix = ''): Bounds | null {
    this.placeBones()
    // If no point is visited, left stays above right, and the result is null rather than an
    // infinite box. The figure's own `colour` plays no part here, so a figure faded to zero still
    // has bounds.
    let left = Infinity
    let right = -Infinity
    let bottom = Infinity
    let top = -Infinity
    this.eachVisible((slot, _, count) => {
      if (!this.data.slots[slot]?.name.startsWith(slotPrefix)) return
      for (let i = 0; i < 2 * count; i += 2) {
        left = Math.min(left, points[i] ?? 0)
        right = Math.max(right, points[i] ?? 0)
        bottom = Math.min(bottom, points[i + 1] ?? 0)
        top = Math.max(top, points[i + 1] ?? 0)
      }
    })
    return left <= right ? { x: left, y: bottom, width: right - left, height: top - bottom } : null
  }

  bonePosition(name: string): { x: number; y: number } | null {
    const frame = this.boneFrame(name)
    return frame && { x: frame[4], y: frame[5] }
  }

  boneFrame(name: string): Frame | null {
    const bone = this.data.boneNames.indexOf(name)
    if (bone < 0) return null
    // Walks up to the root, then places the bones from the root down, as each needs its parent's
    // frame. This also serves bones that aren't among the carriers, and needs no drawing
    // beforehand.
    const chain: number[] = []
    for (let i = bone; i >= 0; i = this.data.parents[i] ?? -1) chain.unshift(i)
    for (const i of chain) this.placeBone(i)
    const [a = 1, b = 0, c = 0, d = 1, x = 0, y = 0] = this.world.subarray(bone * WORLD)
    return [a, b, c, d, x, y]
  }

  private placeBones() {
    // `carriers` must list parents before their children, because `placeBone` reads the parent's
    // finished frame.
    for (const bone of this.data.carriers) this.placeBone(bone)
  }

  /**
   * Reads x, y, rotation, the two scales and the two shears, and joins them to the parent's frame.
   * The axes are turned separately so that shear can tilt one without the other. A rotation of 90
   * with scale 1 and no shear sends the x axis to (0, 1) and the y axis to (-1, 0).
   */
  private placeBone(bone: number) {
    const { world } = this
    const values = this.pose.bones
    const from = bone * BONE_VALUES
    const x = values[from] ?? 0
    const y = values[from + 1] ?? 0
    const turn = values[from + 2] ?? 0
    const scaleX = values[from + 3] ?? 1
    const scaleY = values[from + 4] ?? 1
    const angleX = (turn + (values[from + 5] ?? 0)) * radians
    const angleY = (turn + 90 + (values[from + 6] ?? 0)) * radians
    const xx = Math.cos(angleX) * scaleX
    const xy = Math.sin(angleX) * scaleX
    const yx = Math.cos(angleY) * scaleY
    const yy = Math.sin(angleY) * scaleY

    const parent = this.data.parents[bone] ?? -1
    const up = parent * WORLD
    // A root bone has the figure itself as its parent: with the figure at x 100 and `scaleX` -1, a
    // root at x 10 lands at 100 - 10 = 90.
    const root = parent < 0
    const a = root ? this.scaleX : (world[up] ?? 0)
    const b = root ? 0 : (world[up + 1] ?? 0)
    const c = root ? 0 : (world[up + 2] ?? 0)
    const d = root ? this.scaleY : (world[up + 3] ?? 0)
    const at = bone * WORLD
    world[at] = a * xx + c * xy
    world[at + 1] = b * xx + d * xy
    world[at + 2] = a * yx + c * yy
    world[at + 3] = b * yx + d * yy
    world[at + 4] = a * x + c * y + (root ? this.x : (world[up + 4] ?? 0))
    world[at + 5] = b * x + d * y + (root ? this.y : (world[up + 5] ?? 0))
  }

  /** Visits what can be seen in drawing order, with its world points in `points`. */
  private eachVisible(visit: (slot: number, attachment: Attachment, count: number) => void) {
    const { pose, data, skin } = this
    for (const slot of pose.order) {
      const name = pose.attachments[slot]
      // Skips a slot with no attachment or no alpha before any vertex is placed.
      if (!name || !((pose.colours[slot * 4 + 3] ?? 0) > 0)) continue
      const attachment = skin[slot]?.get(name)
      if (attachment && attachment.colour[3] > 0)
        visit(slot, attachment, this.placePoints(attachment, data.slots[slot]?.bone ?? 0))
    }
  }

  private placePoints({ vertices, pulled, uvs }: Attachment, bone: number) {
    const { world } = this
    const count = uvs.length / 2
    // Room for x and y of each point. Growing to twice the need avoids a new array for each
    // slightly larger attachment.
    if (points.length < 2 * count) points = new Float32Array(4 * count)
    // Without pulling bones the vertices are plain x, y pairs in the frame of the slot's bone.
    if (!pulled) {
      const at = bone * WORLD
      const a = world[at] ?? 0
      const b = world[at + 1] ?? 0
      const c = world[at + 2] ?? 0
      const d = world[at + 3] ?? 0
      const left = world[at + 4] ?? 0
      const up = world[at + 5] ?? 0
      for (let i = 0; i < 2 * count; i += 2) {
        const x = vertices[i] ?? 0
        const y = vertices[i + 1] ?? 0
        points[i] = a * x + c * y + left
        points[i + 1] = b * x + d * y + up
      }
      return count
    }
    let from = 0
    for (let i = 0; i < 2 * count; i += 2) {
      let right = 0
      let high = 0
      // Each vertex starts with its number of bones, then four values for each bone. With 2 at
      // index 0, `end` is 0 + 1 + 4 * 2 = 9; the loop reads from 1 and 5 and stops at 9, where the
      // next vertex starts.
      const end = from + 1 + 4 * (vertices[from] ?? 0)
      for (from++; from < end; from += 4) {
        const at = (vertices[from] ?? 0) * WORLD
        const x = vertices[from + 1] ?? 0
        const y = vertices[from + 2] ?? 0
        const weight = vertices[from + 3] ?? 0
        // The point is placed by each bone in turn and the results are added by weight, so the
        // weights of a vertex should sum to 1. These bones must have been placed too, not just the
        // slot's own.
        right += ((world[at] ?? 0) * x + (world[at + 2] ?? 0) * y + (world[at + 4] ?? 0)) * weight
        high += ((world[at + 1] ?? 0) * x + (world[at + 3] ?? 0) * y + (world[at + 5] ?? 0)) * weight
      }
      points[i] = right
      points[i + 1] = high
    }
    return count
  }
}

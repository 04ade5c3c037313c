/*
 * Turns a fighter's looks and moves into the slots, attachments and animations of a rig, and
 * supplies the bones they hang on. The tables are keyed by role or limb, and `figureBones`,
 * `dress` and `animate` translate those keys into a rig's own names through the functions the
 * caller passes in. `dress` places each limb on its bone and hands each move to `animate`, which
 * samples the controls over time, bends them into a pose and adds the swing of the loose strands.
 * Carrier places count y upwards and limb boxes downwards, so the sign flips where they meet.
 */
import type { BoneEntry, RegionEntry, SlotTimelines } from '#/games/kit/skeleton/document'

import type { Looks } from '../../cast/fighter'
import type { Region } from '../../output/rig'
import { shows, tints } from '../kit'
import { bake, type Pose } from '../motion'
import { type Limb, type LimbName, lengths, limbsOf } from './limbs'
import type { Face, Move } from './moves'
import { bend, joints, type Strand, swing } from './stance'

/** Pixels of a unit of the figure: about as many as the stage shows. */
const sharpness = 0.92

/**
 * `part` shrinks the pixels but leaves the box alone, so the same drawing covers the same place at
 * a lower resolution. The boot's box of 90 by 42 gives 83 by 39 pixels at full size and 28 by 13
 * at a third.
 */
export const regionOf = ({ box, drawing }: Limb, part = 1): Region => ({
  width: Math.ceil(box[2] * sharpness * part),
  height: Math.ceil(box[3] * sharpness * part),
  drawing,
  box,
})

/** The bones that carry something, by what they do; places are those on the standing figure, y up. */
const carriers: [role: string, parent: string, x: number, y: number, rotation?: number][] = [
  ['hip', 'whole', ...joints.hip],
  ['chest', 'hip', ...joints.waist],
  ['head', 'chest', ...joints.neck],
  ['nearEar', 'head', -40, 342],
  ['farEar', 'head', 56, 342],
  ['backCrest', 'head', -58, 298],
  ['lowCrest', 'head', -60, 278],
  ['topCrest', 'head', 2, 344],
  ['frontCrest', 'head', 14, 344],
  ['scarf', 'chest', -46, 236, -62],
  ['scarfMiddle', 'scarf', 0, -34, 12],
  ['scarfEnd', 'scarfMiddle', 0, -34, 8],
  ['eye', 'head', 4, 290],
  ['farEye', 'head', 66, 290],
  ['mouth', 'head', 38, 244],
  ['arm1', 'chest', ...joints.shoulder],
  ['arm2', 'arm1', 0, -lengths.upperArm],
  ['arm3', 'arm2', 0, -lengths.foreArm],
  ['farArm1', 'chest', ...joints.farShoulder],
  ['farArm2', 'farArm1', 0, -lengths.upperArm],
  ['farArm3', 'farArm2', 0, -lengths.foreArm],
  ['leg1', 'hip', ...joints.thigh],
  ['leg2', 'leg1', 0, -lengths.thigh],
  ['leg3', 'leg2', 0, -lengths.shin],
  ['farLeg1', 'hip', ...joints.farThigh],
  ['farLeg2', 'farLeg1', 0, -lengths.thigh],
  ['farLeg3', 'farLeg2', 0, -lengths.shin],
  ['beltEnd', 'hip', 22, 122],
]
/** Places of these count from the figure's ground; those of all others from their parent. */
const onFigure = new Set([
  'hip',
  'chest',
  'head',
  ...carriers.filter(([, parent]) => ['hip', 'chest', 'head'].includes(parent)).map(([role]) => role),
])
/**
 * Gives zero for a role whose place counts from its parent, and also for `whole`, which is no
 * carrier; the hip's place therefore counts from the ground.
 */
export const restOf = (role: string) => {
  const [, , x = 0, y = 0] = carriers.find(([name]) => name === role) ?? []
  return onFigure.has(role) ? { x, y } : { x: 0, y: 0 }
}

/**
 * Parents stand before their children in `carriers`, and `nameOf` is asked for the child before
 * its parent. A caller that numbers names on first request depends on that order.
 */
export const figureBones = (nameOf: (role: string) => string): BoneEntry[] =>
  carriers.map(([role, parent, x, y, rotation = 0]) => {
    // A place on the figure has its parent's place taken off. The scarf's middle is already an
    // offset from the scarf, so its (0, -34) passes unchanged.
    const from = onFigure.has(role) ? restOf(parent) : { x: 0, y: 0 }
    return { name: nameOf(role), parent: nameOf(parent), x: x - from.x, y: y - from.y, ...(rotation && { rotation }) }
  })

/** What hangs on which bone, first drawn first. Limbs that turn on their own joint are drawn around it. */
export const layers: [limb: LimbName, bone: string, drawnAtJoint?: boolean][] = [
  ['scarfEnd', 'scarfEnd', true],
  ['scarfMiddle', 'scarfMiddle', true],
  ['scarf', 'scarf', true],
  ['farThigh', 'farLeg1', true],
  ['farShin', 'farLeg2', true],
  ['farBoot', 'farLeg3', true],
  ['farUpperArm', 'farArm1', true],
  ['farForeArm', 'farArm2', true],
  ['farGlove', 'farArm3', true],
  ['thigh', 'leg1', true],
  ['shin', 'leg2', true],
  ['boot', 'leg3', true],
  ['lowCrest', 'lowCrest'],
  ['backCrest', 'backCrest'],
  ['trunk', 'chest'],
  ['collar', 'chest'],
  ['belt', 'hip'],
  ['beltEnd', 'beltEnd', true],
  ['nearEar', 'nearEar'],
  ['farEar', 'farEar'],
  ['skull', 'head'],
  ['topCrest', 'topCrest'],
  ['frontCrest', 'frontCrest'],
  ['nearEye', 'eye'],
  ['farEye', 'farEye'],
  ['mouth', 'mouth'],
  ['upperArm', 'arm1', true],
  ['foreArm', 'arm2', true],
  ['glove', 'arm3', true],
]
/**
 * Limbs without a rim. A rim slot holds one drawing that no animation swaps, so an eye with a rim
 * would keep its open shape behind a shut one.
 */
const inner = new Set<LimbName>(['collar', 'belt', 'beltEnd', 'nearEye', 'farEye', 'mouth'])
/**
 * Further drawings that share a slot with the key's own. `animate` can show a face only if its
 * limb is listed here or is the key itself.
 */
const others: Partial<Record<LimbName, LimbName[]>> = {
  nearEye: ['nearGlare', 'nearShut'],
  farEye: ['farGlare', 'farShut'],
  mouth: ['shout', 'grit'],
}
/**
 * Near eye first, far eye second; `animate` picks them by that position.
 */
const eyes: Record<Face, [LimbName, LimbName]> = {
  calm: ['nearEye', 'farEye'],
  glare: ['nearGlare', 'farGlare'],
  shut: ['nearShut', 'farShut'],
}

/**
 * For the scarf, `points` sums the carrier rotations down the chain: -62, then -62 + 12 = -50,
 * then -50 + 8 = -42. For bones set directly on head, chest or hip, `at` is the carrier's place
 * less (4, 240): the near ear at (-40, 342) gives (-44, 102). Moving a bone in `carriers` means
 * moving its numbers here as well.
 */
const strands: Strand[] = [
  { bone: 'scarf', on: 'trunk', at: [-50, -4], points: -62, stiff: 70, drag: 5 },
  { bone: 'scarfMiddle', on: 'trunk', at: [-80, -20], points: -50, stiff: 55, drag: 5 },
  { bone: 'scarfEnd', on: 'trunk', at: [-106, -42], points: -42, stiff: 45, drag: 6 },
  { bone: 'nearEar', on: 'head', at: [-44, 102], points: 190, stiff: 260, drag: 4 },
  { bone: 'farEar', on: 'head', at: [52, 102], points: 170, stiff: 240, drag: 4 },
  { bone: 'backCrest', on: 'head', at: [-62, 58], points: 256, stiff: 200, drag: 5 },
  { bone: 'lowCrest', on: 'head', at: [-64, 38], points: 236, stiff: 160, drag: 5 },
  { bone: 'topCrest', on: 'head', at: [-2, 104], points: 202, stiff: 190, drag: 5 },
  { bone: 'frontCrest', on: 'head', at: [10, 104], points: 174, stiff: 170, drag: 5 },
  { bone: 'beltEnd', on: 'trunk', at: [18, -118], points: 0, stiff: 60, drag: 4 },
]

/** The rim that parts a figure from a busy scene: every limb once more behind all of them, larger and dark. */
const rim = 5

/**
 * Maps roles and limbs to the names one rig uses. The bones `shadow` and `trail` are not asked for
 * here: they are addressed by those very names, so the skeleton must contain them.
 */
export interface Names {
  bone: (role: string) => string
  region: (limb: LimbName) => string
  shadow: string
}

/** Slots, attachments and animations of a figure in these looks. `zoom` is the scale of its whole-body bone. */
export const dress = (looks: Looks, names: Names, moves: Record<string, Move>, trails: readonly string[]) => {
  const limbs = limbsOf(looks)
  const entry = (limb: LimbName, bone: string, atJoint: boolean, wider = 0): RegionEntry => {
    const [x, y, width, height] = limbs[limb].box
    const region = regionOf(limbs[limb])
    const rest = atJoint ? { x: 0, y: 0 } : restOf(bone)
    // The offset runs from the bone to the middle of the box: the near ear's box centres on (-44,
    // 367), and its bone rests at (-40, 342), so it sits at (-4, 25). The scale undoes the rounded
    // pixel size: a boot 166 wide is scaled by 0.5422 back to its 90 units, or by 0.6024 to 100
    // with a rim of 5 on both sides.
    return {
      name: names.region(limb),
      x: x + width / 2 - rest.x,
      y: -(y + height / 2) - rest.y,
      width: 2 * region.width,
      height: 2 * region.height,
      scaleX: Number(((width + 2 * wider) / (2 * region.width)).toFixed(4)),
      scaleY: Number(((height + 2 * wider) / (2 * region.height)).toFixed(4)),
    }
  }
  const rims = layers.filter(([limb]) => !inner.has(limb))
  const bone = names.bone
  // Slot order is drawing order: the shadow, then all rims, then the limbs, then the trail.
  // Putting a rim next to its own limb would let it darken limbs drawn earlier.
  return {
    slots: [
      { name: 'shadow', bone: 'shadow', attachment: names.shadow },
      ...rims.map(([limb, on]) => ({ name: `${limb} rim`, bone: bone(on), attachment: limb, color: '2a1f4dff' })),
      ...layers.map(([limb, on]) => ({ name: limb, bone: bone(on), attachment: limb })),
      { name: 'trail', bone: 'trail', blend: 'additive' as const },
    ],
    attachments: {
      shadow: { [names.shadow]: { width: 190, height: 16 } },
      ...Object.fromEntries(
        rims.map(([limb, on, atJoint = false]) => [`${limb} rim`, { [limb]: entry(limb, on, atJoint, rim) }]),
      ),
      ...Object.fromEntries(
        layers.map(([limb, on, atJoint = false]) => [
          limb,
          Object.fromEntries([limb, ...(others[limb] ?? [])].map(name => [name, entry(name, on, atJoint)])),
        ]),
      ),
      trail: Object.fromEntries(trails.map(name => [name, { width: 240, height: 240 }])),
    },
    animations: Object.fromEntries(Object.entries(moves).map(([name, move]) => [name, animate(move, names)])),
  }
}

const animate = ({ duration, loops = false, controls, faces, trail }: Move, names: Names) => {
  // The strands are worked out over the whole move from the same controls that are baked below, so
  // they follow the body that is shown.
  const loose = swing(duration, loops, time => bend(controls(time)), strands)
  const bones = bake(duration, (time): Pose => {
    const now = controls(time)
    const { pose } = bend(now)
    // How far the hip is above its standing height of 116; a crouch counts as 0. At a hip height
    // of 234 this is 0.7375, which narrows the shadow to 0.705 of its size.
    const height = Math.max(0, (now.hipY - 116) / 160)
    const strands = loose(time)
    // The move's own `scarf` turn is added to the swing. The middle and end hang on this bone and
    // turn with it.
    strands.scarf = { turn: (strands.scarf?.turn ?? 0) + now.scarf }
    // Strands are spread last, so they win where the pose names the same role.
    const all = Object.entries({ ...pose, ...strands }).map(([role, joint]) => [names.bone(role), joint] as const)
    return { ...Object.fromEntries(all), shadow: { x: now.hipX, wide: 1 - 0.4 * height, tall: 1 - 0.4 * height } }
  })
  const keyed = (pick: (face: (typeof faces)[number]) => string) => ({
    attachment: shows(...faces.map(face => [face[0], pick(face)] as const)),
  })
  const slots: Record<string, SlotTimelines> = {
    nearEye: keyed(([, look]) => eyes[look][0]),
    farEye: keyed(([, look]) => eyes[look][1]),
    mouth: keyed(([, , mouth]) => mouth),
  }
  if (trail) {
    const { at, frames, x, y, turn, size, flip = false, colour } = trail
    // Trail frames follow at 30 a second. Four frames from 0.4667 start at 0.4667, 0.5, 0.5334 and
    // 0.5667, and the slot empties at 0.6.
    const time = (i: number) => Number((at + i / 30).toFixed(4))
    slots.trail = {
      attachment: shows(...frames.map((frame, i) => [time(i), frame] as const), [time(frames.length), null]),
      color: tints([at, `${colour}ff`], [time(frames.length), `${colour}00`]),
    }
    // One key of each kind holds the trail still while its frames change. A flip is a negative
    // height scale, so it mirrors the picture without a second drawing.
    bones.trail = { rotate: [{ angle: turn }], translate: [{ x, y }], scale: [{ x: size, y: flip ? -size : size }] }
  }
  return { bones, slots }
}

/*
 * Builds the cub's rig from drawn parts and three movements: waiting, tiptoeing and melting away.
 * Each movement is a function from time to a pose that names only the bones it changes; `bake`
 * samples it over its duration into timelines. The parts are drawn on one common picture of the
 * cub, and `placed` moves each from there to its bone, using the setup pose worked out once in
 * `world`.
 */
import { cubParts } from '../cast/cub'
import { coral, ink, violet } from '../kit/colours'
import { block, line, oval, shape } from '../kit/svg'
import type { Region } from '../output/rig'
import { header, rig, shows, tints } from './kit'
import { bake, type Pose, score, setupWorld, wave } from './motion'

/** A limb: its box on the drawing of the whole cub (y downwards), its bone and that bone's place. */
const limb = (x: number, y: number, width: number, height: number, drawing: string): Region => ({
  width: Math.ceil(width / 2),
  height: Math.ceil(height / 2),
  drawing,
  box: [x, y, width, height],
})

const { leg, shoe, trunk, arm, head, eye, mouth } = cubParts
/**
 * The keys double as slot and attachment names. Trunk and head form one picture, `st`, so they
 * turn together with the chest. `zui1` and `zui2` are other mouths for the slot `zui`.
 */
const regions = {
  yy: limb(-46, -8, 92, 12, oval(0, -2, 45, 5.5, '#1B1038', 'opacity=".34"')),
  tui1: limb(-28, -40, 24, 32, leg(-1)),
  tui2: limb(4, -40, 24, 32, leg(1)),
  xie1: limb(-34, -24, 40, 26, shoe(-1)),
  xie2: limb(-2, -24, 40, 26, shoe(1)),
  kutui1: limb(-31, -48, 30, 22, block(-29, -50, 26, 22, 8, violet.deep)),
  kutui2: limb(1, -48, 30, 22, block(3, -50, 26, 22, 8, violet.deep)),
  kuz: limb(-34, -56, 68, 22, block(-32, -56, 64, 20, 10, violet.deep)),
  sb1: limb(-68, -94, 40, 54, arm(-1)),
  sb2: limb(28, -94, 40, 54, arm(1)),
  st: limb(-74, -196, 148, 156, trunk() + line('M-31-47Q0-38 31-47', 4, '#fff') + head),
  yj1: limb(-32, -130, 22, 28, eye(-1)),
  yj2: limb(10, -130, 22, 28, eye(1)),
  zui: limb(-12, -100, 24, 14, mouth),
  zui1: limb(-10, -102, 20, 20, `${oval(0, -92, 6, 7, ink)}${oval(0, -89, 4, 3, coral)}`),
  zui2: limb(-14, -104, 28, 20, shape('M-11-86Q0-106 11-86Q6-89 0-89Q-6-89-11-86Z', ink)),
}

/**
 * Places are relative to the parent, y up, and parents come first, as `setupWorld` needs. The legs
 * hang on the root and not on the body, so the feet stay put while the body breathes or bobs.
 */
const bones = [
  { name: 'root' },
  { name: 'shadow_ground', parent: 'root' },
  { name: 'body', parent: 'root', y: 44 },
  { name: 'chest', parent: 'body', y: 16 },
  { name: 'eye1', parent: 'chest', x: -21, y: 56 },
  { name: 'eye2', parent: 'chest', x: 21, y: 56 },
  { name: 'mouth', parent: 'chest', y: 36 },
  { name: 'arm1', parent: 'chest', x: -38, y: 24 },
  { name: 'arm2', parent: 'chest', x: 38, y: 24 },
  { name: 'leg1', parent: 'root', x: -16, y: 40 },
  { name: 'leg2', parent: 'root', x: 16, y: 40 },
  { name: 'foot1', parent: 'leg1', y: -26 },
  { name: 'foot2', parent: 'leg2', y: -26 },
]
/**
 * Drawing order from back to front. The shadow must stay first, because the melting animation
 * skips the first slot when it tints.
 */
const slots: [region: keyof typeof regions, bone: string][] = [
  ['yy', 'shadow_ground'],
  ['tui1', 'leg1'],
  ['tui2', 'leg2'],
  ['xie1', 'foot1'],
  ['xie2', 'foot2'],
  ['kutui1', 'leg1'],
  ['kutui2', 'leg2'],
  ['kuz', 'body'],
  ['st', 'chest'],
  ['sb1', 'arm1'],
  ['sb2', 'arm2'],
  ['yj1', 'eye1'],
  ['yj2', 'eye2'],
  ['zui', 'mouth'],
]

const world = setupWorld(bones)
/**
 * The offset from the bone to the centre of the picture. `yj1` has its centre at x -32 + 11 = -21
 * and, with y flipped, at 116, just where `eye1` lies, so it gets 0,0. The plain difference is
 * enough only while no bone is turned or scaled in the setup pose.
 */
const placed = (region: keyof typeof regions, bone: string) => {
  const [x, y, width, height] = regions[region].box
  const [, , , , left = 0, up = 0] = world.get(bone) ?? []
  return { x: x + width / 2 - left, y: -(y + height / 2) - up, width, height }
}

/**
 * The height of the lid: 0.08 at the moment `at`, fully open again 0.07 seconds before and after.
 * It stops short of 0 so that the eye remains as a thin line.
 */
const blink = (time: number, at: number) => Math.max(0.08, Math.min(1, Math.abs(time - at) / 0.07))

/** Stands and waits: breathes, shifts his weight, blinks. */
const standing = (time: number): Pose => {
  // Two breaths and one sway fit into the 2.4 seconds. Other durations in `bake` would break the
  // loop.
  const breath = wave(time, 2.4, 2)
  const sway = wave(time, 2.4)
  // The smaller value wins, so either blink can close the lids.
  const lid = { tall: Math.min(blink(time, 0.9), blink(time, 1.95)) }
  return {
    body: { y: 0.6 * breath, x: 1.2 * sway },
    chest: { turn: -2 * sway, wide: 1 + 0.012 * breath, tall: 1 + 0.018 * breath },
    arm1: { turn: 5 * breath + 3 },
    arm2: { turn: -5 * breath - 3 },
    eye1: lid,
    eye2: lid,
    shadow_ground: { wide: 1 - 0.02 * breath },
  }
}

/** Tiptoes: one foot at a time is lifted high, held, and set down without a sound; the paws are up and ready. */
const tiptoe = (time: number): Pose => {
  // Half a wave lifts the foot, the other half leaves it on the ground. The negative half is cut
  // off before the power, since a negative number to 0.8 is not a number.
  const step = (phase: number) => Math.max(0, wave(time, 0.8, 1, phase)) ** 0.8
  // Half a loop apart, so the feet take turns: at 0.2 seconds the first is fully lifted, its leg
  // raised by 15 and shortened to 0.86, while the second stands.
  const [lift1, lift2] = [step(0), step(0.5)]
  const side = wave(time, 0.8)
  // The absolute value gives two bobs per loop, one for each step. At time 0, with both feet down,
  // it is 1 and the body is at its lowest, 2; in the middle of a step the body rises to 6.
  const bob = Math.abs(wave(time, 0.8, 1, 0.25))
  const foot = (lift: number) => ({ y: 15 * lift, turn: 0 })
  return {
    body: { x: 3.5 * side, y: 6 - 4 * bob },
    chest: { turn: 6 * side, wide: 1 + 0.035 * bob, tall: 1.02 - 0.05 * bob },
    leg1: { ...foot(lift1), tall: 1.06 - 0.2 * lift1 },
    leg2: { ...foot(lift2), tall: 1.06 - 0.2 * lift2 },
    foot1: { turn: -18 * lift1, tall: 1 + 0.1 * lift1 },
    foot2: { turn: 18 * lift2, tall: 1 + 0.1 * lift2 },
    arm1: { turn: -62 + 16 * side, y: 4 },
    arm2: { turn: 62 + 16 * side, y: 4 },
    eye1: { x: 3 * side },
    eye2: { x: 3 * side },
    shadow_ground: { wide: 0.94 + 0.05 * bob },
  }
}

/**
 * Four controls drive the whole fall. A control keeps its last value until its next key, so `jolt`
 * stays at 0.2 to the end. `fall` has no key at 0.1 and rises from time 0, reaching 0.06 there.
 */
const melting = score({ fall: 0, jolt: 0, arms: 0, shut: 0 }, [
  [0.1, { jolt: 1, arms: 1, shut: 0.35 }, 'settle'],
  [0.2, { jolt: 0.2, fall: 0.12 }],
  [0.5333, { fall: 1, arms: 0.2, shut: 1 }, 'strike'],
])

/** Jumps at the blow, then runs down like warm jelly. */
const melt = (time: number): Pose => {
  // At the end `fall` and `shut` are 1 and `jolt` is 0.2: the root is about 1.54 wide and 0.16
  // tall, and the eyes keep 0.22 of their height. New factors should keep these scales above 0, or
  // the figure turns over.
  const { fall, jolt, arms, shut } = melting(time)
  const eyes = { tall: 1 + 0.35 * jolt - 0.85 * shut, wide: 1 + 0.3 * jolt + 0.2 * shut }
  return {
    root: { wide: 1 + 0.55 * fall - 0.06 * jolt, tall: 1 - 0.86 * fall + 0.1 * jolt },
    body: { y: 12 * jolt - 6 * fall },
    chest: { turn: 7 * jolt - 10 * fall, y: -14 * fall },
    arm1: { turn: -120 * arms },
    arm2: { turn: 120 * arms },
    leg1: { turn: -14 * fall - 8 * jolt },
    leg2: { turn: 14 * fall + 8 * jolt },
    eye1: eyes,
    eye2: eyes,
    shadow_ground: { wide: 1 + 0.1 * fall },
  }
}

/**
 * The durations passed to `bake` must match the waves and keys of the pose functions. The shadow
 * keeps its colour while the other slots turn violet, and the mouth changes at 0.2 seconds, when
 * the jolt has passed.
 */
export const player = () =>
  rig('player.png', 152, 77, regions, {
    skeleton: header({ x: -74, y: -4, width: 148, height: 200, images: './image/' }),
    bones,
    slots: slots.map(([name, bone]) => ({ name, bone, attachment: name })),
    skins: [
      {
        name: 'default',
        attachments: Object.fromEntries(
          slots.map(([name, bone]) => {
            // Only the mouth's slot holds several pictures; the `attachment` timelines choose
            // among them by these names.
            const faces = name === 'zui' ? (['zui', 'zui1', 'zui2'] as const) : [name]
            return [name, Object.fromEntries(faces.map(face => [face, placed(face, bone)]))]
          }),
        ),
      },
    ],
    animations: {
      daiji: { bones: bake(2.4, standing) },
      zoulu: { bones: bake(0.8, tiptoe), slots: { zui: { attachment: shows([0, 'zui1']) } } },
      siwang: {
        bones: bake(0.5333, melt),
        slots: {
          ...Object.fromEntries(
            slots.slice(1).map(([name]) => [
              name,
              {
                color: tints([0.1, 'ffffffff'], [0.5333, 'c98bf0ff']),
                ...(name === 'zui' && { attachment: shows([0, 'zui1'], [0.2, 'zui2']) }),
              },
            ]),
          ),
        },
      },
    },
  })

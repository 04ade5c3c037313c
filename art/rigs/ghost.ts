/*
 * Draws and animates a ghost whose body and six tentacles are soft meshes over chains of bones.
 * The tentacle table is the common source: its curves give the drawings and the places of the
 * bones, and its boxes give the meshes, so a change there moves them together. The skeleton is
 * laid out in world places and turned into local ones bone by bone, which requires a parent to be
 * there before its children. Two pose functions of time, one for creeping and one for the blow,
 * are baked into keys, and the rings and eyelids are keyed by hand around the moment of the blow.
 */
import type { BoneEntry } from '#/games/kit/skeleton/document'

import { killerParts } from '../cast/killer'
import { both, disc, line, shape, times } from '../kit/svg'
import type { Region } from '../output/rig'
import { header, piece, rig, shows, tints } from './kit'
import { aura } from './light'
import { bake, type Pose, score, seenFrom, setupWorld, wave } from './motion'
import { softMesh } from './softMesh'

/** A tentacle in its box: root, bend and tip as parts of the box, y downwards; and the bones from root to tip. */
interface Tentacle {
  size: readonly [width: number, height: number]
  /** The box's upper left corner in the world. */
  corner: readonly [x: number, y: number]
  curve: readonly [root: readonly [number, number], bend: readonly [number, number], tip: readonly [number, number]]
  thick: number
  /**
   * Their number also sets how far apart they stand on the curve and how far each one reaches in
   * the mesh.
   */
  bones: readonly string[]
  grid: readonly [columns: number, rows: number]
}

const numbers = (...list: number[]) => list.map(number => `bone${number}`)
// prettier-ignore
const tentacles: Record<string, Tentacle> = {
  chuxu6: { size: [20, 47], corner: [36, 43], curve: [[0.4, 0.14], [0.3, 0.6], [0.62, 0.86]], thick: 12, bones: numbers(17, 18, 19), grid: [1, 13] },
  chuxu5: { size: [28, 25], corner: [2, 21], curve: [[0.4, 0.3], [0.5, 0.6], [0.72, 0.72]], thick: 13, bones: numbers(25, 26), grid: [2, 9] },
  chixu4: { size: [24, 42], corner: [-62, 38], curve: [[0.6, 0.16], [0.7, 0.6], [0.34, 0.84]], thick: 13, bones: numbers(22, 23, 24), grid: [2, 10] },
  chuxu3: { size: [28, 23], corner: [-30, 19], curve: [[0.6, 0.34], [0.5, 0.64], [0.3, 0.68]], thick: 14, bones: numbers(20, 21), grid: [2, 9] },
  chuxu2: { size: [48, 70], corner: [22, 66], curve: [[0.24, 0.14], [0.2, 0.86], [0.82, 0.88]], thick: 19, bones: numbers(12, 13, 14, 15, 16), grid: [2, 14] },
  chuxu1: { size: [39, 58], corner: [-87.1, 54], curve: [[0.74, 0.16], [0.8, 0.86], [0.2, 0.86]], thick: 17, bones: numbers(8, 9, 10, 11), grid: [2, 12] },
}

/**
 * A quadratic curve from root to tip that is pulled towards the bend without touching it. Halfway
 * along chuxu2 this gives 0.365 * 48 = 17.52 across and 0.685 * 70 = 47.95 down.
 */
const along = ({ curve: [root, bend, tip], size: [width, height] }: Tentacle, part: number) => {
  const at = (k: 0 | 1) => root[k] * (1 - part) ** 2 + 2 * bend[k] * part * (1 - part) + tip[k] * part ** 2
  return [at(0) * width, at(1) * height] as const
}

const arm = (tentacle: Tentacle): Region => {
  const { size, thick } = tentacle
  const [width, height] = size
  // Overlapping discs make the tentacle and thin out to 58 percent at the tip: with thick 19 the
  // radius runs from 9.5 to 5.51. Lift shifts the lighter, thinner layers up and left, so they
  // read as a shine.
  const beads = (colour: string, fat: number, lift: number) =>
    times(24, i => {
      const [x, y] = along(tentacle, i / 23)
      return disc(x - lift, y - lift, thick * 0.5 * fat * (1 - 0.42 * (i / 23)), colour)
    })
  // The picture has half the pixels of its box, rounded up: a width of 39 becomes 20.
  return {
    width: Math.ceil(width / 2),
    height: Math.ceil(height / 2),
    box: [0, 0, width, height],
    drawing: beads('#6A259E', 1, 0) + beads('#8C3AC4', 0.62, thick * 0.08) + beads('#C77BEE', 0.16, thick * 0.2),
  }
}

/** The body's picture around x 0, foot on 0; its frame stands at this place. */
const body = { left: -73.12, top: 207.38, width: 132, height: 212 }
/**
 * These come first in the body's drawing, so the body covers their upper ends.
 */
const drips = [-38, -14, 12, 36].map((x, i) => line(`M${x}-26V${[-8, -4, -7, -10][i]}`, 19, '#5A2098')).join('')
const lids = both(
  side =>
    shape(
      `M${side * 26 - 21}-98Q${side * 26}-120 ${side * 26 + 21}-98Q${side * 26}-58 ${side * 26 - 21}-98Z`,
      '#B146D6',
    ) +
    line(`M${side * 26 - 16}-88Q${side * 26}-78 ${side * 26 + 16}-88M${side * 44}-108L${side * 12}-98`, 7, '#2A0E52'),
)

const regions: Record<string, Region> = {
  shenti: {
    width: 66,
    height: 106,
    box: [-66, -207.38, 132, 212],
    drawing: drips + killerParts.body + killerParts.band + killerParts.eyes + killerParts.mouth,
  },
  ...Object.fromEntries(Object.entries(tentacles).map(([name, tentacle]) => [name, arm(tentacle)])),
  biyan: { width: 25, height: 20, box: [-45, -125, 90, 70], drawing: lids },
  音浪: piece(228, 223, `${aura(108, '#FFFFFF', 0.95)}${aura(70, '#FFFFFF', 0.5)}`),
}

const skeleton = () => {
  const bones: BoneEntry[] = [
    { name: 'root' },
    { name: 'bone', parent: 'root', length: 83.19, x: -9.09, y: 138.28, rotation: 93.6 },
  ]
  // Rotation of the bones in the world, kept because hang has to take the parent's off: the first
  // bone hanging down from bone gets -90 - 93.6 = -183.6, and the next in its chain gets 0.
  const turned = new Map([['bone', 93.6]])
  /** Hangs a bone from another by its place in the world. */
  const hang = (name: string, parent: string, x: number, y: number, rotation = -90, scale = 1) => {
    // The world is worked out afresh from the bones so far, so the rounding of a parent's place is
    // made up for in its child and does not add up along a chain.
    const [left, up] = seenFrom(setupWorld(bones).get(parent) ?? [], x, y)
    const [round, turn] = [(value: number) => Number(value.toFixed(2)), rotation - (turned.get(parent) ?? 0)]
    turned.set(name, rotation)
    bones.push({
      name,
      parent,
      x: round(left),
      y: round(up),
      rotation: round(turn),
      ...(scale !== 1 && { scaleX: scale, scaleY: scale }),
    })
  }
  const chain = (names: readonly string[], place: (i: number) => readonly [number, number]) =>
    names.forEach((name, i) => hang(name, names[i - 1] ?? 'bone', ...place(i)))
  const limb = (name: string) => {
    const tentacle = tentacles[name]
    if (!tentacle) return
    chain(tentacle.bones, i => {
      // Taking 0.4 off the count spreads the bones out yet keeps the last one short of the tip: at
      // 0.87 of the curve with five bones, at 0.625 with two.
      const [x, y] = along(tentacle, i / (tentacle.bones.length - 0.4))
      return [tentacle.corner[0] + x, tentacle.corner[1] - y]
    })
  }
  limb('chuxu2')
  // The trunk's chain runs down the middle from y 112 to y 12 in steps of 25.
  chain(numbers(2, 3, 4, 5, 6), i => [-8, 112 - 25 * i])
  ;['chuxu1', 'chuxu6', 'chixu4', 'chuxu3', 'chuxu5'].forEach(limb)
  // This bone and the next stand near the upper corners of the body, to the left and right, and
  // pull its mesh there.
  hang('bone27', 'bone', -44, 172, 0)
  hang('bone28', 'bone', 30, 172, 0)
  // Carries the closed lids, whose frame is smaller than the eyes that it covers.
  hang('bone7', 'bone', 2, 107.5, 4.05, 1.8)
  // Flattens the round rings into ellipses on the floor. At their final scale of 0.78 they measure
  // about 465 by 122.
  bones.push({ name: 'bone33', parent: 'root', x: 2.19, y: -56.96, scaleX: 2.6131, scaleY: 0.7019 })
  for (const name of numbers(29, 30, 31, 32)) bones.push({ name, parent: 'bone33', x: 2.49, y: -2.46 })
  return bones
}

/**
 * The order here is also the order in which the rings start, 0.08 seconds apart.
 */
const ripples = [
  ['音浪2', 'bone29'],
  ['音浪5', 'bone32'],
  ['音浪4', 'bone31'],
  ['音浪3', 'bone30'],
] as const

/** The body stretches from its foot, though its bone sits in its middle. */
const stretch = (tall: number, lean: number, x = 0, lift = 0): Pose => ({
  bone: { wide: tall, tall: 1 / Math.sqrt(tall), turn: -lean, x: x + 1.6 * lean, y: 142 * (tall - 1) + lift },
  bone3: { turn: lean * 0.5 },
  bone4: { turn: lean * 0.4 },
})

const curl = (names: readonly string[], turn: (i: number) => number): Pose =>
  Object.fromEntries(names.map((name, i) => [name, { turn: turn(i) }]))
const limbs = Object.values(tentacles)

const creepTime = 0.96
/** Gathers himself, then pours forward; the tentacles feel their way one after another. */
const creep = (time: number): Pose => {
  const swell = wave(time, creepTime, 1, -0.2)
  const push = wave(time, creepTime, 1, -0.06)
  // The parts are spread into one object, where a later entry for a bone would replace an earlier
  // one and not add to it. They name different bones, so nothing is lost.
  return {
    ...stretch(1 + 0.07 * swell, 3 + 5 * push, 4 * push),
    bone2: { turn: 3 * push },
    bone5: { turn: -7 * wave(time, creepTime, 1, -0.12) },
    bone6: { turn: -9 * wave(time, creepTime, 1, -0.2) },
    bone27: { x: 2 * swell, y: 5 * push },
    bone28: { x: 2 * swell, y: -4 * push },
    ...limbs.reduce<Pose>(
      (pose, { bones }, k) => ({
        ...pose,
        ...curl(bones, i => (i ? 13 : 9) * wave(time, creepTime, 1, k * 0.37 - i * 0.14)),
      }),
      {},
    ),
  }
}

/**
 * The body's strike, the first ring and the closing of the lids share this time. The fourth ring
 * starts at 1.5067 and fades out at 1.9267, a little after the body's last key at 1.8667.
 */
const blow = 1.2667
/**
 * Tall, lean, x and spread end on the values they started with, so the body's stretch and place
 * come back to where the blow began.
 */
const strike = score({ tall: 1, lean: 4, x: 0, lift: 0, spread: 0, shake: 0 }, [
  [0.3, { tall: 0.86, lean: -6, x: -8, spread: 0.5 }],
  [0.75, { tall: 1.2, lean: -17, x: -22, spread: 1 }, 'settle'],
  [1.1, { tall: 1.27, lean: -21, x: -27, lift: 10, spread: 1.25, shake: 1 }],
  [blow, { tall: 0.64, lean: 26, x: 40, lift: 0, spread: -0.9, shake: 0 }, 'strike'],
  [1.4, { tall: 1.13, lean: 12, x: 30, spread: 0.4 }, 'settle'],
  [1.56, { tall: 0.93, lean: 7, x: 16, spread: 0 }],
  [1.8667, { tall: 1, lean: 4, x: 0, spread: 0 }],
])

/** Draws himself up before the door, trembles, and comes down on it with all he has. */
const attack = (time: number): Pose => {
  const { tall, lean, x, lift, spread, shake } = strike(time)
  // At full shake this sways the lean by up to 2.4 degrees, about 15 times a second.
  const tremble = shake * 2.4 * Math.sin(time * 95)
  // The bone points upwards, so its wide is the body's height. With tall 1.2 it grows a fifth,
  // thins to 0.91 and rises 142 * 0.2 = 28.4, which keeps the foot near the floor.
  return {
    ...stretch(tall, lean + tremble, x, lift),
    bone27: { x: -6 * spread, y: 6 * spread },
    bone28: { x: -6 * spread, y: -6 * spread },
    ...limbs.reduce<Pose>((pose, { bones, corner }, k) => {
      // Tentacles whose box starts left of -10 turn the other way, so a positive spread opens both
      // sides and the -0.9 at the blow tucks them in.
      const out = corner[0] < -10 ? -1 : 1
      // Turns add up along a chain: at spread 1 the five bones of chuxu2 bring its end round by 30
      // + 4 * 24 = 126 degrees, before the small wave.
      return { ...pose, ...curl(bones, i => out * spread * (i ? 24 : 30) + 5 * wave(time, 0.5, 1, k * 0.3 - i * 0.2)) }
    }, {}),
  }
}

export const ghost = () => {
  const bones = skeleton()
  // Slot, attachment and picture share the tentacle's name. The reach shrinks as bones are added:
  // chuxu2 gets 0.9 * 70 / 5 = 12.6.
  const feelers = Object.fromEntries(
    Object.entries(tentacles).map(
      ([
        name,
        {
          size: [width, height],
          corner,
          grid: [columns, rows],
          bones: chain,
        },
      ]) => [
        name,
        {
          [name]: softMesh(bones, {
            width,
            height,
            columns,
            rows,
            // v runs down the box while the world's y runs up, hence the minus: the far corner of
            // chuxu6 lands on 56, -4.
            at: (u, v) => [corner[0] + u * width, corner[1] - v * height],
            bones: chain,
            reach: (0.9 * height) / chain.length,
          }),
        },
      ],
    ),
  )
  // The ring slots show their picture by default, so creeping has to empty them at time 0.
  const hidden = Object.fromEntries(ripples.map(([slot]) => [slot, { attachment: shows([0, null]) }]))
  // Slots are drawn in the order listed: rings lowest, three tentacles behind the body, then body
  // and lids, and the other three in front. The lids' slot starts empty and is filled by the
  // attack.
  return rig('ghost.png', 186, 136, regions, {
    skeleton: header({ x: -284.22, y: -137.75, width: 595.8, height: 345.13, images: './image/' }),
    bones,
    slots: [
      ...ripples.map(([name, bone]) => ({ name, bone, attachment: '音浪', blend: 'additive' as const })),
      ...['chuxu6', 'chuxu5', 'chixu4'].map(name => ({
        name,
        bone: tentacles[name]?.bones[0] ?? '',
        attachment: name,
      })),
      { name: 'shenti', bone: 'bone', attachment: 'shenti' },
      { name: 'biyan', bone: 'bone7' },
      ...['chuxu3', 'chuxu2', 'chuxu1'].map(name => ({
        name,
        bone: tentacles[name]?.bones[0] ?? '',
        attachment: name,
      })),
    ],
    skins: [
      {
        name: 'default',
        attachments: {
          ...Object.fromEntries(
            ripples.map(([slot]) => [slot, { 音浪: { x: 1.91, y: -1.15, width: 228, height: 223 } }]),
          ),
          ...feelers,
          shenti: {
            shenti: softMesh(bones, {
              width: body.width,
              height: body.height,
              columns: 7,
              rows: 10,
              // The frame reaches from y 207.38 down to -4.62, and the drawing's x 0 falls at
              // -73.12 + 66 = -7.12 in the world.
              at: (u, v) => [body.left + u * body.width, body.top - v * body.height],
              bones: ['bone', ...numbers(2, 3, 4, 5, 6, 27, 28)],
              reach: 42,
            }),
          },
          biyan: { biyan: { x: -5.73, y: -9.52, rotation: -4.05, width: 50, height: 39 } },
        },
      },
    ],
    animations: {
      yidong: { bones: bake(creepTime, creep), slots: hidden },
      atk: {
        bones: {
          ...bake(1.8667, attack),
          // Rings of the blow run out over the floor, one after another.
          ...Object.fromEntries(
            ripples.map(([, bone], i) => [
              bone,
              {
                translate: [{ x: 14, y: 72 }],
                scale: [
                  { time: blow + i * 0.08, x: 0.12, y: 0.12, curve: 0.1, c2: 0.6, c3: 0.4, c4: 1 },
                  { time: blow + i * 0.08 + 0.42, x: 0.78, y: 0.78 },
                ],
              },
            ]),
          ),
        },
        slots: {
          ...Object.fromEntries(
            ripples.map(([slot], i) => [
              slot,
              {
                attachment: shows([0, null], [blow + i * 0.08, '音浪'], [blow + i * 0.08 + 0.42, null]),
                color: tints([blow + i * 0.08, 'd75cffcc'], [blow + i * 0.08 + 0.42, '7a3cff00']),
              },
            ]),
          ),
          biyan: { attachment: shows([0.2, 'biyan'], [0.34, null], [blow, 'biyan'], [1.42, null]) },
        },
      },
    },
  })
}

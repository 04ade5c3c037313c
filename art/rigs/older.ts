/*
 * Builds two simple figures: a waving cub on a full skeleton and a ghost that is a series of
 * pictures on one bone. The cub's parts are listed by absolute place on the drawing, and `bones`
 * turns these places into offsets from their parents. `setupWorld` then gives the bones' matrices,
 * which `attach` needs to express each picture in its bone's own coordinates. The wave is a
 * function of time that `bake` samples into keys.
 */
import type { BoneEntry, MeshEntry, RegionEntry } from '#/games/kit/skeleton/document'

import { cubParts } from '../cast/cub'
import { killer } from '../cast/killer'
import { ink, lion as C, violet } from '../kit/colours'
import { leaf } from '../kit/glaze'
import { block, disc, line, oval, place, sphere } from '../kit/svg'
import type { Region } from '../output/rig'
import { header, numbered, rig, series, shows } from './kit'
import { bake, type Pose, seenFrom, setupWorld, wave } from './motion'
import { softMesh } from './softMesh'

// The first look of the escape game. No screen shows these two, so they are small and simple.

const zoom = 1.25
/**
 * The box is in units of the cub's drawing, y downwards with the ground at 0. The picture is
 * stored at 0.42 of that size, rounded up: a width of 24 becomes 11.
 */
const limb = (x: number, y: number, width: number, height: number, drawing: string): Region => ({
  width: Math.ceil(width * 0.42),
  height: Math.ceil(height * 0.42),
  drawing,
  box: [x, y, width, height],
})

const tufts = numbered('mane', 1, 9, 2)
/**
 * Degrees clockwise from upright: the nine tufts run from -128 to 128, and the fifth, at index 4,
 * points straight up.
 */
const tuftTurn = (i: number) => -128 + 32 * i
const fur = sphere(C.furLight, `${C.fur}@55`, C.furDeep)
const { leg, shoe, trunk, arm, eye, mouth } = cubParts
const sides = { 1: -1, 2: 1 } as const
/**
 * Draws a part for both sides; 1 lies at negative x, 2 at positive x, as `sides` tells.
 */
const pair = (draw: (i: 1 | 2) => [string, Region]) => Object.fromEntries([draw(1), draw(2)])

/**
 * The keys are also slot and attachment names. `oh` and `grin` have no slot of their own; they are
 * further faces for the slot `smile`.
 */
const regions: Record<string, Region> = {
  shadow: limb(-46, -6, 92, 10, oval(0, -1, 45, 4.5, '#1B1038', 'opacity=".34"')),
  ...pair(i => [`leg${i}`, limb(i === 1 ? -28 : 4, -56, 24, 52, leg(sides[i]))]),
  ...pair(i => [`shoe${i}`, limb(i === 1 ? -34 : -2, -24, 40, 26, shoe(sides[i]))]),
  shorts: limb(-34, -56, 68, 22, block(-32, -56, 64, 20, 10, violet.deep)),
  trunk: limb(-36, -92, 72, 60, trunk() + block(-26, -90, 52, 30, 12, violet.own)),
  ...pair(i => [`arm${i}`, limb(i === 1 ? -68 : 28, -94, 40, 54, arm(sides[i]))]),
  ...pair(i => [
    `paw${i}`,
    limb(i === 1 ? -68 : 44, -62, 24, 24, disc(sides[i] * 56, -50, 10, i === 1 ? C.fur : C.furDeep)),
  ]),
  ...Object.fromEntries(
    tufts.map((name, i) => [name, limb(-14, -44, 28, 48, leaf(0, 0, 0, 0.2, i % 2 ? C.mane : C.maneTip))]),
  ),
  ...pair(i => [`ear${i}`, limb(sides[i] * 40 - 15, -171, 30, 30, disc(sides[i] * 40, -156, 14, fur))]),
  face: limb(-55, -167, 110, 98, `<ellipse cy="-118" rx="54" ry="48" fill="${fur}"/>`),
  muzzle: limb(-26, -115, 52, 36, oval(0, -97, 25, 17, C.cream) + oval(0, -105, 7, 4, C.nose)),
  ...pair(i => [`eye${i}`, limb(sides[i] * 21 - 10, -130, 20, 28, eye(sides[i]))]),
  smile: limb(-12, -100, 24, 14, mouth),
  oh: limb(-8, -100, 16, 18, oval(0, -91, 6, 7, ink)),
  grin: limb(-12, -98, 24, 14, line('M-8-92H8', 5, ink)),
}

/** Bones by their place on the cub, y up. */
const places: [name: string, parent: string, x: number, y: number][] = [
  ['body', 'bone01', 0, 44],
  ['chest', 'body', 0, 60],
  ['head', 'chest', 0, 84],
  ['mouth', 'head', 0, 94],
  ...([1, 2] as const).flatMap((i): [string, string, number, number][] => [
    [`eye${i}`, 'head', sides[i] * 21, 116],
    [`ear${i}`, 'head', sides[i] * 40, 150],
    [`brow${i}`, 'head', sides[i] * 21, 130],
    [`arm${i}`, 'chest', sides[i] * 38, 84],
    [`elbow${i}`, `arm${i}`, sides[i] * 56, 68],
    [`paw${i}`, `elbow${i}`, sides[i] * 56, 52],
    [`leg${i}`, 'body', sides[i] * 16, 42],
    [`knee${i}`, `leg${i}`, sides[i] * 16, 28],
    [`foot${i}`, `knee${i}`, sides[i] * 16, 14],
    [`toe${i}`, `foot${i}`, sides[i] * 16 + 12, 4],
  ]),
  ...tufts.flatMap((name, i): [string, string, number, number][] => {
    // The angle counts from upright, so sine gives x and cosine gives y. Tuft 6 at 64 degrees has
    // its root near 32, 138 and its tip near 56, 149.
    const [x, y] = [Math.sin((tuftTurn(i) * Math.PI) / 180), Math.cos((tuftTurn(i) * Math.PI) / 180)]
    return [
      [name, 'head', 36 * x, 122 + 36 * y],
      [`${name}tip`, name, 62 * x, 122 + 62 * y],
    ]
  }),
  ['crown', 'head', 0, 170],
  ['shadow', 'bone01', 0, 0],
  ['tag', 'bone01', 0, 194],
  ['hip', 'body', 0, 50],
]

/**
 * A bone is stored relative to its parent: the head at 84 on a chest at 60 gets y 24. `bone01` is
 * not among the places, so its children count from 0,0. Parents have to come before their
 * children, because `setupWorld` looks up a parent it has already placed.
 */
const bones = places.reduce<BoneEntry[]>(
  (all, [name, parent, x, y]) => {
    const from = places.find(([other]) => other === parent)
    return [...all, { name, parent, x: x - (from?.[2] ?? 0), y: y - (from?.[3] ?? 0) }]
  },
  // The figure is drawn large and looks the other way.
  [{ name: 'root' }, { name: 'bone01', parent: 'root', scaleX: -0.5 * zoom, scaleY: 0.5 * zoom }],
)
/**
 * Taken once from the setup pose; `attach` reads it, so it must stand before the first call.
 */
const world = setupWorld(bones)

/**
 * The order is the drawing order, back to front: the mane lies behind the face, the paws on top.
 * The kind picks the form that `attach` builds.
 */
const slots: [name: string, bone: string, kind: 'region' | 'flat' | 'soft'][] = [
  ['shadow', 'shadow', 'region'],
  ...tufts.map((name): [string, string, 'soft'] => [name, name, 'soft']),
  ['leg1', 'leg1', 'flat'],
  ['leg2', 'leg2', 'flat'],
  ['shoe1', 'foot1', 'flat'],
  ['shoe2', 'foot2', 'flat'],
  ['shorts', 'body', 'flat'],
  ['trunk', 'chest', 'soft'],
  ['ear1', 'ear1', 'flat'],
  ['ear2', 'ear2', 'flat'],
  ['face', 'head', 'flat'],
  ['muzzle', 'head', 'flat'],
  ['eye1', 'eye1', 'region'],
  ['eye2', 'eye2', 'region'],
  ['smile', 'mouth', 'flat'],
  ['arm1', 'arm1', 'soft'],
  ['arm2', 'arm2', 'soft'],
  ['paw1', 'paw1', 'flat'],
  ['paw2', 'paw2', 'flat'],
]

/**
 * Gives a picture one of three forms: a plain region placed by its centre, a soft mesh shared by
 * several bones, or a flat mesh of four corners bound to one bone. Corners are given as `u`, `v`
 * from 0 to 1 and go through `onCub` and `inWorld`.
 */
const attach = (name: string, bone: string, kind: (typeof slots)[number][2]): RegionEntry | MeshEntry => {
  // A name without a region falls back to a box of one unit.
  const [x, y, width, height] = regions[name]?.box ?? [0, 0, 1, 1]
  const i = tufts.indexOf(name)
  // Negated because positive angles turn counterclockwise once y points up, while `tuftTurn`
  // counts clockwise. Other parts are not turned.
  const turn = i < 0 ? 0 : (-tuftTurn(i) * Math.PI) / 180
  const [, , , , left = 0, up = 0] = world.get(bone) ?? []
  const own = places.find(([other]) => other === bone) ?? places[0]
  const [cos, sin] = [Math.cos(turn), Math.sin(turn)]
  /** A point of the picture on the cub; a tuft's picture stands on its own root. */
  const onCub = (u: number, v: number): [number, number] => {
    // The sign flip turns the drawing's downward y into the skeleton's upward y: the top of a
    // tuft's box, -44, becomes 44.
    const [px, py] = [x + u * width, -(y + v * height)]
    return i < 0 ? [px, py] : [(own?.[2] ?? 0) + px * cos - py * sin, (own?.[3] ?? 0) + px * sin + py * cos]
  }
  const inWorld = (u: number, v: number): [number, number] => {
    const [px, py] = onCub(u, v)
    // Repeats the scale of `bone01`, mirroring included. Both must change together, or the meshes
    // come loose from their bones.
    return [-0.5 * zoom * px, 0.5 * zoom * py]
  }
  if (kind === 'region') {
    // Only `bone01` is scaled and no bone is turned, so the offset is a plain difference of
    // places. `oh` has its centre at 91 and the mouth bone stands at 94, which gives y -3.
    const [px, py] = onCub(0.5, 0.5)
    return { x: px - (own?.[2] ?? 0), y: py - (own?.[3] ?? 0), width, height }
  }
  if (kind === 'soft') {
    // The bones that share the mesh. A tuft needs its tip here because the wave moves only the
    // tip; `arm2` brings `elbow2` and `paw2`.
    const pulls =
      i >= 0
        ? [name, `${name}tip`]
        : name === 'trunk'
          ? ['chest', 'body']
          : [bone, bone.replace('arm', 'elbow'), bone.replace('arm', 'paw')]
    return softMesh(bones, { width, height, columns: 2, rows: 3, at: inWorld, bones: pulls, reach: 14 })
  }
  // Clockwise from the top left. The texture coordinates, the triangles and the vertices all rely
  // on this order.
  const corners = [
    [0, 0],
    [1, 0],
    [1, 1],
    [0, 1],
  ] as const
  // Vertices are stored as the bone sees them, so its matrix is undone here. The face's top left
  // corner is -55, 167 on the cub and comes out as -55, 83 on the head, with mirroring and scale
  // cancelled.
  const matrix = world.get(bone) ?? [1, 0, 0, 1, left, up]
  return {
    type: 'mesh',
    uvs: corners.flat(),
    triangles: [0, 1, 2, 2, 3, 0],
    vertices: corners.flatMap(([u, v]) => seenFrom(matrix, ...inWorld(u, v)).map(value => Number(value.toFixed(2)))),
    hull: 8,
    width,
    height,
  }
}

/**
 * Forty steps of a thirtieth of a second, to four decimals.
 */
const duration = 1.3333
/**
 * The swings are whole numbers per loop, so the last pose meets the first. Turning `arm2` by about
 * 118 degrees raises it, and the elbow swings in time with it. The tufts' tips are a tenth of a
 * loop apart, which sends a ripple through the mane.
 */
const waving = (time: number): Pose => {
  const beat = wave(time, duration, 2)
  return {
    body: { x: 1.5 * wave(time, duration) },
    head: { turn: 5 * wave(time, duration, 1, 0.1) },
    arm2: { turn: 118 + 8 * beat },
    elbow2: { turn: 26 * beat },
    arm1: { turn: 4 * beat },
    ...Object.fromEntries(tufts.map((name, i) => [`${name}tip`, { x: 1.5 * wave(time, duration, 1, i * 0.1) }])),
  }
}

/**
 * `smile` carries three faces, and the animation sets the first at time 0 so that the loop starts
 * with it.
 */
export const olderPlayer = () =>
  rig('player.png', 237, 78, regions, {
    skeleton: header({ x: -39.79, y: -7.62, width: 80.5, height: 119.11 }),
    bones,
    slots: slots.map(([name, bone]) => ({ name, bone, attachment: name })),
    skins: [
      {
        name: 'default',
        attachments: Object.fromEntries(
          slots.map(([name, bone, kind]) => [
            name,
            {
              [name]: attach(name, bone, kind),
              ...(name === 'smile' && { oh: attach('oh', bone, 'region'), grin: attach('grin', bone, 'region') }),
            },
          ]),
        ),
      },
    ],
    animations: { wave: { bones: bake(duration, waving), slots: { smile: { attachment: shows([0, 'smile']) } } } },
  })

const poses = numbered('ghost_', 0, 77, 2)

/**
 * The tilt swings up to 7 degrees and repeats after 26 pictures, so the 78 pictures hold three
 * whole swings. `ghost_00` stands upright and is the one the skeleton shows, at twice its stored
 * size.
 */
export const olderGhost = () =>
  rig(
    'ghost.png',
    968,
    269,
    series(poses, (_, i) => ({
      width: 46,
      height: 58,
      box: [-100, -230, 200, 252],
      drawing: place(0, 0, 7 * Math.sin((i * Math.PI) / 13), 1, killer),
    })),
    {
      skeleton: header(),
      bones: [{ name: 'root' }],
      slots: [{ name: 'ghost', bone: 'root', attachment: 'ghost_00' }],
      skins: [{ name: 'default', attachments: { ghost: { ghost_00: { width: 92, height: 116 } } } }],
      animations: {},
    },
  )

/*
 * Builds the skeleton, page and three clips of a car from its livery. Body motion comes from
 * functions of time that `bake` turns into keys, while puffs, streaks and wheel spin are written
 * as keys directly. Each source yields a `Part`, and `joined` merges them into a clip by bone and
 * slot name. Drawings measure y downwards and the skeleton upwards, so `place` converts between
 * them. The bones, slots and skin entries of loose pieces are matched by names made from an index.
 */
import type { BoneTimelines, SlotTimelines } from '#/games/kit/skeleton/document'

import { carBody, cars, type Livery, wheel } from '../cast/car'
import { leaf } from '../kit/glaze'
import { across, disc, halo, oval, shape } from '../kit/svg'
import type { Region } from '../output/rig'
import { header, rig, shows, tints } from './kit'
import { bake, type Pose, score, wave } from './motion'

/** Pixels of a unit: the lanes show the cars a little larger than they are drawn. */
const sharpness = 1.3

/**
 * The frame is in pixels, the box in drawing units. The body's 272 by 168 units become 354 by 219
 * pixels; the rounding up is absorbed by the drawing being stretched to fill its frame. A lower
 * `sharp` saves page space for soft pictures such as the shadow.
 */
const region = (x: number, y: number, width: number, height: number, drawing: string, sharp = sharpness): Region => ({
  width: Math.ceil(width * sharp),
  height: Math.ceil(height * sharp),
  drawing,
  box: [x, y, width, height],
})

const regionsOf = (livery: Livery) => ({
  body: region(-14, -116, 272, 168, carBody(livery)),
  wheel: region(-34, -34, 68, 68, wheel(livery)),
  spin: region(-34, -34, 68, 68, wheel(livery, true)),
  leaf: region(-12, -34, 24, 40, leaf(0, 0, 0, 0.17, '#FFFFFF')),
  puff: region(-20, -20, 40, 40, disc(0, 0, 19, halo('#FFFFFFee', '#FFFFFFaa@50', '#FFFFFF00'))),
  streak: region(-60, -6, 120, 12, shape('M-60 0Q30-9 60 0Q30 9-60 0Z', across('#FFFFFF00', '#FFFFFFdd'))),
  shadow: region(-120, -8, 240, 16, oval(0, 0, 120, 8, halo('#1B2236aa', '#1B223688@60', '#1B223600')), 0.5),
})

/**
 * Gives the centre of a box in skeleton units with y turned upwards: the body's box yields x -14 +
 * 136 = 122 and y -(-116 + 84) = 32. Size stays in units, so changing the sharpness doesn't change
 * how large a part appears.
 */
const place = ({ box: [x, y, width, height] }: Region) => ({ x: x + width / 2, y: -(y + height / 2), width, height })

const puffs = [0, 1, 2]
const streaks = [0, 1, 2]
const confetti = Array.from({ length: 12 }, (_, i) => i)
/**
 * Six colours for twelve leaves, so leaf i and leaf i + 6 match. The last two digits are alpha.
 */
const colours = ['ffe344ff', 'ff8a3aff', '3dbe96ff', 'f7c9f8ff', '9b86ffff', '27c7e8ff']
const ground = -65

/** The bones of the chassis stand on the ground, so that a squash keeps the tyres on the road. */
const bones = (livery: Livery) => {
  // Height of the axles above the drawing's zero line, not above the road. Subtracting the ground
  // gives the offset from the car bone: -36 + 65 = 29, or 32 for a wide car.
  const axle = livery.wide ? -33 : -36
  return [
    { name: 'root' },
    { name: 'shade', parent: 'root', x: 127, y: ground },
    { name: 'car', parent: 'root', x: 127, y: ground },
    { name: 'body', parent: 'car', y: 30 },
    { name: 'rear', parent: 'car', x: 58 - 127, y: axle - ground },
    { name: 'front', parent: 'car', x: 196 - 127, y: axle - ground },
    ...[...puffs.map(i => `puff${i}`), ...streaks.map(i => `streak${i}`), ...confetti.map(i => `leaf${i}`)].map(
      name => ({
        name,
        parent: 'root',
      }),
    ),
  ]
}

interface Part {
  bones: Record<string, BoneTimelines>
  slots: Record<string, SlotTimelines>
}

const short = (value: number) => Number(value.toFixed(4))
/**
 * The merge is shallow: if two parts name the same bone, the later entry replaces the earlier one
 * whole, including timelines it lacks. Parts joined here must therefore move different bones.
 */
const joined = (...parts: Part[]): Part => ({
  bones: Object.assign({}, ...parts.map(part => part.bones)),
  slots: Object.assign({}, ...parts.map(part => part.slots)),
})
const listed = <T>(entries: (readonly [string, T])[]) => Object.fromEntries(entries)

/** The exhaust coughs: each puff is born at the tail, grows, and is gone before the loop ends. */
const exhaust = (duration: number, far: number): Part => ({
  bones: listed(
    puffs.map(i => {
      // The puffs take turns, each using 98% of a third of the loop. At a duration of 0.8 the last
      // one ends at 2.98 * 0.8 / 3 = 0.7947, which leaves room to hide it before the clip
      // restarts.
      const [from, to] = [(i * duration) / 3, short(((i + 0.98) * duration) / 3)]
      return [
        `puff${i}`,
        {
          translate: [
            { time: short(from), x: -4, y: -38 },
            { time: to, x: -4 - far, y: -38 + far * 0.45 },
          ],
          scale: [
            { time: short(from), x: 0.3, y: 0.3 },
            { time: to, x: 1.1, y: 1.1 },
          ],
        },
      ] as const
    }),
  ),
  slots: listed(
    puffs.map(i => {
      // These must be the same times as those of the bones above, so that a puff is fully
      // transparent and removed just as its travel ends.
      const [from, to] = [short((i * duration) / 3), short(((i + 0.98) * duration) / 3)]
      return [
        `puff${i}`,
        {
          attachment: shows([0, null], [from, 'puff'], [to, null]),
          color: tints([from, 'f3efffcc'], [to, 'f3efff00']),
        },
      ] as const
    }),
  ),
})

/**
 * `idle` must use the same period that is handed to `exhaust` and `chassis`, or the pose would not
 * meet itself where the clip repeats.
 */
const idleTime = 0.8
/** The engine shakes the body on its springs, and coughs now and then. */
const idle = (time: number): Pose => ({
  body: {
    y: 1.3 * wave(time, idleTime, 8) + 1.2 * wave(time, idleTime, 2),
    turn: 0.5 * wave(time, idleTime, 6) + 0.5 * wave(time, idleTime),
    tall: 1 + 0.012 * wave(time, idleTime, 2, 0.2),
  },
})

const runTime = 0.6
/**
 * The constants hold a running stance around which the waves play: nose tilted by -1.6, body
 * slightly long and low. The wheels get only a bounce here, because `spinning` later supplies
 * their rotation.
 */
const run = (time: number): Pose => ({
  car: { turn: 1.2 * wave(time, runTime) - 0.6, x: 4 * wave(time, runTime, 1, 0.2) },
  body: {
    y: 2.4 * wave(time, runTime, 2),
    turn: -1.6 + 1.1 * wave(time, runTime, 2, 0.3),
    wide: 1.02 + 0.012 * wave(time, runTime),
    tall: 0.985 - 0.02 * wave(time, runTime, 2, 0.25),
  },
  rear: { y: 1.2 * wave(time, runTime, 4) },
  front: { y: 1.2 * wave(time, runTime, 4, 0.4) },
  shade: { wide: 1 + 0.02 * wave(time, runTime, 2) },
})
/**
 * Seven keys 0.1 seconds apart reach -720, two whole turns, so the loop closes without a jump.
 * Steps of 120 stay under half a turn, which keeps the direction clear even for a player that
 * takes the shorter way between angles.
 */
const spinning = { rotate: [0, 1, 2, 3, 4, 5, 6].map(i => ({ time: short((i * runTime) / 6), angle: -120 * i })) }

const wind: Part = {
  bones: listed(
    streaks.map(i => {
      // The streaks start at 0, 0.2 and 0.4 and last 0.19, so one is gone before the next begins
      // and the last ends at 0.59, inside the loop of 0.6.
      const from = short((i * runTime) / 3)
      return [
        `streak${i}`,
        {
          translate: [
            { time: from, x: 20, y: [34, -12, 62][i] ?? 0 },
            { time: short(from + 0.19), x: -150, y: [34, -12, 62][i] ?? 0 },
          ],
        },
      ] as const
    }),
  ),
  slots: listed(
    streaks.map(i => {
      const from = short((i * runTime) / 3)
      return [
        `streak${i}`,
        {
          attachment: shows([0, null], [from, 'streak'], [short(from + 0.19), null]),
          color: tints([from, 'ffffffcc'], [short(from + 0.19), 'ffffff00']),
        },
      ] as const
    }),
  ),
}

const winTime = 1.4
/** Crouches, leaps with its nose up, lands hard; a smaller hop follows. */
const hop = score({ up: 0, tall: 1, nose: 0, sag: 0 }, [
  [0.16, { tall: 0.84, nose: -3, sag: -5 }, 'settle'],
  [0.4, { up: 74, tall: 1.1, nose: 9, sag: 6 }, 'settle'],
  [0.66, { up: 0, tall: 1.03, nose: -5 }, 'strike'],
  [0.74, { tall: 0.82, sag: -8, nose: -2 }, 'settle'],
  [0.94, { up: 26, tall: 1.05, nose: 4, sag: 3 }, 'settle'],
  [1.12, { up: 0, tall: 1, nose: -1 }, 'strike'],
  [1.2, { tall: 0.92, sag: -4 }, 'settle'],
  [winTime, { tall: 1, nose: 0, sag: 0 }],
])
/**
 * Width follows 1 / sqrt(tall), so a squash to 0.84 widens the car to about 1.09. The body hangs
 * on the car bone and adds its 0.3 to the car's own turn. The shadow stays on the ground and
 * shrinks with height, to 0.69 at the peak of 74; a leap of 240 would bring it to nothing.
 */
const win = (time: number): Pose => {
  const { up, tall, nose, sag } = hop(time)
  return {
    car: { y: up, turn: nose, tall, wide: 1 / Math.sqrt(tall) },
    body: { y: sag, turn: nose * 0.3 },
    rear: { y: -0.05 * up },
    front: { y: -0.05 * up },
    shade: { wide: 1 - up / 240, tall: 1 - up / 240 },
  }
}

/** Leaves shoot up from behind the car and sail down; each stays below the neighbouring lane's names. */
const leaves: Part = {
  bones: listed(
    confetti.map(i => {
      const born = 0.3 + 0.03 * (i % 4)
      // Spreads the leaves evenly from -1, far left, to 1, far right.
      const aim = -1 + (2 * i) / (confetti.length - 1)
      const height = 92 + 26 * ((i * 5) % 4)
      // Clamping keeps a leaf at its starting point before birth and at its end afterwards. The
      // exponent 0.6 puts the top of the arc at about 29% of the flight, so leaves rise quickly
      // and sink slowly.
      const flight = (time: number): Pose => {
        const part = Math.max(0, Math.min(1, (time - born) / 0.98))
        return {
          [`leaf${i}`]: {
            x: 125 + aim * 150 * (1 - (1 - part) ** 2),
            y: -20 + height * Math.sin(Math.PI * Math.min(1, part * 1.1) ** 0.6) + 10 * Math.sin(part * 9 + i),
            turn: -aim * 80 + (i % 2 ? 1 : -1) * 420 * part,
            wide: 0.9 + 0.4 * Math.sin(part * 14 + i),
            tall: 1.1,
          },
        }
      }
      return [`leaf${i}`, bake(winTime, flight)[`leaf${i}`] ?? {}] as const
    }),
  ),
  slots: listed(
    confetti.map(i => {
      // The first colour key lies at 1.05; until then the slot's own colour shows. `carRig` sets
      // that from the same list, and a difference between the two would show as a jump.
      const colour = colours[i % colours.length] ?? 'ffffffff'
      return [
        `leaf${i}`,
        {
          attachment: shows([0, null], [0.3, 'leaf'], [1.34, null]),
          color: tints([1.05, colour], [1.34, colour.slice(0, 6) + '00']),
        },
      ] as const
    }),
  ),
}

const chassis = (duration: number, pose: (time: number) => Pose): Part => ({ bones: bake(duration, pose), slots: {} })

/**
 * Returns a builder, so nothing is drawn until `rigFiles` calls it. Every call makes a new object,
 * and `drawPage` remembers pages by object, so two calls would not share a page.
 */
export const carRig = (name: keyof typeof cars) => () => {
  const livery: Livery = cars[name]
  const regions = regionsOf(livery)
  const wheelSlot = { wheel: place(regions.wheel), spin: place(regions.spin) }
  // `joined` would let `spinning` wipe out the wheels' bounce, so the run clip below spreads both
  // into one entry per wheel.
  const running = joined(exhaust(runTime, 80), wind, chassis(runTime, run))
  const turning = { attachment: shows([0, 'spin']) }
  // Slots draw in list order: leaves 0, 3, 6 and 9 come after the body and wheels and pass in
  // front, the other eight behind. The body's offset subtracts its bone's position, 127 across and
  // ground + 30 up, to put the drawing back where it was drawn.
  return rig('car_body.png', 512, 256, regions, {
    skeleton: header({ x: 0, y: ground, width: 250, height: 180, images: '' }),
    bones: bones(livery),
    slots: [
      { name: 'shadow', bone: 'shade', attachment: 'shadow' },
      ...streaks.map(i => ({ name: `streak${i}`, bone: `streak${i}` })),
      ...puffs.map(i => ({ name: `puff${i}`, bone: `puff${i}` })),
      ...confetti
        .filter(i => i % 3)
        .map(i => ({ name: `leaf${i}`, bone: `leaf${i}`, color: colours[i % colours.length] })),
      { name: 'body', bone: 'body', attachment: 'body' },
      { name: 'rear', bone: 'rear', attachment: 'wheel' },
      { name: 'front', bone: 'front', attachment: 'wheel' },
      ...confetti
        .filter(i => i % 3 === 0)
        .map(i => ({ name: `leaf${i}`, bone: `leaf${i}`, color: colours[i % colours.length] })),
    ],
    skins: [
      {
        name: 'default',
        attachments: {
          shadow: { shadow: place(regions.shadow) },
          body: {
            body: { ...place(regions.body), x: place(regions.body).x - 127, y: place(regions.body).y - ground - 30 },
          },
          rear: wheelSlot,
          front: wheelSlot,
          ...listed(streaks.map(i => [`streak${i}`, { streak: place(regions.streak) }])),
          ...listed(puffs.map(i => [`puff${i}`, { puff: place(regions.puff) }])),
          ...listed(confetti.map(i => [`leaf${i}`, { leaf: place(regions.leaf) }])),
        },
      },
    ],
    animations: {
      daiji: joined(exhaust(idleTime, 34), chassis(idleTime, idle)),
      run: {
        bones: {
          ...running.bones,
          rear: { ...running.bones.rear, ...spinning },
          front: { ...running.bones.front, ...spinning },
        },
        slots: { ...running.slots, rear: turning, front: turning },
      },
      win: joined(leaves, chassis(winTime, win)),
    },
  })
}

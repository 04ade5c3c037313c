/*
 * Builds the title that closes a fight: four words drop in one after another, and the last sets
 * off a ring of light and a burst of sparks. A second animation then loops with bobbing words,
 * pulsing glows and twinkling stars. `lands` is the common clock of the first animation, from
 * which the bones, colours and pictures take their times. The loop starts from the places and glow
 * strengths in which the first animation leaves the words.
 */
import type { BoneTimelines, SlotTimelines } from '#/games/kit/skeleton/document'

import { leaf } from '../kit/glaze'
import { lettering } from '../kit/lettering'
import { blur, disc, down, line, place, times } from '../kit/svg'
import { header, numbered, piece, rig, series, shows, tints } from './kit'
import { flash, leafRing } from './light'
import { bake, type Pose, score, wave } from './motion'

/**
 * `x` spaces the words 118 apart around the middle. `tint` has six digits only, because the
 * timelines add the alpha themselves.
 */
const glyphs = [
  { text: '战', glow: 'zhan', size: [118, 110], x: -177, tint: '5fa8ff' },
  { text: '斗', glow: 'dou', size: [118, 116], x: -59, tint: '8c8cff' },
  { text: '结', glow: 'jie', size: [116, 110], x: 59, tint: 'ff8a5c' },
  { text: '束', glow: 'shu', size: [116, 110], x: 177, tint: 'ff6a2b' },
] as const
/**
 * Names count from 1 while the index counts from 0.
 */
const slotOf = (i: number) => `globe/ui_zi_zdjs${i + 1}`
const glowOf = (i: number) => `globe/${glyphs[i]?.glow}_00000`
const sparks = numbered('globe/lizi_', 0, 14)

const letter = (text: string) =>
  lettering(text, 0, 36, 102, {
    face: 'qingke',
    fill: down('#FFFBE0', '#FFE344@45', '#FFA22E'),
    rim: 6,
    rimColour: '#2A1F4D',
    anchor: 'middle',
  })
/**
 * Uses the same place, size and face as `letter`, so the glow lies exactly behind its word. It is
 * white so that the slot's colour can tint it.
 */
const glow = (text: string) =>
  `<g ${blur(7)}>${lettering(text, 0, 36, 102, { face: 'qingke', rim: 13, rimColour: '#FFFFFF', anchor: 'middle' })}</g>`

/** Leaves and sparks that leave the words. */
const spark = (part: number) =>
  `${leafRing(9, 12 + 62 * part ** 0.7, 0.2 * (1 - part) + 0.03, '#FFFFFF', 10 + 30 * part, 12)}${times(12, i =>
    place(0, 0, i * 30 + 17, 1, disc(0, -(20 + (44 + 9 * (i % 3)) * part ** 0.6), 5 * (1 - part) + 1.2, '#FFFFFF')),
  )}`

/**
 * `globe/quan` is only the right half of a ring, starting at the left edge of its picture. Two
 * slots show it, one of them mirrored, and the halves meet in the middle.
 */
const regions = {
  ...Object.fromEntries(glyphs.map(({ text, size }, i) => [slotOf(i), piece(size[0], size[1], letter(text))])),
  ...Object.fromEntries(glyphs.map(({ text }, i) => [glowOf(i), piece(220, 200, glow(text))])),
  ...series(sparks, part => piece(250, 250, spark(part))),
  'globe/quan': piece(90, 180, line('M-45-82A82 82 0 0 1-45 82', 9, '#FFFFFF')),
  'globe/shan': piece(60, 60, `${flash(29)}${times(4, i => place(0, 0, i * 90, 1, leaf(0, 0, 0, 0.15, '#FFFFFF')))}`),
  'globe/xx_1': piece(46, 46, leaf(0, 16, 0, 0.19, '#FFFFFF')),
}

/**
 * Long enough for the last effect: the sparks vanish at 1.09.
 */
const total = 1.134
/**
 * The words land at 0.2, 0.33, 0.46 and 0.59 seconds.
 */
const lands = (i: number) => 0.2 + 0.13 * i
/**
 * The position in this list also picks the look: even ones show `globe/shan`, odd ones a yellow
 * `globe/xx_1`.
 */
const stars = [
  [-228, 52],
  [-118, -58],
  [8, 64],
  [126, -56],
  [232, 46],
] as const

/** Each word falls onto its place, squashes and springs up; the last one sets off the ring. */
const drop = (i: number) =>
  score({ size: 2.7, tall: 1, turn: i % 2 ? 14 : -14, y: 30 }, [
    [lands(i) - 0.16, { size: 2.7, turn: i % 2 ? 14 : -14, y: 30 }],
    [lands(i), { size: 1, tall: 0.8, turn: 0, y: -6 }, 'strike'],
    [lands(i) + 0.09, { tall: 1.13, y: 5 }, 'settle'],
    [lands(i) + 0.2, { tall: 0.97, y: -1 }],
    [lands(i) + 0.3, { tall: 1, y: 0 }],
  ])

/**
 * Joins three kinds of timelines: sampled falls for the words, hand-set scales for ring and
 * sparks, and keys for colours and pictures. Each word fades in from 0.15 to 0.05 seconds before
 * it lands; its glow flashes white on landing and settles at alpha `8c`, where the loop picks it
 * up. The stars stay hidden throughout.
 */
const appear = (): { bones: Record<string, BoneTimelines>; slots: Record<string, SlotTimelines> } => {
  const falls = glyphs.map((_, i) => drop(i))
  // The moment the last word lands, 0.59; ring and sparks start from it.
  const ring = lands(3)
  const pose = (time: number): Pose => ({
    ...Object.fromEntries(
      falls.map((fall, i) => {
        // The title is measured in its first frame, so there everything already stands in its place.
        if (time === 0) return [`zi${i}`, {}]
        const { size, tall, turn, y } = fall(time)
        // Dividing the width by the root of `tall` widens a squashed word and narrows a stretched
        // one: at 0.8 it is about 1.12 wide, at 1.13 about 0.94.
        return [`zi${i}`, { wide: size / Math.sqrt(tall), tall: size * tall, turn, y }]
      }),
    ),
  })
  // Four decimals, as `bake` writes its times; this also drops the residue of adding fractions.
  const at = (time: number) => Number(time.toFixed(4))
  // The ring grows more in width than in height, so it spreads as a flat ellipse. The curve makes
  // it burst open and then slow down.
  const opening = { time: at(ring), x: 0.3, y: 0.16, curve: 0.1, c2: 0.6, c3: 0.4, c4: 1 }
  // Both halves share this timeline, so they appear, fade and vanish as one ring.
  const light = {
    attachment: shows([0, null], [at(ring), 'globe/quan'], [at(ring + 0.4), null]),
    color: tints([at(ring), 'ffe9a0ff'], [at(ring + 0.4), 'ff8a3a00']),
  }
  return {
    bones: {
      ...bake(total, pose),
      quan: { scale: [opening, { time: at(ring + 0.4), x: 3.5, y: 1.3 }] },
      lizi: { scale: [{ x: 2.3, y: 1.2 }] },
    },
    slots: {
      ...Object.fromEntries(
        glyphs.flatMap(({ tint }, i) => [
          [
            slotOf(i),
            {
              color: tints(
                [0, 'ffffff01', 'stepped'],
                [at(lands(i) - 0.15), 'ffffff00'],
                [at(lands(i) - 0.05), 'ffffffff'],
              ),
            },
          ],
          [
            glowOf(i),
            {
              color: tints(
                [0, `${tint}00`],
                [at(lands(i) - 0.03), `${tint}00`],
                [at(lands(i)), 'ffffffff'],
                [at(lands(i) + 0.35), `${tint}8c`],
              ),
            },
          ],
        ]),
      ),
      quan1: light,
      quan2: light,
      lizi: {
        attachment: shows([0, null], ...sparks.map((name, k) => [at(ring + k / 30), name] as const), [
          at(ring + 0.5),
          null,
        ]),
        color: tints([at(ring + 0.2), 'ffe344ff'], [at(ring + 0.5), 'ff8a3a00']),
      },
      ...Object.fromEntries(stars.map((_, i) => [`star${i}`, { attachment: shows([0, null], [total, null]) }])),
    },
  }
}

/**
 * Both `bake` calls, the waves and the last colour key use this duration, which keeps the loop
 * closed.
 */
const loop = 2.4
const rest = () => ({
  bones: {
    ...bake(loop, time =>
      Object.fromEntries(
        glyphs.map((_, i) => {
          // Each word runs 0.12 of a loop behind its left neighbour, so a wave passes through the
          // title.
          const bob = wave(time, loop, 1, -0.12 * i)
          // Subtracting the value at time 0 makes each word start at y 0, where the first
          // animation leaves it. The second word's wave starts at about -2.05, so without this it
          // would jump down.
          return [`zi${i}`, { y: 3 * bob - 3 * wave(0, loop, 1, -0.12 * i), tall: 1 + 0.012 * bob }]
        }),
      ),
    ),
    ...bake(loop, time =>
      Object.fromEntries(
        stars.map((_, i) => {
          // The negative half is cut off, so a star rests for half the loop; squaring makes the
          // flash shorter. The first star peaks at about 0.74 seconds, and the steps of 0.2 spread
          // the five peaks evenly over the loop.
          const shine = Math.max(0, wave(time, loop, 1, 0.2 * i - 0.06)) ** 2
          // At rest a star keeps a fifth of its size; at its peak it reaches 0.9 and has turned by
          // 50 degrees.
          return [`star${i}`, { wide: 0.2 + 0.7 * shine, tall: 0.2 + 0.7 * shine, turn: 50 * shine }]
        }),
      ),
    ),
  },
  slots: Object.fromEntries(
    glyphs.map(({ tint }, i) => [
      glowOf(i),
      {
        color: tints(
          [0, `${tint}8c`],
          [0.5 + 0.25 * i, `${tint}e6`],
          [1.3 + 0.25 * i, `${tint}8c`],
          [loop, `${tint}8c`],
        ),
      },
    ]),
  ),
})

/**
 * The slots run from back to front: glows and ring lie behind the words, sparks and stars in
 * front. The slot names must match the keys in `appear` and `rest`, and the bone names those in
 * their poses.
 */
export const result = () =>
  rig('jiesuan.png', 173, 987, regions, {
    skeleton: header({ x: -236, y: -58, width: 472, height: 116, images: './images/' }),
    bones: [
      { name: 'root' },
      ...glyphs.map(({ x }, i) => ({ name: `zi${i}`, parent: 'root', x })),
      { name: 'quan', parent: 'root' },
      { name: 'lizi', parent: 'root' },
      ...stars.map(([x, y], i) => ({ name: `star${i}`, parent: 'root', x, y })),
    ],
    slots: [
      ...glyphs.map((_, i) => ({ name: glowOf(i), bone: `zi${i}`, attachment: glowOf(i), blend: 'additive' as const })),
      { name: 'quan1', bone: 'quan', blend: 'additive' },
      { name: 'quan2', bone: 'quan', blend: 'additive' },
      ...glyphs.map((_, i) => ({ name: slotOf(i), bone: `zi${i}`, attachment: slotOf(i) })),
      { name: 'lizi', bone: 'lizi', blend: 'additive' },
      ...stars.map((_, i) => ({
        name: `star${i}`,
        bone: `star${i}`,
        attachment: i % 2 ? 'globe/xx_1' : 'globe/shan',
        color: i % 2 ? 'ffe344ff' : 'ffffffff',
        blend: 'additive' as const,
      })),
    ],
    skins: [
      {
        name: 'default',
        attachments: {
          ...Object.fromEntries(
            glyphs.flatMap(({ size: [width, height] }, i) => [
              [slotOf(i), { [slotOf(i)]: { width, height } }],
              [glowOf(i), { [glowOf(i)]: { width: 220, height: 200 } }],
            ]),
          ),
          quan1: { 'globe/quan': { x: 45, width: 90, height: 180 } },
          quan2: { 'globe/quan': { x: -45, scaleX: -1, width: 90, height: 180 } },
          lizi: Object.fromEntries(sparks.map(name => [name, { width: 250, height: 250 }])),
          ...Object.fromEntries(
            stars.map((_, i) => [
              `star${i}`,
              i % 2 ? { 'globe/xx_1': { width: 46, height: 46 } } : { 'globe/shan': { width: 60, height: 60 } },
            ]),
          ),
        },
      },
    ],
    animations: { end_show: appear(), end_loop: rest() },
  })

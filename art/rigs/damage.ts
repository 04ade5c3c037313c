/*
 * Draws the pictures of a blow and builds the skeleton that plays them in one clip of 18 frames.
 * The pictures are mostly white, and slot colours and colour timelines tint them. Bones under
 * `hit` carry the size and turn of each layer, while the slots decide which picture shows and
 * when. Slots start without a picture, so nothing appears until the clip sets one, and each layer
 * ends with a null key.
 */
import { leaf } from '../kit/glaze'
import { disc, faded, place, times } from '../kit/svg'
import {
  attachments,
  easeOut,
  frame,
  header,
  moves,
  numbered,
  piece,
  rig,
  series,
  shows,
  sizes,
  tints,
  turns,
} from './kit'
import { aura, flash, glow, leafRing, puffs, swoosh } from './light'

/**
 * The clip lists eight start frames for these, 3 to 13, with the later pictures held longer. A
 * name beyond the eighth would fall back to frame 0, out of order.
 */
const smoke = numbered('Smoke_', 0, 7)
/**
 * Shown two frames each from frame 2, so four pictures end at frame 10, where the clip hides the
 * slot. Another picture would need a later null key.
 */
const sugar = numbered('a2_', 0, 3)
/**
 * Also two frames each from frame 2, with the null key at frame 8.
 */
const slashes = ['ci_a1', 'ci_a2', 'ci_a3']
/**
 * Each slot plays all three slash pictures in step with the others. Only their bones tell them
 * apart: the clip holds a rotation, shift, scale and shear for each, looked up by position in this
 * list. A fourth slot would need a fourth entry in those tables, or it gets the neutral fallbacks.
 */
const slashSlots = ['hitci_a1', 'hitci_a2', 'hitci_a3']

/** Crystals of sugar that jump out of the blow. */
const crystals = (part: number) =>
  times(7, i => {
    // Distance from the centre, from 8 to 25. Each square is drawn straight up at this distance
    // and then turned to its own spoke, so all fly outwards, while the inner rotation tilts each
    // one about its own middle.
    const away = 8 + 17 * part
    return place(
      0,
      0,
      i * 51 + part * 30,
      1,
      `<rect x="-3.5" y="${-away - 4}" width="7" height="7" rx="1.5" fill="${i % 2 ? '#D9C2FF' : '#FFFFFF'}" transform="rotate(${i * 33} 0 ${-away})"/>`,
    )
  }) + (part < 0.6 ? leafRing(5, 3, 0.11 * (1 - part), '#FFFFFF', 20) : '')

const slash = (part: number) => {
  // The stroke keeps 28% of its thickness at the end: the blue one goes from 17 to about 4.8, the
  // white one on top from 8 to about 2.2.
  const thin = 1 - part * 0.72
  // The start angle advances by 30 while the sweep loses 40, so the blue arc shrinks from both
  // ends, from -78 to 78 down to -48 to 68. The shift of 34 brings the arc, which lies above its
  // own centre, back towards the middle of the frame.
  return `<g transform="translate(0 34) scale(1.08 1)">${swoosh(50, -78 + 30 * part, 156 - 40 * part, 17 * thin, '#C9D2FF')}${swoosh(49, -62 + 36 * part, 130 - 44 * part, 8 * thin, '#FFFFFF')}</g>`
}

/**
 * Evaluated once when the module loads, so every call of `damage` shares these regions. Their keys
 * must equal the names used in the skin and the clip, and the sizes repeat those of the
 * attachments so that nothing is stretched there. In `guangdian` the nine dots sit 40 degrees
 * apart and cycle through the distances 8, 17 and 12.5, which makes the ring look scattered.
 */
const regions = {
  ...series(smoke, part => piece(115, 115, puffs('sugar smoke', part, 56, '#FFFFFF', '#D6CCF5'))),
  ...series(sugar, part => piece(75, 68, crystals(part))),
  bzguang: piece(45, 45, flash(22)),
  ...series(slashes, part => piece(115, 108, slash(part))),
  gc1: piece(90, 91, aura(43, '#FFFFFF', 1)),
  guanban1: piece(45, 45, glow(22)),
  guang: piece(
    104,
    89,
    `${glow(26, '#FFFFFF', 0.9)}${times(4, i => place(0, 0, i * 90, 1, leaf(0, 0, 0, i % 2 ? 0.15 : 0.2, '#FFFFFF')))}`,
  ),
  guangdian: piece(
    45,
    45,
    times(9, i => place(0, 0, i * 40, 1, disc(0, -8 - 9 * ((i * 5) % 3) * 0.5, 2.4, '#FFFFFF'))),
  ),
  guangquan_a1: piece(115, 115, `${aura(54, '#FFFFFF', 0.7)}${faded(0.85, leafRing(12, 34, 0.07, '#FFFFFF', 0, 40))}`),
}

/**
 * Clip times below are written in frames: glows flare from 0 to 5, crystals and slashes start at
 * 2, waves and smoke at 3, dots at 4, and the broad glow fades until 18. Three slots share the
 * bone `hitglow1`, so its scale keys flare them together and flatten them to height 0 at frame 5,
 * just as their alpha runs out. The scale keys on `hit` multiply its resting 2.105, giving about
 * 4.66 across and 2.33 up.
 */
const f = frame
/**
 * As a tint this leaves a picture's own colours unchanged. The crystals and slashes have no colour
 * keys at all, so they keep their slot's colour and vanish by null key instead of fading.
 */
const white = 'ffffffff'

/** Sugar bursts where the killer strikes: a glow, three slashes, a wave, then smoke. */
export const damage = () =>
  rig('damage.png', 94, 400, regions, {
    skeleton: header({ x: -277.36, y: -72.25, width: 596, height: 262, images: './0/' }),
    bones: [
      { name: 'root' },
      { name: 'hit', parent: 'root', scaleX: 2.105, scaleY: 2.105 },
      ...['hitglow1', 'hitglow', 'hitguangquan1', 'hitguangquan_a1', 'hitguangdian', 'yanwu', ...slashSlots, 'a'].map(
        name => ({ name, parent: 'hit' }),
      ),
    ],
    slots: [
      { name: 'hitglow', bone: 'hitglow', color: 'd729008b' },
      { name: 'yanwu', bone: 'yanwu' },
      { name: 'hitguangquan_a1', bone: 'hitguangquan_a1' },
      { name: 'hitglow3', bone: 'hitglow1', color: 'd729008b', blend: 'additive' },
      { name: 'hitguangdian', bone: 'hitguangdian', blend: 'additive' },
      { name: 'hitguangquan1', bone: 'hitguangquan1', blend: 'additive' },
      { name: 'a', bone: 'a' },
      ...slashSlots.map(name => ({ name, bone: name, color: '5970e9ff', blend: 'additive' as const })),
      { name: 'hitglow2', bone: 'hitglow1', color: 'ff7720ff', blend: 'additive' },
      { name: 'hitglow1', bone: 'hitglow1', color: 'ffd481ff', blend: 'additive' },
    ],
    skins: [
      {
        name: 'default',
        attachments: {
          a: attachments(sugar, { width: 75, height: 68 }),
          ...Object.fromEntries(
            slashSlots.map(slot => [
              slot,
              attachments(slashes, { x: 0.26, y: 38.44, rotation: 45.39, width: 115, height: 108 }),
            ]),
          ),
          hitglow: attachments(['guanban1'], { width: 45, height: 45 }),
          hitglow1: attachments(['guang'], {
            x: -0.49,
            y: 0.01,
            scaleX: 0.363,
            scaleY: 0.363,
            rotation: 41.44,
            width: 104,
            height: 89,
          }),
          hitglow2: attachments(['bzguang'], { scaleX: 0.553, scaleY: 0.553, width: 45, height: 45 }),
          hitglow3: attachments(['guanban1'], { scaleX: 1.659, scaleY: 1.659, width: 45, height: 45 }),
          hitguangdian: attachments(['guangdian'], { width: 45, height: 45 }),
          hitguangquan1: attachments(['gc1'], { x: 0.15, y: 0.15, width: 90, height: 91 }),
          hitguangquan_a1: attachments(['guangquan_a1'], { width: 115, height: 115 }),
          yanwu: attachments(smoke, { x: 0.94, y: 4.59, width: 115, height: 115 }),
        },
      },
    ],
    animations: {
      animation: {
        bones: {
          hit: {
            translate: moves([0, [0, 1.33], 'stepped'], [f(18), [0, 1.33]]),
            scale: moves([0, [2.212, 1.109], 'stepped'], [f(18), [2.212, 1.109]]),
          },
          hitglow: { scale: sizes([0, 3.297], [f(3), 4.439], [f(18), 5.186]) },
          hitglow1: { scale: moves([0, [2, 2]], [f(2), [5, 5]], [f(5), [2, 0]]) },
          a: { rotate: turns([f(2), 131.46]), scale: sizes([f(2), 1.5]) },
          ...Object.fromEntries(
            slashSlots.map((name, i) => [
              name,
              {
                rotate: turns([f(2), [70.19, -86.82, 118.83][i] ?? 0]),
                translate: moves([f(2), [[6, -4] as const, [-8, 2] as const, [3, 8] as const][i] ?? [0, 0]]),
                scale: moves([f(2), [[1, 0.8] as const, [0.94, 0.7] as const, [1.06, 0.76] as const][i] ?? [1, 1]]),
                shear: moves([f(2), [0, [12, -10, 8][i] ?? 0]]),
              },
            ]),
          ),
          hitguangquan1: { scale: sizes([f(3), 0.662, easeOut], [f(12), 1.5]) },
          hitguangquan_a1: { scale: sizes([f(3), 0.5, easeOut], [f(11), 0.8]), shear: moves([f(3), [0, 14]]) },
          hitguangdian: { scale: sizes([f(4), 1], [f(11), 0]) },
          yanwu: { scale: sizes([f(3), 0.825], [f(7), 0.825], [f(16), 1]) },
        },
        slots: {
          hitglow: {
            attachment: shows([0, 'guanban1'], [f(18), null]),
            color: tints([0, '6a36a4c2'], [f(3), '6a36a4c2'], [f(18), '6a36a400']),
          },
          hitglow1: {
            attachment: shows([0, 'guang'], [f(5), null]),
            color: tints([0, 'ffd481ff'], [f(2), 'ffd481ff'], [f(5), 'ffd48100']),
          },
          hitglow2: {
            attachment: shows([0, 'bzguang'], [f(5), null]),
            color: tints([0, 'ff7720ff'], [f(2), 'ff7720ff'], [f(5), 'ff772000']),
          },
          hitglow3: {
            attachment: shows([0, 'guanban1'], [f(5), null]),
            color: tints([0, 'd729008b'], [f(2), 'd729008b'], [f(5), 'd7290000']),
          },
          a: { attachment: shows(...sugar.map((name, i) => [f(2 + 2 * i), name] as const), [f(10), null]) },
          ...Object.fromEntries(
            slashSlots.map(slot => [
              slot,
              { attachment: shows(...slashes.map((name, i) => [f(2 + 2 * i), name] as const), [f(8), null]) },
            ]),
          ),
          hitguangquan1: {
            attachment: shows([f(3), 'gc1'], [f(12), null]),
            color: tints([f(3), white], [f(5), white], [f(12), 'ffffff00']),
          },
          hitguangquan_a1: {
            attachment: shows([f(3), 'guangquan_a1'], [f(11), null]),
            color: tints([f(3), 'd9ccffff'], [f(11), '3a2a8c00']),
          },
          hitguangdian: {
            attachment: shows([f(4), 'guangdian'], [f(11), null]),
            color: tints([f(4), 'bfe3ffff'], [f(11), '2a3cc8ff']),
          },
          yanwu: {
            attachment: shows(...smoke.map((name, i) => [f([3, 4, 5, 6, 7, 9, 11, 13][i] ?? 0), name] as const), [
              f(16),
              null,
            ]),
            color: tints([f(3), '5a55c8ff'], [f(11), '4640a8ff'], [f(16), '3a309600']),
          },
        },
      },
    },
  })

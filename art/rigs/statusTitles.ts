/*
 * Draws two animated titles, each a coloured bar with words on it and four arrows of light that
 * sweep over them in a loop of 1.2 seconds. A shared builder lays out the bones, slots and skin,
 * while each exported function supplies its drawings, sizes, arrow order and keyframes and hands
 * everything to `rig`. The arrows work in two pairs that run about half a loop apart, so one pair
 * is bright while the other fades and returns to its start. Drawings and skeleton meet only by
 * name: the skin's name prefixes the picture keys and the attachment names alike.
 */
import type { BoneEntry, SkeletonDocument } from '#/games/kit/skeleton/document'

import { lettering } from '../kit/lettering'
import { across, block, down, line } from '../kit/svg'
import { header, piece, rig, sizes, slides, tints } from './kit'

/** Slim and soft, since arrows of light run across the words. */
const arrow = (width: number) => line(`M${-width * 0.16}-22L${width * 0.2} 0L${-width * 0.16} 22`, 7, '#FFD98A99')

/** The bar: azure from the left, ember from the right, night in the middle for the words. */
const bar = (width: number) => {
  // Everything is measured from the middle, so the bar stays centred at any width. For 690 it runs
  // from -345 to 345, the gloss from -339 to 339 and the lower line from -311 to 311.
  const half = width / 2
  return `${block(-half, -34, width, 68, 34, across('#3F8CF2', '#3A4FA8@22', '#251D47@38', '#251D47@62', '#94383C@78', '#FF6A2B'))}
    ${block(-half + 6, -29, width - 12, 24, 12, down('#ffffff3a', '#ffffff0a'))}${line(`M${-half + 34} 31H${half - 34}`, 5, across('#A9E4FF', '#FFE344@50', '#FFC23F'))}`
}

// The narrow display face writes 入 like 八.
const words = (text: string, size: number) =>
  lettering(text, 0, size * 0.36, size, { face: 'noto', rim: 4, rimColour: '#1E1530', anchor: 'middle' })

/**
 * A shear of -180 on the x axis alone turns that axis round and leaves y as it was, so the one
 * arrow drawing points left on this bone. Keyframed translations are added to these resting
 * positions.
 */
const left: Partial<BoneEntry> = { x: -33.67, y: -1.3, shearX: -180 }
const right: Partial<BoneEntry> = { x: 34.02, y: -1.3 }

/**
 * The skeleton that both titles share. `bone` and `bone4` have fixed directions, while the caller
 * decides which way the fifth and sixth face. That choice must suit the keyframes passed in
 * `animation`, because those are offsets from the resting place.
 */
const title = (
  skin: string,
  sizesOf: { bar: [number, number]; words: [number, number, x: number, y: number]; arrow: [number, number] },
  bones: [fifth: Partial<BoneEntry>, sixth: Partial<BoneEntry>],
  arrows: string[],
  animation: NonNullable<SkeletonDocument['animations']>,
): SkeletonDocument => {
  // All four arrow slots use this one entry. A slot looks up its attachment under its own name, so
  // the entry is repeated for each slot in the skin.
  const arrowEntry = {
    jiantou: { name: `${skin}/jiantou`, x: -7.4, y: 1.3, width: sizesOf.arrow[0], height: sizesOf.arrow[1] },
  }
  // The numbers of slots and bones do not match: `jiantou2` hangs on `bone4` and `jiantou3` on
  // `bone5`. Keyframes for an arrow's place go by the bone, those for its colour by the slot.
  const carried = { jiantou: 'bone', jiantou2: 'bone4', jiantou3: 'bone5', jiantou4: 'bone6' } as Record<string, string>
  // Slots are drawn in list order, so the bar comes first, the words over it and the arrows on
  // top. The header's box fits the wider bar: its centre is at -0.09 + 1.09 = 1, and 694 units
  // around that run from -346 to 348.
  return {
    skeleton: header({ x: -346, y: -42, width: 694, height: 84, images: '../' }),
    bones: [
      { name: 'root' },
      { name: 'bone', parent: 'root', ...right },
      { name: 'bone2', parent: 'root', x: 0.44, y: 1.9 },
      { name: 'bone3', parent: 'root', x: -0.09, y: 2.43 },
      { name: 'bone4', parent: 'root', ...left },
      { name: 'bone5', parent: 'root', ...bones[0] },
      { name: 'bone6', parent: 'root', ...bones[1] },
    ],
    slots: [
      { name: 'tiao', bone: 'bone3', attachment: 'tiao' },
      { name: 'zi', bone: 'bone2', attachment: 'zi' },
      ...arrows.map(name => ({
        name,
        bone: carried[name] ?? 'bone',
        attachment: 'jiantou',
        blend: 'additive' as const,
      })),
    ],
    skins: [
      {
        name: skin,
        attachments: {
          tiao: { tiao: { name: `${skin}/tiao`, x: 1.09, y: -2.43, width: sizesOf.bar[0], height: sizesOf.bar[1] } },
          zi: {
            zi: {
              name: `${skin}/zi`,
              x: sizesOf.words[2],
              y: sizesOf.words[3],
              width: sizesOf.words[0],
              height: sizesOf.words[1],
            },
          },
          ...Object.fromEntries(arrows.map(name => [name, arrowEntry])),
        },
      },
    ],
    animations: animation,
  }
}

/**
 * Both are white and differ only in their last two digits, the alpha, so a fade between them does
 * not shift the colour.
 */
const clear = 'ffffff00'
const full = 'ffffffff'
/**
 * The first pair is invisible from 1.1667 to 1.2 and again until 0.1667. Its bones jump back to
 * their start at 1.2, within that gap, so the jump is not seen.
 */
const firstPair = tints([0, clear, 'stepped'], [0.1667, clear], [0.5, full], [1.1667, clear, 'stepped'], [1.2, clear])
/**
 * The first and last scale are equal, otherwise the words would jerk at each repeat.
 */
const pulse = { scale: sizes([0, 1], [0.6, 1.184], [1.2, 1]) }

/**
 * Here the arrows run outwards from the middle: `bone` goes from about 33 to 267 and `bone4` from
 * -28 to -272. `bone5` faces right and repeats the path of `bone`, `bone6` that of `bone4`, each
 * starting at 0.5667.
 */
export const countdown = () => {
  // The fade begins at 1.0667 and carries on over the loop's end. By 1.2 it has done 0.1333 of its
  // 0.6667 seconds, a fifth, which leaves alpha 0.8, or `cc`. The first key must therefore hold
  // the same value as the last.
  const secondPair = tints(
    [0, 'ffffffcc'],
    [0.5333, clear, 'stepped'],
    [0.5667, clear, 'stepped'],
    [0.7333, clear],
    [1.0667, full],
    [1.2, 'ffffffcc'],
  )
  const skin = '倒计时'
  return rig(
    'daojishi.png',
    511,
    45,
    {
      // The three are a pixel wider than the page, so the arrow leaves its edges free.
      [`${skin}/jiantou`]: piece(51, 74, arrow(51)),
      [`${skin}/tiao`]: piece(692, 82, bar(690)),
      [`${skin}/zi`]: piece(280, 59, words('投入倒计时', 40)),
    },
    title(
      skin,
      { bar: [692, 82], words: [280, 59, 0.56, -0.4], arrow: [51, 74] },
      [right, left],
      ['jiantou', 'jiantou3', 'jiantou2', 'jiantou4'],
      {
        animation: {
          bones: {
            bone: { translate: slides([0, -0.98], [1.1667, 232.5, 'stepped'], [1.2, -0.98]) },
            bone2: pulse,
            bone4: { translate: slides([0, 5.91], [1.1667, -238.41, 'stepped'], [1.2, 5.91]) },
            bone5: {
              translate: slides([0, 125.76], [0.5333, 232.5, 'stepped'], [0.5667, -0.98], [1.2, 125.76]),
            },
            bone6: {
              translate: slides([0, -126.72], [0.5333, -238.41, 'stepped'], [0.5667, 5.91], [1.2, -126.72]),
            },
          },
          slots: {
            jiantou: { color: firstPair },
            jiantou2: { color: firstPair },
            jiantou3: { color: secondPair },
            jiantou4: { color: secondPair },
          },
        },
      },
    ),
  )
}

/**
 * Here the arrows run inwards, so the ones that point right start at the left end: `bone` goes
 * from about -269 to -20, `bone4` from 269 to 19. The fifth and sixth bones are swapped against
 * `countdown`, so `bone5` now follows `bone4`. Its restart comes at 0.5667 and that of `bone6` at
 * 0.5, which is why their arrows need separate tints.
 */
export const fighting = () => {
  const skin = '争霸'
  return rig(
    '组 44 拷贝.png',
    440,
    44,
    {
      [`${skin}/jiantou`]: piece(53, 76, arrow(53)),
      // The bar is short enough for the arrow to fit beside it.
      [`${skin}/tiao`]: piece(694, 84, bar(652)),
      [`${skin}/zi`]: piece(169, 61, words('争霸中', 50)),
    },
    title(
      skin,
      { bar: [694, 84], words: [169, 61, 0.06, -1.4], arrow: [53, 76] },
      [left, right],
      ['jiantou', 'jiantou4', 'jiantou2', 'jiantou3'],
      {
        zhengba: {
          bones: {
            bone: { translate: slides([0, -302.89], [1.1667, -53.96, 'stepped'], [1.2, -302.89]) },
            bone2: pulse,
            bone4: { translate: slides([0, 302.17], [1.1667, 52.95, 'stepped'], [1.2, 302.17]) },
            bone5: {
              translate: slides(
                [0, 166.88],
                [0.2333, 117.03],
                [0.4333, 72.12],
                [0.5333, 52.95, 'stepped'],
                [0.5667, 302.17],
                [1.2, 166.88],
              ),
            },
            bone6: {
              translate: slides([0, -153.53], [0.4667, -53.96, 'stepped'], [0.5, -302.89], [1.2, -153.53]),
            },
          },
          slots: {
            jiantou: { color: firstPair },
            jiantou2: { color: firstPair },
            jiantou3: {
              color: tints(
                [0, 'ffffffcb'],
                [0.2333, 'ffffff72'],
                [0.5333, clear, 'stepped'],
                [0.5667, clear, 'stepped'],
                [0.7333, clear],
                [1.0667, full],
                [1.2, 'ffffffcb'],
              ),
            },
            jiantou4: {
              color: tints(
                [0, 'ffffffb2'],
                [0.4667, clear, 'stepped'],
                [0.5, clear, 'stepped'],
                [0.6667, clear],
                [1, full],
                [1.2, 'ffffffb2'],
              ),
            },
          },
        },
      },
    ),
  )
}

/*
 * Builds three effects as picture sequences on skeletons whose bones never move during the clip:
 * growth, spin and scatter are all drawn into the pictures. Each drawing function turns `part`,
 * its progress from 0 to 1, into SVG, and `series` pairs those drawings with a list of names. The
 * same list then keys the skin's attachments and the clip's picture changes, so a name changed in
 * one place only would break the link. Colour timelines and closing null keys end the effects.
 */
import { leaf } from '../kit/glaze'
import { disc, faded, halo, place, times } from '../kit/svg'
import { attachments, frame, header, numbered, piece, rig, series, shows, tints } from './kit'
import { aura, flash, glow, leafRing, swoosh } from './light'

/**
 * The numbers run singly up to 46 and then by twos, thirteen names in all. The clip ignores these
 * gaps and gives each name one frame, 0 to 12.
 */
const windNames = ['39', '40', '41', '42', '43', '44', '45', '46', '48', '50', '52', '54', '56'].map(
  number => `hit_bo_h_000${number}`,
)

/** A ring of wind that opens: strokes that chase each other, and leaves torn along. */
const wind = (part: number) => {
  // The exponent below 1 makes the ring open fast and then slow down: 54 at the start, about 112
  // halfway, 152 at the end.
  const r = 54 + 98 * part ** 0.75
  const thin = 1 - part
  // The central flash is gone once part passes 1 / 2.6, about 0.38; the zero also makes the
  // template below leave it out.
  const hot = Math.max(0, 1 - part * 2.6)
  const strokes = [
    [1, 0, 150, 40, '#DDF2FF'],
    [0.98, 176, 130, 34, '#FFFFFF'],
    [0.76, 70, 170, 26, '#C9E9FF'],
    [0.72, 262, 120, 22, '#FFFFFF'],
    [0.5, 20, 190, 16, '#B9E4FF'],
  ] as const
  // Smaller strokes turn further, which makes them chase the outer ones: over the whole run size 1
  // gains 210 * 0.5 = 105 degrees and size 0.5 gains 210. The added 4 keeps a stroke visible when
  // `thin` reaches 0.
  const drawn = strokes.map(([size, turn, sweep, thick, colour]) =>
    swoosh(r * size, turn + part * 210 * (1.5 - size), sweep * (0.55 + 0.45 * thin), thick * thin + 4, colour),
  )
  const leaves = times(7, i =>
    place(0, 0, i * 51 + part * 150, 1, leaf(0, -r * (0.62 + 0.13 * (i % 3)), 78, 0.11 + 0.08 * thin, '#FFFFFF')),
  )
  return `<g transform="scale(1 .8)">${aura(r * 1.08, '#9FD4FF', 0.35 + 0.35 * thin)}${drawn.join('')}${leaves}</g>${hot ? faded(hot, flash(r * 1.02)) : ''}`
}

/**
 * Both slots play the same pictures at the same place, a blue layer below and an additive one
 * above. The blue fades out by frame 10 and the additive by frame 12, so the effect ends as light
 * alone and needs no null key.
 */
export const holySkill = () =>
  rig(
    'zuo.png',
    285,
    782,
    series(windNames, part => piece(373, 323, wind(part))),
    {
      skeleton: header(),
      bones: [
        { name: 'root' },
        { name: '073', parent: 'root', x: 37.13, y: 29.28 },
        { name: 'bone2', parent: 'root', scaleX: 0.6, scaleY: 0.6 },
      ],
      slots: [
        { name: 'hit_bo_h_00039', bone: 'bone2', color: '003a96ff' },
        { name: 'hit_bo_h_39', bone: 'bone2', blend: 'additive' },
      ],
      skins: [
        {
          name: 'default',
          attachments: {
            hit_bo_h_00039: attachments(windNames, { x: 13.2, y: 21.73, width: 373, height: 323 }),
            hit_bo_h_39: attachments(windNames, { x: 13.2, y: 21.73, width: 373, height: 323 }),
          },
        },
      ],
      animations: {
        boom: {
          slots: {
            hit_bo_h_00039: {
              color: tints([frame(5), '003a96ff'], [frame(10), '003a9600']),
              attachment: shows(...windNames.map((name, k) => [frame(k), name] as const)),
            },
            hit_bo_h_39: {
              color: tints([frame(8), 'ffffffff'], [frame(12), 'ffffff00']),
              attachment: shows(...windNames.map((name, k) => [frame(k), name] as const)),
            },
          },
        },
      },
    },
  )

const fireNames = Array.from({ length: 14 }, (_, i) => `bz4_ (${i + 1})`)

/** A flower of fire: wreaths of petals open one after another, then leave as burning leaves. */
const fire = (part: number) => {
  // The petals start at half size and are fully open at part 0.38, just after burning sets in at
  // 0.35.
  const open = Math.min(1, 0.5 + part * 1.3)
  const burnt = Math.max(0, part - 0.35) / 0.65
  const wreath = (count: number, size: number, colour: string, turn: number, away: number) =>
    leafRing(count, 4 + away * burnt, size * open * (1 - 0.66 * burnt), colour, turn + part * 40, 10 + 30 * burnt)
  // Larger, darker wreaths come first so that the paler ones lie on top. The white core has faded
  // out when `burnt` reaches 0.5, at part 0.675.
  return `<g transform="translate(0 2) scale(.78 .7)">${burnt < 0.8 ? glow(96 * open, '#FF5A1F', 0.5 * (1 - burnt)) : ''}${wreath(9, 0.5, '#C9302B', 0, 74)}${wreath(9, 0.44, '#FF6A2B', 20, 66)}${wreath(7, 0.34, '#FFB02E', 4, 52)}${wreath(6, 0.22, '#FFF2B0', 30, 38)}
    ${burnt < 0.5 ? faded(1 - burnt * 2, disc(0, 0, 40 * open, halo('#FFFFFFff', '#FFF2B0ee@40', '#FFB02E00'))) : ''}</g>`
}

export const nightSkill = () =>
  rig(
    'you.png',
    174,
    514,
    series(fireNames, part => piece(210, 188, fire(part))),
    {
      skeleton: header(),
      bones: [{ name: 'root' }, { name: 'bone', parent: 'root', scaleX: 0.38, scaleY: 0.38 }],
      slots: [{ name: 'bz4_ (1)', bone: 'bone' }],
      skins: [
        {
          name: 'default',
          attachments: { 'bz4_ (1)': attachments(fireNames, { x: 3.08, y: 9.86, width: 210, height: 188 }) },
        },
      ],
      animations: {
        boom: {
          slots: {
            'bz4_ (1)': {
              color: tints([frame(9), 'ffffffff'], [frame(13), 'ffffff00']),
              attachment: shows(...fireNames.map((name, k) => [frame(k), name] as const), [frame(14), null]),
            },
          },
        },
      },
    },
  )

const starNames = numbered('boom_down_', 1, 6, 2)

/** A star of leaves around a flash: the leaves fly off, the flash thins to a wave. */
const star = (part: number) => {
  const away = 5 + 60 * part ** 0.8
  // `part` must not exceed 1, since a negative base with a fractional exponent gives NaN. The
  // leaves shrink from 0.65 to 0.13.
  const size = 0.52 * (1 - part) ** 0.7 + 0.13
  const leaves = times(8, i =>
    place(0, 0, i * 45 + 12, 1, leaf(0, -away, 0, size * (i % 2 ? 0.66 : 1), i % 2 ? '#FF9E2B' : '#FFD93D')),
  )
  return `${aura(62 + 52 * part, '#FFE9A0', 0.75 * (1 - part) + 0.1)}${leaves}${leafRing(8, away * 0.6, size * 0.5, '#FFF7D0', 34)}
    ${part < 0.6 ? faded(1 - part / 0.6, flash(84 - 40 * part, '#FFFDEB')) : ''}`
}

export const hit = () => {
  // Start frames of the six pictures: the first three last one frame each, the others two. A
  // seventh name would fall back to frame 0 and break the order of the keys, so extend this list
  // along with the names.
  const shown = [0, 1, 2, 3, 5, 7]
  const frames = shows(...starNames.map((name, k) => [frame(shown[k] ?? 0), name] as const), [frame(9), null])
  // The additive slot is transparent at rest and becomes visible only through the clip's colour
  // keys. Its extra null at frame 15 hides nothing new after the one at frame 9, but it is the
  // clip's last key.
  return rig(
    'shouji.png',
    811,
    138,
    series(starNames, part => piece(377, 351, star(part))),
    {
      skeleton: header(),
      bones: [
        { name: 'root' },
        { name: 'bone', parent: 'root', scaleX: 0.16, scaleY: 0.18 },
        { name: '054', parent: 'root', x: 41.89, y: 58.08 },
      ],
      slots: [
        { name: 'boom_down_01', bone: 'bone' },
        { name: 'boom_down_1', bone: 'bone', color: 'ffffff00', blend: 'additive' },
      ],
      skins: [
        {
          name: 'default',
          attachments: Object.fromEntries(
            ['boom_down_01', 'boom_down_1'].map(slot => [
              slot,
              attachments(starNames, { x: -8.45, y: 22.62, width: 377, height: 351 }),
            ]),
          ),
        },
      ],
      animations: {
        show: {
          slots: {
            boom_down_01: { attachment: frames },
            boom_down_1: {
              color: tints([0, 'ffffffff', 'stepped'], [frame(1), 'ffffffff'], [frame(7), 'ffffff00']),
              attachment: [...frames, { time: frame(15), name: null }],
            },
          },
        },
      },
    },
  )
}

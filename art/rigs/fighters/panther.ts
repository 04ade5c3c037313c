/*
 * Builds the panther's rig: one table of named pictures, and a skeleton whose slots and animations
 * refer to those names. Limb drawings come from the shared figure, and a map from limb to picture
 * name ties them to the slots that dress makes. The moves are worked out first, because dress
 * needs them to make its slots, attachments and animations, and rig then joins that result with
 * the pictures and bones. The frame lists of the trails serve both as picture names and as frames
 * of the moves, so the two cannot drift apart.
 */
import { chiyan, fighter } from '../../cast/fighter'
import type { Region } from '../../output/rig'
import { header, numbered, rig, series } from '../kit'
import { dress, figureBones, regionOf } from './figure'
import { shadow, smallest, square } from './fox'
import { type LimbName, limbsOf } from './limbs'
import { pantherMoves } from './moves'
import { arc, burst, flame, gather, smoke, streak } from './trails'

const limbs = limbsOf(chiyan)

/** The faces that change stand in the second group, the body in the first. */
const faces: LimbName[] = [
  'nearEye',
  'farEye',
  'nearGlare',
  'farGlare',
  'nearShut',
  'farShut',
  'mouth',
  'shout',
  'grit',
]
/**
 * Names are dealt out by position to the limbs that are not faces: a1 to a23 first, then the three
 * with a dot. That makes 26, and a further limb would get undefined as its name.
 */
const bodyNames = [...Array.from({ length: 23 }, (_, i) => `a${i + 1}`), ...['a6.1', 'a12.1', 'a17.1']]
const names = Object.fromEntries([
  ...faces.map((limb, i) => [limb, `b${i + 1}`]),
  ...(Object.keys(limbs) as LimbName[]).filter(limb => !faces.includes(limb)).map((limb, i) => [limb, bodyNames[i]]),
]) as Record<LimbName, string>

const groups = { c: 10, d: 11, e: 10, f: 11, g: 10, h: 18, i: 9, j: 16, k: 12, l: 14 }
/**
 * The number beside a name picks a limb from smallest, with the skull where that list has run out.
 * It starts again at 0 for each letter, so c1 and d1 show the same limb, while the four odd names
 * take 9 to 12.
 */
const small = [
  ...Object.entries(groups).flatMap(([letter, count]) =>
    Array.from({ length: count }, (_, i) => [letter + (i + 1), i] as const),
  ),
  ...['i4.1', 'i4.3', 'i10(1)', 'i11(2)'].map((name, i) => [name, 9 + i] as const),
]

const fist = numbered('huo/shouhuo1_', 0, 9)
const punch = ['m1', 'm2', 'm3', 'm4'].map(name => `near2/${name}`)
const blast = numbered('eff1/skill2/dg_', 7, 19)

const regions: Record<string, Region> = {
  ...Object.fromEntries((Object.keys(limbs) as LimbName[]).map(limb => [names[limb], regionOf(limbs[limb])])),
  ...Object.fromEntries(small.map(([name, i]) => [name, regionOf(limbs[smallest[i] ?? 'skull'], 1 / 3)])),
  YinYing: shadow(95),
  diepng: { width: 90, height: 134, drawing: fighter(chiyan), box: [-150, -408, 280, 416] },
  ...series(numbered('huo/chongquan_huo_', 0, 11), part => square(48, flame(part))),
  ...series(
    numbered('huo/gouquan_huo_', 0, 9).filter(name => !name.endsWith('3')),
    part => square(48, flame(part)),
  ),
  ...series(
    [1, 3, 5, 7, 9, 11].map(number => `huo/hqiuq (${String(number).padStart(2, '0')})`),
    part => square(48, smoke(part)),
  ),
  ...series(fist, part => square(110, flame(part))),
  'huo/SFX_qinbg': square(48, burst(0.1)),
  ...series(numbered('lasi/juqi_100_', 0, 10), part => square(48, gather(part))),
  ...series(blast, part => square(110, arc(part))),
  ...series(punch, part => square(112, streak(part))),
}

export const night = () => {
  const ember = 'ff8a3a'
  const bone = (role: string) => role
  const moves = pantherMoves([
    { at: 0.4667, frames: punch, x: 150, y: 206, turn: 4, size: 1, colour: ember },
    { at: 0.4333, frames: blast.slice(0, 9), x: 70, y: 190, turn: 0, size: 1.25, colour: ember },
    { at: 0.4333, frames: blast, x: 110, y: 190, turn: 0, size: 1.6, flip: true, colour: ember },
  ])
  const { slots, attachments, animations } = dress(
    chiyan,
    { bone, region: limb => names[limb], shadow: 'YinYing' },
    moves,
    [...punch, ...blast],
  )
  // The root shrinks its children to a fifth, so a length of 150 below it measures 30 in the
  // world. Shadow and trail hang beside whole, which keeps its squash and stretch off them.
  return rig('you1.png', 1032, 523, regions, {
    skeleton: header({ x: -31, y: -2, width: 62, height: 84, images: './images/' }),
    bones: [
      { name: 'root', scaleX: 0.2, scaleY: 0.2 },
      { name: 'shadow', parent: 'root' },
      { name: 'whole', parent: 'root' },
      ...figureBones(bone),
      { name: 'trail', parent: 'root' },
    ],
    slots,
    skins: [{ name: 'default', attachments }],
    animations,
  })
}

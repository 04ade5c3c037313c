/*
 * Builds the fox's complete rig: its picture regions, a skeleton of ten bodies, and the animations
 * of the one body that is dressed. Region names are worked out once, when the module loads, from
 * the key order of `limbsOf`, and serve both the region table and the attachments. `holy` calls
 * `skeleton` first, because that call also yields the map from roles to the idle body's bone
 * names. `dress` needs that map to hang limbs and key moves on the right bones.
 */
import type { BoneEntry } from '#/games/kit/skeleton/document'

import { fighter, qinglan } from '../../cast/fighter'
import { halo, oval } from '../../kit/svg'
import type { Region } from '../../output/rig'
import { header, numbered, rig, series } from '../kit'
import { dress, figureBones, regionOf } from './figure'
import { type LimbName, limbsOf } from './limbs'
import { foxMoves } from './moves'
import { arc, streak } from './trails'

const limbs = limbsOf(qinglan)

/** The part of a body that a limb belongs to, as regions and bones name it. */
const partOf = (name: LimbName) => {
  // The tests are case-sensitive and the first match wins. `farForeArm` gives `Rshou` and
  // `foreArm` gives `Lshou`; whatever matches nothing, such as `collar` or `scarf`, ends as
  // `shenti`.
  if (/Eye|Glare|Shut/.test(name)) return 'yan'
  if (/Arm|Glove|glove/.test(name)) return /^far/.test(name) ? 'Rshou' : 'Lshou'
  if (/Thigh|Shin|Boot|thigh|shin|boot/.test(name)) return /^far/.test(name) ? 'Rtui' : 'Ltui'
  if (/Ear|Crest/.test(name)) return 'fa'
  if (/mouth|shout|grit/.test(name)) return 'zui'
  if (/belt/.test(name)) return 'yao'
  return name === 'skull' ? 'tou' : 'shenti'
}

/**
 * The key order of the object in `limbsOf` sets the numbers in the names below, so moving a limb
 * there renames regions here.
 */
const order = Object.keys(limbs) as LimbName[]
/**
 * These four carry fixed names outside the count. The shut eyes are not among them and are
 * numbered like other limbs.
 */
const eyeNames: Partial<Record<LimbName, string>> = {
  nearEye: 'idle_yan_11_1',
  nearGlare: 'idle_yan_11_2',
  farEye: 'idle_yan_12_1',
  farGlare: 'idle_yan_12_2',
}
const plain = order.filter(name => !eyeNames[name])
const idleNames = Object.fromEntries(
  order.map(name => {
    // Numbers above 10 move up by two, which leaves 11 and 12 to the eyes. The skull becomes
    // `idle_tou_01`, the mouth `idle_zui_10`, and the shout, eleventh in line, `idle_zui_13`. For
    // a fixed eye name the index is -1, but the result goes unused.
    const layer = plain.indexOf(name) + 1
    return [name, eyeNames[name] ?? `idle_${partOf(name)}_${String(layer > 10 ? layer + 2 : layer).padStart(2, '0')}`]
  }),
) as Record<LimbName, string>

// prettier-ignore
const sets = {
  run1: 23, run2: 13, near1: 14, near2: 11, far1: 13, far2: 12, far3: 12, skill1: 14, skill2: 14, skill3: 14, skill4: 12, skill5: 24, die: 16,
}

/** The limbs that a small set repeats, most telling first. */
// prettier-ignore
export const smallest: LimbName[] = [
  'skull', 'trunk', 'upperArm', 'foreArm', 'glove', 'thigh', 'shin', 'boot', 'farUpperArm', 'farGlove', 'farThigh', 'farBoot', 'belt', 'nearEye',
  'farEye', 'mouth', 'nearEar', 'farEar', 'farForeArm', 'farShin', 'scarf', 'collar', 'topCrest', 'scarfEnd',
]

const attack1 = numbered('effects/attack1/', 0, 6)
/**
 * The frames skip 1, and the prefix holds four zeros, so a two-digit number would make a longer
 * name than the rest.
 */
const attack2 = [0, 2, 3, 4].map(number => `effects/attack2/0000${number}`)

/**
 * The box stays 240 units wide whatever the pixel size, matching the 240 by 240 trail attachment
 * in `dress`.
 */
export const square = (size: number, drawing: string): Region => ({
  width: size,
  height: size,
  drawing,
  box: [-120, -120, 240, 240],
})
/**
 * The box repeats the 190 by 16 of the shadow attachment in `dress`. A width of 95 gives half a
 * pixel per unit both ways.
 */
export const shadow = (width: number): Region => ({
  width,
  height: 8,
  drawing: oval(0, 0, 95, 8, halo('#1E1530aa', '#1E153077@60', '#1E153000')),
  box: [-95, -8, 190, 16],
})

/**
 * Every set counts its own limbs from 1 in the order of `smallest`, at a third of full size: the
 * near eye, fourteenth there, becomes `skill1_yan_14`. A count beyond the 24 limbs listed would
 * add nothing.
 */
const regions: Record<string, Region> = {
  ...Object.fromEntries(order.map(name => [idleNames[name], regionOf(limbs[name])])),
  ...Object.fromEntries(
    Object.entries(sets).flatMap(([set, count]) =>
      smallest
        .slice(0, count)
        .map((name, i) => [`${set}_${partOf(name)}_${String(i + 1).padStart(2, '0')}`, regionOf(limbs[name], 1 / 3)]),
    ),
  ),
  die: { width: 90, height: 134, drawing: fighter(qinglan), box: [-150, -408, 280, 416] },
  bu_jiaodi: regionOf(limbs.boot, 1 / 3),
  bu_jiaodia: regionOf(limbs.farBoot, 1 / 3),
  yingzi: shadow(95),
  ...series(attack1, part => square(72, arc(part))),
  ...series(attack2, part => square(66, streak(part))),
}

/**
 * The idle body comes first, so its bones take the lowest numbers among the bodies that share the
 * `idle` prefix.
 */
const groups = ['idle', 'S1', 'S2', 'Run', 'Run1', 'N2', 'S3', 'die', 'N1', 'F1'] as const
const places: Record<(typeof groups)[number], [x: number, y: number]> = {
  idle: [0, 0],
  S1: [-2910.95, 792.68],
  S2: [-2467.35, 792.04],
  Run: [-875.57, 777.01],
  Run1: [-1475.35, 777.01],
  N2: [-2133.9, 0],
  S3: [-2060.81, 792.68],
  die: [-3328.39, 0],
  N1: [-2679.92, 0],
  F1: [-1486.55, 0],
}

// prettier-ignore
const stems: Record<string, string> = {
  hip: 'fu', chest: 'xiong', head: 'tou', eye: 'yan', farEye: 'yan', mouth: 'zui', beltEnd: 'yao',
  arm: 'Lshou', farArm: 'Rshou', leg: 'Ltui', farLeg: 'Rtui',
}
/** Chains that the idle body leaves still: fingers, strands of hair, lids. */
const still: [stem: string, parent: string, count: number][] = [
  ['Lshou', 'arm3', 8],
  ['Rshou', 'farArm3', 8],
  ['fa', 'head', 12],
  ['Ltui', 'leg3', 3],
  ['Rtui', 'farLeg3', 3],
  ['yan', 'head', 4],
  ['zui', 'mouth', 2],
  ['fu', 'hip', 2],
]
const zoom = 1.245

/** Ten bodies stand side by side, one for each set of actions; only the idle one is dressed. */
const skeleton = () => {
  // Shared by all ten bodies, which keeps bone names apart across the skeleton. Arm bones of the
  // idle body run `idle_Lshou`, `idle_Lshou2`, `idle_Lshou3`, its eight still ones go on to 11,
  // and the next body starts at 12.
  const used = new Map<string, number>()
  const numberedName = (stem: string) => {
    const count = (used.get(stem) ?? 0) + 1
    used.set(stem, count)
    return count > 1 ? stem + count : stem
  }
  const idle = new Map<string, string>()
  const bones: BoneEntry[] = [
    { name: 'root', scaleX: 0.4, scaleY: 0.4 },
    { name: 'base', parent: 'root', scaleX: 0.4, scaleY: 0.4 },
    ...groups.map(name => ({ name, parent: 'base', x: places[name][0], y: places[name][1] })),
  ]
  for (const group of groups) {
    const like = ['Run', 'Run1', 'N2', 'die'].includes(group) ? 'Run' : 'idle'
    // Fresh for each body and seeded with `whole`, so the top bone keeps the body's name and takes
    // no number.
    const names = new Map([['whole', `${group}_body`]])
    const nameOf = (role: string) => {
      // A role asked for again, as a parent is for each child, must return its first name; a new
      // number would point to a bone that does not exist.
      const known = names.get(role)
      if (known) return known
      // The final digit is dropped before the lookup, so `arm1` to `arm3` share one stem. Roles
      // without a stem, such as ears, crests and scarf, fall back to `fa`.
      const name = numberedName(`${like}_${stems[role.replace(/\d$/, '')] ?? 'fa'}`)
      names.set(role, name)
      return name
    }
    bones.push({ name: `${group}_body`, parent: group, scaleX: zoom, scaleY: zoom }, ...figureBones(nameOf))
    for (const [stem, parent, count] of still) {
      // Each still bone hangs 6 units below the one before it, so the count gives the length of a
      // single chain and not a number of branches.
      let last = nameOf(parent)
      for (let i = 0; i < count; i++) {
        const name = numberedName(`${like}_${stem}`)
        bones.push({ name, parent: last, y: -6 })
        last = name
      }
    }
    // Roles of the other nine bodies are dropped here, which is why moves reach the idle body
    // alone.
    if (group === 'idle') names.forEach((name, role) => idle.set(role, name))
    const controls =
      group === 'F1' ? ['Rtui2'] : ['idle', 'S1', 'S2', 'S3', 'N1', 'N2'].includes(group) ? ['Ltui2', 'Rtui2'] : []
    for (const control of controls) bones.push({ name: `K_${group}_${control}`, parent: group, color: 'ff3f00ff' })
    if (group === 'N1') bones.push({ name: 'K_N1_Rtui1', parent: nameOf('farLeg2'), color: 'ff3f00ff' })
  }
  // This bone has no offset from `base` and the idle body stands at (0, 0) with the same zoom, so
  // shadow and trail lie in that figure's units. They are not children of its body and stay put
  // when it moves.
  bones.push(
    { name: 'ground', parent: 'base', scaleX: zoom, scaleY: zoom },
    { name: 'shadow', parent: 'ground' },
    { name: 'trail', parent: 'ground' },
  )
  return { bones, idle }
}

export const holy = () => {
  const { bones, idle } = skeleton()
  const names = {
    bone: (role: string) => idle.get(role) ?? role,
    region: (limb: LimbName) => idleNames[limb],
    shadow: 'yingzi',
  }
  const azure = '8cc8ff'
  // Given in the order near blow, second near blow, skill. Each starts shortly before the `strike`
  // key of its move: 0.4667 and 0.4333 before 0.5, and 0.3333 before 0.4.
  const moves = foxMoves([
    { at: 0.4667, frames: attack2, x: 150, y: 206, turn: 4, size: 1, colour: azure },
    { at: 0.4333, frames: attack1, x: 70, y: 190, turn: 0, size: 1.25, colour: azure },
    { at: 0.3333, frames: attack1, x: 100, y: 210, turn: 0, size: 1.7, colour: azure },
  ])
  // A trail can show only frames listed here, so both series are passed whole.
  const { slots, attachments, animations } = dress(qinglan, names, moves, [...attack1, ...attack2])
  return rig('左 1.png', 2017, 142, regions, {
    skeleton: header({ x: -31.25, y: -5.06, width: 64.1, height: 82.21, images: './images/' }),
    bones,
    slots,
    skins: [{ name: 'default', attachments }],
    animations,
  })
}

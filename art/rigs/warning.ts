/*
 * Draws the pieces of a warning banner and joins them into a skeleton with one animation of 1.3333
 * seconds. The background and plate open sideways from nothing, the large word shrinks into place,
 * and the frame and the lower line of text fade in. After that a glint crosses, two glows drift
 * apart and a second copy of the frame flashes. Pictures, bones, slots and attachments find each
 * other by name alone, and two small helpers build the long names for both sides.
 */
import { leaf } from '../kit/glaze'
import { lettering } from '../kit/lettering'
import { across, block, both, disc, down, faded, halo, line, shape, times } from '../kit/svg'
import { header, moves, piece, rig, sizes, slides, tints } from './kit'

/**
 * Keep this at six digits. The glow appends two more for the alpha, as in `#C04BE066`.
 */
const danger = '#C04BE0'

/** Night that fades to both ends, with slanted stripes of danger along its edges. */
const ground = () => {
  // The 31 stripes stand 36 apart, from -560 to 520, once along the top and once along the bottom.
  // The outer six on each side fade: stripe 0 and stripe 30 both take `22`, stripe 5 and stripe 25
  // both take `cc`.
  return `${block(-540, -150, 1080, 300, 0, across('#1E183800', '#2A1048e6@16', '#4A1260f2@50', '#2A1048e6@84', '#1E183800'))}
    ${faded(
      0.85,
      times(31, i =>
        shape(
          `M${-560 + i * 36}-132l18-18h18l-18 18ZM${-560 + i * 36} 150l18-18h18l-18 18Z`,
          i < 6 || i > 24 ? `#FFE344${['22', '44', '66', '88', 'aa', 'cc'][Math.min(i, 30 - i)]}` : '#FFE344',
        ),
      ),
    )}`
}

/**
 * Drawn at half its final size, since the skin doubles 426 × 125 to 852 × 250. Both shapes are
 * transparent at their ends, so the plate melts into the ground.
 */
const plate = () =>
  `${shape('M-204-50H204L186 50H-186Z', across('#4A1A5C00', '#7A2BB0@24', '#9A35C4@50', '#7A2BB0@76', '#4A1A5C00'))}${shape('M-150-50H150L146-26H-146Z', across('#ffffff00', '#ffffff38@50', '#ffffff00'))}`

/** A jelly frame that drips at its lower edge, a leaf at each end. */
const frame = () =>
  `${line('M-184-48H184Q198-48 196-34L184 36Q182 46 168 46H-168Q-182 46-184 36L-196-34Q-198-48-184-48Z', 9, down('#FF9BE8', danger, '#7A2BB0'))}${line('M-176-50H60', 3, '#ffffffaa')}
   ${[-120, -84, 40, 108, 136].map((x, i) => line(`M${x} 46v${[14, 7, 18, 9, 15][i]}`, 9, danger)).join('')}${both(side => leaf(side * 196, 0, side * 90, 0.085, '#FFE344'))}`

export const warning = () => {
  // Returns an object with a single entry, ready to be spread into the regions under its full
  // name.
  const at = (name: string, width: number, height: number, drawing: string) => ({
    [`ddz_jinggao_${name}_ani`]: piece(width, height, drawing),
  })
  // The size given to each piece is repeated as width and height in the skin below. Change both
  // together, or the picture will be stretched.
  const regions = {
    bg: piece(1080, 484, ground()),
    ...at('di', 426, 125, plate()),
    ...at(
      't1',
      243,
      155,
      `<g transform="scale(1 .62)">${disc(0, 0, 120, halo('#FF9BE8cc', `${danger}66@40`, `${danger}00`))}</g>`,
    ),
    ...at('tb', 427, 150, frame()),
    ...at(
      'x',
      226,
      16,
      `${shape('M-110 0Q0-9 110 0Q0 9-110 0Z', across('#FFFFFF00', '#FFFFFF@50', '#FFFFFF00'))}${disc(0, 0, 7, '#FFFFFF')}`,
    ),
    ...at(
      'zi',
      211,
      105,
      lettering('警告', 0, 35, 98, {
        face: 'qingke',
        fill: '#FFE344',
        rim: 5,
        rimColour: '#2A0E52',
        anchor: 'middle',
        spacing: 4,
      }),
    ),
    // The narrow face writes 入 like 八.
    ...at(
      'zi01',
      402,
      69,
      lettering('糖果杀手即将入侵', 0, 17, 47, { face: 'noto', rim: 4, rimColour: '#2A0E52', anchor: 'middle' }),
    ),
  }
  // Must spell names exactly as `at` does, since attachments without a name of their own are
  // matched to regions by their key.
  const n = (name: string) => `ddz_jinggao_${name}_ani`
  const bone = (name: string, parent: string, x = 0, y = 0) => ({ name, parent, x, y })
  // By default a slot, its bone and its attachment share one name. `bg` departs from that and
  // hangs on the plate's bone, so the two open together. When `additive` is false the spread adds
  // nothing and the slot has no `blend` key.
  const slot = (name: string, on = name, attachment = name, additive = false) => ({
    name,
    bone: on,
    attachment,
    ...(additive && { blend: 'additive' as const }),
  })
  // `dim` is white at alpha 100 of 255, about 0.39.
  const [clear, dim, full] = ['ffffff00', 'ffffff64', 'ffffffff']
  // Both glows use these keys. They stay hidden until 0.5, the moment they start to move, and are
  // gone at 1.3333 when they reach 260 units to either side.
  const glow = { color: tints([0, clear], [0.5, clear], [0.8333, dim], [1.3333, clear]) }
  // One entry serves both glow slots, which differ only in their bones. Scaling makes it 364.5 ×
  // 201.5.
  const t1 = { [n('t1')]: { width: 243, height: 155, scaleX: 1.5, scaleY: 1.3 } }
  // The frame is shown twice from the same picture. The second, additive copy flashes at 0.5,
  // 0.8333 and 1.1667, the even places in its list of times; place 0 is excluded so that it starts
  // dark.
  const tb = { [n('tb')]: { width: 427, height: 150 } }
  // Parents stand before their children in the bones, and slots later in the list cover earlier
  // ones, so the large word lies on top. The glint starts at -192.11 - 109.57, about -302, and
  // travels 394.79 units to about 93.
  return rig('warning.png', 803, 246, regions, {
    skeleton: header({ x: -540, y: -242, width: 1080, height: 484, images: '' }),
    bones: [
      { name: 'root' },
      bone('bone', 'root'),
      bone(n('di'), 'bone'),
      bone(n('t1'), 'root'),
      bone(`${n('t1')}2`, 'root'),
      bone(n('tb'), 'bone', -31.31, 29.88),
      bone(n('x'), 'bone', -192.11, -89.65),
      bone(n('zi01'), 'bone', 9.96, -64.03),
      bone(n('zi'), 'bone', -9.96, 41.27),
      bone('bone2', 'root'),
    ],
    slots: [
      slot('bg', n('di')),
      slot(n('di')),
      slot(n('t1'), n('t1'), n('t1'), true),
      slot(`${n('t1')}2`, `${n('t1')}2`, n('t1'), true),
      slot(n('tb')),
      slot(`${n('tb')}2`, n('tb'), n('tb'), true),
      slot(n('zi01')),
      slot(n('x')),
      slot(n('zi')),
    ],
    skins: [
      {
        name: 'default',
        attachments: {
          bg: { bg: { width: 1080, height: 484 } },
          [n('di')]: { [n('di')]: { width: 426, height: 125, scaleX: 2, scaleY: 2 } },
          [n('t1')]: t1,
          [`${n('t1')}2`]: t1,
          [n('tb')]: tb,
          [`${n('tb')}2`]: tb,
          [n('zi01')]: { [n('zi01')]: { width: 402, height: 69 } },
          [n('x')]: { [n('x')]: { x: -109.57, width: 226, height: 16 } },
          [n('zi')]: { [n('zi')]: { width: 211, height: 105 } },
        },
      },
    ],
    animations: {
      ddz_jinggao_ani: {
        bones: {
          [n('di')]: { scale: moves([0, [0, 1]], [0.1667, [0, 1]], [0.3333, [1, 1]]) },
          [n('zi')]: { scale: sizes([0, 3], [0.2333, 0.8], [0.3, 1]) },
          [n('zi01')]: { translate: moves([0, [0, 0]], [0.2333, [0, -21.87]], [0.3667, [0, 8]], [0.4333, [0, 0]]) },
          [n('x')]: { translate: slides([0.4333, 0], [1.3333, 394.79]) },
          [n('t1')]: { translate: slides([0.5, 0], [1.3333, 260]) },
          [`${n('t1')}2`]: { translate: slides([0.5, 0], [1.3333, -260]) },
        },
        slots: {
          [n('zi')]: { color: tints([0, clear], [0.2333, full]) },
          [n('tb')]: { color: tints([0, clear], [0.1667, clear], [0.3333, full]) },
          [n('zi01')]: { color: tints([0, clear], [0.2333, clear], [0.3667, full]) },
          [`${n('tb')}2`]: {
            color: tints(
              ...([0, 0.3333, 0.5, 0.6667, 0.8333, 1, 1.1667, 1.3333] as const).map(
                (time, i) => [time, i > 0 && i % 2 === 0 ? full : clear] as const,
              ),
            ),
          },
          [n('x')]: { color: tints([0, clear], [0.4, clear], [0.8333, full], [1.3333, clear]) },
          [n('t1')]: glow,
          [`${n('t1')}2`]: glow,
        },
      },
    },
  })
}

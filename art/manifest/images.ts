/*
 * Draws the app's general images: backgrounds, a park map with its buildings, wallet pictures,
 * status signs and cards. Small parts such as stars, trees and houses are functions that place
 * themselves by position and size, and larger scenes are put together from them, back to front.
 * Some parts are finished strings made at load, others are drawn on demand. Nested folders add up
 * to the path, so the spring ends up at assets/images/prototype/world/spring.png.
 */
import { cloud, glow, morning } from '../cast/scenery'
import { lion } from '../cast/lion'
import { coral, gold, mint, mix, violet } from '../kit/colours'
import { contactShadow, gloss, grain, leaf } from '../kit/glaze'
import { icon } from '../kit/icons'
import { lettering } from '../kit/lettering'
import {
  block,
  both,
  cycle,
  disc,
  down,
  faded,
  line,
  oval,
  place,
  scatter,
  shape,
  slant,
  sphere,
  sprite,
  times,
} from '../kit/svg'
import { inFolder, type Picture, picture, scene } from './row'

/**
 * Ramps for the gem icon run from dark to light, the reverse of the roof lists further down.
 */
const violetGem = [violet.deep, violet.own, '#C6B8FF', '#FFFFFF']
const five = [violet.own, coral, '#FFC53A', mint, '#41B9EC']
const wood = down('#D9A066', '#B97846', '#8A5230')

/**
 * Each star takes four numbers in order: x, y, radius and opacity. For numbers from 0 to 1 the
 * radius lies between 1.5 and 5 and the opacity between 0.35 and 0.95, so no star vanishes. The
 * width goes into the name for scatter, which gives skies of different widths different names.
 */
const stars = (width: number, height: number, count: number) => {
  const random = scatter(`stars ${width}`)
  return times(count, () =>
    disc(
      Math.round(random() * width),
      Math.round(random() * height),
      1.5 + random() * 3.5,
      '#fff',
      `opacity="${(0.35 + random() * 0.6).toFixed(2)}"`,
    ),
  )
}
/**
 * The glow is placed by share of the size: on 1080 by 2400 it sits at 810, 720 with a radius of
 * 540. Stars come last so that they shine over it. Their count stays at 120, so a small card has a
 * denser sky than a full screen.
 */
const night = (width: number, height: number) =>
  block(0, 0, width, height, 0, down('#241B52', '#3E2F85', '#7B5FC4')) +
  glow(width * 0.75, height * 0.3, width * 0.5, '#C04BE066') +
  stars(width, height, 120)

/**
 * The origin is the foot of the trunk and the crown reaches up to 262 above it, times the size.
 * The glowing tree, with its foot at 1110 and a size of 3.8, therefore ends near 114. Callers who
 * pass no colours get the green set.
 */
const tree = (x: number, y: number, size: number, [light, own, deep] = ['#B4F2DC', '#43C79E', '#1F8C74']) =>
  place(
    x,
    y,
    0,
    size,
    `${shape('M-22 0L-14-110H14L22 0Z', wood)}${disc(-52, -130, 62, sphere(light, own, deep))}${disc(52, -130, 62, sphere(light, own, deep))}${disc(0, -186, 76, sphere(light, own, deep))}${gloss(-28, -216, 22, 11, 0.5)}`,
  )

// Houses of the park: walls, a door and a roof with leaves for eaves, standing on 0,0, 400 wide.
const house = (height: number, roof: string[], floors = 1) =>
  `${contactShadow(0, 0, 210, 24)}${block(-140, -height * 0.55, 280, height * 0.55, 18, down('#FFF7E8', '#EBD6B8'))}
  ${both(side => block(side * 92 - 22, -height * 0.38, 44, 54, 12, '#8A6CF2'))}${shape(`M-36 0V-${height * 0.2}Q0-${height * 0.36} 36-${height * 0.2}V0Z`, wood)}
  ${times(floors, i => place(0, -height * (0.52 + i * 0.2), 0, 1 - i * 0.3, shape('M-206 10Q-110-20-76-116Q0-140 76-116Q110-20 206 10Q0 40-206 10Z', down(...roof)) + gloss(-70, -70, 40, 12, 0.45)))}
  ${leaf(0, -height * (0.52 + (floors - 1) * 0.2) - 100, 0, 0.4, gold.deep)}`
/**
 * Roof colours run from light at the top to deep at the eaves, as the gradient reads them
 * downwards.
 */
const violetRoof = [violet.light, violet.own, violet.deep]
const coralRoof = ['#FFB0B4', coral, '#C93A5A']
const mintRoof = ['#B4F2DC', mint, '#1F8C74']

/**
 * The prefix is added here so that the park's pieces share one folder.
 */
const spot = (file: string, width: number, height: number, drawing: () => string) =>
  picture(`world/${file}.png`, width, height, drawing)
/**
 * Returns a drawing function and not a drawing, so that the result can be handed straight to spot.
 * The temple calls it at once instead, to lay its plaque on top.
 */
const fitted =
  (width: number, height: number, roof: string[], floors = 1) =>
  () => {
    // The smaller ratio wins, so the house fits both ways; 440 leaves room around walls and eaves,
    // and an upper floor needs 510 in height instead of 390. For 453 by 411 the ratios are 1.03
    // and 1.05, so the width decides; for 468 by 372 they are 1.06 and 0.95, so the height does.
    const size = Math.min(width / 440, height / (floors > 1 ? 510 : 390))
    // The ground line stays above the lower edge by the shadow's half height, 24 times the size,
    // plus 6, or the shadow would be cut off.
    return place(width / 2, height - 24 * size - 6, 0, size, house(floors > 1 ? 400 : 300, roof, floors))
  }

/**
 * The sandy bank is larger than the water and lies under it, so it shows as a shore; fish, lotus
 * and ripples follow on top.
 */
const pond = `${oval(258, 110, 246, 78, down('#D9C7A8', '#B99A70'))}${oval(258, 104, 222, 64, down('#BFF0FA', '#41B9EC'))}${icon('tropical-fish', 200, 96, 84)}${icon('lotus', 340, 84, 90)}${line('M90 110q20 12 40 0M390 124q20 12 40 0', 6, '#ffffffaa')}`
const spring = `${oval(213, 190, 196, 66, down('#E6DBFF', '#9C86D9'))}${oval(213, 178, 160, 46, down('#BFF0FA', '#41B9EC'))}${line('M213 170V70M213 80Q160 60 140 140M213 80Q266 60 286 140', 18, '#E9FBFF')}${gloss(150, 172, 40, 8)}`
/**
 * Stalks start 48 apart at the foot but 46 at the top, so they lean together a little. The
 * remainder by 3 varies the tops between 40, 70 and 100, and each leaf hangs 50 below its top.
 * Stalk 4 runs from 262 to 264, ends at 70 and has its leaf at 120.
 */
const grove = times(
  7,
  i =>
    line(
      `M${70 + i * 48} 340Q${64 + i * 48} 180 ${80 + i * 46} ${40 + (i % 3) * 30}`,
      22,
      i % 2 ? '#43C79E' : '#2FA383',
    ) + leaf(80 + i * 46, 90 + (i % 3) * 30, i * 37 - 110, 0.5, down('#B4F2DC', '#43C79E')),
)

/**
 * The same line is drawn twice, 110 wide and then 84, which leaves an edge of 13 on both sides.
 */
const path = (d: string) => line(d, 110, '#E9D3A8') + line(d, 84, '#FFF0CF')
const park = () => {
  // Two numbers are used per tree, first for x and then for size.
  const random = scatter('park')
  // Trees alternate between the margins, odd ones on the left and even ones on the right, and
  // leave the middle free for the paths. They step down by 50 from 120 to 2370, so a lower tree
  // overlaps the one behind it.
  return `${block(0, 0, 1080, 2400, 0, down('#C9F2D4', '#A5E3BC', '#8AD6AE'))}${path('M540 2400C540 2000 200 1900 260 1600S860 1300 800 1000S240 760 320 480S620 240 560 0')}${path('M260 1600Q600 1640 900 1700M800 1000Q420 1080 160 1120M320 480Q640 520 880 460')}
    ${times(46, i => tree(i % 2 ? 30 + random() * 90 : 960 + random() * 90, 120 + i * 50, 0.5 + random() * 0.3))}`
}

/** A cut stone with a facet of each colour above its girdle and below. */
const colouredStone = times(5, i => {
  // Five facets share the girdle at a height of 78, which runs from 12 to 180 in steps of 33.6.
  // The first spans 12 to 45.6 and narrows to the common tip at 96, 180.
  const [left, right] = [i, i + 1].map(k => 12 + k * 33.6)
  // The upper edge at 24 is shorter, from 50 to 142 in steps of 18.4, and has the same middle, 96.
  // Another number of facets would need new steps here and for the girdle.
  const [from, to] = [i, i + 1].map(k => 50 + k * 18.4)
  const colour = cycle(five, i)
  return (
    shape(`M${left} 78H${right}L96 180Z`, down(colour, mix(colour, '#2A1F4D', 0.25))) +
    shape(`M${from} 24H${to}L${right} 78H${left}Z`, down(mix(colour, '#FFFFFF', 0.62), mix(colour, '#FFFFFF', 0.24)))
  )
})

/**
 * In the glowing tree, each leaf turns 2.4 radians further than the last while its ring grows by
 * 16 across and 12 down. The 14 leaves thus wind outwards from 120 by 90 to 328 by 246.
 */
const prototype: Picture[] = [
  scene('world-map-bg.jpg', 1080, 2400, park),
  scene(
    'tree-bg.jpg',
    1080,
    2400,
    () =>
      `${morning(1080, 2400)}${shape('M0 1500Q300 1380 620 1460T1080 1420V2400H0Z', down('#BDEBC8', '#6FC99A'))}${shape('M0 1760Q420 1640 1080 1780V2400H0Z', down('#9ADDB0', '#43A98A'))}${tree(130, 1520, 1.5)}${tree(970, 1500, 1.7)}`,
  ),
  scene('space-bg.jpg', 1080, 2400, () => night(1080, 2400)),
  picture(
    'spaceship.png',
    1080,
    1100,
    () =>
      `${shape('M420 820L300 1040H780L660 820Z', down('#FFF58D88', '#FFF58D00'))}${disc(540, 420, 290, sphere('#F4FCFFCC', '#A9E4FFCC', '#8A6CF2CC'))}${sprite(lion('waving'), 340, 220, 400, 400)}${oval(540, 660, 470, 190, down('#FFFFFF', '#D9CFFF', '#8F78F2'))}${oval(540, 600, 320, 80, violet.deep, 'opacity=".25"')}${grain(540, 690, 0.5)}${gloss(260, 610, 90, 22, 0.7)}`,
  ),
  ...[
    spot(
      'bottom-bar',
      1179,
      276,
      () =>
        `${block(6, 30, 1167, 240, 60, wood)}${line('M70 110H1110M70 190H1110', 8, '#8A523055')}${line('M80 58H620', 14, '#ffffff55')}`,
    ),
    ...(
      [
        ['park', '游乐园', 'ferris-wheel'],
        ['tree', '撼神树', 'deciduous-tree'],
        ['exchange', '交换所', 'balance-scale'],
      ] as const
    ).map(([name, word, look]) =>
      spot(
        `nav-${name}`,
        312,
        234,
        () =>
          icon(look, 156, 82, 150) + lettering(word, 156, 214, 58, { rim: 6, rimColour: '#5A3216', anchor: 'middle' }),
      ),
    ),
    spot(
      'glow-tree',
      1155,
      1155,
      () =>
        `${glow(577, 520, 570, '#FFF3A6BB')}${tree(577, 1110, 3.8, ['#FFF9C4', '#8EE6A8', '#2FA383'])}${times(14, i => place(577 + Math.cos(i * 2.4) * (120 + i * 16), 480 + Math.sin(i * 2.4) * (90 + i * 12), i * 50, 1, leaf(0, 0, 0, 0.3, gold.own)))}`,
    ),
    spot('spring', 426, 270, () => spring),
    // The plaque under the roof stays free for live text.
    spot(
      'main-temple-clean',
      492,
      438,
      () => fitted(492, 438, violetRoof, 2)() + block(166, 162, 160, 50, 14, down('#FFF7E8', '#FFE3BD')),
    ),
    spot('task-hall', 453, 411, fitted(453, 411, coralRoof)),
    spot('workshop', 468, 552, fitted(468, 552, mintRoof, 2)),
    spot('bamboo-grove', 429, 360, () => grove),
    spot('prayer-pavilion', 468, 372, fitted(468, 372, violetRoof)),
    spot('fish-pond', 516, 198, () => pond),
    spot('bamboo-house', 468, 594, fitted(468, 594, ['#FFEFA0', '#D9A046', '#9A6A2A'], 2)),
    spot('water-shimmer', 174, 102, () => line('M20 30q24 14 48 0M84 52q26 14 52 0M36 78q20 12 40 0', 9, '#ffffffcc')),
    spot('smoke', 102, 174, () =>
      faded(
        0.6,
        disc(40, 140, 20, '#fff') + disc(60, 104, 27, '#fff') + disc(42, 62, 32, '#fff') + disc(66, 30, 20, '#fff'),
      ),
    ),
  ],
]

/**
 * Cluster icons are listed back to front, so the large pink gem covers parts of the two beside it.
 */
const account: Picture[] = [
  scene('star-wallet-bg.jpg', 1179, 900, () => `${night(1179, 900)}${cloud(980, 900, 1.6, '#B7A6FF', '#7B5FC4')}`),
  picture(
    'star-gem-cluster.png',
    480,
    420,
    () =>
      icon('gem-stone', 160, 250, 230, { ramp: violetGem }) +
      icon('gem-stone', 336, 262, 200) +
      icon('gem-stone', 248, 170, 260, { ramp: ['#B955B8', '#EF8FD6', '#FFE3FA', '#FFFFFF'] }),
  ),
  picture(
    'channel-gift.png',
    480,
    420,
    () => leaf(330, 150, 42, 0.7, down('#B4F2DC', mint)) + icon('wrapped-gift', 240, 220, 370),
  ),
  picture(
    'status-complete.png',
    96,
    96,
    () => disc(48, 48, 44, down('#8EE6C8', mint, '#1F8C74')) + line('M28 50L43 64L69 34', 11, '#fff'),
  ),
  picture('status-pending.png', 96, 96, () => icon('hourglass-not-done', 48, 48, 92)),
]

/**
 * Full paths come together here: the account and prototype lists hold names without their folders.
 */
export const images: Picture[] = inFolder('assets/images', [
  picture('mining-v2/star-stone-prototype-v1.webp', 192, 192, () =>
    icon('gem-stone', 96, 96, 184, { ramp: violetGem }),
  ),
  picture(
    'game-cong-bao-v1.png',
    192,
    192,
    () =>
      `${block(50, 14, 92, 164, 20, slant('#D8FAEE', '#6FD9B8', '#2F9E80'))}${oval(96, 30, 30, 10, '#1F8C74')}${times(3, i => block(42, 54 + i * 36, 108, 20, 9, down('#B4F2DC', '#43C79E')))}${gloss(70, 66, 12, 6, 0.7)}`,
  ),
  picture('game-wu-cai-shi-v1.png', 192, 192, () => colouredStone + gloss(54, 45, 20, 7, 0.6)),
  scene(
    'card-lion-traveler-1034.webp',
    480,
    640,
    () =>
      `${morning(480, 640)}${shape('M0 500Q240 420 480 500V640H0Z', down('#BDEBC8', '#6FC99A'))}${icon('backpack', 140, 360, 190, { turn: -8 })}${sprite(lion('walking'), 20, 130, 440, 440)}`,
  ),
  scene(
    'product-campfire-card.jpg',
    480,
    640,
    () =>
      `${night(480, 640)}${glow(240, 430, 260, '#FFB65399')}${shape('M0 500Q240 450 480 500V640H0Z', down('#4A3B78', '#2F2656'))}${icon('tent', 130, 420, 200)}${icon('wood', 260, 500, 150)}${icon('fire', 260, 420, 170)}`,
  ),
  ...inFolder('account-reference', account),
  ...inFolder('prototype', prototype),
])

import { lion, lionHead } from '../cast/lion'
import { cloud, glow, sparks } from '../cast/scenery'
import { phone } from '../cast/things'
import { coral } from '../kit/colours'
import { contactShadow, leaf } from '../kit/glaze'
import { icon } from '../kit/icons'
import { block, cycle, disc, down, place, slant, sprite, svg, times } from '../kit/svg'
import { goods } from './goods'
import { inFolder, type Picture } from './row'

const two = (i: number) => String(i + 1).padStart(2, '0')
const grounds: [light: string, deep: string][] = [
  ['#F6F2FF', '#DDD3FF'],
  ['#EFFCF7', '#CBF1E4'],
  ['#FFF7E6', '#FFE3BD'],
  ['#FFF1F2', '#FFD6DC'],
  ['#EEF8FF', '#CBE6FC'],
  ['#FFF2FC', '#F8D3F2'],
]

const products = goods.map((drawing, i): Picture => {
  const [light, deep] = cycle(grounds, i * 5 + Math.floor(i / 6))
  return {
    file: `products/${two(i)}.webp`,
    width: 600,
    height: 600,
    opaque: true,
    draw: () =>
      svg(
        600,
        600,
        `${block(0, 0, 600, 600, 0, slant(light, deep))}${glow(300, 290, 270, '#FFFFFFCC')}${contactShadow(300, 516, 180, 22)}${drawing}`,
      ),
  }
})

const tile = (x: number, y: number, name: string, colour: string) =>
  `${block(x - 130, y - 130, 260, 260, 56, '#fff', 'opacity=".85"')}${disc(x, y, 96, colour)}${icon(name, x, y, 150)}`
const scenes: [light: string, deep: string, drawing: string][] = [
  [
    '#F6F2FF',
    '#CFC3FF',
    `${glow(540, 660, 520, '#FFFFFFDD')}${icon('running-shoe', 540, 660, 760, { turn: -12 })}${times(9, i => place(150 + i * 98, 1180 + (i % 3) * 40, i * 40, 1, leaf(0, 0, 0, 0.4, down('#8EE6C8', '#3DBE96'))))}`,
  ],
  [
    '#EFFCF7',
    '#BDEBDC',
    `${sprite(lion('walking'), 140, 60, 800, 800)}${[
      ['herb', 270],
      ['droplet', 540],
      ['feather', 810],
    ]
      .map(([name, x]) => tile(Number(x), 1150, String(name), '#E4F8F0'))
      .join('')}`,
  ],
  [
    '#FFF7E6',
    '#FFD9A8',
    `${tile(310, 360, 'straight-ruler', '#FFF0D6')}${tile(770, 360, 'balance-scale', '#FFF0D6')}${icon('backpack', 540, 900, 660)}`,
  ],
  [
    '#EEF8FF',
    '#B9DCFA',
    `${cloud(540, 1180, 2.2)}${icon('package', 540, 820, 620)}${icon('sparkles', 840, 380, 230)}${icon('sparkles', 220, 460, 150)}`,
  ],
  [
    '#FFF1F2',
    '#FFC7D0',
    `${icon('delivery-truck', 540, 520, 700)}${[
      ['package', 270],
      ['house', 540],
      ['check-mark-button', 810],
    ]
      .map(([name, x]) => tile(Number(x), 1130, String(name), '#FFE9EC'))
      .join('')}`,
  ],
  [
    '#FFF2FC',
    '#E9C0EC',
    `${sparks(540, 560, 380, 470, 14)}${sprite(lion('waving'), 120, 180, 840, 840)}${icon('wrapped-gift', 820, 1120, 330)}${icon('shopping-bags', 300, 1130, 330)}`,
  ],
]
const details = scenes.map(([light, deep, drawing], i): Picture => ({
  file: `details/${i + 1}.webp`,
  width: 1080,
  height: 1440,
  opaque: true,
  draw: () => svg(1080, 1440, block(0, 0, 1080, 1440, 0, down(light, deep)) + drawing),
}))

const animals = [
  'fox',
  'panda',
  'rabbit-face',
  'koala',
  'tiger-face',
  'cat-face',
  'dog-face',
  'hamster',
  'penguin',
  'owl',
  'frog',
  'monkey-face',
  'pig-face',
  'bear',
  'mouse-face',
  'wolf',
  'raccoon',
  'unicorn',
  'polar-bear',
  'cow-face',
]
const discs = ['#C9BBFF', '#BDEBDC', '#FFDDA8', '#FFC7D0', '#B9DCFA', '#F3C6F0']
const jerseys = [
  { light: '#9B86FF', own: '#6950E8', deep: '#4A34B5' },
  { light: '#FF9AA0', own: coral, deep: '#C93A5A' },
  { light: '#8EE6C8', own: '#3DBE96', deep: '#1F8C74' },
  { light: '#A9E4FF', own: '#3F9CF2', deep: '#2459B8' },
]
const faces = [
  ...jerseys.map((jersey, i) => sprite(lionHead(i % 2 ? 'joy' : 'awake', i > 1, jersey), 22, 26, 212, 212)),
  ...animals.map(name => icon(name, 128, 132, 196)),
]
const avatars = faces.map((face, i): Picture => {
  const colour = cycle(discs, i)
  return {
    file: `avatars/${two(i)}.webp`,
    width: 256,
    height: 256,
    opaque: true,
    draw: () =>
      svg(
        256,
        256,
        `${block(0, 0, 256, 256, 0, slant('#FFFFFF', colour))}${disc(128, 128, 126, slant('#FFFFFF', colour, colour))}${face}`,
      ),
  }
})

const shells: [string, string, string][] = [
  ['#FFF3DC', '#FFD9A0', '#F0A356'],
  ['#D8FAEE', '#6FD9B8', '#2F9E80'],
  ['#D9CFFF', '#8F78F2', '#5B40C6'],
  ['#FFD9DE', '#F58A98', '#C94A66'],
  ['#D5EEFF', '#6FB9F0', '#2F73C0'],
]
const phones = shells.map((shell, i): Picture => ({
  file: `phones/${i + 1}.webp`,
  width: 352,
  height: 512,
  draw: () => phone(i, shell),
}))

export const demo: Picture[] = inFolder('local-service/pictures', [...products, ...details, ...avatars, ...phones])

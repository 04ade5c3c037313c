import { type Jersey, lion } from '../cast/lion'
import { candyClouds, cloud, glow } from '../cast/scenery'
import { packed, sweet } from '../cast/sweets'
import { shoppingBag, sleepyWatch } from '../cast/things'
import { vault } from '../cast/vault'
import { coral } from '../kit/colours'
import { coin, contactShadow } from '../kit/glaze'
import { icon } from '../kit/icons'
import { block, place, slant, sprite, svg } from '../kit/svg'
import { posters } from './posters'
import { inFolder, type Picture } from './row'

const small = (file: string, drawing: string): Picture => ({
  file,
  width: 192,
  height: 192,
  draw: () => svg(192, 192, drawing),
})

const coralJersey = { light: '#FF9AA0', own: coral, deep: '#C93A5A' }
const mintJersey = { light: '#8EE6C8', own: '#3DBE96', deep: '#1F8C74' }

const cubIn = (jersey: Jersey) => lion('cub', 1200, 1200, '0 0 1200 1200', jersey)
const team = () =>
  svg(
    480,
    420,
    sprite(lion('waving'), 34, -2, 412, 412) +
      `<g transform="translate(480 0) scale(-1 1)">${sprite(cubIn(coralJersey), 246, 160, 266, 266)}</g>` +
      sprite(cubIn(mintJersey), 246, 160, 266, 266),
  )

const robot = `${contactShadow(418, 546, 150, 20)}${icon('robot', 418, 396, 300)}${icon('package', 418, 496, 150)}`

// Mint, so that a voucher is not taken for gold.
const voucher = ['#157A66', '#2FAE8A', '#7ADDB9', '#EFFFF8']

const shop: Picture[] = [
  {
    file: 'ai-market.webp',
    width: 645,
    height: 588,
    opaque: true,
    draw: () =>
      svg(
        645,
        588,
        `${block(0, 0, 645, 588, 0, slant('#F1ECFF', '#D9CCFF', '#B9A5FA'))}${glow(430, 400, 300, '#FFFFFF99')}${robot}`,
      ),
  },
  {
    file: 'cloud-market.webp',
    width: 645,
    height: 282,
    opaque: true,
    draw: () =>
      svg(
        645,
        282,
        `${block(0, 0, 645, 282, 0, slant('#E9FBF8', '#C4EFF2', '#9BDCF0'))}${[0.02, 0.3, 0.14, 0.56].map((pick, i) => sweet(pick, 452 + i * 32, 134 - (i % 2) * 34, i * 16 - 24, 0.58)).join('')}${cloud(498, 234, 0.42, '#FFFFFF', '#CFE6FF')}`,
      ),
  },
  {
    file: 'flash-market.webp',
    width: 645,
    height: 282,
    opaque: true,
    draw: () =>
      svg(
        645,
        282,
        `${block(0, 0, 645, 282, 0, slant('#FFF4E6', '#FFDDC4', '#FFBE9E'))}${contactShadow(482, 252, 92, 13)}${place(482, 158, 0, 0.58, shoppingBag(['#FFB0A4', coral, '#C93A5A']))}${icon('high-voltage', 484, 178, 112)}`,
      ),
  },
  {
    file: 'flash-shopping.webp',
    width: 720,
    height: 540,
    draw: () =>
      svg(
        720,
        540,
        `${contactShadow(350, 486, 250, 30)}${place(300, 300, 0, 1.12, shoppingBag(['#C6B8FF', '#8A6CF2', '#5F42C9'], true))}${icon('high-voltage', 300, 330, 190)}${place(510, 380, 10, 0.98, sleepyWatch)}`,
      ),
  },
  {
    file: 'cloud-shopping.webp',
    width: 720,
    height: 540,
    draw: () =>
      svg(
        720,
        540,
        `${cloud(230, 440, 0.9, '#FFFFFF', '#D5D9FF')}${place(370, 240, -5, 0.98, shoppingBag(['#C4F5E6', '#3DBE96', '#1F8C74']))}${cloud(380, 500, 1.3, '#FFFFFF', '#C9CEFF')}`,
      ),
  },
]

export const lifestyle: Picture[] = inFolder('assets/lifestyle', [
  small('asset-icons/candy.webp', icon('candy', 96, 96, 190)),
  small('asset-icons/voucher.webp', icon('ticket', 96, 96, 190, { ramp: voucher })),
  small('asset-icons/gold.webp', coin(96, 94, 88)),
  { file: 'candy-vault-refined.webp', width: 880, height: 1792, draw: () => vault },
  { file: 'candy-fill.webp', width: 640, height: 800, opaque: true, draw: () => packed(640, 800, 'candy-fill') },
  {
    file: 'candy-clouds.png',
    width: 750,
    height: 1628,
    opaque: true,
    draw: () => svg(750, 1628, candyClouds(), '0 0 375 814'),
  },
  { file: 'team-invite.webp', width: 480, height: 420, draw: team },
  small('account-v2/order-address.webp', icon('house', 84, 104, 164) + icon('round-pushpin', 144, 62, 112)),
  small('account-v2/order-parcel.webp', icon('package', 96, 96, 184)),
  small('account-v2/order-truck.webp', icon('delivery-truck', 96, 96, 188)),
  ...inFolder('entertainment', posters),
  ...inFolder('shop', shop),
])

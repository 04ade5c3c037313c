import { giftBox } from '../cast/giftBox'
import { podium } from '../cast/podium'
import { sparks } from '../cast/scenery'
import { gold, violet } from '../kit/colours'
import { icon } from '../kit/icons'
import { disc, mist, svg } from '../kit/svg'
import { inFolder, type Picture } from './row'

/** What each zone's prizes are, with the glaze of its box and where the rarest one wears its crown. */
const zones = {
  hat: {
    shape: 'billed-cap',
    glaze: { light: '#B5E6FF', own: '#4FB4F0', deep: '#2B74CC' },
    crown: { x: 262, y: 118, turn: 8 },
  },
  tshirt: {
    shape: 't-shirt',
    glaze: { light: '#FFC0BC', own: '#F4717A', deep: '#C73C5C' },
    crown: { x: 240, y: 124, turn: 0 },
  },
  shorts: {
    shape: 'shorts',
    glaze: { light: '#BDF3DE', own: '#48C79F', deep: '#1D8A78' },
    crown: { x: 240, y: 72, turn: 0 },
  },
  shoes: { shape: 'running-shoe', glaze: violet, crown: { x: 172, y: 84, turn: -24 } },
  watch: {
    shape: 'watch',
    glaze: { light: '#FFF1A0', own: '#FFC93F', deep: '#E58B1C' },
    ribbon: violet,
    crown: { x: 240, y: 62, turn: 0 },
  },
}

/** From dark to light; the later, the rarer. */
const metals = {
  bronze: ['#5E3417', '#B97846', '#F3CFA8', '#FFF3E4'],
  silver: ['#3C4858', '#9AA9BA', '#DCE5EF', '#FFFFFF'],
  gold: ['#7A5410', '#E0A52E', '#FFE07A', '#FFFBE0'],
  diamond: ['#1F5A73', '#5DBBD6', '#BFF0FA', '#FFFFFF'],
  king: ['#43206B', '#8F55CF', '#D6AEFA', '#FFF4FF'],
}

/** Pressed into the box: the far edge lies in shade, the near one catches the lamp. */
const pressed = (shape: string, { light, own, deep }: typeof violet) =>
  icon(shape, 360, 488, 284, { ramp: [deep, deep] }) +
  icon(shape, 360, 500, 284, { ramp: [light, light] }) +
  icon(shape, 360, 494, 276, { ramp: [own, '#FFFFFF', '#FFFFFF'] })

/** The rarest prize floats in a light of its own, among leaves of gold and under a crown. */
const crowned = (prize: string, { x, y, turn }: { x: number; y: number; turn: number }) =>
  disc(240, 250, 236, mist('#FFE97A', 0.55)) +
  sparks(240, 244, 196, 204, 12, gold.deep) +
  prize +
  icon('crown', x, y, 150, { turn })

const boxes: Picture[] = Object.entries(zones).map(([name, { shape, glaze, ...more }]) => ({
  file: `boxes/${name}-box.webp`,
  width: 720,
  height: 720,
  draw: () => svg(720, 720, giftBox(glaze, pressed(shape, glaze), 'ribbon' in more ? more.ribbon : gold)),
}))

const equipment: Picture[] = Object.entries(zones).flatMap(([name, { shape, crown }]) =>
  Object.entries(metals).map(([metal, ramp]) => ({
    file: `equipment/${name}-${metal}.webp`,
    width: 480,
    height: 480,
    draw: () =>
      svg(
        480,
        480,
        metal === 'king' ? crowned(icon(shape, 240, 272, 430, { ramp }), crown) : icon(shape, 240, 240, 490, { ramp }),
      ),
  })),
)

export const blindBox: Picture[] = inFolder('assets/blind-box', [
  { file: 'hero.webp', width: 720, height: 720, draw: () => svg(720, 720, giftBox()) },
  { file: 'stage-podium.png', width: 1032, height: 264, draw: podium },
  ...inFolder('enamel-b', [...boxes, ...equipment]),
])

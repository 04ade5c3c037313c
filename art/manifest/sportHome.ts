import { lion } from '../cast/lion'
import { morning, poster } from '../cast/scenery'
import { coral, gold, periwinkle, violet } from '../kit/colours'
import { brushStroke, gloss, grain, leaf } from '../kit/glaze'
import { icon } from '../kit/icons'
import { lettering } from '../kit/lettering'
import { block, both, disc, down, line, shape, sphere, svg } from '../kit/svg'
import { inFolder, type Picture } from './row'

const small = (file: string, drawing: () => string): Picture => ({
  file,
  width: 192,
  height: 192,
  draw: () => svg(192, 192, drawing()),
})

const [dark, middle, pale] = periwinkle
const bust = `${shape('M22 176C22 132 56 116 96 116C136 116 170 132 170 176Q170 184 160 184H32Q22 184 22 176Z', down(middle, dark))}${both(side => disc(96 + side * 36, 36, 16, down(middle, dark)))}
  ${disc(96, 68, 50, sphere(pale, '#A9B2F2', middle))}${gloss(78, 46, 15, 8, 0.8)}${shape('M74 122Q96 146 118 122L112 116Q96 126 80 116Z', pale)}`

const tabs = {
  sneaker: icon('running-shoe', 96, 96, 184),
  flame: icon('fire', 96, 96, 184),
  gift: icon('wrapped-gift', 96, 96, 184),
  bag: icon('shopping-bags', 96, 96, 184, { ramp: periwinkle }),
  gamepad: icon('video-game', 96, 96, 184, { ramp: periwinkle }),
  profile: bust,
}

const through = (matrix: string, drawing: string) =>
  `<filter id="through" x="0" y="0" width="1" height="1" color-interpolation-filters="sRGB"><feColorMatrix ${matrix}/></filter><g filter="url(#through)">${block(0, 0, 192, 192, 0, '#fff', 'opacity="0"')}${drawing}</g>`
const grey = 'type="saturate" values="0"'
// Brand violet on the three tabs that are periwinkle; the values are those of the bar's own filter.
const lit = 'values="1.2 0 0 0 -.12 0 1.4 0 0 -.38 0 0 .75 0 .24 0 0 0 1 0"'

const wordmark = (file: string, word: string): Picture => ({
  file,
  width: 408,
  height: 168,
  draw: () => svg(408, 168, brushStroke(8, 112, 268, 44) + lettering(word, 14, 122, 116, { rim: 5.4, spacing: 4 })),
})

const upgrade = `${block(20, 122, 152, 54, 20, down(violet.light, violet.own, violet.deep))}${block(20, 122, 152, 16, 8, '#fff', 'opacity=".25"')}
  ${shape('M96 12Q102 12 107 17L158 70Q168 84 150 86H126V126Q126 140 112 140H80Q66 140 66 126V86H42Q24 84 34 70L85 17Q90 12 96 12Z', down(gold.light, gold.deep, '#F5A22C'))}${gloss(80, 44, 16, 8, 0.8)}`
const invite = `${block(16, 48, 160, 122, 24, down('#F6F1FF', '#D5C6FF', '#AE95F7'))}${line('M28 62L96 118L164 62', 10, '#8F78F2')}${leaf(146, 60, 28, 0.3, '#3DBE96')}${leaf(150, 62, 64, 0.24, '#7ADDB9')}
  ${shape('M96 150C70 132 52 116 56 96C60 78 84 76 96 94C108 76 132 78 136 96C140 116 122 132 96 150Z', down('#FF9AA8', coral, '#D33B5C'))}${gloss(78, 98, 10, 6, 0.7)}`

const artV2: Picture[] = [
  ...Object.entries(tabs).flatMap(([name, drawing]) => [
    small(`${name}.webp`, () => drawing),
    small(`${name}-grey.webp`, () => through(grey, drawing)),
  ]),
  ...(['bag', 'gamepad', 'profile'] as const).map(name => small(`${name}-lit.webp`, () => through(lit, tabs[name]))),
  wordmark('wordmark.webp', '运动'),
  wordmark('wordmark-incentive.webp', '激励'),
  wordmark('wordmark-shop.webp', '商城'),
  wordmark('wordmark-blind-box.webp', '盲盒'),
  wordmark('wordmark-entertainment.webp', '娱乐'),
  wordmark('wordmark-profile.webp', '我的'),
  small(
    'star-equity.webp',
    () =>
      icon('star', 96, 96, 190, { ramp: ['#F08A24', '#FFC02E', '#FFE45C', '#FFFBD0'] }) +
      grain(96, 76, 0.34, '#E8892B') +
      grain(96, 73, 0.34, '#FFF6C9'),
  ),
  small('rule.webp', () => icon('open-book', 96, 96, 184)),
  small('crown.webp', () => icon('crown', 96, 96, 184)),
  small('upgrade.webp', () => upgrade),
  small('invite.webp', () => invite),
  {
    file: 'sky-background.webp',
    width: 540,
    height: 1200,
    opaque: true,
    draw: () => svg(540, 1200, morning(540, 1200)),
  },
]

export const sportHome: Picture[] = inFolder('assets/sport-home', [
  { file: 'character-active.webp', width: 840, height: 840, draw: () => lion('walking') },
  { file: 'character-inactive.webp', width: 1200, height: 1200, draw: () => lion('sleeping') },
  // Scaled so that the mane touches the upper edge and the soles stand on y 824.
  {
    file: 'character-active-cutout.webp',
    width: 944,
    height: 888,
    draw: () => lion('waving', 944, 888, '5 92 1190 1119.4'),
  },
  { file: 'scene-sky.webp', width: 1080, height: 1485, opaque: true, draw: () => svg(1080, 1485, poster(1080, 1485)) },
  ...inFolder('art-v2', artV2),
])

import {
  backTab,
  clockFace,
  darkBar,
  goldenButton,
  lightFrame,
  listFace,
  rim,
  roundButton,
  signBoard,
  toyWord,
} from '../../cast/games/controls'
import { floorPlan, rooms } from '../../cast/games/floorPlan'
import { brush, creamTile, cross, paper, ribbon, seal, tick, violetRibbon } from '../../cast/games/papers'
import { killer } from '../../cast/killer'
import { lion } from '../../cast/lion'
import { coral, plum, violet } from '../../kit/colours'
import { gloss, grain } from '../../kit/glaze'
import { icon } from '../../kit/icons'
import { lettering } from '../../kit/lettering'
import { block, both, disc, down, line, mist, oval, place, shape, sprite, times } from '../../kit/svg'
import { inFolder, type Picture, picture } from '../row'

const disk = (r: number, [light, own, deep]: readonly [string, string, string]) =>
  disc(0, 0, r, rim) +
  disc(0, 0, r - 4, deep) +
  disc(0, -2, r - 5, down(light, own)) +
  gloss(-r * 0.4, -r * 0.56, r * 0.3, r * 0.13, 0.6)

/** A sign on two sweet canes; the killer peers from behind its right end. */
const countdown = () =>
  `${[70, 330].map(x => line(`M${x}-10V80`, 16, rim) + line(`M${x}-10V80`, 9, '#FFFFFF') + line(`M${x}-4V80`, 9, coral, 'stroke-dasharray="1 22"')).join('')}
   ${oval(424, 120, 74, 96, mist('#C04BE0', 0.6))}${place(423, 212, 6, 0.8, killer)}
   ${block(6, 62, 392, 142, 32, rim)}${block(11, 67, 382, 132, 28, down('#A794FF', violet.own, violet.deep))}${block(22, 80, 360, 104, 18, '#1E1838')}${block(22, 82, 360, 102, 18, down('#2A2152', '#352B60'))}${line('M44 73H150', 5, '#ffffff99')}
   ${[108, 142].map(y => block(364, y, 40, 24, 12, '#7A2BB0') + block(368, y + 2, 24, 9, 5, '#D77BF2')).join('')}`

const lockedDoor = () =>
  `${block(296, 226, 488, 434, 40, rim)}${block(304, 234, 472, 420, 34, '#D9CDF5')}${block(336, 264, 408, 390, 24, down('#4C4180', '#2F2656'))}
   ${oval(540, 440, 200, 180, mist('#FFD98A', 0.75))}${sprite(lion('hiding', 1200, 1200, '0 0 1200 1200'), 352, 262, 384, 384)}
   ${shape('M676 264H744V654H676Z', down('#9B86FF', violet.own, violet.deep))}${block(690, 300, 40, 130, 10, violet.deep, 'opacity=".45"')}${block(690, 462, 40, 160, 10, violet.deep, 'opacity=".45"')}${icon('locked', 668, 470, 104)}
   ${block(256, 640, 568, 22, 11, '#C9A77A')}`

const resultPanel = () =>
  `${paper(24, 96, 1032, 1200, 74, 12)}${ribbon(190, 34, 700, 162, violetRibbon)}${lettering('本轮结果', 540, 134, 100, { face: 'qingke', anchor: 'middle', rim: 5, rimColour: violet.deep })}${lockedDoor()}`

const recentPanel = () => {
  const columns = times(10, k =>
    lettering(String(k + 1), Math.round(180 + 90.6 * k), 172, 40, { face: 'noto', fill: plum, anchor: 'middle' }),
  )
  const rows = [7, 6, 5, 4, 3, 0, 1, 2].map((room, i) => {
    const y = 194 + 69 * i
    return `${block(20, y, 1040, 60, 18, i % 2 ? '#F4E3C6' : '#FBEBD0')}${lettering(rooms[room]?.name ?? '', 78, y + 41, 31, { face: 'noto', fill: '#6B4A2E', anchor: 'middle' })}`
  })
  return `${block(0, 6, 1080, 860, 60, rim)}${block(0, 12, 1080, 860, 56, down('#A794FF@0', violet.own, violet.deep))}${block(8, 104, 1064, 760, 40, down('#FFFBF1', '#FFF7E8'))}
   ${lettering('近10场记录', 540, 80, 62, { face: 'qingke', anchor: 'middle', rim: 4, rimColour: violet.deep })}${columns}${rows.join('')}`
}

const menu = (width: number, height: number) => darkBar(0, 0, width, height, 30)
const option = (top: boolean) => block(8, top ? 10 : 4, 231, top ? 54 : 60, top ? 24 : 14, down('#FFF58D', '#FFCE31'))

const ui: Picture[] = [
  picture('title.png', 435, 113, () => toyWord('极限求生', 217, 88, 102)),
  picture(
    'help.png',
    72,
    72,
    () =>
      place(36, 36, 0, 1, disk(34, [violet.light, violet.own, violet.deep])) +
      lettering('?', 36, 53, 48, { face: 'noto', anchor: 'middle' }),
  ),
  picture('back.png', 143, 119, () => backTab(143, 119)),
  picture('balance.png', 264, 76, () => darkBar(0, 0, 264, 76)),
  picture('countdown.png', 499, 216, countdown),
  picture('recent-button.png', 114, 124, () => roundButton(clockFace, '近期')),
  picture('ranking-button.png', 114, 124, () => roundButton(icon('trophy', 0, 2, 60), '排行榜')),
  picture('records-button.png', 114, 124, () => roundButton(listFace, '记录')),
  picture('bet-panel.png', 556, 119, () => darkBar(0, 0, 556, 119, 42)),
  picture('arrow.png', 46, 33, () => line('M7 8L23 24L39 8', 9, '#FFE344')),
  picture(
    'participate.png',
    310,
    194,
    () =>
      goldenButton(155, 97, 296, 150) +
      lettering('参与', 158, 122, 82, { face: 'noto', fill: plum, anchor: 'middle', spacing: 6 }),
  ),
  picture('result-panel.png', 1080, 1304, resultPanel),
  picture('gem.png', 96, 96, () =>
    icon('gem-stone', 48, 48, 94, { ramp: ['#9C2F8F', '#F062B0', '#FFC3EA', '#FFFFFF'] }),
  ),
  ...rooms.map(({ walls: [, , width, height] }, i) =>
    picture(`room-selected-${i + 1}.png`, width, height, () => lightFrame(width, height)),
  ),
  picture('bet-menu.png', 247, 476, () => menu(247, 476)),
  picture('stake-selected-top.png', 247, 68, () => option(true)),
  picture('stake-selected-middle.png', 247, 68, () => option(false)),
]

const scene = (file: string): Picture => ({ file, width: 1080, height: 2400, opaque: true, draw: () => floorPlan })

const records: Picture[] = [
  picture('panel.png', 1040, 1541, () => paper(10, 52, 1020, 1484, 64, 12) + ribbon(0, 18, 1040, 138, violetRibbon)),
  picture('close.png', 96, 100, () => seal(48, 50, 0.98)),
  picture('stat-heading.png', 554, 83, () => brush(554, 83)),
  picture('room-stat.png', 219, 200, () => creamTile(219, 200)),
  picture('summary-box.png', 484, 182, () => creamTile(484, 182)),
]

const recent: Picture[] = [
  picture('panel.png', 1080, 786, recentPanel),
  picture('safe.png', 63, 60, () => tick),
  picture('invaded.png', 63, 60, () => cross),
  picture('close.png', 92, 92, () => seal(46, 46, 0.94)),
]

const doomsday: Picture[] = [
  ...rooms.map(({ key, name }) => picture(`room-${key}.png`, 128, 49, () => signBoard(128, 49, name))),
  picture(
    'close.png',
    144,
    144,
    () =>
      `${disc(72, 72, 68, down('#7A5299', plum, '#3E2259'))}${gloss(50, 36, 20, 8, 0.35)}${line('M48 48L96 96M96 48L48 96', 14, '#fff')}`,
  ),
  picture(
    'records/records-paper.png',
    1060,
    1900,
    () =>
      `${paper(6, 6, 1048, 1888, 70, 12)}${block(40, 46, 980, 156, 46, '#F3E0BE')}${lettering('记录', 530, 164, 108, { face: 'qingke', fill: plum, anchor: 'middle', spacing: 12 })}${both(side => grain(530 + side * 190, 82, 0.34, '#D9A066', side * 12))}`,
  ),
  picture('records/room-stat.png', 433, 240, () => creamTile(433, 240)),
  picture('records/summary-box.png', 433, 165, () => creamTile(433, 165)),
]

export const escape: Picture[] = inFolder('assets/game/ri-ded-aziri', [
  ...inFolder('style2/ui', [scene('scene-original.png'), scene('scene.webp'), ...ui]),
  ...inFolder('style2/ui/records', records),
  ...inFolder('style2/ui/recent', recent),
  ...inFolder('doomsday/ui', doomsday),
])

import { chiyan, fighter, qinglan } from '../cast/fighter'
import { killer } from '../cast/killer'
import { lionHead } from '../cast/lion'
import { glow, sparks } from '../cast/scenery'
import { lettering } from '../kit/lettering'
import { across, block, blur, both, down, faded, line, oval, place, shape, sprite, svg } from '../kit/svg'
import type { Picture } from './row'

// The racing poster is composed on screen, 30 over 12 dp at four pixels a dp: these two match it.
const words = (title: string, text: string, shade: string) =>
  `<g ${blur(6)} opacity=".8">${lettering(title, 68, 300, 120, { face: 'qingke', fill: shade })}${lettering(text, 66, 370, 48, { face: 'noto', fill: shade })}</g>
   ${lettering(title, 64, 292, 120, { face: 'qingke', fill: '#FFE542', rim: 3, rimColour: shade })}${lettering(text, 64, 366, 48, { face: 'noto', rim: 2, rimColour: shade })}`

const shadowOf = (drawing: string, colour: string) =>
  drawing.replace(/(fill|stroke)="(?!none)[^"]+"/g, `$1="${colour}"`)

const escape = () =>
  svg(
    1440,
    576,
    `${block(0, 0, 1440, 576, 0, across('#1E1838', '#2F2656@34', '#54479A@62', '#6A5BB5'))}${glow(860, 250, 380, '#FFD98A77')}
     ${shape('M0 500L560 470H1440V576H0Z', across('#1A1430', '#3A2F68@50', '#8C6FA8'))}${shape('M880 470H1440V576H600Z', across('#FFD98A00', '#FFD98ACC'))}
     ${faded(0.78, place(728, 478, 0, 2.02, shadowOf(killer, '#1B1238')))}${both(side => place(728 + side * 54, 286, side * 14, 1, oval(0, 0, 27, 11, '#FF8AF0')))}
     ${block(872, 26, 620, 452, 34, '#D9CDF5')}${block(898, 52, 620, 426, 20, down('#FFF4CF', '#FFD98A', '#FFB866'))}${glow(1060, 210, 300, '#FFFFFFAA')}
     ${sprite(lionHead('peek'), 918, 74, 400, 400)}
     ${shape('M1176 36L1440 0V576L1176 490Z', across('#9B86FF', '#6950E8@30', '#4A34B5'))}${shape('M1216 96L1440 72V262L1216 256Z', '#4A34B5', 'opacity=".45"')}${shape('M1216 298L1440 308V500L1216 450Z', '#4A34B5', 'opacity=".45"')}
     ${line('M1180 46V484', 10, '#C6B8FF')}${[262, 366].map(y => block(1146, y, 88, 62, 31, '#FFC878') + [18, 36].map(low => line(`M1206 ${y + low + 4}h16`, 6, '#F0A356')).join('')).join('')}
     ${words('vov', '八室躲藏 · 看谁逃脱', '#1E1838')}`,
  )

const arena = () =>
  svg(
    1440,
    576,
    `${block(0, 0, 1440, 576, 0, across('#1E2E52', '#27406E@30', '#3B3A66@66', '#6A2F38'))}${glow(760, 240, 420, '#3F8CF299')}${glow(1330, 250, 440, '#FF6A2BAA')}
     ${oval(1030, 566, 600, 84, down('#6A5C8E', '#3A2F58'))}${oval(1030, 572, 520, 62, down('#51456F', '#332A4E'))}${glow(1030, 300, 230, '#FFF3A6CC')}${sparks(1030, 300, 46, 150, 15)}
     ${place(836, 560, 0, 1.32, fighter(qinglan, 'punch'))}<g transform="translate(1224 560) scale(-1.32 1.32)">${fighter(chiyan, 'punch')}</g>
     ${words('vivo', '青岚赤焰 · 选边对决', '#1B1730')}`,
  )

export const posters: Picture[] = [
  { file: 'da-tao-sha-entry-clean.webp', width: 1440, height: 576, opaque: true, draw: escape },
  { file: 'street-combat-entry-b.webp', width: 1440, height: 576, opaque: true, draw: arena },
]

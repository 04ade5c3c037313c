import { chiyan, fighterHead, qinglan } from '../../cast/fighter'
import { lightFrame, rim, toyWord, yellow } from '../../cast/games/controls'
import { azure, ember, ring } from '../../cast/games/ring'
import { coral, mix } from '../../kit/colours'
import { gloss, leaf } from '../../kit/glaze'
import { lettering } from '../../kit/lettering'
import {
  across,
  block,
  disc,
  down,
  faded,
  line,
  mist,
  oval,
  place,
  shape,
  sphere,
  sprite,
  svg,
  times,
} from '../../kit/svg'
import { cheer } from '../../rigs/fighters/moves'
import { still } from '../../rigs/fighters/still'
import { guard } from '../../rigs/fighters/stance'
import { inFolder, type Picture, picture } from '../row'

const scene = (file: string, draw: () => string): Picture => ({ file, width: 1080, height: 2400, opaque: true, draw })

/** A few pixels of the ring, drawn large, are the ring out of focus. */
const afterwards = () =>
  svg(
    1080,
    2400,
    `<g transform="scale(27)">${sprite(ring(false), -1, -2, 42, 280 / 3)}</g>${block(0, 0, 1080, 2400, 0, down('#2B2357CC', '#3A2F78A6@36', '#241B4FE6@58', '#1E1838@100'))}
     ${disc(540, 1000, 760, mist('#FFC98A', 0.42))}${times(12, i => place(540, 1000, i * 30 + 8, 1, [100, 52].map(wide => shape(`M0-60L-${wide}-1200H${wide}Z`, down('#FFE58A0A', '#FFE58A18@45', '#FFE58A10@100'))).join('')))}
     ${block(0, 1240, 1080, 1160, 0, down('#241B4F00', '#211947@16', '#1E1838@100'))}`,
  )

/** The head of a fighter on a round shield, looking inwards. */
const portrait = (looks: typeof qinglan, colour: string, side: 1 | -1) =>
  `${disc(85, 85, 82, rim)}${disc(85, 85, 77, down(...yellow))}${disc(85, 85, 68, rim)}${disc(85, 85, 64, sphere(mix(colour, '#FFFFFF', 0.45), colour, mix(colour, '#29243E', 0.5)))}
   <clipPath id="shield"><path d="M0 0H170V85H149A64 64 0 0 1 21 85H0Z"/></clipPath><g clip-path="url(#shield)"><g transform="translate(${85 - side * 4} 304) scale(${side * 0.72} .72)">${fighterHead(looks)}</g></g>${gloss(44, 34, 14, 6, 0.55)}`

const victory = { ...guard, ...cheer, hipY: 122, farHandX: 84, farHandY: 104, scarf: 34 }
const winner = (looks: typeof qinglan) => place(196, 604, 0, 1.38, still(looks, victory, { mouth: 'shout' }))

/** Leaves of light that leave a bright middle and fade before the edges. */
const burst = () => {
  const light = (
    [
      [168, 18, 0.3],
      [250, 24, 0.4],
      [352, 30, 0.5],
      [468, 36, 0.42],
    ] as const
  ).map(([reach, count, size], ring) =>
    times(count, i => {
      const angle = ((i + (ring % 2) / 2) / count) * 2 * Math.PI
      const x = Math.round(608 + Math.cos(angle) * reach)
      const y = Math.round(268 + Math.sin(angle) * reach)
      const room = Math.min(x - 50, 1030 - x, y - 10, 670 - y)
      return room < 20
        ? ''
        : faded(
            Math.min(1, room / 170) * (1 - ring * 0.14),
            leaf(
              x,
              y,
              (angle * 180) / Math.PI + 90,
              size * Math.min(1, 0.4 + room / 200),
              ring < 2 ? down('#FFF9C4', '#FFD23F', '#FF9A3C') : '#FFE07A',
            ),
          )
    }),
  )
  return oval(608, 272, 420, 266, mist('#FFE58A', 0.8)) + light.join('')
}

const won = `${disc(19.5, 19, 11.5, 'none', 'stroke="#D9861C" stroke-width="4.5"')}${times(10, i => place(19.5, 19, i * 34 + 27, 1, leaf(0, -11, i < 5 ? -38 : 38, 0.062, down('#FFF9C4', '#FFD23F'))))}`
const lost = `${disc(19.5, 19, 17, '#5F5A78')}${disc(19.5, 18, 15, down('#C4C0D6', '#8E89A6'))}${line('M22 3L15 13L24 20L16 34', 4, '#3A3554')}`

const rail = `${shape('M3 0H116V640H3Z', '#1E1830')}${block(7, -20, 105, 680, 0, down('#3B3560', '#2C2648'))}${line('M12 0V640M107 0V640', 3, '#FFD98A', 'opacity=".55"')}${times(10, i => block(24, Math.round(129 + 44.5 * i), 71, 41, 16, '#1E1830', 'opacity=".55"'))}`
const railFoot = `${shape('M0 0H119V26Q119 32 113 36L66 57Q59.5 60 53 57L6 36Q0 32 0 26Z', '#1E1830')}${shape('M5 0H114V24Q113 30 108 32L64 52Q59.5 54 55 52L11 32Q6 30 5 24Z', down('#3B3560', '#5A4E8C'))}${line('M42 30L59.5 14L77 30', 8, '#FFD23F')}`

const sealOfVictory = `${disc(123, 112, 92, mist('#FFE58A', 0.8))}${times(14, i => place(123, 108, (i * 360) / 14, 1, leaf(0, -66, 0, 0.18, down(...yellow))))}${disc(123, 110, 80, rim)}${disc(123, 108, 76, down('#FF9A9A', coral, '#B8322B'))}${disc(123, 108, 62, 'none', 'stroke="#FFE9B8" stroke-width="4"')}${lettering('胜', 123, 142, 92, { face: 'qingke', anchor: 'middle', rim: 4, rimColour: '#8E1F2C' })}${gloss(88, 56, 20, 8, 0.6)}`

const mine = `${shape('M26 73C24 66 3 46 3 26A23 23 0 0 1 49 26C49 46 28 66 26 73Z', rim)}${shape('M26 68C24 60 7 44 7 26A19 19 0 0 1 45 26C45 44 28 60 26 68Z', down(...yellow))}${lettering('我', 26, 36, 27, { face: 'noto', fill: '#3B2A5E', anchor: 'middle' })}`

export const arena: Picture[] = inFolder('assets/game/rivaderozari-zudezozid', [
  scene('combat-v2/background.webp', () => ring()),
  scene('combat-v2/result-background.png', afterwards),
  picture('combat-v2/title.png', 421, 114, () =>
    toyWord('vivo', 210, 84, 118, {
      fill: across('#8CC8FF', azure, '#C66BC0', ember, '#FFB36B'),
      edge: '#FFF3E0',
      rim: 7,
      spacing: 8,
    }),
  ),
  picture('combat-v2/blue-portrait.png', 170, 170, () => portrait(qinglan, azure, 1)),
  picture('combat-v2/black-portrait.png', 170, 170, () => portrait(chiyan, ember, -1)),
  picture('combat-v2/win.png', 39, 38, () => won),
  picture('combat-v2/lose.png', 39, 38, () => lost),
  picture('combat-v2/recent-rail.png', 119, 640, () => rail),
  picture('combat-v2/recent-toggle.png', 119, 60, () => railFoot),
  picture('combat-v2/selection.png', 533, 261, () => lightFrame(533, 261, '#FFE344', 32)),
  picture('combat-v2/result-spectator.png', 785, 55, () =>
    lettering('本场未参与，奖励被其他玩家分走了', 392, 43, 46, {
      face: 'noto',
      anchor: 'middle',
      rim: 3,
      rimColour: rim,
    }),
  ),
  picture('combat/mineMarker.png', 52, 73, () => mine),
  picture('combat/resultHoly.png', 440, 622, () => winner(qinglan)),
  picture('combat/resultNight.png', 440, 622, () => winner(chiyan)),
  picture('combat/resultBurst.png', 1080, 802, burst),
  picture('combat/resultWin.png', 246, 224, () => sealOfVictory),
])

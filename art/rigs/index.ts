import type { View } from '../output/film'
import type { Rig } from '../output/rig'
import { hit, holySkill, nightSkill } from './bursts'
import { cars } from '../cast/car'
import { carRig } from './cars'
import { damage } from './damage'
import { holy } from './fighters/fox'
import { night } from './fighters/panther'
import { ghost } from './ghost'
import { olderGhost, olderPlayer } from './older'
import { player } from './player'
import { result } from './result'
import { countdown, fighting } from './statusTitles'
import { warning } from './warning'

const around = (width: number, height: number, zoom: number, ground = '#29243E'): View => ({
  x: -width / 2,
  y: -height / 2,
  width,
  height,
  zoom,
  ground,
})

export const rigs: Record<string, { build: () => Rig; view: View }> = {
  holySkill: { build: holySkill, view: around(260, 230, 1) },
  nightSkill: { build: nightSkill, view: around(100, 90, 2.3) },
  hit: { build: hit, view: around(70, 70, 3.3) },
  countdown: { build: countdown, view: around(700, 90, 0.6) },
  fighting: { build: fighting, view: around(700, 90, 0.6) },
  result: { build: result, view: around(600, 300, 0.62) },
  olderPlayer: { build: olderPlayer, view: { x: -50, y: -10, width: 100, height: 135, zoom: 1.6, ground: '#4C4180' } },
  olderGhost: { build: olderGhost, view: around(100, 100, 1) },
  damage: { build: damage, view: { x: -330, y: -170, width: 660, height: 380, zoom: 0.42, ground: '#457C8B' } },
  warning: { build: warning, view: around(1080, 484, 0.4, '#1E1838') },
  player: { build: player, view: { x: -110, y: -20, width: 220, height: 240, zoom: 1, ground: '#4C4180' } },
  ghost: { build: ghost, view: { x: -190, y: -70, width: 380, height: 370, zoom: 0.56, ground: '#4C4180' } },
  holy: { build: holy, view: { x: -52, y: -6, width: 130, height: 100, zoom: 2.2, ground: '#4a3a60' } },
  night: { build: night, view: { x: -52, y: -6, width: 130, height: 100, zoom: 2.2, ground: '#4a3a60' } },
  ...Object.fromEntries(
    Object.keys(cars).map(name => [
      name,
      {
        build: carRig(name as keyof typeof cars),
        view: { x: -150, y: -85, width: 480, height: 310, zoom: 0.55, ground: '#55617A' },
      },
    ]),
  ),
}

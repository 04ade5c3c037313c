/*
 * Collects the rigs in one table, keyed by name, where an entry holds the path of its picture, the
 * function that builds it and the view of its film. The car entries are generated from the cast's
 * own list, so a car added there gets its entry here without further work. The table is then
 * flattened into a list of products: picture path and builder go to `rigFiles`, and cars bring two
 * more files along.
 */
import { cars } from '../cast/car'
import type { Product } from '../manifest/row'
import type { View } from '../output/film'
import { type Rig, rigFiles } from '../output/rig'
import { hit, holySkill, nightSkill } from './bursts'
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

interface Entry {
  /** The page's picture. */
  texture: string
  build: () => Rig
  /** What its film shows. */
  view: View
}

/**
 * Centres the view on 0,0, for rigs drawn around their origin: 1080 by 484 starts at -540, -242.
 */
const around = (width: number, height: number, zoom: number, ground = '#29243E'): View => ({
  x: -width / 2,
  y: -height / 2,
  width,
  height,
  zoom,
  ground,
})
const view = (x: number, y: number, width: number, height: number, zoom: number, ground: string): View => ({
  ...{ x, y, width, height, zoom, ground },
})
const corridor = '#4C4180'
const ring = '#4A3A60'

const escape = 'assets/game/ri-ded-aziri'
const arena = 'assets/game/rivaderozari-zudezozid'
const lanes = 'assets/game/vori-duva-vov-ezur/cars'
/**
 * The name serves as both folder and file, so `holy` is read as `combat/spine/holy/holy.png` below
 * the arena's path.
 */
const inArena = (name: string, build: () => Rig, view: View, set = 'combat'): Entry => ({
  texture: `${arena}/${set}/spine/${name}/${name}.png`,
  build,
  view,
})

/**
 * `Object.keys` yields plain strings; the cast gives back the key type that `carRig` is called
 * with.
 */
const carNames = Object.keys(cars) as (keyof typeof cars)[]

/**
 * The cars are spread in last, so a car named like one of the rigs above would replace it.
 */
export const rigs: Record<string, Entry> = {
  player: {
    texture: `${escape}/style2/spine/player.png`,
    build: player,
    view: view(-110, -20, 220, 240, 0.8, corridor),
  },
  ghost: { texture: `${escape}/style2/spine/ghost.png`, build: ghost, view: view(-190, -70, 380, 370, 0.5, corridor) },
  damage: {
    texture: `${escape}/style2/spine/damage.png`,
    build: damage,
    view: view(-330, -170, 660, 380, 0.35, corridor),
  },
  warning: { texture: `${escape}/doomsday/spine/warning.png`, build: warning, view: around(1080, 484, 0.35) },
  olderPlayer: {
    texture: `${escape}/doomsday/spine/player.png`,
    build: olderPlayer,
    view: view(-50, -10, 100, 135, 1, corridor),
  },
  olderGhost: { texture: `${escape}/doomsday/spine/ghost.png`, build: olderGhost, view: around(100, 120, 1) },
  holy: inArena('holy', holy, view(-62, -6, 144, 118, 1.8, ring)),
  night: inArena('night', night, view(-62, -6, 144, 118, 1.8, ring)),
  holySkill: inArena('holySkill', holySkill, around(260, 230, 0.9)),
  nightSkill: inArena('nightSkill', nightSkill, around(100, 90, 2.3)),
  hit: inArena('hit', hit, around(70, 70, 3)),
  result: inArena('result', result, around(600, 300, 0.62)),
  countdown: inArena('countdown', countdown, around(700, 90, 0.6), 'combat-v2'),
  fighting: inArena('fighting', fighting, around(700, 90, 0.6)),
  ...Object.fromEntries(
    carNames.map(name => [
      name,
      {
        texture: `${lanes}/${name}/car_body.png`,
        build: carRig(name),
        view: view(-150, -85, 480, 310, 0.5, '#55617A'),
      },
    ]),
  ),
}

/** The racing stage reads its cars' atlas and skeleton as files of their own. */
const carFiles = (folder: string) => ({
  // Both writers take the rig and its atlas text; this one passes the atlas on as it is.
  [`${folder}/car.atlas`]: (_: Rig, atlas: string) => atlas,
  [`${folder}/car_skeleton.skel`]: ({ document }: Rig) => JSON.stringify(document),
})

/**
 * Membership in `cars` decides about the additional files, so the key of a car's entry has to stay
 * the car's own name.
 */
export const figures: Product[] = Object.entries(rigs).flatMap(([name, { texture, build }]) =>
  rigFiles(texture, build, name in cars ? carFiles(`${lanes}/${name}`) : undefined),
)

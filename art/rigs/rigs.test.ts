/** @jest-environment node */
import { readFileSync } from 'node:fs'
import { dirname } from 'node:path'
import sharp from 'sharp'

import { type AtlasRegion, readAtlas } from '#/games/kit/skeleton/atlas'
import type { SkeletonDocument } from '#/games/kit/skeleton/document'
import { Figure } from '#/games/kit/skeleton/Figure'
import { readSkeleton } from '#/games/kit/skeleton/skeletonData'

import { pack } from '../output/pack'
import { rigs } from './index'

/** A rig as it was made, with its figure in the skin that it has. */
const load = (name: string) => {
  // A rig's texture path is the key to its other files, which are found from that path alone.
  const texture = rigs[name]?.texture ?? ''
  const read = (file: string) => readFileSync(file, 'utf8')
  // The car keeps its atlas and its skeleton in two files beside the page. Any other rig has both
  // in one JSON file named after the page: `warning.png` leads to `warning.rig.json`, since only
  // the closing `png` is replaced.
  const made: { atlas: string; json: SkeletonDocument } = texture.endsWith('car_body.png')
    ? { atlas: read(`${dirname(texture)}/car.atlas`), json: JSON.parse(read(`${dirname(texture)}/car_skeleton.skel`)) }
    : JSON.parse(read(texture.replace(/png$/, 'rig.json')))
  const atlas = readAtlas(made.atlas)
  const data = readSkeleton(made.json, atlas)
  const skin = made.json.skins?.[0]?.name ?? ''
  const figure = new Figure(data, skin)
  // All measurements of one load share the same figure, so it is posed anew before its bounds are
  // read. A wrong animation name throws here and names the rig.
  const boundsAt = (animation: string, seconds: number, slots?: string) => {
    const found = data.animations.get(animation)
    if (!found) throw new Error(`${name} has no ${animation}`)
    figure.show(found, seconds)
    return figure.visibleBounds(slots)
  }
  return { texture, atlas, data, skin, boundsAt }
}

/**
 * A duration of 0 does not mean an empty animation. It means that the animation must exist while
 * its length is left open.
 */
const fighter = { idle: 0, atk_near: 0.9, atk_near2: 1.15, skill: 0, die: 0 }
const car = { daiji: 0, run: 0, win: 0 }
/**
 * A rig without an entry here is held to the `default` skin and the car's animations. An empty
 * list, as for `olderGhost`, leaves the skin, page and region checks in force.
 */
const expected: Record<string, [skin: string, animations: Record<string, number>]> = {
  player: ['default', { daiji: 0, zoulu: 0, siwang: 0.5333 }],
  ghost: ['default', { yidong: 0, atk: 0 }],
  damage: ['default', { animation: 0.6 }],
  warning: ['default', { ddz_jinggao_ani: 1.3333 }],
  olderPlayer: ['default', { wave: 1.3333 }],
  olderGhost: ['default', {}],
  holy: ['default', fighter],
  night: ['default', fighter],
  holySkill: ['default', { boom: 0.4 }],
  nightSkill: ['default', { boom: 0.4667 }],
  hit: ['default', { show: 0.5 }],
  result: ['default', { end_show: 1.134, end_loop: 0 }],
  countdown: ['倒计时', { animation: 1.2 }],
  fighting: ['争霸', { zhengba: 1.2 }],
}

test.each(Object.keys(rigs))('%s is whole: page, regions, skin and animations', async name => {
  const { texture, atlas, data, skin } = load(name)
  const [wanted, animations] = expected[name] ?? ['default', car]
  expect(skin).toBe(wanted)
  for (const [animation, duration] of Object.entries(animations)) {
    const found = data.animations.get(animation)?.duration
    // The name travels with the duration so that a failure tells which animation broke. A missing
    // animation gives undefined, which neither matcher accepts. Four digits allow a difference
    // below 0.00005, so 0.53333 passes for 0.5333.
    expect([animation, found]).toEqual([animation, duration ? expect.closeTo(duration, 4) : expect.any(Number)])
  }
  const page = await sharp(texture).metadata()
  expect([page.width, page.height]).toEqual([atlas.width, atlas.height])
  // A turned region lies on its side: 100 × 40 takes 40 across and 100 down. Touching the page's
  // edge is allowed.
  const outside = ({ x, y, width, height, turned }: AtlasRegion) =>
    x + (turned ? height : width) > atlas.width || y + (turned ? width : height) > atlas.height
  expect([...atlas.regions].filter(([, region]) => outside(region))).toEqual([])
})

test('figures are measured in their first frame, so there only the figure itself may show', () => {
  const cub = load('player').boundsAt('daiji', 0)
  expect(cub?.y).toBeGreaterThanOrEqual(-4.5)
  // Height plus y is the edge opposite y. A precision of -1 accepts less than 5 units either way,
  // so between 189 and 199.
  expect((cub?.height ?? 0) + (cub?.y ?? 0)).toBeCloseTo(194, -1)
  // The killer's ripples would lift him off the ground.
  expect(load('ghost').boundsAt('yidong', 0)?.y).toBeGreaterThan(-16)
  for (const name of ['holy', 'night']) {
    // If nothing is visible, 0 / 0 gives NaN, which is not below the limit, so the test fails as
    // it should.
    const { width = 0, height = 0 } = load(name).boundsAt('idle', 0) ?? {}
    expect(width / height).toBeLessThan(0.85)
  }
  const title = load('result').boundsAt('end_show', 0, 'globe/ui_zi')
  expect((title?.width ?? 0) / (title?.height ?? 1)).toBeCloseTo(4, 0)
})

test('packed pictures stay apart, and a page that cannot hold them is refused', () => {
  // The sizes look scattered but are the same on every run: widths from 5 to 27, heights from 4 to
  // 20. Picture 3 is 26 × 20.
  const sizes = Array.from({ length: 60 }, (_, i) => ({ width: 5 + ((i * 7) % 23), height: 4 + ((i * 11) % 17) }))
  const spots = pack('test', { width: 140, height: 100 }, sizes)
  // Each covered pixel is stored once. Two overlapping pictures would share entries and leave the
  // set smaller than the sum of the areas.
  const taken = new Set<string>()
  spots.forEach(({ x, y, turned }, i) => {
    const { width = 0, height = 0 } = sizes[i] ?? {}
    for (let px = 0; px < (turned ? height : width); px++)
      for (let py = 0; py < (turned ? width : height); py++) taken.add(`${x + px} ${y + py}`)
  })
  expect(taken.size).toBe(sizes.reduce((sum, { width, height }) => sum + width * height, 0))
  // The first seventeen pictures alone cover 3608 pixels, more than the 3600 of this page, so no
  // arrangement could succeed.
  expect(() => pack('test', { width: 60, height: 60 }, sizes)).toThrow('too full')
})

/*
 * Loads the stage's pictures and each car's atlas, skeleton and texture side by side, and turns
 * each into a local address. The first failure rejects the whole load, so a caller gets the full
 * set or none.
 */
import { loadBundledAsset, type PackagedFile } from '#/platform/bundledAsset'
import { localAddress } from '#/platform/localFiles'

import { racingArt, racingCars } from '../racingAssets'
import type { RacingResources } from './raceNodes'

const textureKeys = [
  'background',
  'road',
  'startLine',
  'finishLine',
  'trafficFrame',
  'trafficRed',
  'trafficGreen',
] as const

const addressOf = async (file: PackagedFile) => localAddress((await loadBundledAsset(file)).uri)

/** Readable copies of everything that the race's stage draws; fails when one is missing. */
export const loadRacingResources = async (): Promise<RacingResources> => {
  const [pictures, cars] = await Promise.all([
    Promise.all(textureKeys.map(async id => ({ id, uri: await addressOf(racingArt[id] as PackagedFile) }))),
    Promise.all(
      racingCars.map(async ({ id, spine }) => {
        const [atlasUri, skeletonUri, textureUri] = await Promise.all([
          addressOf(spine.atlas),
          addressOf(spine.skeleton),
          addressOf(spine.texture),
        ])
        return { id, textureId: `car-${id}`, atlasUri, skeletonUri, textureUri }
      }),
    ),
  ])
  // Car textures join the pictures under ids such as car-3, the same textureId by which the car's
  // node finds its texture.
  return { textures: [...pictures, ...cars.map(({ textureId: id, textureUri: uri }) => ({ id, uri }))], cars }
}

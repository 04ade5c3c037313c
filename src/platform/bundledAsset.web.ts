/*
 * Gives packaged files by their address, with no copy made and no check that they can be read.
 * Textures take the same path but must also have a width and a height; a missing or zero one
 * throws.
 */
import { Asset } from 'expo-asset'

import type { BundledAsset, PackagedFile, TextureImage } from './bundledAsset'

/** A browser reads packaged files from where the page came from. */
export const loadBundledAsset = async (file: PackagedFile): Promise<BundledAsset> => {
  const asset = Asset.fromModule(file)
  return { asset, uri: asset.uri }
}

export const loadSpineTextureImage = async (file: PackagedFile): Promise<TextureImage> => {
  const { asset, uri } = await loadBundledAsset(file)
  const { width, height, name } = asset
  if (!width || !height) throw new Error(`Spine texture has invalid dimensions: ${name}`)
  return { localUri: uri, width, height }
}

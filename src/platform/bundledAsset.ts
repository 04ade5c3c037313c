import { Asset } from 'expo-asset'
import { File } from 'expo-file-system'

/** What `require` gives for a packaged file. */
export type PackagedFile = number

export interface BundledAsset {
  asset: Asset
  /** A copy that other readers than the bundler's own can open. */
  uri: string
}

export interface TextureImage {
  localUri: string
  width: number
  height: number
}

// Lies inside the installed package, where only the system's own loaders can read.
const RESOURCE = 'file:///android_res/'

const isReadable = (uri: string | null): uri is string => {
  if (!uri?.startsWith('file://') || uri.startsWith(RESOURCE)) return false
  try {
    const file = new File(uri)
    return file.exists && file.size > 0
  } catch {
    // What cannot be looked at cannot be read either.
    return false
  }
}

const copies = new Map<string, Promise<string | null>>()

/** Files with the same content have one copy, which only one download at a time may write. */
const copyOf = (asset: Asset) => {
  const content = asset.hash ?? asset.uri
  const underWay = copies.get(content)
  if (underWay) return underWay
  asset.downloaded = false
  asset.localUri = null
  const copy = asset
    .downloadAsync()
    // Whether there is a copy now is looked at by those who asked.
    .then(
      ({ localUri }) => localUri,
      () => null,
    )
    .finally(() => copies.delete(content))
  copies.set(content, copy)
  return copy
}

export const loadBundledAsset = async (file: PackagedFile, fallbackUri?: string): Promise<BundledAsset> => {
  const asset = Asset.fromModule(file)
  if (isReadable(asset.localUri)) return { asset, uri: asset.localUri }
  if (asset.uri) {
    const uri = await copyOf(asset)
    if (isReadable(uri)) return { asset, uri }
  }
  if (fallbackUri) {
    const { name, type, width, height } = asset
    const { localUri } = await new Asset({ name, type, width, height, uri: fallbackUri }).downloadAsync()
    if (isReadable(localUri)) return { asset, uri: localUri }
  }
  throw new Error(`Bundled asset was not copied to a readable file: ${asset.name}`)
}

export const loadSpineTextureImage = async (file: PackagedFile, fallbackUri?: string): Promise<TextureImage> => {
  const { asset, uri } = await loadBundledAsset(file, fallbackUri)
  const { width, height, name } = asset
  if (!width || !height || width < 0 || height < 0) throw new Error(`Spine texture has invalid dimensions: ${name}`)
  return { localUri: uri, width, height }
}

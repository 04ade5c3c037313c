import { loadSpineTextureImage, type PackagedFile } from './bundledAsset'

export const loadTexturePixels = async (file: PackagedFile): Promise<TexImageSource> => {
  const { localUri } = await loadSpineTextureImage(file)
  const image = new Image()
  image.src = localUri
  await image.decode()
  return image
}

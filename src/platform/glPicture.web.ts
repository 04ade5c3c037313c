/*
 * Loads a packaged picture into a browser image and hands it over fully decoded.
 */
import { loadSpineTextureImage, type PackagedFile } from './bundledAsset'

export const loadGlPicture = async (file: PackagedFile): Promise<TexImageSource> => {
  const { localUri } = await loadSpineTextureImage(file)
  const picture = new Image()
  picture.src = localUri
  await picture.decode()
  return picture
}

import { loadSpineTextureImage, type PackagedFile } from './bundledAsset'

/** Reads a packaged picture into the form that `texImage2D` takes. */
export const loadTexturePixels = async (file: PackagedFile): Promise<TexImageSource> => {
  const image = await loadSpineTextureImage(file)
  // The phone's GL takes a file by its place, which the browser's types don't know.
  return image as unknown as TexImageSource
}

import { loadSpineTextureImage, type PackagedFile } from './bundledAsset'

/** A packaged picture in the form in which the GL context takes one. */
export const loadGlPicture = async (file: PackagedFile): Promise<TexImageSource> =>
  // The phone's context reads the file itself; its types only know what browsers take.
  (await loadSpineTextureImage(file)) as unknown as TexImageSource

import { File } from 'expo-file-system'

/** The "file://" address of a packaged file's readable copy, as `loadBundledAsset` found it. */
export const localAddress = (uri: string): string => uri

export const readLocalText = (address: string): Promise<string> => new File(address).text()

/** In the form in which a GL context takes a picture. */
export const loadLocalPicture = async (address: string): Promise<TexImageSource> =>
  // The phone's context reads the file itself; its types only know what browsers take.
  ({ localUri: address }) as unknown as TexImageSource

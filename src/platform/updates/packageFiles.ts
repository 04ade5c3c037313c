import { cacheDirectory, createDownloadResumable, deleteAsync, makeDirectoryAsync } from 'expo-file-system/legacy'

/** Downloads have an HTTP client of their own, which would send each down the last one's connection, also a dead one. */
const OWN_CONNECTION = { Connection: 'close' }

export interface DownloadedFile {
  uri: string
  /** The HTTP answer's status: a refusal is saved like a file. */
  status: number
}

export interface PackageFiles {
  /** Ends with a slash; none in a browser. */
  readonly cacheDirectory: string | null
  createFolder(uri: string): Promise<void>
  /** A missing file is fine. */
  delete(uri: string): Promise<void>
  /** `expected` is 0 or less when the server does not tell. Nothing when the download was stopped. */
  download(
    url: string,
    uri: string,
    onProgress: (written: number, expected: number) => void,
  ): Promise<DownloadedFile | undefined>
}

export const packageFiles: PackageFiles = {
  cacheDirectory,
  createFolder: uri => makeDirectoryAsync(uri, { intermediates: true }),
  delete: uri => deleteAsync(uri, { idempotent: true }),
  download: (url, uri, onProgress) =>
    createDownloadResumable(url, uri, { headers: OWN_CONNECTION }, ({ totalBytesWritten, totalBytesExpectedToWrite }) =>
      onProgress(totalBytesWritten, totalBytesExpectedToWrite),
    ).downloadAsync(),
}

/*
 * Adds a drawing to the phone's photo library by way of a temporary PNG in the cache directory.
 */
import { cacheDirectory, deleteAsync, writeAsStringAsync } from 'expo-file-system/legacy'
import * as MediaLibrary from 'expo-media-library/legacy'

import type { PhotoAlbum } from './PhotoAlbum'

export const photoLibrary: PhotoAlbum = {
  title: '相册',
  isAvailable: MediaLibrary.isAvailableAsync,
  // The first argument asks for leave to add only; nothing here reads the library.
  mayAdd: async () => (await MediaLibrary.requestPermissionsAsync(true, ['photo'])).granted,
  addDrawing: async (drawing, { name, width, height }) => {
    const file = `${cacheDirectory}${name}.png`
    const png = await new Promise<string>(resolve => drawing.toDataURL(resolve, { width, height }))
    try {
      await writeAsStringAsync(file, png, { encoding: 'base64' })
      await MediaLibrary.saveToLibraryAsync(file)
    } finally {
      // Also runs when writing or saving failed; idempotent because the file may then not exist.
      await deleteAsync(file, { idempotent: true })
    }
  },
}

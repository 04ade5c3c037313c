import * as MediaLibrary from 'expo-media-library/legacy'
import { captureRef, releaseCapture } from 'react-native-view-shot'

import type { PhotoAlbum } from './PhotoAlbum'

export const photoLibrary: PhotoAlbum = {
  title: '相册',
  isAvailable: MediaLibrary.isAvailableAsync,
  mayAdd: async () => (await MediaLibrary.requestPermissionsAsync(true, ['photo'])).granted,
  addView: async (view, { name, width, height }) => {
    const file = await captureRef(view, { fileName: name, width, height, format: 'png', quality: 1, result: 'tmpfile' })
    try {
      await MediaLibrary.saveToLibraryAsync(file)
    } finally {
      releaseCapture(file)
    }
  },
}

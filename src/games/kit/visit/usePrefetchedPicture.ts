import { Asset } from 'expo-asset'
import { Image } from 'expo-image'
import { useEffect } from 'react'
import type { ImageRequireSource } from 'react-native'

/** For a large picture that comes up later and should not be waited for then. */
export const usePrefetchedPicture = (picture: ImageRequireSource) =>
  useEffect(() => {
    Image.prefetch(Asset.fromModule(picture).uri, 'memory-disk').catch(() => undefined)
  }, [picture])

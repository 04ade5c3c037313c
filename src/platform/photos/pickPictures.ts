import * as ImagePicker from 'expo-image-picker'

import type { PickedPicture } from './PhotoPicker'

/** Up to `limit` pictures of the user's choice, as they are; null when the app may not look. */
export const pickPictures = async (limit: number): Promise<PickedPicture[] | null> => {
  if (!(await ImagePicker.requestMediaLibraryPermissionsAsync()).granted) return null
  const { canceled, assets } = await ImagePicker.launchImageLibraryAsync({
    mediaTypes: ['images'],
    allowsMultipleSelection: true,
    selectionLimit: limit,
    quality: 0.8,
  })
  return canceled ? [] : assets
}

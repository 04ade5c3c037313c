/*
 * Implements the square picker with the system's image library and its crop step, turning the
 * library's results into a picture or null.
 */
import * as ImagePicker from 'expo-image-picker'
import { Linking } from 'react-native'

import type { PhotoPicker } from './PhotoPicker'

/**
 * Cancelling gives null, while a result without assets gives an empty picture, so callers can tell
 * the two apart.
 */
const chosen = (result: ImagePicker.ImagePickerResult) => (result.canceled ? null : (result.assets[0] ?? {}))

export const squarePicker: PhotoPicker = {
  async requestAccess() {
    const { granted, canAskAgain } = await ImagePicker.requestMediaLibraryPermissionsAsync()
    // Blocked means that the system won't show its question again.
    return granted ? 'granted' : canAskAgain ? 'refused' : 'blocked'
  },
  openSettings: () => void Linking.openSettings(),
  pickSquare: async () =>
    chosen(
      await ImagePicker.launchImageLibraryAsync({
        mediaTypes: ['images'],
        allowsEditing: true,
        aspect: [1, 1],
        shape: 'oval',
        quality: 0.85,
      }),
    ),
  async takePending() {
    const result = await ImagePicker.getPendingResultAsync()
    // A pending result can also be an error, which has no `canceled` and counts as nothing.
    return result && 'canceled' in result ? chosen(result) : null
  },
}

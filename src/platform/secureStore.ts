import * as SecureStore from 'expo-secure-store'

import type { KeyValueStore } from './storage'

/** Encrypted by the phone's key store. Keys are letters, digits, ".", "-" and "_". */
export const secureStore: KeyValueStore = {
  get: key => SecureStore.getItemAsync(key),
  set: (key, value) => SecureStore.setItemAsync(key, value),
  delete: key => SecureStore.deleteItemAsync(key),
}

/*
 * Defines the key-value interface of the app's stores and implements it for the device with
 * AsyncStorage.
 */
import AsyncStorage from '@react-native-async-storage/async-storage'

export interface KeyValueStore {
  get(key: string): Promise<string | null>
  set(key: string, value: string): Promise<void>
  delete(key: string): Promise<void>
}

/** Survives restarts, is not encrypted, and can be searched by prefix. */
export interface PersistentStore extends KeyValueStore {
  keys(prefix: string): Promise<string[]>
}

export const deviceStorage: PersistentStore = {
  get: key => AsyncStorage.getItem(key),
  set: (key, value) => AsyncStorage.setItem(key, value),
  delete: key => AsyncStorage.removeItem(key),
  // Fetches the names of all keys and filters them here, so the cost grows with the whole store,
  // not with the matches.
  keys: async prefix => (await AsyncStorage.getAllKeys()).filter(key => key.startsWith(prefix)),
}

import type { KeyValueStore } from './storage'

const PREFIX = 'secure:'

/** For running and testing the app in a browser only: a browser has no key store, so nothing here is encrypted. */
export const secureStore: KeyValueStore = {
  get: async key => localStorage.getItem(PREFIX + key),
  set: async (key, value) => localStorage.setItem(PREFIX + key, value),
  delete: async key => localStorage.removeItem(PREFIX + key),
}

import { type AppLifecycle, appState } from './appState'
import { appVersion, captchaLocalHttpAllowed, configuredBootstrapUrls } from './buildSettings'
import { type Clock, deviceClock } from './clock'
import { deviceFetch, type Fetch } from './fetch'
import { secureStore } from './secureStore'
import { openSocket, type OpenSocket } from './socket'
import { deviceStorage, type KeyValueStore, type PersistentStore } from './storage'

/** Everything that the backend client and the session take from the device, so that tests can hand them another. */
export interface Device {
  clock: Clock
  appState: AppLifecycle
  fetch: Fetch
  openSocket: OpenSocket
  storage: PersistentStore
  secureStore: KeyValueStore
  bootstrapUrls: readonly string[]
  appVersion: string
  captchaLocalHttpAllowed: () => boolean
}

export const device: Device = {
  clock: deviceClock,
  appState,
  fetch: deviceFetch,
  openSocket,
  storage: deviceStorage,
  secureStore,
  bootstrapUrls: configuredBootstrapUrls,
  appVersion,
  captchaLocalHttpAllowed,
}

import { WebSocket } from 'ws'

import { type Clock, deviceClock } from '#/platform/clock'
import type { Device } from '#/platform/device'
import { deviceFetch } from '#/platform/fetch'
import { socketsOf } from '#/platform/socket'
import { MemoryStorage } from '#/platform/testing/MemoryStorage'

const HURRY = 10

/** Waits a tenth of the time, so that a test can sit out a long limit. */
export const hurriedClock: Clock = {
  ...deviceClock,
  setTimeout: (run, delayMs) => deviceClock.setTimeout(run, delayMs / HURRY),
  setInterval: (run, everyMs) => deviceClock.setInterval(run, everyMs / HURRY),
}

/** A device in Node with a real network; only its stores are made up. */
export const wireDevice = (bootstrapUrls: readonly string[]): Omit<Device, 'appState'> => ({
  clock: deviceClock,
  fetch: deviceFetch,
  openSocket: socketsOf(url => new WebSocket(url)),
  storage: new MemoryStorage(),
  secureStore: new MemoryStorage(),
  bootstrapUrls,
  appVersion: '1.0.0',
  captchaLocalHttpAllowed: () => true,
})

import { createBackend } from '#/core/backend/backend'
import { ManualClock, settle } from '#/platform/testing/ManualClock'
import { MemoryStorage } from '#/platform/testing/MemoryStorage'
import { ScriptedAppState } from '#/platform/testing/ScriptedAppState'

import { AppSessionStore } from '../AppSessionStore'
import type { SessionFeatures } from '../features'
import { ScriptedBackend } from './ScriptedBackend'

interface Setup {
  bootstrapUrls?: string[]
  features?: SessionFeatures
  snapshot?: object
}

export const USER = { id: 42, userNo: '1000042', nickname: '小明' }
const HOME = {
  wallets: [{ asset_code: 'CANDY', available: '10', version: 5 }],
  serverTime: '2026-03-02T12:00:00+08:00',
}

/** Lets a whole conversation with the scripted backend run its course; none of it takes time. */
export const calm = async () => {
  for (let turn = 0; turn < 10; turn++) await settle()
}

/** A session on a device in memory, before a scripted backend, with the clock in the test's hand. */
export const sessionRig = ({
  bootstrapUrls = ['https://boot/api/v1/bootstrap'],
  features = {},
  snapshot,
}: Setup = {}) => {
  const clock = new ManualClock()
  const appState = new ScriptedAppState()
  const storage = new MemoryStorage()
  const secureStore = new MemoryStorage()
  const backend = new ScriptedBackend()
  backend.commands['001001'] = () => snapshot ?? { user: USER, home: HOME }
  const clearLiveQueryCache = jest.fn()
  const reportRegistration = jest.fn()
  const face = {
    capability: jest.fn(),
    createMetaInfo: async () => 'meta',
    wasLaunched: async () => false,
    launch: jest.fn(async () => ({ code: '1000', reason: '', subCode: '' })),
    clear: async () => undefined,
  }

  /** As after a start of the app: the stores are all that is left of earlier ones. */
  const start = () => {
    const { fetch, openSocket } = backend
    const device = { clock, appState, storage, secureStore, bootstrapUrls, fetch, openSocket, appVersion: '1.0.0' }
    const { api, realtime, storage: records } = createBackend({ ...device, captchaLocalHttpAllowed: () => false })
    const services = { device, api, client: realtime, storage: records, features, face }
    const store = new AppSessionStore({ ...services, reportRegistration, clearLiveQueryCache })
    const stop = store.start()
    return { store, stop, session: store.getSnapshot }
  }

  const signIn = async () => {
    const app = start()
    await calm()
    await app.session().login('13800000001', '123456')
    return app
  }

  const wait = async (ms: number) => {
    await clock.advance(ms)
    await calm()
  }

  const parts = { clock, appState, storage, secureStore, backend, face, clearLiveQueryCache, reportRegistration }
  return { ...parts, wait, start, signIn }
}

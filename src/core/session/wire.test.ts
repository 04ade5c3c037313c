/*
 * Runs the real session store against a local service over the wire: sign-in, a restart on the
 * same device, ten dropped connections, a wallet refresh and a logout during an open request. Each
 * step waits for a session state rather than for a fixed time, except the short pause before the
 * logout.
 */
import { createBackend } from '#/core/backend/backend'
import { failureOf } from '#/core/backend/testing/realtimeRig'
import { hurriedClock, wireDevice } from '#/core/backend/testing/wireDevice'
import { ScriptedAppState } from '#/platform/testing/ScriptedAppState'

import { type Service, startLocalService } from '../../../local-service'
import type { AppSession } from './AppSession'
import { AppSessionStore } from './AppSessionStore'

const PHONE = '13800000001'

/**
 * Set before the tests run; the default device in start reads it only when start is called.
 */
let service: Service

beforeAll(async () => {
  service = await startLocalService()
})
afterAll(() => service.stop())

/**
 * Passing the device of an earlier start builds a new backend and store on it, which is how the
 * test plays a restart.
 */
const start = (device = { ...wireDevice(service.bootstrapUrls), clock: hurriedClock }) => {
  const appState = new ScriptedAppState()
  const { api, realtime: client, storage } = createBackend(device)
  const face = {
    capability: jest.fn(),
    createMetaInfo: jest.fn(),
    wasLaunched: jest.fn(),
    launch: jest.fn(),
    clear: jest.fn(),
  }
  const counters = { reportRegistration: jest.fn(), clearLiveQueryCache: jest.fn() }
  const services = { device: { ...device, appState }, api, client, storage, features: {}, face, ...counters }
  const store = new AppSessionStore(services)
  const stop = store.start()
  const until = (holds: (session: AppSession) => boolean) =>
    new Promise<void>(resolve => {
      // Runs on each store change and once by hand after subscribing, so a state that already
      // holds resolves too. By that first call unsubscribe has its value.
      const check = () => {
        if (!holds(store.getSnapshot())) return
        unsubscribe()
        resolve()
      }
      const unsubscribe = store.subscribe(check)
      check()
    })
  // session is the snapshot getter itself, so each call reads the current state.
  return { device, store, stop, until, session: store.getSnapshot }
}

const signIn = async () => {
  const app = start()
  await app.until(({ connectionState }) => connectionState === 'guest')
  await app.session().requestSms(PHONE)
  await app.session().login(PHONE, '123456')
  return app
}

test('a session outlives a restart and ten dropped sockets, and shows the balances of the service', async () => {
  const first = await signIn()
  expect(first.session()).toMatchObject({ connectionState: 'ready', user: { id: 100001, userNo: '1000001' } })
  first.stop()

  const { session, until, stop } = start(first.device)
  await until(({ hasVerifiedSession }) => hasVerifiedSession)
  for (let drop = 0; drop < 10; drop++) {
    service.control('connection', { user: PHONE, close: '' })
    // The wait for offline must come first: the state may still be ready just after the close, and
    // the next wait would then end at once.
    await until(({ connectionState }) => connectionState === 'offline')
    await until(({ connectionState }) => connectionState === 'ready')
  }
  const held = session().wallets.map(({ assetCode, available }) => [assetCode, available])
  const fresh = (await session().refreshWallets(true)).map(({ assetCode, available }) => [assetCode, available])
  expect(fresh).toEqual(held)
  expect(held).toHaveLength(4)

  // The answer is held back 200 ms, so the logout after about 50 ms meets a request that is still
  // open and must fail.
  service.control('delay', { code: '100021', ms: 200 })
  const notices = failureOf(session().requestLifestyle('100021', { offset: 0, limit: 20 }))
  await new Promise(resolve => setTimeout(resolve, 50))
  await session().logout()
  expect(await notices).toContain('实时服务已关闭')
  expect(session()).toMatchObject({ connectionState: 'guest', wallets: [], user: null })
  stop()
})

import { ManualClock } from '#/platform/testing/ManualClock'
import { MemoryStorage } from '#/platform/testing/MemoryStorage'

import { BackendStorage, type StoredSession } from './BackendStorage'
import { configNamespace } from './configNamespace'

const session: StoredSession = {
  accessToken: 'a',
  accessExpiresAt: '',
  refreshToken: 'r',
  refreshExpiresAt: '',
  userId: 42,
  userNo: '1000042',
  nickname: '小禾',
}

const setUp = () => {
  const storage = new MemoryStorage()
  const secureStore = new MemoryStorage()
  const device = { storage, secureStore, clock: new ManualClock(), bootstrapUrls: [] }
  return { storage, secureStore, records: new BackendStorage(device) }
}

it('gives one configuration one namespace, however it is written', () => {
  expect(configNamespace(['b', 'a'])).toBe('0061002c0062')
  expect(configNamespace([' a', 'b ', 'a', ''])).toBe('0061002c0062')
  expect(configNamespace([])).toBe('unconfigured')
})

it('loads the session as the calls before it left it', async () => {
  const { records, secureStore } = setUp()
  void records.saveSession(session)
  expect(await records.loadSession()).toEqual(session)
  expect([...secureStore.values.keys()]).toEqual(['muhe-app.session.v2.unconfigured'])
  void records.saveSession(session)
  void records.clearSession()
  expect(await records.loadSession()).toBeNull()
})

it('tells a failed write to its caller and goes on with the next', async () => {
  const { records, secureStore } = setUp()
  await records.saveSession(session)
  secureStore.failure = new Error('full')
  await expect(records.saveSession(session)).rejects.toThrow('full')
  secureStore.failure = null
  await records.clearSession()
  expect(secureStore.values.size).toBe(0)
})

it('makes the device id once, also for callers that overlap', async () => {
  const { records, secureStore } = setUp()
  const [one, other] = await Promise.all([records.getDeviceId(), records.getDeviceId()])
  expect(one).toMatch(/^device_[0-9a-z]+$/)
  expect([other, await records.getDeviceId()]).toEqual([one, one])
  secureStore.failure = new Error('locked')
  await expect(records.getDeviceId()).rejects.toMatchObject({ code: 'DEVICE_STORAGE_ERROR' })
})

it('caches a snapshot for its own user and without the phone number', async () => {
  const { records, storage } = setUp()
  const snapshot = { user: { id: 42, phone: '13800000001', nickname: '小禾' }, wallets: [], home: { level: 7 } }
  void records.saveBootstrapSnapshot(snapshot)
  const cached = { ...snapshot, user: { id: 42, nickname: '小禾' } }
  expect(await records.loadBootstrapSnapshot(42)).toEqual(cached)
  expect(await records.loadBootstrapSnapshot('42')).toBeNull()
  expect(snapshot.user.phone).toBe('13800000001')
  const [key = ''] = storage.values.keys()
  for (const foreign of [
    '{',
    '{"schemaVersion":2}',
    JSON.stringify({ schemaVersion: 1, snapshot: { user: { id: 42 } } }),
  ]) {
    storage.values.set(key, foreign)
    expect(await records.loadBootstrapSnapshot(42)).toBeNull()
  }
})

import { ManualClock, settle } from '#/platform/testing/ManualClock'
import { MemoryStorage } from '#/platform/testing/MemoryStorage'
import { ScriptedFetch } from '#/platform/testing/ScriptedFetch'

import { BackendStorage } from '../storage/BackendStorage'
import { failureOf, PROTOCOL } from '../testing/realtimeRig'
import { BackendApi } from './BackendApi'

const FIRST = 'https://boot-1.test/api/v1/bootstrap'
const SECOND = 'https://boot-2.test/api/v1/bootstrap'
const [A, B, C] = ['https://a.test', 'https://b.test', 'https://c.test'] as const
const WS = 'wss://a.test/ws'

const ok = (data: unknown) => ({ body: { success: true, code: 'OK', message: '', data } })
const refused = (status: number, code: string, message = '不行') => ({
  status,
  body: { success: false, code, message, data: { hint: 1 } },
})
const config = (apiEndpoints: readonly string[], wsEndpoints: readonly string[] = [WS], websocketProtocol = PROTOCOL) =>
  ok({ apiEndpoints, wsEndpoints, configVersion: 1, websocketProtocol })

const setUp = (bootstrapUrls = [FIRST, SECOND]) => {
  const clock = new ManualClock()
  const http = new ScriptedFetch().on(FIRST, config([A, B])).on(SECOND, config([C]))
  const storage = new MemoryStorage()
  const device = {
    clock,
    fetch: http.fetch,
    storage,
    secureStore: new MemoryStorage(),
    bootstrapUrls,
    appVersion: '1.0.0',
    captchaLocalHttpAllowed: () => false,
  }
  const api = new BackendApi(device, new BackendStorage(device))
  /** Calls with failover and tells how it ended, with every timer run out. */
  const call = async () => {
    const outcome = failureOf(api.post('/x', {}, undefined, true))
    for (let turn = 0; turn < 8; turn++) await clock.advance(10_000)
    return outcome
  }
  return { api, http, clock, storage, call }
}

describe('discovery', () => {
  it('is shared, and asks the last good source first', async () => {
    const { api, http, storage } = setUp()
    http.on(FIRST, refused(503, 'DOWN'))
    await Promise.all([api.discover(), api.discover()])
    expect(http.urls).toEqual([FIRST, SECOND])
    expect([api.apiEndpoint, api.wsEndpoint, api.bootstrapSource]).toEqual([C, WS, SECOND])
    await settle()
    expect(storage.values.get('muhe-app.endpoint-cache.v1')).toContain(SECOND)
    api.invalidateDiscovery('test')
    await api.discover()
    expect(http.urls.at(-1)).toBe(SECOND)
  })

  it.each([
    ['a refusal ends it', refused(404, 'NOT_FOUND'), 'NOT_FOUND: 不行', 1],
    ['an unfit configuration goes on', ok({ apiEndpoints: [A], wsEndpoints: [] }), 'succeeded', 2],
    [
      'half a percent is a percentage',
      config([A], [WS], { ...PROTOCOL, compressionMinSavingPercent: 0.5 }),
      'succeeded',
      1,
    ],
    ['a page instead of JSON goes on', { status: 502, body: '<html>' }, 'succeeded', 2],
    ['a maintenance notice goes on', refused(503, 'DOWN', '系统维护中'), 'succeeded', 2],
  ])('%s', async (_, answer, outcome, requests) => {
    const { api, http } = setUp()
    http.on(FIRST, answer)
    expect(await failureOf(api.discover())).toBe(outcome)
    expect(http.sent).toHaveLength(requests)
  })

  it('asks an excluded source last, once', async () => {
    const two = setUp()
    two.api.invalidateDiscovery('test', FIRST)
    await two.api.discover()
    two.storage.values.clear()
    two.api.invalidateDiscovery('test')
    await two.api.discover()
    expect(two.http.urls).toEqual([SECOND, FIRST])

    const one = setUp([FIRST])
    one.api.invalidateDiscovery('test', FIRST)
    await one.api.discover()
    expect(one.http.urls).toEqual([FIRST])
    expect(await failureOf(setUp([]).api.discover())).toMatch('CONFIGURATION_ERROR: 尚未配置服务入口')
  })

  it('reaches a backend that reports local addresses through the host that answered', async () => {
    const { api, http } = setUp()
    http.on(FIRST, config(['http://localhost:8080/', 'https://far.test'], ['ws://127.0.0.1:81/ws?a=1']))
    await api.discover()
    expect(api.apiEndpoint).toBe('http://boot-1.test:8080')
    expect(api.wsEndpoint).toBe('ws://boot-1.test:81/ws?a=1')
  })

  it('keeps a working endpoint when a ticket brings lists, and starts afresh at sign-in', async () => {
    const { api } = setUp()
    await api.discover()
    api.rotateApiEndpoint('test')
    api.applyTicketEndpoints({ apiEndpoints: [C, A, B], wsEndpoints: [] })
    expect([api.apiEndpoint, api.wsEndpoint]).toEqual([B, WS])
    expect(api.rotateApiEndpoint('test')).toBe(false)
    api.applyLoginEndpoints({ apiEndpoints: [C, B], wsEndpoints: [WS] })
    expect(api.apiEndpoint).toBe(C)
  })
})

describe('failover', () => {
  it('takes a refusal as the answer', async () => {
    const { api, http, call } = setUp()
    http.on(A, refused(200, 'RATE_LIMITED'))
    expect(await call()).toBe('RATE_LIMITED: 不行')
    expect(http.urls).toEqual([FIRST, `${A}/x`])
    await expect(api.post('/x', {})).rejects.toMatchObject({ status: 200, data: { hint: 1 } })
  })

  it('tries every endpoint once, also across a rediscovery', async () => {
    const { http, call } = setUp()
    http.on(SECOND, config([C, A]))
    http
      .on(A, 'silence')
      .on(B, { status: 502, body: '<html>' })
      .on(C, refused(500, 'BROKEN', '坏了'))
    expect(await call()).toBe('BROKEN: 坏了')
    expect(http.urls).toEqual([FIRST, `${A}/x`, `${B}/x`, SECOND, `${C}/x`])
  })

  it('reports the time-out when the only source has nothing new', async () => {
    const { http, call } = setUp([FIRST])
    http.on(A, 'silence').on(B, 'silence')
    expect(await call()).toBe('NETWORK_ERROR: 请求超时，请稍后重试')
    expect(http.urls).toEqual([FIRST, `${A}/x`, `${B}/x`, FIRST])
  })

  it('does not skip an endpoint when two calls fail on the same one', async () => {
    const { http, api } = setUp()
    http
      .on(FIRST, config([A, B, C]))
      .on(A, 'failure')
      .on(B, ok(1))
      .on(C, ok(1))
    await Promise.all([api.post('/x', {}, undefined, true), api.post('/y', {}, undefined, true)])
    expect(http.urls.sort()).toEqual([`${A}/x`, `${A}/y`, `${B}/x`, `${B}/y`, FIRST])
  })
})

it('gives pictures a minute to go up', async () => {
  const { api, http, clock } = setUp()
  http.on(A, 'silence')
  const ended = jest.fn()
  const picture = { uri: 'file:///1.jpg', name: '1.jpg', type: 'image/jpeg' }
  void failureOf(api.submitFeedback('t', '功能问题', '看不到步数', [picture])).then(ended)
  await clock.advance(59_999)
  expect(ended).not.toHaveBeenCalled()
  await clock.advance(1)
  expect(ended).toHaveBeenCalledWith(expect.stringContaining('请求超时'))
})

it('gives words alone no more than any other call', async () => {
  const { api, http, clock } = setUp()
  http.on(A, 'silence')
  const ended = jest.fn()
  void failureOf(api.submitFeedback('t', '功能问题', '看不到步数')).then(ended)
  await clock.advance(10_000)
  expect(ended).toHaveBeenCalledWith(expect.stringContaining('请求超时'))
})

describe('tokens', () => {
  const authorization = ({ http }: ReturnType<typeof setUp>) => http.sent.map(({ headers }) => headers.Authorization)

  it('are renewed once when an authenticated call is refused', async () => {
    const rig = setUp()
    rig.http.on(A, ({ headers }) =>
      headers.Authorization === 'Bearer new' ? ok([{ id: 1 }]) : refused(401, 'UNAUTHORIZED'),
    )
    rig.api.renewAccessToken = jest.fn(async () => 'new')
    expect(await rig.api.getStoreProducts('old')).toEqual([{ id: 1 }])
    expect(rig.api.renewAccessToken).toHaveBeenCalledWith('old')
    expect(authorization(rig)).toEqual([undefined, 'Bearer old', 'Bearer new'])

    rig.http.on(A, refused(401, 'UNAUTHORIZED'))
    expect(await failureOf(rig.api.getStoreProducts('old'))).toMatch('UNAUTHORIZED')
    expect(rig.http.sent).toHaveLength(5)
  })

  it('go with a picture to the API itself and to nobody else', async () => {
    const { api } = setUp()
    await api.discover()
    expect(api.imageHeaders(api.feedbackImageUrl('pictures/1.png'), 't')).toEqual({ Authorization: 'Bearer t' })
    for (const url of [
      'https://evil.test/1.png',
      'http://a.test/1.png',
      'https://a.test:444/1',
      'https://a.test.evil/1',
    ]) {
      expect(api.imageHeaders(url, 't')).toEqual({})
    }
  })

  it('share one ticket request, and one refresh for each refresh token', async () => {
    const rig = setUp()
    const tokens = { accessToken: 'a', accessExpiresAt: '', refreshToken: 'r', refreshExpiresAt: '' }
    rig.http.on(`${A}/api/v1/auth/ws-ticket`, ok({ ticket: 't' })).on(`${A}/api/v1/auth/token/refresh`, ok(tokens))
    await Promise.all([rig.api.getWsTicket('1'), rig.api.getWsTicket('1'), rig.api.getWsTicket('2')])
    expect(authorization(rig)).toEqual([undefined, 'Bearer 1', 'Bearer 2'])
    await Promise.all([rig.api.refresh('r', 'd'), rig.api.refresh('r', 'd')])
    expect(rig.http.sent).toHaveLength(4)
  })
})

it('signs in with the body that the service expects', async () => {
  const { api, http } = setUp()
  http.on(A, refused(400, 'INVALID_ARGUMENT'))
  await failureOf(api.login('13800000001', '123456', 'device_1', '  '))
  expect(JSON.parse(String(http.sent.at(-1)?.body))).toEqual({
    phone: '13800000001',
    code: '123456',
    inviteCode: null,
    deviceId: 'device_1',
    os: 'ANDROID',
    appVersion: '1.0.0',
  })
})

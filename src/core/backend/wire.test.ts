/*
 * Drives the backend and the realtime client against a local service over real HTTP and WebSocket
 * connections. Each test signs in, most go on to trade a ticket for an open channel, and then the
 * service is told through its controls to push, drop, refuse or move its clock. The service is
 * shared by the whole file and reset before each test. Results that arrive on the socket are
 * awaited by polling the mocked handlers.
 */
import { type Service, startLocalService } from '../../../local-service'
import { createBackend } from './backend'
import type { WebsocketProtocol } from './codec/frame'
import { RealtimeClient } from './realtime/RealtimeClient'
import { failureOf } from './testing/realtimeRig'
import { hurriedClock, wireDevice } from './testing/wireDevice'

const PHONE = '13800000001'

let service: Service

beforeAll(async () => {
  service = await startLocalService()
})
beforeEach(() => service.reset())
afterAll(() => service.stop())

/**
 * The device id must be the same for the code, the login and a later refresh, so it is read once
 * and handed back with the session.
 */
const signIn = async () => {
  const device = wireDevice(service.bootstrapUrls)
  const { api, storage } = createBackend(device)
  // Only the realtime client gets the hurried clock, which cuts its timers to a tenth; the backend
  // keeps the device's own.
  const realtime = new RealtimeClient({ ...device, clock: hurriedClock })
  const deviceId = await storage.getDeviceId()
  await api.sendSms(PHONE, deviceId)
  const session = await api.login(PHONE, '123456', deviceId)
  api.applyLoginEndpoints(session)
  return { api, realtime, session, deviceId }
}

/**
 * The order matters: the endpoints that come with the ticket are applied before the socket address
 * is read from the api. Settings given by a test override the protocol values of the backend.
 */
const connect = async (settings: Partial<WebsocketProtocol> = {}) => {
  const signedIn = await signIn()
  const { api, realtime, session } = signedIn
  const { ticket, ...endpoints } = await api.getWsTicket(session.accessToken)
  api.applyTicketEndpoints(endpoints)
  const handlers = { onReady: jest.fn(), onPush: jest.fn(), onClose: jest.fn() }
  await realtime.connect(api.wsEndpoint, ticket, { ...api.websocketProtocol, ...settings }, handlers)
  return { ...signedIn, handlers }
}

/**
 * Has no limit of its own; if the event never comes, the test runner's timeout ends the test.
 */
const eventually = async (happened: () => boolean) => {
  while (!happened()) await new Promise(resolve => setTimeout(resolve, 5))
}

it('signs in, opens the channel with a ticket and reads the user snapshot', async () => {
  const { session, realtime, handlers } = await connect()
  expect(session).toMatchObject({ userId: 100001, userNo: '1000001', newUser: false })
  expect(handlers.onReady).toHaveBeenCalledWith(
    expect.objectContaining({
      user: expect.objectContaining({ id: 100001 }),
      home: expect.objectContaining({ wallets: expect.any(Array) }),
    }),
  )
  service.control('push', { user: PHONE, name: 'updateTeamCounts', data: { userId: 100001 } })
  await eventually(() => handlers.onPush.mock.calls.length > 0)
  expect(handlers.onPush.mock.calls[0]?.[0]).toMatchObject({ code: 'updateTeamCounts', data: { userId: 100001 } })
  // Closing from this side isn't reported to onClose, which is kept for connections that are lost.
  realtime.close()
  expect(handlers.onClose).not.toHaveBeenCalled()
})

// Only the reply is lost, not the command: the call fails with a timeout, yet the profile read
// afterwards carries the new name. A timed-out command may therefore have taken effect.
it('gives up on a lost reply, and keeps the connection that still answers', async () => {
  const { realtime, handlers } = await connect()
  service.control('drop-reply', { code: '100040' })
  expect(await failureOf(realtime.commands.updateNickname('新名字'))).toBe('NETWORK_ERROR: 实时请求超时，请稍后重试')
  await realtime.checkHealth()
  expect(await realtime.commands.getUserProfile()).toMatchObject({ user: { nickname: '新名字' } })
  expect(handlers.onClose).not.toHaveBeenCalled()
  realtime.close()
})

it('notices a half-open socket', async () => {
  const { realtime, handlers } = await connect({ heartbeatIntervalSeconds: 1 })
  // Dropping far more requests than the test can send keeps the heartbeat unanswered while the
  // socket itself stays open.
  service.control('drop-request', { code: '000000', times: 1000 })
  await eventually(() => handlers.onClose.mock.calls.length > 0)
  expect(handlers.onClose.mock.calls).toEqual([['websocket heartbeat failed']])
  expect(realtime.isReady()).toBe(false)
})

it('closes on a frame that inflates past the cap', async () => {
  const { handlers, api } = await connect()
  // The spaces alone fill the cap exactly, and what is wrapped around them in the frame takes it
  // over. Such a run compresses well, so it is the inflated size that is put to the test.
  const data = ' '.repeat(api.websocketProtocol.maxDecompressedBytes)
  service.control('push', { user: PHONE, name: 'syncHomeSummary', data })
  await eventually(() => handlers.onClose.mock.calls.length > 0)
  expect(handlers.onClose.mock.calls).toEqual([['Invalid protocol frame']])
  expect(handlers.onPush).not.toHaveBeenCalled()
  await eventually(() => service.devices.size === 0)
})

it('goes on to the second endpoint when the first answers 503, or is gone', async () => {
  const { api, session } = await signIn()
  service.control('refuse', { code: '/api/v1/auth/ws-ticket', errorCode: 'BROKEN', status: 503 })
  expect(await api.getWsTicket(session.accessToken)).toMatchObject({ ticket: expect.any(String) })
  expect(api.apiEndpoint).toBe(service.apiUrls[1])

  // The api now stands on the second endpoint. endpointDown counts from one, so taking that one
  // away sends the next request back to the first.
  service.control('connection', { endpointDown: 2 })
  expect(await api.getWsTicket(session.accessToken)).toMatchObject({ ticket: expect.any(String) })
  expect(api.apiEndpoint).toBe(service.apiUrls[0])
})

it('renews an access token that expired while the channel stayed up', async () => {
  const { api, session, deviceId, realtime } = await connect()
  service.control('clock', { advanceMs: 31 * 60_000 })
  expect(await failureOf(api.getWsTicket(session.accessToken))).toMatch('UNAUTHORIZED')

  const feedback = () => api.submitFeedback(session.accessToken, '功能问题', '看不到步数')
  expect(await failureOf(feedback())).toMatch('UNAUTHORIZED')
  // The call still passes the expired token and succeeds once a renewal is in place; before that,
  // the same call was refused.
  api.renewAccessToken = async () => (await api.refresh(session.refreshToken, deviceId)).accessToken
  expect(await feedback()).toEqual({ ticketNo: expect.any(String) })
  realtime.close()
})

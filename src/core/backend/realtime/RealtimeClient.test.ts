import { settle } from '#/platform/testing/ManualClock'

import { failureOf, frame, PROTOCOL, realtimeRig as setUp } from '../testing/realtimeRig'

describe('connecting', () => {
  it('hands over the snapshot before it completes', async () => {
    const { client, sockets, handlers, connect, reply, codes } = setUp()
    const connected = connect()
    expect(sockets.last.url).toBe('wss://one/ws?ticket=a%20b&protocol=2&compression=gzip')
    sockets.last.accept()
    await settle()
    expect(codes()).toEqual(['001001'])
    expect(client.isReady()).toBe(false)
    reply('001001', { success: true, data: { user: { id: 7 } } })
    await connected
    expect(handlers.onReady).toHaveBeenCalledWith({ user: { id: 7 } })
    expect(client.isReady()).toBe(true)
  })

  it.each<[string, (rig: ReturnType<typeof setUp>) => unknown, string]>([
    ['never opens', ({ clock }) => clock.advance(10_000), 'NETWORK_ERROR: 实时服务连接超时'],
    ['fails', ({ sockets }) => sockets.last.fail(), 'NETWORK_ERROR: 实时服务连接失败'],
    ['is closed', ({ sockets }) => sockets.last.drop('', 4000), 'NETWORK_ERROR: 连接已关闭 (4000)'],
    ['is closed for maintenance', ({ sockets }) => sockets.last.drop('系统维护中'), 'FORBIDDEN: 系统维护中'],
    ['is closed by the owner', ({ client }) => client.close(), 'NETWORK_ERROR: 实时服务已关闭'],
    [
      'gets no snapshot',
      async ({ sockets, clock }) => {
        sockets.last.accept()
        await clock.advance(10_000)
      },
      'NETWORK_ERROR: 实时请求超时，请稍后重试',
    ],
    [
      'is refused the snapshot',
      async ({ sockets, reply }) => {
        sockets.last.accept()
        await settle()
        reply('001001', { success: false, errorCode: 'UNAUTHORIZED', message: '请登录' })
      },
      'UNAUTHORIZED: 请登录',
    ],
    [
      'is given a snapshot that its handler refuses',
      async ({ sockets, reply, handlers }) => {
        handlers.onReady.mockImplementation(() => {
          throw new Error('another user')
        })
        sockets.last.accept()
        await settle()
        reply('001001')
      },
      'undefined: another user',
    ],
  ])('fails when the socket %s', async (_, happen, failure) => {
    const rig = setUp()
    const outcome = failureOf(rig.connect())
    await happen(rig)
    expect(await outcome).toBe(failure)
    expect(rig.client.isReady()).toBe(false)
    expect(rig.handlers.onClose).not.toHaveBeenCalled()
    expect(rig.clock.pendingTimers).toBe(0)
  })

  it('closes a socket that opens after it was given up', async () => {
    const { client, sockets, connect, sent } = setUp()
    const given = failureOf(connect())
    client.close()
    await given
    const { last } = sockets
    last.accept()
    expect([last.isOpen, sent()]).toEqual([false, []])
  })

  it('lets nothing of the old socket touch the new connection', async () => {
    const { client, sockets, handlers, ready } = setUp()
    await ready()
    const old = sockets.last
    const waiting = failureOf(client.request('100005'))
    await settle()
    await ready()
    expect(await waiting).toBe('NETWORK_ERROR: 实时服务已关闭')
    old.deliver(frame({ type: 'PUSH', code: 'updateTeamCounts' }))
    old.fail()
    old.drop('late')
    expect(handlers.onPush).not.toHaveBeenCalled()
    expect(handlers.onClose).not.toHaveBeenCalled()
    expect(client.isReady()).toBe(true)
  })
})

describe('requests', () => {
  it('match replies by id, and never a push', async () => {
    const { client, sockets, handlers, ready, sent, reply } = setUp()
    await ready()
    const answer = client.request('200001')
    await settle()
    sockets.last.deliver(frame({ id: sent().at(-1)?.id, type: 'PUSH', code: 'updateTeamCounts', data: 1 }))
    expect(handlers.onPush).toHaveBeenCalledWith(expect.objectContaining({ code: 'updateTeamCounts', data: 1 }))
    reply('200001', { success: true, data: ['wallet'] })
    expect(await answer).toEqual(['wallet'])
  })

  it('carry the refusal of the server', async () => {
    const { client, ready, reply } = setUp()
    await ready()
    const refused = client.request('210105')
    const unexplained = failureOf(client.request('100005'))
    await settle()
    reply('210105', { success: false, errorCode: 'CONFLICT', message: '等级已变化', traceId: 't', data: { level: 3 } })
    reply('100005', { success: 'yes' })
    await expect(refused).rejects.toMatchObject({
      code: 'CONFLICT',
      message: '等级已变化',
      traceId: 't',
      data: { level: 3 },
    })
    expect(await unexplained).toBe('NETWORK_ERROR: 实时服务请求失败')
  })

  it('that time out leave a healthy connection alone, and end a dead one', async () => {
    const { client, clock, handlers, ready, reply, codes } = setUp({ ...PROTOCOL, heartbeatIntervalSeconds: 600 })
    await ready()
    const first = failureOf(client.request('100005'))
    await clock.advance(10_000)
    expect(await first).toBe('NETWORK_ERROR: 实时请求超时，请稍后重试')
    expect(codes().at(-1)).toBe('000000')
    reply('000000')
    reply('100005')
    await settle()
    expect(client.isReady()).toBe(true)

    const second = failureOf(client.request('100005'))
    await clock.advance(20_000)
    expect(await second).toContain('实时请求超时')
    expect(handlers.onClose.mock.calls).toEqual([['websocket request timeout and health check failed']])
    expect(client.isReady()).toBe(false)
  })

  it('fail at once without a connection', async () => {
    const { client, sockets, handlers, ready } = setUp()
    expect(await failureOf(client.request('100005'))).toBe('NETWORK_ERROR: 实时服务尚未连接')
    await ready()
    sockets.last.isOpen = false
    expect(await failureOf(client.request('100005'))).toBe('NETWORK_ERROR: 实时服务尚未连接')
    expect(handlers.onClose).toHaveBeenCalledWith('websocket unavailable when sending')
  })
})

// What a refusal of the second send tells about the first, which may have been booked.
it.each([
  ['CONFLICT', 'CONFLICT'],
  ['GAME_BET_CLOSED', 'GAME_BET_CLOSED'],
  ['RATE_LIMITED', 'INTERNAL_ERROR'],
  ['UNAUTHORIZED', 'INTERNAL_ERROR'],
])('a game command that failed and was then refused with %s ends as %s', async (second, outcome) => {
  const { client, clock, ready, reply, codes } = setUp()
  await ready()
  const bet = failureOf(client.gameRequest('004002'))
  await settle()
  reply('004002', { success: false, errorCode: 'INTERNAL_ERROR', message: 'x' })
  await clock.advance(600)
  reply('004002', { success: false, errorCode: second, message: 'x' })
  expect(await bet).toBe(`${outcome}: x`)
  expect(codes()).toEqual(['001001', '004002', '004002'])
})

it.each([
  ['a text message', 'hello'],
  ['a foreign header', new Uint8Array([1, 2, 3, 0, 0, 123, 125])],
  ['an empty payload', new Uint8Array([0x5a, 0x51, 2, 0, 0])],
])('closes the socket on %s', async (_, message) => {
  const { client, sockets, handlers, ready } = setUp()
  await ready()
  const waiting = failureOf(client.request('100005'))
  await settle()
  sockets.last.deliver(message)
  expect(sockets.last.closedWith).toEqual({ code: 1007, reason: 'Invalid protocol frame' })
  expect(handlers.onClose.mock.calls).toEqual([['Invalid protocol frame']])
  expect(await waiting).toBe('NETWORK_ERROR: 实时服务连接已断开')
})

describe('the heartbeat', () => {
  it.each([
    [{}, 20_000, 10_000],
    [{ heartbeatIntervalSeconds: 0, idleTimeoutSeconds: 5 }, 1000, 5000],
    [{ heartbeatIntervalSeconds: 30, idleTimeoutSeconds: 60 }, 30_000, 10_000],
  ])('with %j goes out after %i ms and waits %i ms', async (settings, intervalMs, patienceMs) => {
    const { clock, handlers, ready, codes } = setUp({ ...PROTOCOL, ...settings })
    await ready()
    await clock.advance(intervalMs - 1)
    expect(codes()).toEqual(['001001'])
    await clock.advance(1)
    expect(codes()).toEqual(['001001', '000000'])
    await clock.advance(patienceMs - 1)
    expect(handlers.onClose).not.toHaveBeenCalled()
    await clock.advance(1)
    expect(handlers.onClose.mock.calls).toEqual([['websocket heartbeat failed']])
  })

  it('rests in the background, which is no failure', async () => {
    const { client, clock, handlers, ready, codes } = setUp()
    await ready()
    const check = failureOf(client.checkHealth())
    await settle()
    client.setAppActive(false)
    expect(await check).toMatch('STALE_REQUEST')
    await clock.advance(60_000)
    expect(codes()).toEqual(['001001', '000000'])
    client.setAppActive(true)
    await clock.advance(20_000)
    expect(codes()).toHaveLength(3)
    expect(handlers.onClose).not.toHaveBeenCalled()
  })

  it('is shared by health checks, each with its own patience', async () => {
    const { client, clock, ready, reply, codes } = setUp()
    await ready()
    const hasty = failureOf(client.checkHealth(2000))
    const patient = failureOf(client.checkHealth())
    await clock.advance(2000)
    expect(await hasty).toBe('NETWORK_ERROR: 实时服务心跳超时')
    reply('000000')
    expect(await patient).toBe('succeeded')
    expect(codes()).toHaveLength(2)
  })
})

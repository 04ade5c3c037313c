import { failureOf } from '#/core/backend/testing/realtimeRig'
import { wait } from '#/platform/clock'

import { LOST, Refused } from '../testing/ScriptedBackend'
import { calm, sessionRig, USER } from '../testing/sessionRig'

test('a stored session is shown from the device, verified, and gone after signing out', async () => {
  const rig = sessionRig()
  const first = await rig.signIn()
  expect(first.session()).toMatchObject({ connectionState: 'ready', hasVerifiedSession: true, sessionEpoch: 1 })
  await rig.wait(200)
  first.stop()

  const ticket = rig.backend.http['/api/v1/auth/ws-ticket'] ?? (() => null)
  rig.backend.http['/api/v1/auth/ws-ticket'] = () => LOST
  const second = rig.start()
  expect(second.session().connectionState).toBe('restoring')
  await calm()
  expect(second.session()).toMatchObject({ hasSession: true, hasVerifiedSession: false, user: USER })
  expect(second.session().wallets).toMatchObject([{ assetCode: 'CANDY', available: '10' }])
  second.stop()

  rig.backend.http['/api/v1/auth/ws-ticket'] = ticket
  const third = rig.start()
  await calm()
  expect(third.session()).toMatchObject({ connectionState: 'ready', hasVerifiedSession: true, sessionEpoch: 0 })
  await third.session().logout()
  expect(third.session()).toMatchObject({ connectionState: 'guest', hasSession: false, user: null, sessionEpoch: 1 })
  expect(rig.clearLiveQueryCache).toHaveBeenCalledTimes(2)
  third.stop()
  const fourth = rig.start()
  await calm()
  expect(fourth.session().connectionState).toBe('guest')
  fourth.stop()
  // The ticket request that the second start left behind gives up by itself.
  await rig.wait(10_000)
  expect([rig.clock.pendingTimers, rig.backend.connections]).toEqual([0, 0])
})

test('the wait for the first connection counts only time in the foreground', async () => {
  const rig = sessionRig()
  ;(await rig.signIn()).stop()
  rig.backend.http['/api/v1/auth/ws-ticket'] = () => LOST
  rig.appState.change('background')
  const { session, stop } = rig.start()
  await rig.wait(600_000)
  expect(session().connectionState).toBe('restoring')
  rig.appState.change('active')
  await rig.wait(9000)
  rig.appState.change('background')
  await rig.wait(600_000)
  rig.appState.change('active')
  await rig.wait(9999)
  expect(session().hasSession).toBe(true)
  await rig.wait(1001)
  expect(session()).toMatchObject({ connectionState: 'guest', loginMessage: '连接未完成，请重新登录' })
  stop()
  expect(rig.clock.pendingTimers).toBe(0)
})

test.each([[['https://boot/api/v1/bootstrap']], [['https://boot/api/v1/bootstrap', 'https://spare/api/v1/bootstrap']]])(
  'an attempt that the background broke is made again after the return (%s)',
  async bootstrapUrls => {
    const rig = sessionRig({ bootstrapUrls })
    ;(await rig.signIn()).stop()
    const snapshot = rig.backend.commands['001001'] ?? (() => null)
    rig.backend.commands['001001'] = () => LOST
    const { session, stop } = rig.start()
    await calm()
    rig.appState.change('background')
    rig.backend.drop()
    await rig.wait(60_000)
    expect(session().hasSession).toBe(true)
    rig.backend.commands['001001'] = snapshot
    rig.appState.change('active')
    await rig.wait(1000)
    expect(session()).toMatchObject({ connectionState: 'ready', hasVerifiedSession: true })
    stop()
  },
)

test('a start just before the network comes needs no new sign-in', async () => {
  const rig = sessionRig()
  ;(await rig.signIn()).stop()
  rig.backend.isDown = true
  const { session, stop } = rig.start()
  await rig.wait(2000)
  rig.backend.isDown = false
  await rig.wait(1000)
  expect(session()).toMatchObject({ connectionState: 'ready', sessionEpoch: 0 })
  stop()
})

test.each(['SMS code', 'captcha', 'slow captcha', 'captcha that failed'])(
  'a session that never got through comes back on the next return to the app, unless a new sign-in has begun: %s',
  async asked => {
    const rig = sessionRig()
    ;(await rig.signIn()).stop()
    rig.backend.http['/api/v1/auth/captcha/config'] = () => ({
      provider: 'ALIYUN',
      architecture: 'V3',
      region: 'cn',
      enabled: false,
      prefix: null,
      sceneId: null,
    })
    rig.backend.isDown = true
    const first = rig.start()
    const comeBack = async () => {
      rig.appState.change('background')
      rig.appState.change('active')
      await rig.wait(1000)
      await rig.wait(19_000)
      return first.session()
    }
    await rig.wait(20_000)
    const failed = { connectionState: 'guest', hasSession: false, user: null, loginMessage: '连接未完成，请重新登录' }
    const restored = { connectionState: 'ready', user: USER }
    expect(first.session()).toMatchObject(failed)
    expect(await comeBack()).toMatchObject(failed)

    await failureOf(first.session().getSmsCaptchaConfig())
    rig.backend.isDown = false
    if (asked === 'SMS code') await failureOf(first.session().requestSms('13800000002'))
    if (asked === 'captcha') await first.session().getSmsCaptchaConfig()
    if (asked === 'slow captcha') {
      rig.backend.http['/api/v1/auth/captcha/config'] = () => new Promise(() => undefined)
      void first.session().getSmsCaptchaConfig()
    }
    expect(await comeBack()).toMatchObject(asked === 'captcha that failed' ? restored : failed)
    first.stop()
    const second = rig.start()
    await calm()
    expect(second.session()).toMatchObject(restored)
    second.stop()
  },
)

test('a token that expires before the second endpoint is tried is renewed', async () => {
  const rig = sessionRig()
  ;(await rig.signIn()).stop()
  const { backend } = rig
  const ticket = backend.http['/api/v1/auth/ws-ticket'] ?? (() => null)
  backend.closingReason = ''
  let asked = 0
  backend.http['/api/v1/auth/ws-ticket'] = data => {
    if (++asked === 2) throw new Refused('UNAUTHORIZED')
    if (asked === 3) backend.closingReason = null
    return ticket(data)
  }
  const { session, stop } = rig.start()
  await calm()
  expect(session().connectionState).toBe('ready')
  stop()
})

test.each(['guest', 'connecting'])(
  'an exchange of tokens that ends in the state "%s" serves the next attempt',
  async at => {
    const rig = sessionRig()
    ;(await rig.signIn()).stop()
    const { http } = rig.backend
    const ticket = http['/api/v1/auth/ws-ticket'] ?? (() => null)
    const refresh = http['/api/v1/auth/token/refresh'] ?? (() => null)
    const comeBack = async () => {
      rig.appState.change('background')
      rig.appState.change('active')
      await calm()
    }
    let refuseTicket = () => {}
    let answer = () => {}
    http['/api/v1/auth/ws-ticket'] = () => {
      throw new Refused('UNAUTHORIZED')
    }
    http['/api/v1/auth/token/refresh'] = data => {
      http['/api/v1/auth/token/refresh'] = () => {
        throw new Refused('UNAUTHORIZED')
      }
      return new Promise(resolve => (answer = () => resolve(refresh(data))))
    }
    const { session, stop } = rig.start()
    await calm()
    await rig.wait(20_000)
    // A phone's store takes its time, and the new tokens may come before it has answered.
    const { get } = rig.secureStore
    rig.secureStore.get = key => wait(rig.clock, 100).then(() => get(key))
    http['/api/v1/auth/ws-ticket'] = () =>
      new Promise((_, reject) => (refuseTicket = () => reject(new Refused('UNAUTHORIZED'))))
    if (at === 'connecting') await comeBack()
    expect(session().connectionState).toBe(at)
    answer()
    await calm()
    http['/api/v1/auth/ws-ticket'] = ticket
    if (at === 'guest') await comeBack()
    refuseTicket()
    await rig.wait(1000)
    expect(session()).toMatchObject({ connectionState: 'ready', user: USER })
    expect([...rig.secureStore.values.values()].join()).toContain('"r2"')
    stop()
  },
)

test('a dropped channel comes back by itself, however long the line was away', async () => {
  const rig = sessionRig()
  const { session, stop } = await rig.signIn()
  for (let drop = 0; drop < 10; drop++) {
    rig.backend.drop()
    expect(session().connectionState).toBe('offline')
    await rig.wait(1000)
    expect(session().connectionState).toBe('ready')
  }
  rig.backend.isDown = true
  rig.backend.drop()
  const waits: number[] = []
  for (let seconds = 1; seconds <= 300; seconds++) {
    const before = rig.backend.asked.length
    await rig.wait(1000)
    if (rig.backend.asked.length > before) waits.push(seconds)
  }
  expect(waits).toEqual([1, 3, 7, 15, 31, 61, 91, 121, 151, 181, 211, 241, 271])
  rig.backend.isDown = false
  rig.backend.closingReason = '服务器维护中'
  await rig.wait(30_000)
  expect(session().connectionState).toBe('offline')
  rig.backend.closingReason = null
  await rig.wait(30_000)
  expect(session().connectionState).toBe('ready')
  stop()
  expect(rig.clock.pendingTimers).toBe(0)
})

test('after a pause the channel must answer within two seconds, or is opened anew', async () => {
  const rig = sessionRig()
  const { session, stop } = await rig.signIn()
  rig.appState.change('background')
  await rig.wait(60_000)
  expect(session().connectionState).toBe('ready')
  rig.backend.sent.length = 0
  rig.appState.change('active')
  await calm()
  expect(rig.backend.sent).toEqual(['000000', '001001'])

  rig.backend.commands['000000'] = () => LOST
  rig.appState.change('background')
  rig.appState.change('active')
  await rig.wait(1999)
  expect(rig.backend.sent.splice(0)).toEqual(['000000', '001001', '000000'])
  await rig.wait(1)
  expect(rig.backend.sent).toEqual(['001001'])
  expect(session().connectionState).toBe('ready')
  stop()
})

test('a sign-in needs no more of the reply than tokens and a user', async () => {
  const rig = sessionRig()
  rig.backend.http['/api/v1/auth/sms/login'] = () => ({
    ...{ accessToken: 'a1', accessExpiresAt: 1_772_424_000_000, refreshToken: 'r1' },
    ...{ userId: 42, userNo: '1000042', nickname: null },
  })
  const { session, stop } = await rig.signIn()
  expect(session()).toMatchObject({ connectionState: 'ready', user: USER })
  stop()
})

test('an expired token is renewed once; a refused renewal ends the session', async () => {
  const rig = sessionRig()
  const { session, stop } = await rig.signIn()
  let accepted = 'a2'
  const renew = jest.fn(rig.backend.http['/api/v1/auth/token/refresh'])
  rig.backend.http['/api/v1/auth/token/refresh'] = renew
  const ticket = rig.backend.http['/api/v1/auth/ws-ticket'] ?? (() => null)
  rig.backend.http['/api/v1/auth/ws-ticket'] = data => {
    if (!accepted || renew.mock.calls.length === 0) throw new Refused('UNAUTHORIZED')
    return ticket(data)
  }
  rig.backend.drop()
  await rig.wait(1000)
  expect(session().connectionState).toBe('ready')
  expect(renew).toHaveBeenCalledWith(expect.objectContaining({ refreshToken: 'r1' }))

  accepted = ''
  rig.backend.drop()
  await rig.wait(1000)
  expect(session()).toMatchObject({ connectionState: 'guest', loginMessage: '登录状态已失效，请重新登录' })
  expect([...rig.secureStore.values.keys()].some(key => key.includes('session'))).toBe(false)
  stop()
})

test('a reply that a sign-out overtook reaches nobody, and changes nobody', async () => {
  const rig = sessionRig()
  const { session, stop } = await rig.signIn()
  let answer = (_data: unknown) => {}
  rig.backend.commands['100040'] = () => new Promise(resolve => (answer = resolve))
  rig.backend.commands['100038'] = () => ({ verified: true, status: 'PASSED' })
  let shoot = (_result: unknown) => {}
  const { face } = rig
  face.createMetaInfo = () => new Promise(resolve => (shoot = resolve as typeof shoot))
  const name = failureOf(session().updateNickname('新名字'))
  const verified = failureOf(session().verifyFaceIdentity('张三', '1'))
  await calm()
  const signedOut = session().logout()
  answer({ nickname: '新名字', updatedAt: '2026-03-02T12:00:00+08:00' })
  await signedOut
  await session().login('13800000002', '123456')
  shoot('meta')
  const stale = 'STALE_REQUEST: 登录状态已更新，请重新打开页面'
  expect([await name, await verified]).toEqual([stale, stale])
  expect(session().user).toEqual(USER)
  stop()
})

test('signing out with an expired token ends the session on the server too', async () => {
  const rig = sessionRig()
  const { session, stop } = await rig.signIn()
  let isExpired = true
  rig.backend.http['/api/v1/auth/logout'] = () => {
    if (isExpired) throw new Refused('UNAUTHORIZED')
    return {}
  }
  rig.backend.http['/api/v1/auth/token/refresh'] = ({ refreshToken }) => {
    isExpired = refreshToken !== 'r1'
    return { accessToken: 'a2', accessExpiresAt: '', refreshToken: 'r2', refreshExpiresAt: '' }
  }
  await session().logout()
  const paths = rig.backend.asked.slice(-3).map(url => url.replace('https://api/api/v1/auth/', ''))
  expect([paths, isExpired]).toEqual([['logout', 'token/refresh', 'logout'], false])
  expect([...rig.secureStore.values.values()].join()).not.toMatch(/"[ar][12]"/)
  stop()
})

test('a sign-out that comes late leaves the next session of the same user alone', async () => {
  const rig = sessionRig()
  const { session, stop } = await rig.signIn()
  const signOuts = jest.fn(() => {
    throw new Refused('UNAUTHORIZED')
  })
  rig.backend.http['/api/v1/auth/logout'] = signOuts
  const refresh = rig.backend.http['/api/v1/auth/token/refresh'] ?? (() => null)
  let answer = () => {}
  rig.backend.http['/api/v1/auth/token/refresh'] = data =>
    new Promise(resolve => (answer = () => resolve(refresh(data))))
  const signedOut = session().logout()
  await calm()
  await session().login('13800000001', '123456')
  answer()
  await signedOut
  expect(signOuts).toHaveBeenCalledTimes(1)
  expect(session().connectionState).toBe('ready')
  stop()
})

test('another call that drops the endpoints while the ticket is on its way does not end the session', async () => {
  const rig = sessionRig()
  ;(await rig.signIn()).stop()
  const { http } = rig.backend
  const ticket = http['/api/v1/auth/ws-ticket'] ?? (() => null)
  let giveTicket = () => {}
  http['/api/v1/auth/ws-ticket'] = data => new Promise(resolve => (giveTicket = () => resolve(ticket(data))))
  http['/api/v1/store/products'] = () => {
    throw new TypeError('unreachable')
  }
  const { session, stop } = rig.start()
  await calm()
  http['/api/v1/bootstrap'] = () => LOST
  const products = failureOf(session().getStoreProducts())
  await calm()
  giveTicket()
  await calm()
  expect(session()).toMatchObject({ connectionState: 'ready', hasVerifiedSession: true })
  stop()
  await rig.wait(10_000)
  expect(await products).toContain('NETWORK_ERROR')
})

test('an upload that the server refuses after the next user has signed in is not repeated in their name', async () => {
  const rig = sessionRig()
  const { session, stop } = await rig.signIn()
  let refuse = () => {}
  rig.backend.http['/api/v1/user/avatar'] = () =>
    new Promise((_, reject) => (refuse = () => reject(new Refused('UNAUTHORIZED'))))
  const upload = failureOf(session().uploadAvatar({ uri: 'file:///a.jpg', name: 'a.jpg', type: 'image/jpeg' }))
  await calm()
  await session().logout()
  const login = rig.backend.http['/api/v1/auth/sms/login'] ?? (() => null)
  rig.backend.http['/api/v1/auth/sms/login'] = data => ({ ...(login(data) as object), accessToken: 'b1' })
  await session().login('13800000002', '123456')
  refuse()
  expect(await upload).toContain('STALE_REQUEST')
  expect(rig.backend.asked.filter(url => url.endsWith('/avatar'))).toHaveLength(1)
  expect(session().connectionState).toBe('ready')
  stop()
})

test('an app that was held back and let in again restores its session from the beginning', async () => {
  const rig = sessionRig()
  const { store, session, stop } = await rig.signIn()
  await rig.wait(200)
  stop()
  const stopAgain = store.start()
  expect(session()).toMatchObject({ connectionState: 'restoring', hasVerifiedSession: false, user: null })
  await calm()
  expect(session()).toMatchObject({ connectionState: 'ready', hasVerifiedSession: true, user: USER })
  stopAgain()
  expect(rig.clock.pendingTimers).toBe(0)
})

test('a stored record that cannot be deleted is reported after everything else has gone', async () => {
  const rig = sessionRig()
  const { session, stop } = await rig.signIn()
  await rig.wait(200)
  rig.secureStore.delete = async () => {
    throw new Error('locked')
  }
  await expect(session().logout()).rejects.toThrow('locked')
  expect(session().connectionState).toBe('guest')
  expect([...rig.storage.values.keys()].some(key => key.includes('snapshot'))).toBe(false)
  expect(rig.backend.asked.at(-1)).toContain('/auth/logout')
  stop()
})

test.each([
  ['a snapshot of another user', { user: { ...USER, id: 43 }, home: {} }, '用户资料与当前账号不匹配', 0],
  ['a first snapshot whose home does not read', { user: USER, home: {} }, '首页数据未同步完整，请重新登录', 1],
])('%s ends the sign-in, and only another user’s takes the session away', async (_name, snapshot, message, kept) => {
  const readMovementHome = () => {
    throw new Error('unreadable')
  }
  const rig = sessionRig({ snapshot, features: { readMovementHome } })
  const { session, stop } = rig.start()
  await calm()
  expect(await failureOf(session().login('13800000001', '123456'))).toBe(`PROTOCOL_ERROR: ${message}`)
  expect(session()).toMatchObject({ connectionState: 'guest', loginMessage: '连接未完成，请重新登录' })
  expect([...rig.secureStore.values.keys()].filter(key => key.includes('session'))).toHaveLength(kept)
  stop()
  expect(rig.clock.pendingTimers).toBe(0)
})

test('the first read of the movement home is answered by the first snapshot, once and not for long', async () => {
  const rig = sessionRig({ features: { readMovementHome: home => home } })
  rig.backend.commands['210101'] = () => 'from the server'
  const { session, stop } = await rig.signIn()
  expect(await session().requestLifestyle('210101')).toMatchObject({ wallets: expect.any(Array) })
  expect(await session().requestLifestyle('210101')).toBe('from the server')
  await session().logout()
  await session().login('13800000001', '123456')
  await rig.wait(5001)
  expect(await session().requestLifestyle('210101')).toBe('from the server')
  await session().logout()
  await session().login('13800000001', '123456')
  rig.backend.push('updateUserCapital', { userId: 42, assetCode: 'CANDY' })
  expect(session().initialHome?.data).toBeDefined()
  expect(await session().requestLifestyle('210101')).toBe('from the server')
  stop()
})

test('a token that was renewed while the channel stood is there after a restart', async () => {
  const rig = sessionRig()
  const { session, stop } = await rig.signIn()
  rig.backend.http['/api/v1/user/avatar'] = () => {
    throw new Refused('UNAUTHORIZED')
  }
  await failureOf(session().uploadAvatar({ uri: 'file:///a.jpg', name: 'a.jpg', type: 'image/jpeg' }))
  expect([...rig.secureStore.values.values()].join()).toContain('"r2"')
  stop()
})

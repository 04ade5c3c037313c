import { failureOf } from '#/core/backend/testing/realtimeRig'
import { wait } from '#/platform/clock'

import { serverNow } from '../snapshot/serverClock'
import { LOST } from '../testing/ScriptedBackend'
import { calm, sessionRig, USER } from '../testing/sessionRig'

const ORDER = { userNo: '8888888', expectedPrice: '50.0', requestId: 'v1' }
const RECEIPT = {
  assetCode: 'GEM',
  currentUserNo: '8888888',
  userNo: '8888888',
  orderNo: 'o1',
  paidAmount: '50',
  replayed: false,
  balanceAfter: '30',
}

test('a bought number changes the user and the balance; a replayed receipt leaves the balance to the server', async () => {
  const gems = { userId: 42, assetCode: 'GEM', available: '80', version: 1 }
  const rig = sessionRig({ snapshot: { user: USER, wallets: [gems] } })
  const { session, stop } = await rig.signIn()
  const balance = () => session().wallets[0]?.available
  rig.backend.commands['001001'] = () => new Promise(() => {})
  rig.backend.commands['200001'] = rig.backend.commands['001001']
  rig.backend.commands['100050'] = () => ({ ...RECEIPT, replayed: true })
  await session().purchaseVanityNumber(ORDER)
  expect([session().user?.userNo, balance()]).toEqual(['8888888', '80'])
  rig.backend.commands['100050'] = () => RECEIPT
  await session().purchaseVanityNumber(ORDER)
  expect(balance()).toBe('30')
  for (const wrong of [{ paidAmount: '49' }, { userNo: '7777777' }, { balanceAfter: '-1' }]) {
    rig.backend.commands['100050'] = () => ({ ...RECEIPT, ...wrong })
    expect(await failureOf(session().purchaseVanityNumber(ORDER))).toContain('购买结果暂无法确认，请重试当前订单')
  }
  stop()
})

test('a face that the camera has seen is confirmed by the server, whatever the camera said', async () => {
  const rig = sessionRig()
  const { session, stop } = await rig.signIn()
  rig.face.launch.mockRejectedValue(new Error('camera gone'))
  rig.backend.commands['100038'] = () => ({ certifyId: ' c1 ' })
  rig.backend.commands['100039'] = ({ certifyId }) => ({ verified: true, status: 'PASSED', certifyId })
  rig.backend.commands['001001'] = () => ({ user: { ...USER, faceVerified: true }, home: {} })
  expect(await session().verifyFaceIdentity('张三', '1')).toMatchObject({ verified: true, certifyId: 'c1' })
  await calm()
  expect(session().user?.faceVerified).toBe(true)
  stop()
})

test('the server’s time is taken anew on each return to the app', async () => {
  const rig = sessionRig()
  const { session, stop } = await rig.signIn()
  const serverTime = '2026-03-02T12:34:56+08:00'
  rig.backend.commands['001001'] = () => ({ user: USER, home: { serverTime } })
  rig.appState.change('background')
  await rig.clock.advance(1000)
  rig.appState.change('active')
  await calm()
  expect(session().serverClock).toMatchObject({ serverTime, monotonicAt: rig.clock.monotonic() })

  // Without a word from the server, the time that the phone has slept still counts.
  rig.backend.commands['001001'] = () => LOST
  rig.appState.change('background')
  rig.clock.setForward(60_000)
  rig.appState.change('active')
  await calm()
  expect(serverNow(session().serverClock, rig.clock)).toBe(Date.parse(serverTime) + 60_000)

  // A clock that was set back stops no countdown, and the server is asked until it answers.
  rig.appState.change('background')
  rig.clock.setForward(-3_600_000)
  rig.appState.change('active')
  await rig.wait(5000)
  expect(serverNow(session().serverClock, rig.clock)).toBe(Date.parse(serverTime) + 65_000)
  rig.backend.commands['001001'] = () => ({ user: USER, home: { serverTime } })
  await rig.wait(10_000)
  expect(serverNow(session().serverClock, rig.clock)).toBeLessThan(Date.parse(serverTime) + 10_000)
  stop()
})

test('a snapshot that was long on its way does not set the server’s time back', async () => {
  const rig = sessionRig()
  const { session, stop } = await rig.signIn()
  rig.backend.commands['001001'] = async () => {
    const serverTime = new Date(rig.clock.now()).toISOString()
    await wait(rig.clock, 3000)
    return { user: USER, home: { serverTime } }
  }
  const delay = () => rig.clock.now() - serverNow(session().serverClock, rig.clock)
  void session().refreshUserProfile(true)
  await rig.wait(3000)
  expect(delay()).toBe(0)
  rig.backend.drop()
  await rig.wait(1000)
  await rig.wait(3000)
  expect([session().connectionState, delay()]).toEqual(['ready', 0])
  stop()
})

test('an account is gone only when the server says so', async () => {
  const rig = sessionRig()
  const { session, stop } = await rig.signIn()
  rig.backend.commands['100046'] = () => ({ status: 'PENDING' })
  expect(await failureOf(session().cancelAccount())).toContain('账号注销结果无法确认，请稍后重试')
  expect(session().hasSession).toBe(true)
  rig.backend.commands['100046'] = () => ({ status: 'CANCELLED' })
  await session().cancelAccount()
  expect(session()).toMatchObject({ hasSession: false, loginMessage: '账号已注销，当前手机号无法再次登录或注册' })
  stop()
})

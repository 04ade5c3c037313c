/** @jest-environment node */
import { startLocalService, type Service } from '../../index'
import { callApi, callHttp, connect, signIn } from '../../testing'

let service: Service
beforeAll(async () => {
  // All tests share this one service, so what one test registers or switches on is still there for
  // the next.
  service = await startLocalService()
})
afterAll(() => service.stop())

it('registers an unknown phone only with a valid invite code, and tells those above', async () => {
  // Connected before the registration, since the push goes out at that moment and has to land in
  // this log.
  const inviter = await connect(service, '13800000001')
  // The refusal must not create the account, or the next two attempts would count as sign-ins of a
  // known phone and succeed.
  expect(await signIn(service, '13911112222')).toMatchObject({ data: { reason: 'REQUIRED_FOR_REGISTRATION' } })
  expect(await signIn(service, '13911112222', 'nobody')).toMatchObject({ data: { field: 'inviteCode' } })
  expect(await signIn(service, '13911112222', 'PW1000001')).toMatchObject({ data: { newUser: true } })
  // The phone is known by now, so no invite code is needed.
  expect(await signIn(service, '13911112222')).toMatchObject({ data: { newUser: false } })
  // Lets outstanding pushes arrive before the log is read.
  await inviter.settle()
  expect(inviter.log[0]).toMatchObject({ code: 'updateTeamCounts', data: { userId: 100001 } })
})

it('asks for a captcha proof that works once', async () => {
  // Holds for the whole service, not just this test, so it is switched off again at the end for
  // the tests that sign in later.
  service.control('captcha', { enabled: true })
  const page = String((await callHttp(`${service.apiUrls[0]}/captcha/sms.html`)).bytes)
  // The proof is read out of the served page, as a client would receive it.
  const captchaVerifyParam = /"captchaVerifyParam":"([^"]+)"/.exec(page)?.[1]
  const send = (more: object) =>
    callApi(service, '/api/v1/auth/sms/send', { phone: '13800000002', deviceId: 'd', ...more })
  expect((await send({})).code).toBe('CAPTCHA_REQUIRED')
  expect((await send({ captchaVerifyParam })).code).toBe('OK')
  // The same proof as one line above: having been accepted once, it must now be refused.
  expect((await send({ captchaVerifyParam })).code).toBe('CAPTCHA_INVALID')
  service.control('captcha', { enabled: false })
})

it('signs out one device for good', async () => {
  const { data } = await signIn(service, '13800000002')
  await callApi(service, '/api/v1/auth/logout', {}, data.accessToken)
  // Uses the refresh token from before the sign-out; if that still worked, the device could get
  // itself a new access token.
  const refresh = { refreshToken: data.refreshToken, deviceId: 'test' }
  expect(await callApi(service, '/api/v1/auth/token/refresh', refresh)).toMatchObject({
    status: 401,
    code: 'UNAUTHORIZED',
  })
})

it('takes an avatar that is a picture, and serves it', async () => {
  const { data } = await signIn(service, '13800000002')
  const upload = async (bytes: Buffer) => {
    // A multipart body built by hand. The file name says jpg while the bytes are a PNG, which is
    // fine because the type is judged by the bytes.
    const head = '--edge\r\nContent-Disposition: form-data; name="file"; filename="avatar.jpg"\r\n\r\n'
    const form = Buffer.concat([Buffer.from(head), bytes, Buffer.from('\r\n--edge--\r\n')])
    const headers = {
      Authorization: `Bearer ${data.accessToken}`,
      'Content-Type': 'multipart/form-data; boundary=edge',
    }
    const answer = await callHttp(`${service.apiUrls[0]}/api/v1/user/avatar`, headers, form)
    return JSON.parse(String(answer.bytes))
  }
  const png = Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
    'base64',
  )
  const { data: avatar } = await upload(png)
  // The served file must match the upload byte for byte, so nothing may be lost at the multipart
  // edges.
  expect((await callHttp(avatar.avatarUrl)).bytes.equals(png)).toBe(true)
  // Starts like a boundary line, yet is neither PNG nor JPEG, so the picture check refuses it.
  expect(await upload(Buffer.from('\r\n--no picture'))).toMatchObject({ code: 'INVALID_ARGUMENT' })
})

import { commandForLog, createEventLog, redact, requestBodyForLog } from './startupLog'

test('secrets are hidden at any depth and in any letter case', () => {
  expect(redact({ Authorization: 'x', rows: [{ deviceId: 'y', amount: '1' }] })).toEqual({
    Authorization: '[REDACTED]',
    rows: [{ deviceId: '[REDACTED]', amount: '1' }],
  })
})

test('a stage ends once, with the time of its first end', () => {
  jest.useFakeTimers({ now: 1000 })
  const write = jest.fn()
  const end = createEventLog(true, write).beginStartupStage('bootstrap', { candidateCount: 2 })
  jest.setSystemTime(1250)
  end('failed', { error: '网络异常' })
  jest.setSystemTime(9000)
  end()
  jest.useRealTimers()
  expect(write.mock.calls).toEqual([
    ['startup-stage-start', expect.objectContaining({ stage: 'bootstrap', startedAt: 1000, candidateCount: 2 })],
    ['startup-stage-end', expect.objectContaining({ outcome: 'failed', durationMs: 250, error: '网络异常' })],
  ])
})

test('a log that is off neither writes nor works out its fields', () => {
  const write = jest.fn()
  const fields = jest.fn(() => ({}))
  const log = createEventLog(false, write)
  log.apiLog('request', fields)
  log.beginStartupStage('ws-ticket')()
  expect(write).not.toHaveBeenCalled()
  expect(fields).not.toHaveBeenCalled()
})

test.each([
  ['210102', { code: 'A1', id: 1 }, { code: '[REDACTED]', id: 1 }],
  ['210109', [{ code: 'A1' }, 'x'], [{ code: '[REDACTED]' }, 'x']],
  ['210112', { rows: [{ code: 'A1' }], total: 1 }, { rows: [{ code: '[REDACTED]' }], total: 1 }],
  ['210113', { code: 'A1' }, { code: 'A1' }],
])('activation codes of %s stay out of the log', (code, data, logged) => {
  expect(commandForLog({ code, data })).toEqual({ code, data: logged })
})

test('a user snapshot is logged as a summary', () => {
  const data = { user: { nickname: '小明' }, wallets: [{}, {}], congVeinConfig: { version: 3, data: [{}] } }
  const logged = commandForLog({ code: '001001', data })
  expect(logged.data).toMatchObject({
    hasUser: true,
    wallets: 2,
    cards: 0,
    congVeinConfig: { version: 3, products: 1 },
  })
  expect(JSON.stringify(logged)).not.toContain('小明')
})

test.each([
  ['/api/v1/auth/SMS/login', '{"code":"123456","os":"android"}', { code: '[REDACTED]', os: 'android' }],
  ['/api/v1/auth/logout', '{"code":"1"}', { code: '1' }],
  ['/api/v1/user/avatar', new FormData(), '[MULTIPART_BODY]'],
  ['/api/v1/user/avatar', 'plain', '[TEXT_BODY]'],
  ['/api/v1/user/avatar', undefined, undefined],
])('the body of a request to %s is logged without secrets', (url, body, logged) => {
  expect(requestBodyForLog(url, body)).toEqual(logged)
})

/** @jest-environment node */
import { dec, family, paid, read, type World } from '../kit'
import { callApi, callHttp, connect, signIn } from '../testing'
import { startLocalService, type Service } from './service'

const NOON = Date.parse('2026-03-04T12:00:00+08:00')
const PHONE = '13800000001'
const DEMO = 100001

/**
 * Set when the probe family is opened, so that tests can look into the wallets without sending a
 * command.
 */
let world: World
/** A payment, and a day's work, with nothing else around them. */
const probe = family('probe', opened => {
  world = opened
  // Belongs to one opening of the family, so days recorded in an earlier world do not show up
  // here.
  const days: string[] = []
  return {
    commands: {
      990001: paid(({ user, input }) => {
        const amount = input.amount('amount')
        // A payment is booked as a negative change: an amount of 10 becomes -10, which the balance
        // push later reports as its delta.
        const { available } = world.wallets.book(user.id, 'CANDY', amount.negated(), {
          changeType: 'PROBE',
          description: '测试',
          businessNo: input.text('requestId'),
        })
        return { id: world.newLongId(), balance: available }
      }),
      990002: read(() => days),
    },
    seed: () => world.agenda.daily('01:00', () => days.push(world.clock.iso())),
  }
})

let service: Service
beforeEach(async () => {
  // The fixed start makes the dates below predictable. No port is given, so free ones are taken,
  // and the control door is opened for the test that calls it over HTTP.
  service = await startLocalService({ now: NOON, control: true, families: [probe] })
})
afterEach(() => service.stop())

const payment = { requestId: 'mh-1', tradePassword: '123456', amount: '10' }
const candy = () => world.wallets.of(DEMO, 'CANDY').available.toString()

describe('a payment', () => {
  it('happens once, and later calls get the first reply byte for byte', async () => {
    const app = await connect(service, PHONE)
    await app.send(990001, payment)
    const balance = candy()
    // Neither the order of the keys nor the wrong password matters here: a known request id gets
    // its first reply without a new password check.
    await app.send(990001, { amount: '10', requestId: 'mh-1', tradePassword: '999999' })
    // Compares only what follows the data key, since the heads carry different command ids.
    const [first, again] = app.texts.filter(text => text.includes('"990001"')).map(text => text.split('"data":')[1])
    expect(again).toBe(first)
    // Checked on the raw text, because a long id can lose its last digits when parsed as a number.
    expect(first).toMatch(/^{"id":90071992547\d+,/)
    expect(candy()).toBe(balance)
    // The same id with another amount is a conflict, not a repeat, so it gets neither the first
    // reply nor a second booking.
    expect(await app.send(990001, { ...payment, amount: '11' })).toMatchObject({ errorCode: 'DUPLICATE_BUSINESS' })
  })

  it('may succeed under an id that was refused before', async () => {
    const app = await connect(service, PHONE)
    const tooMuch = { ...payment, amount: '99999999' }
    expect(await app.send(990001, tooMuch)).toMatchObject({ errorCode: 'INSUFFICIENT_BALANCE' })
    // A refusal does not use up the request id, so the same id can still pay.
    expect(await app.send(990001, payment)).toMatchObject({ success: true })
  })

  it('writes the ledger, then answers, then announces the balance', async () => {
    const app = await connect(service, PHONE)
    // The second wallet in the list is the one the payment changes. Its version and balance are
    // the baseline for the push checked below.
    const before = (await app.send(200001)).data[1]
    await app.send(990001, payment)
    const ledger = await app.send(200002, { assetCode: 'CANDY', direction: 'OUT', offset: 0, limit: 20 })
    // The log keeps the order of arrival, so this also proves that the reply comes before both
    // pushes.
    expect(app.log.map(({ code }) => code)).toEqual([
      '200001',
      '990001',
      'updateUserCapital',
      'WALLET_CHANGED',
      '200002',
    ])
    expect(app.log[2]?.data).toMatchObject({
      walletVersion: String(before.version + 1),
      available: dec(before.available).minus(10).toString(),
      availableDelta: '-10',
      businessNo: 'mh-1',
    })
    expect(ledger.data.rows[0]).toMatchObject({ businessNo: 'mh-1', amount: '10', changeAmount: '-10' })
  })

  it('is locked for a quarter of an hour after five wrong passwords', async () => {
    const app = await connect(service, PHONE)
    const reasons = []
    // The empty and the five-digit password do not count as attempts. The first `000000` leaves
    // four, the fifth locks the payment, and after that even the right password is refused.
    for (const tradePassword of ['', '12345', '000000', '000000', '000000', '000000', '000000', '123456']) {
      const { data } = await app.send(990001, { ...payment, tradePassword })
      reasons.push([data.reason.replace('TRADE_PASSWORD_', ''), data.remainingAttempts])
    }
    expect(reasons).toEqual([
      ['REQUIRED', undefined],
      ['FORMAT', undefined],
      ['INCORRECT', 4],
      ['INCORRECT', 3],
      ['INCORRECT', 2],
      ['INCORRECT', 1],
      ['LOCKED', 0],
      ['LOCKED', 0],
    ])
    // Nothing really waits: the service's clock jumps ahead by 900,000 ms.
    service.control('clock', { advanceMs: 15 * 60_000 })
    expect(await app.send(990001, payment)).toMatchObject({ success: true })
  })
})

describe('the clock', () => {
  it('makes up each missed day at its own time, and starts a new day of steps', async () => {
    const app = await connect(service, PHONE)
    const { data: before } = await app.send(990002)
    service.control('clock', { at: '2026-03-07T00:30:00+08:00', frozen: true })
    // 01:00 at +08:00 is 17:00 UTC on the day before. Between noon on the 4th and 00:30 on the 7th
    // that hour passes twice, on the 5th and the 6th; the run on the 7th is still to come.
    expect((await app.send(990002)).data.slice(before.length)).toEqual([
      '2026-03-04T17:00:00.000Z',
      '2026-03-05T17:00:00.000Z',
    ])
    // In UTC it is still 16:30 on the 6th, so the expected date shows that business days follow
    // the +08:00 clock.
    expect((await app.send(210101)).data).toMatchObject({ businessDate: '2026-03-07', steps: 0, status: 'WALKING' })
    expect(app.log.some(({ code }) => code === 'syncHomeSummary')).toBe(true)
  })
})

describe('switches', () => {
  const id = expect.anything()
  // Each row gives a switch, its data, the expected error code or reply data, and the candy spent
  // by the first call. An undefined answer means that no reply arrived. The last row aims at
  // another user, so this one is paid as usual.
  it.each([
    ['drop-reply', { code: '990001' }, undefined, '10'],
    ['drop-request', { code: '990001', user: PHONE }, undefined, '0'],
    ['refuse', { code: '990001', errorCode: 'RATE_LIMITED' }, 'RATE_LIMITED', '0'],
    ['malform', { code: '990001', path: 'balance', value: 7 }, { id, balance: 7 }, '10'],
    ['malform', { code: '990001', path: 'balance' }, { id }, '10'],
    [
      'refuse',
      { code: '990001', errorCode: 'RATE_LIMITED', user: '13800000002' },
      { id, balance: expect.any(String) },
      '10',
    ],
  ])('%s %j', async (name, data, answer, spent) => {
    const app = await connect(service, PHONE)
    const before = dec(candy())
    service.control(name, data)
    // Not awaited, since the promise never resolves when the request or its reply is dropped. The
    // heartbeat in `settle` shows when the call has been dealt with.
    void app.send(990001, payment)
    await app.settle()
    const reply = app.log.find(({ code }) => code === '990001')
    expect(reply?.errorCode ?? reply?.data).toEqual(answer)
    expect(before.minus(candy()).toString()).toBe(spent)
    // The same request id is sent again. If the first call paid, this one only repeats its reply;
    // if not, it pays now. Either way the total spent is 10.
    expect(await app.send(990001, payment)).toMatchObject({ success: true })
    expect(before.minus(candy()).toString()).toBe('10')
  })

  it('delay holds back one reply and the pushes that belong to it', async () => {
    const app = await connect(service, PHONE)
    service.control('delay', { code: '990001', ms: 50 })
    const late = app.send(990001, payment)
    await app.settle()
    // The one entry is the heartbeat's reply, which overtakes the delayed payment.
    expect(app.log).toHaveLength(1)
    await late
    await app.settle()
    expect(app.log.map(({ code }) => code)).toEqual([
      '000000',
      '990001',
      'updateUserCapital',
      'WALLET_CHANGED',
      '000000',
    ])
  })

  it('wallet, push and chat reach the user', async () => {
    const app = await connect(service, PHONE)
    service.control('wallet', { user: PHONE, assetCode: 'GOLD', available: '5.5' })
    service.control('push', { user: PHONE, name: 'updateGameInfo', data: {}, condition: 'WDFS' })
    service.control('chat', { user: PHONE, message: '您好', status: 'CLOSED' })
    await app.settle()
    expect(app.log[0]?.data).toMatchObject({ assetCode: 'GOLD', available: '5.5' })
    // An entry is named by its condition if it has one, so the pushed `updateGameInfo` shows up as
    // `WDFS`.
    expect(app.log.slice(2).map(({ code, condition }) => condition ?? code)).toEqual([
      'WDFS',
      'customerServiceMessage',
      'customerServiceStatus',
      '000000',
    ])
  })

  it('connection drops sockets, refuses tickets and takes an endpoint away', async () => {
    const app = await connect(service, PHONE)
    service.control('connection', { close: '换个节点' })
    expect(await app.closed).toBe('换个节点')
    service.control('connection', { refuseTickets: true })
    // Signing in and fetching the ticket still work over HTTP; it is the upgrade that fails with
    // 401.
    await expect(connect(service, PHONE)).rejects.toThrow('401')
    // The switch counts endpoints from 1, while `callApi` takes an index from 0. The first call
    // therefore meets the closed endpoint and the second call the other one.
    service.control('connection', { endpointDown: 1 })
    await expect(callApi(service, '/api/v1/bootstrap')).rejects.toThrow()
    expect(await callApi(service, '/api/v1/bootstrap', undefined, '', 1)).toMatchObject({ success: true })
  })

  it('maintenance answers every call and socket, and reset ends it', async () => {
    const app = await connect(service, PHONE)
    service.control('maintenance', { message: '系统维护中，预计十点恢复' })
    expect(await app.closed).toBe('系统维护中，预计十点恢复')
    expect(await callApi(service, '/api/v1/bootstrap')).toMatchObject({
      status: 503,
      message: '系统维护中，预计十点恢复',
    })
    service.control('reset')
    expect(await callApi(service, '/api/v1/bootstrap')).toMatchObject({ status: 200 })
  })

  it('the control door is shut to web pages', async () => {
    // Goes over HTTP, because `service.control` would bypass the door that is tested here.
    const throwSwitch = (headers: Record<string, string>) =>
      callHttp(`${service.controlUrl}/control/sms`, headers, JSON.stringify({ phone: PHONE }))
    await signIn(service, PHONE)
    expect((await throwSwitch({})).bytes.toString()).toBe('{"code":"123456"}')
    // Only the Origin header differs from the accepted call. Browsers add it to cross-origin POST
    // requests.
    expect((await throwSwitch({ Origin: 'http://evil.example' })).status).toBe(404)
  })
})

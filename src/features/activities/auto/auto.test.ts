import { codedError, errorCode } from '#/core/journal/codedError'

import { type ChangeInputs, ParticipationChange } from './detail/ParticipationChange'
import { operationError } from './failures'
import { stateText } from './participation'
import {
  assertAutoPauseReceipt,
  assertAutoStartReceipt,
  readAutoCatalogue,
  readAutoDraws,
  readAutoProduct,
} from './protocol'
import { draw, pageOf, product, progress, stopped } from './testing'

const fresh = {
  ...stopped,
  status: 'NOT_STARTED',
  acceptedVersion: null,
  totalCount: 0,
  winCount: 0,
  todayCount: 0,
  todayRemaining: 15,
}

describe('a product', () => {
  test.each([
    {},
    { myProgress: { ...progress, nextRunAt: null } },
    { myProgress: fresh },
    { version: '0' },
    { winInterval: 1_000_000 },
    { sortOrder: -2_147_483_648 },
  ])('%# is read', change => expect(readAutoProduct({ ...product, ...change }).name).toBe('跑步鞋'))

  test.each([
    { id: 2 ** 53 },
    { id: '9223372036854775808' },
    { id: '07' },
    { name: ' ' },
    { price: 32.9 },
    { dailyLimit: 16 },
    { priceAssetCode: 'COUPON' },
    { winInterval: 0 },
    ...[
      { todayRemaining: 11 },
      { totalCount: 2 },
      { winCount: 6 },
      { businessDate: '2023-02-29' },
      { nextRunAt: '2024-02-29T12:01:00' },
      { nextRunAt: undefined },
      { status: 'STOPPED' },
      { status: 'NOT_STARTED', nextRunAt: null },
    ].map(change => ({ myProgress: { ...progress, ...change } })),
  ])('%# fails as a whole when one field is wrong: %j', change =>
    expect(() => readAutoProduct({ ...product, ...change })).toThrow('AI 购资料暂未同步完整，请重新加载。'),
  )

  it('says when it has opened again', () => {
    const closed = readAutoProduct({
      ...product,
      enabled: false,
      myProgress: { ...stopped, status: 'PRODUCT_DISABLED' },
    })
    expect(stateText(closed).action).toBeUndefined()
    expect(stateText({ ...closed, enabled: true }).action).toBe('确认规则并恢复')
  })
})

const page = { ...pageOf([product]), zones: ['B', 'A', 'B'], serverTime: '2024-02-29T12:00:00Z' }

describe('a page', () => {
  it('holds each product and zone once', () => {
    const renamed = { ...product, name: '新名字' }
    const read = readAutoCatalogue({ ...page, rows: [product, { ...product, id: 3 }, renamed], total: 9 })
    expect(read.rows.map(({ name }) => name)).toEqual(['新名字', '跑步鞋'])
    expect(read).toMatchObject({ zones: ['B', 'A'], total: 9 })
  })

  test.each([
    { limit: 20 },
    { total: 0 },
    { offset: 1_000_001 },
    { zones: [' '] },
    { serverTime: '2024-02-29T12:00:00' },
  ])('fails with %j', change => expect(() => readAutoCatalogue({ ...page, ...change })).toThrow())

  test.each([
    [undefined, undefined],
    ['{', undefined],
    [JSON.stringify({ ...product, id: 13 }), undefined],
    [JSON.stringify({ ...product, id: 12 }), '跑步鞋'],
  ])('keeps a result whatever became of its product’s record', (config, name) => {
    const draws = { ...page, rows: [{ ...draw, config_json: config }] }
    expect(readAutoDraws(draws, '12').rows[0]?.snapshot?.name).toBe(name)
    expect(() => readAutoDraws(draws, '13')).toThrow()
  })
})

describe('a receipt', () => {
  const outcomeOf = (check: () => void) => {
    try {
      check()
      return 'confirmed'
    } catch (failure) {
      return errorCode(failure)
    }
  }
  const request = { productId: product.id, expectedVersion: '7' }
  test.each([
    [product, 'confirmed'],
    [{ ...product, id: 5 }, 'RESULT_UNKNOWN'],
    [{ ...product, enabled: false }, 'RESULT_UNKNOWN'],
    [{ ...product, version: 8 }, 'RESULT_UNKNOWN'],
    [{ ...product, myProgress: { ...progress, acceptedVersion: '6' } }, 'RESULT_UNKNOWN'],
    [{ ...product, myProgress: stopped }, 'RESULT_UNKNOWN'],
    [null, 'RESULT_UNKNOWN'],
  ])('%# of a start must show that it runs by the rules agreed to', (reply, outcome) =>
    expect(outcomeOf(() => assertAutoStartReceipt(request, reply))).toBe(outcome),
  )
  it('of a pause must show that it no longer runs', () => {
    expect(outcomeOf(() => assertAutoPauseReceipt(request, { ...product, myProgress: stopped }))).toBe('confirmed')
    expect(outcomeOf(() => assertAutoPauseReceipt(request, product))).toBe('RESULT_UNKNOWN')
  })
})

describe('starting and pausing', () => {
  const shown = readAutoProduct({ ...product, myProgress: fresh })
  const begin = (change: Partial<ChangeInputs> = {}) => {
    const inputs: ChangeInputs = {
      product: shown,
      online: true,
      mayDecide: true,
      checkingPending: false,
      onStart: jest.fn(async () => undefined),
      onStop: jest.fn(async () => undefined),
      onRetryPending: jest.fn(async () => undefined),
      onSettled: jest.fn(),
      ...change,
    }
    return { inputs, change: new ParticipationChange(inputs) }
  }

  it('charges by the rules that the user has read, once for a double tap', async () => {
    const { inputs, change } = begin()
    change.ask()
    await Promise.all([change.start(), change.start()])
    expect(inputs.onStart).toHaveBeenCalledTimes(1)
    expect(inputs.onStart).toHaveBeenCalledWith({ productId: product.id, expectedVersion: '7' })
    expect(change.getSnapshot()).toMatchObject({ busy: false, confirming: undefined })
  })

  it('starts nothing after the rules have changed under the open question', async () => {
    const { inputs, change } = begin()
    change.ask()
    change.update({ ...inputs, product: { ...shown, version: '8' } })
    await change.start()
    expect(inputs.onStart).not.toHaveBeenCalled()
  })

  test.each([
    ['CONFLICT', { confirming: shown, rulesChanged: true }],
    ['RESULT_UNKNOWN', { confirming: undefined, rulesChanged: false }],
    ['TRADE_PASSWORD_CANCELLED', { confirming: undefined, errorText: '' }],
  ])('asks again only after a plain refusal: %s', async (code, state) => {
    const { inputs, change } = begin({ onStart: () => Promise.reject(codedError(code, '')) })
    change.ask()
    await change.start()
    expect(change.getSnapshot()).toMatchObject({ busy: false, ...state })
    expect(inputs.onSettled).toHaveBeenCalledTimes(1)
  })

  it('waits until an earlier operation is settled', async () => {
    const pending = { scope: 'ai-auto:1', code: '220123', data: {}, requestId: 'mh-1', createdAt: '' }
    const { inputs, change } = begin({ pending })
    change.ask()
    await change.stop()
    expect(change.getSnapshot().confirming).toBeUndefined()
    expect(inputs.onStop).not.toHaveBeenCalled()
    await change.recheck()
    expect(inputs.onRetryPending).toHaveBeenCalled()
  })
})

test('a maintenance notice comes before the open outcome, and in place of any other text', () => {
  const notice = '系统正在维护'
  expect(operationError(codedError('RESULT_UNKNOWN', notice))).toMatch(/^系统正在维护。操作结果待确认/)
  expect(operationError(codedError('CONFLICT', notice))).toBe(notice)
  expect(operationError(null)).toBe('暂时未能确认操作，请刷新状态后重试。')
})

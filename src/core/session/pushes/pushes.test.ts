import { failureOf } from '#/core/backend/testing/realtimeRig'

import { LOST, Refused } from '../testing/ScriptedBackend'
import { calm, sessionRig, USER } from '../testing/sessionRig'

const wallet = (available: string, walletVersion: unknown, more = {}) => ({
  userId: 42,
  assetCode: 'CANDY',
  available,
  walletVersion,
  ...more,
})
const OLDER_FORM = { user: USER, wallets: [{ userId: 42, assetCode: 'CANDY', available: '10', version: 5 }] }

const rate = (totalDailyRate: string) => ({
  ownDailyRate: '1',
  directDailyRate: '3',
  indirectDailyRate: '0',
  congVeinDailyRate: '0',
  zeroRunDailyRate: '0',
  totalDailyRate,
})
const summary = (revision: unknown, total = 1) => ({
  revision,
  serverTime: '2026-03-02T12:00:00+08:00',
  productionRate: rate(String(revision)),
  mineProductionRate: rate('4'),
  friendCount: { direct: 1, indirect: 0, total },
  mineFriendCount: { direct: 1, indirect: 0, total: 1 },
  card: { productCode: 'C', price: '1', baseDailyRate: '1', cycleDays: 1, maxActiveCount: 1, activatableCount: 1 },
})

test('balances follow their versions, however late or often a push comes', async () => {
  const rig = sessionRig({ snapshot: OLDER_FORM })
  const { session, stop } = await rig.signIn()
  const candy = () => session().wallets.find(({ assetCode }) => assetCode === 'CANDY')?.available
  const steps: [object, string][] = [
    [wallet('12', '7'), '12'],
    [wallet('11', '6'), '12'],
    [wallet('99', '7'), '12'],
    [wallet('99', '8', { userId: 43 }), '12'],
    [wallet('13', '9007199254740993'), '13'],
  ]
  for (const [push, expected] of steps) {
    rig.backend.push('updateUserCapital', push)
    await calm()
    expect(candy()).toBe(expected)
  }
  // A snapshot that left the server before the last push must not bring the old balance back.
  rig.backend.drop()
  await rig.wait(1000)
  expect([session().connectionState, candy()]).toEqual(['ready', '13'])
  stop()
})

test('a change that cannot be judged reads the whole list once', async () => {
  const rig = sessionRig()
  const { session, stop } = await rig.signIn()
  rig.backend.commands['200001'] = () => [{ userId: 42, assetCode: 'CANDY', available: '20', version: 9 }]
  rig.backend.sent.length = 0
  rig.backend.push('WALLET_CHANGED', wallet('1', 12))
  await calm()
  expect(rig.backend.sent).toEqual(['200001'])
  expect(session().backpack).toEqual([{ assetCode: 'CANDY', assetName: 'CANDY', balance: '20' }])
  // The movement home in the next snapshot may be older than that list.
  rig.backend.drop()
  await rig.wait(1000)
  expect(session()).toMatchObject({ connectionState: 'ready', wallets: [{ available: '20' }] })
  rig.backend.commands['200001'] = () => [{ userId: 43, assetCode: 'CANDY', available: '1', version: 99 }]
  expect(await failureOf(session().refreshWallets())).toBe('PROTOCOL_ERROR: 钱包响应与当前账号不匹配')
  stop()
})

test('balances that moved while the line was down are read when the next snapshot lacks them', async () => {
  const rig = sessionRig()
  const { session, stop } = await rig.signIn()
  rig.backend.commands['200001'] = () => [{ userId: 42, assetCode: 'CANDY', available: '3', version: 6 }]
  rig.backend.commands['001001'] = () => ({ user: USER })
  rig.backend.drop()
  await rig.wait(1000)
  expect(session()).toMatchObject({ connectionState: 'ready', wallets: [{ available: '3' }] })
  stop()
})

test('home summaries wait for the snapshot and are taken in their order; older and broken ones are dropped', async () => {
  const rig = sessionRig({ snapshot: OLDER_FORM })
  const { session, stop } = await rig.signIn()
  const snapshot = rig.backend.commands['001001']
  rig.backend.commands['001001'] = data => {
    for (const revision of [5, 3, 4]) rig.backend.push('syncHomeSummary', summary(revision))
    return snapshot?.(data)
  }
  rig.backend.drop()
  await rig.wait(1000)
  for (const push of [summary(2), summary('6'), summary(7, -1)]) rig.backend.push('syncHomeSummary', push)
  await calm()
  expect(session().productionRate?.totalDailyRate).toBe('5')
  rig.backend.push('updateIncomeRate', { userId: 42, category: 'DIRECT', rateAfter: '2' })
  await calm()
  expect(session().productionRate).toMatchObject({ totalDailyRate: '4', directDailyRate: '2' })
  stop()
})

test('under the newer snapshot a balance push makes screens read again and announces the change once', async () => {
  const updateUserCapital = (data: Record<string, unknown>) =>
    data.changeType === 'WEEKLY_RANK_REWARD' ? String(data.businessNo) : null
  const rig = sessionRig({ features: { pushRules: { updateUserCapital } } })
  const { session, stop } = await rig.signIn()
  await rig.wait(100)
  const heard = jest.fn()
  session().subscribeWalletChanges(heard)
  const before = session()
  const reward = wallet('99', '9', { changeType: 'WEEKLY_RANK_REWARD', businessNo: 'w1', availableAfter: '99' })
  for (let time = 0; time < 2; time++) rig.backend.push('updateUserCapital', reward)
  rig.backend.push('updateUserCapital', { ...reward, businessNo: 'w2' }, { success: false })
  await rig.wait(100)
  expect(heard.mock.calls).toEqual([[{ assetCode: 'CANDY', businessNo: 'w1' }]])
  expect(session()).toMatchObject({
    wallets: before.wallets,
    lifestyleRevision: before.lifestyleRevision + 1,
    weeklyRewardRevision: 1,
  })
  await session().logout()
  await session().login('13800000001', '123456')
  rig.backend.push('updateUserCapital', reward)
  await calm()
  expect(heard).toHaveBeenCalledTimes(1)
  stop()
})

test('game pushes reach the screens of their game, and a late screen gets the last state', async () => {
  const games = { VOD: { keepsState: true, recognises: (row: object) => 'gameId' in row && row.gameId === 1 }, ZAV: {} }
  const rig = sessionRig({ features: { games } })
  const { session, stop } = await rig.signIn()
  const [escape, race, late] = [jest.fn(), jest.fn(), jest.fn()]
  session().subscribeGameEvents('VOD', () => {
    throw new Error('a broken screen')
  })
  session().subscribeGameEvents('VOD', escape)
  session().subscribeGameEvents('ZAV', race)
  rig.backend.push('900200', [{ gameId: 1 }, { game: 'ZAV' }, { other: 1 }, null])
  rig.backend.push('updateGameStatus', { gameCode: 'VOD', periodsNum: '7' }, { condition: 'VOD' })
  rig.backend.push('updateGameInfo', { gameCode: 'BXXZ' }, { condition: 'BXXZ' })
  rig.backend.push('neverHeardOf', null)
  await calm()
  expect(escape.mock.calls.flat()).toEqual([
    { code: 'updateGameInfo', gameCode: 'VOD', data: { gameId: 1 } },
    { code: 'updateGameStatus', gameCode: 'VOD', data: { gameCode: 'VOD', periodsNum: '7' } },
  ])
  expect(race).toHaveBeenCalledTimes(1)
  session().subscribeGameState('VOD', late)
  expect(late).toHaveBeenCalledWith({ gameCode: 'VOD', periodsNum: '7' })
  expect(session().connectionState).toBe('ready')
  stop()
})

test('a message that was sent, read or pushed stands in the conversation once', async () => {
  const rig = sessionRig()
  const { session, stop } = await rig.signIn()
  const message = (id: number, content: string, senderType = 'AGENT') => ({
    id,
    conversationId: 7,
    senderType,
    content,
    createdAt: '2026-03-02T12:00:00+08:00',
  })
  rig.backend.commands['100041'] = () => ({ conversationId: 7, status: 'CLOSED', messages: [message(1, 'a')] })
  rig.backend.commands['100042'] = () => message(10, '你好', 'USER')
  await session().openCustomerService()
  await session().sendCustomerServiceMessage(' 你好 ')
  for (const push of [message(10, '你好', 'USER'), message(9, 'b'), message(9, 'b'), { id: 0 }]) {
    rig.backend.push('customerServiceMessage', push)
  }
  await calm()
  const { customerServiceConversation: held, customerServiceUnreadCount } = session()
  expect([held?.status, held?.messages.map(({ id }) => id), customerServiceUnreadCount]).toEqual([
    'OPEN',
    [1, 9, 10],
    1,
  ])
  expect(await failureOf(session().sendCustomerServiceMessage('别的'))).toContain('RESULT_UNKNOWN')
  stop()
})

test('a message that begins another conversation is shown at once, and what else was said in it is read', async () => {
  const rig = sessionRig()
  const { session, stop } = await rig.signIn()
  const message = (id: number, conversationId: number, senderType = 'AGENT') => ({
    id,
    conversationId,
    senderType,
    content: '你好',
    createdAt: '2026-03-02T12:00:00+08:00',
  })
  const page = (conversationId: number, ...ids: number[]) => {
    const messages = ids.map(id => message(id, conversationId))
    rig.backend.commands['100041'] = () => ({ conversationId, status: 'OPEN', messages })
  }
  const held = () => session().customerServiceConversation?.messages.map(({ id }) => id)
  page(7, 1)
  await session().openCustomerService()

  page(8, 2, 3)
  rig.backend.commands['100042'] = () => message(3, 8, 'USER')
  await session().sendCustomerServiceMessage('你好')
  expect(held()).toEqual([3])
  await calm()
  expect(held()).toEqual([2, 3])

  page(9, 4, 5)
  rig.backend.push('customerServiceMessage', message(5, 9))
  await calm()
  expect([held(), session().customerServiceUnreadCount]).toEqual([[2, 3], 1])
  session().subscribeCustomerService(() => undefined)
  rig.backend.push('customerServiceStatus', { conversationId: 9, status: 'OPEN' })
  await calm()
  expect(held()).toEqual([4, 5])

  // A late page of the earlier conversation, or the older part of a new one, gives way to the newest messages.
  const earlier = rig.backend.commands['100041']
  rig.backend.commands['100041'] = () => {
    page(10, 6, 7)
    rig.backend.push('customerServiceStatus', { conversationId: 10, status: 'OPEN' })
    return calm().then(() => earlier?.({}))
  }
  await session().openCustomerService()
  await calm()
  expect(held()).toEqual([6, 7])
  rig.backend.commands['100041'] = () => {
    page(11, 8)
    return { conversationId: 11, status: 'OPEN', messages: [] }
  }
  await session().openCustomerService(6)
  await calm()
  expect(held()).toEqual([8])

  rig.backend.commands['100041'] = () => {
    rig.backend.push('customerServiceStatus', { conversationId: 11, status: 'OPEN' })
    return { conversationId: 11, status: 'CLOSED', messages: [message(7, 11)] }
  }
  await session().openCustomerService(8)
  expect([held(), session().customerServiceConversation?.status]).toEqual([[7, 8], 'OPEN'])
  stop()
})

test('a nickname whose reply was lost is looked up before anything else is sent', async () => {
  const rig = sessionRig()
  const { session, stop } = await rig.signIn()
  const profile = rig.backend.commands['001001'] ?? (() => null)
  rig.backend.commands['100040'] = () => LOST
  rig.backend.commands['001001'] = () => {
    throw new Refused('SERVER_BUSY')
  }
  const first = failureOf(session().updateNickname('新名字'))
  expect(await failureOf(session().updateNickname('新名字'))).toBe('RATE_LIMITED: 昵称正在保存，请稍候')
  await rig.wait(10_000)
  expect(await first).toBe('RESULT_UNKNOWN: 暂未确认保存结果，请先重新读取昵称')

  rig.backend.commands['001001'] = profile
  rig.backend.sent.length = 0
  expect(await failureOf(session().updateNickname('新名字'))).toContain('NICKNAME_NOT_CONFIRMED')
  expect(rig.backend.sent).toEqual(['001001'])
  rig.backend.commands['100040'] = ({ nickname }) => ({ nickname, updatedAt: '2026-03-02T12:00:00+08:00' })
  expect(await session().updateNickname('新名字')).toMatchObject({ nickname: '新名字' })
  stop()
})

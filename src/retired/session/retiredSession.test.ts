import { failureOf } from '#/core/backend/testing/realtimeRig'
import { LOST, Refused } from '#/core/session/testing/ScriptedBackend'
import { calm, sessionRig, USER } from '#/core/session/testing/sessionRig'

import { retiredSession } from './retiredSession'

const setUp = async () => {
  const wallets = [{ userId: 42, assetCode: 'GEM', available: '10', versionText: '5' }]
  const rig = sessionRig({ snapshot: { user: USER, wallets } })
  const { session } = await rig.signIn()
  const sent: [code: string, data: Record<string, unknown>][] = []
  const answer = (code: string, reply: (data: Record<string, unknown>) => unknown) => {
    rig.backend.commands[code] = data => {
      sent.push([code, data])
      return reply(data)
    }
  }
  answer('200001', () => wallets)
  sent.length = 0
  return { ...rig, session, closed: retiredSession(session()), sent, answer }
}

test('a gift whose outcome is open goes out again under its first number, a refused one under a new one', async () => {
  const { closed, sent, answer, wait } = await setUp()
  answer('100007', () => LOST)
  const lost = failureOf(closed.sendGemGift('1000043', 5))
  await wait(10_000)
  expect(await lost).toMatch('NETWORK_ERROR')
  answer('100007', () => {
    throw new Refused('INSUFFICIENT_BALANCE')
  })
  for (let time = 0; time < 2; time++) await failureOf(closed.sendGemGift('1000043', 5))
  const [first, second, third] = sent.filter(([code]) => code === '100007').map(([, data]) => data.businessNo)
  expect(first).toMatch(/^app-gift-\d{8}-/)
  expect([second === first, third === first]).toEqual([true, false])
})

test('cards and mines stay current, and the backpack never shows an older balance', async () => {
  const { closed, session, answer, sent } = await setUp()
  answer('300002', () => [
    { id: 1, status: 'PICKED_UP' },
    { id: 2, status: 'PICKED_UP', productCode: 'BONFIRE' },
  ])
  answer('300006', () => ({ id: 9, status: 'ACTIVE' }))
  answer('100015', () => ({ items: [{ assetCode: 'GEM', assetName: '宝石', balance: '3' }] }))
  await closed.refreshCards()
  expect(session().cardCount).toBe(1)
  expect(await failureOf(closed.activateCardMine(2))).toBe('INVALID_ARGUMENT: 请在对应卡片页面激活')
  await closed.activateCardMine(1)
  expect(session()).toMatchObject({ mineCount: 1, cardMines: [{ id: 9 }] })
  expect(sent.map(([code]) => code)).toEqual(['300002', '300006', '300002'])
  expect(await closed.getBackpack()).toMatchObject([{ balance: '10' }])
})

test('a tribe balance counts by its version', async () => {
  const { closed, session } = await setUp()
  closed.applyTribeBalances({ gemBalance: '1', hideBalance: '4' }, { GEM: '4', HIDE: '1' })
  await calm()
  expect(session().wallets.map(({ assetCode, available }) => [assetCode, available])).toEqual([
    ['GEM', '10'],
    ['HIDE', '4'],
  ])
})

test('commands of closed games send what they name, and nothing that breaks a rule', async () => {
  const { closed, sent, answer } = await setUp()
  const { games, tribe } = closed
  for (const code of ['004002', '004063', '100033', '100075']) answer(code, () => null)
  const choice = { requestId: 'request-1', roundId: 'r', expectedVersion: 1, boxId: 17 }
  expect([
    await failureOf(games.openBxxz(choice)),
    await failureOf(games.getBxxzRecords({ cursor: '0' })),
    await failureOf(games.getZavRecords({ mode: 'champion', pageSize: 51 })),
    await failureOf(games.getZavWeeklyRanking(3)),
    await failureOf(tribe.getTribeLedger({ assetCode: 'GOLD' })),
    await failureOf(tribe.getTribeMarketTrades(-1)),
  ]).toEqual([
    'INVALID_ARGUMENT: 恶意收购请求参数不正确，请刷新后重试。',
    'INVALID_ARGUMENT: 宝箱记录游标不正确',
    'INVALID_ARGUMENT: 运动会记录分页参数不正确',
    'INVALID_ARGUMENT: 运动会榜单周期不正确',
    'INVALID_ARGUMENT: 资产明细筛选条件无效',
    'INVALID_ARGUMENT: 成交记录分页条件无效',
  ])
  await games.leaveWdfsPage()
  await games.getZavRecords({ mode: 'champion' })
  await failureOf(tribe.getTribeLedger({ assetCode: 'hide' }))
  expect(sent).toEqual([
    ['004002', { gameId: 13, gameCode: 'WDFS' }],
    ['004063', { mode: 'champion', cursor: null, pageSize: 10 }],
    ['100075', { offset: 0, limit: 20, assetCode: 'HIDE' }],
  ])
})

import { failureOf } from '#/core/backend/testing/realtimeRig'
import { LOST, Refused } from '#/core/session/testing/ScriptedBackend'
import { calm, sessionRig, USER } from '#/core/session/testing/sessionRig'

import { retiredSession } from './retiredSession'

const setUp = async (gems: object = { versionText: '5' }) => {
  const wallets = [{ userId: 42, assetCode: 'GEM', available: '10', ...gems }]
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
  const codes = () => sent.splice(0).map(([code]) => code)
  return { ...rig, session, closed: retiredSession(session()), sent, codes, answer }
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
  const { closed, session, answer, codes } = await setUp()
  answer('300002', () => [
    { id: 1, status: 'PICKED_UP' },
    { id: 2, status: 'PICKED_UP', productCode: 'BONFIRE' },
  ])
  answer('300006', () => ({ id: 9, status: 'ACTIVE' }))
  answer('100015', () => ({ items: [{ assetCode: 'GEM', assetName: '宝石', balance: '3' }] }))
  answer('200101', () => ({ ownDailyRate: '2', directDailyRate: '0.5', indirectDailyRate: '0' }))
  await closed.refreshCards()
  expect(session().cardCount).toBe(1)
  expect(await failureOf(closed.activateCardMine(2))).toBe('INVALID_ARGUMENT: 请在对应卡片页面激活')
  await closed.activateCardMine(1)
  expect(session()).toMatchObject({ mineCount: 1, cardMines: [{ id: 9 }], productionRate: { totalDailyRate: '2.5' } })
  expect(codes()).toEqual(['300002', '300006', '300002', '200101'])
  expect(await closed.getBackpack()).toMatchObject([{ balance: '10' }])

  answer('300002', () => null)
  expect(await closed.activateCardMine(1)).toMatchObject({ status: 'ACTIVE' })
})

test("a card stays in the list only while it is the user's", async () => {
  const { closed, session, answer } = await setUp()
  answer('300002', () => [{ id: 1 }, { id: 2, status: 'PENDING' }])
  answer('300003', ({ cardId }) => ({ id: cardId, ownerUserId: 43 }))
  answer('300005', ({ cardId }) => ({ id: cardId, ownerUserId: 42, status: 'PICKED_UP' }))
  await closed.refreshCards()
  await closed.transferCardById(1, 43)
  await closed.pickupCard(2)
  expect(session().cards).toEqual([{ id: 2, ownerUserId: 42, status: 'PICKED_UP' }])
})

test('a new income replaces its parts of the production rate, and an unreadable one nothing', async () => {
  const { closed, session, answer, backend } = await setUp()
  const rate = { ownDailyRate: '1', directDailyRate: '3', indirectDailyRate: '0', congVeinDailyRate: '2' }
  const productionRate = { ...rate, zeroRunDailyRate: '0', totalDailyRate: '6' }
  const counts = { direct: 0, indirect: 0, total: 0 }
  const card = { productCode: '', price: '1', baseDailyRate: '1', cycleDays: 1, maxActiveCount: 1, activatableCount: 0 }
  const friends = { friendCount: counts, mineFriendCount: counts }
  const rates = { productionRate, mineProductionRate: productionRate }
  backend.push('syncHomeSummary', { revision: 1, serverTime: '2026-03-02T12:00:00Z', ...rates, ...friends, card })
  answer('200101', () => ({ ownDailyRate: '0.5', directDailyRate: '0', indirectDailyRate: '0.25' }))
  await closed.refreshIncomePreview()
  expect(session().productionRate).toMatchObject({ directDailyRate: '0', totalDailyRate: '2.75' })
  answer('200101', () => ({ ownDailyRate: 'NaN' }))
  expect(await failureOf(closed.refreshIncomePreview())).toMatch('PROTOCOL_ERROR')
  expect(session().income).toMatchObject({ ownDailyRate: '0.5' })
})

test('stock that has gone out does not come back with an older dashboard', async () => {
  const { closed, session, answer } = await setUp()
  const stock = (inventory: number) => ({
    managerLevel: 1,
    inventory,
    inventoryByProduct: [
      { productCode: 'GEM_MINE', inventory },
      { productCode: 'BONFIRE', inventory: 7 },
    ],
  })
  answer('300010', () => stock(5))
  answer('300011', ({ number }) => ({ number }))
  await closed.refreshStoreManagerDashboard()
  const older = failureOf(closed.refreshStoreManagerDashboard())
  const transfer = closed.transferStoreManagerCards('1000043', 2)
  expect(await older).toBe('STALE_REQUEST: 店长数据已更新，请重新刷新')
  answer('300010', () => LOST)
  await transfer
  expect(session().storeManagerDashboard).toEqual(stock(3))
  answer('300010', () => {
    throw new Refused('FORBIDDEN')
  })
  await failureOf(closed.refreshStoreManagerDashboard())
  expect(session()).toMatchObject({ storeManagerStatus: 'not-manager', storeManagerDashboard: null })
})

test('cong veins are synchronised once a minute, on demand, and after a failure or a new connection', async () => {
  const { closed, session, answer, codes, wait, backend } = await setUp({ version: 5 })
  const summary = { activeCount: 1, totalDailyRate: '1', gemBalance: '8', calculatedAt: '2026-03-02T12:00:00Z' }
  let expiredCount = 0
  answer('310003', () => ({ active: [{ instanceNo: 'V1' }], summary, settlement: { expiredCount } }))
  answer('310004', () => {
    throw new Refused('SERVER_BUSY')
  })
  const synced = async (options?: { force: boolean }) => {
    await Promise.all([closed.syncCongVeinData(options), closed.syncCongVeinData()]).catch(() => undefined)
    return codes().filter(code => code.startsWith('31'))
  }
  expect(await synced()).toEqual(['310003', '310004'])
  answer('310004', () => ({ history: [] }))
  expect(await synced()).toEqual(['310003', '310004'])
  expect(await synced()).toEqual([])
  expect(await synced({ force: true })).toEqual(['310003'])
  expiredCount = 1
  await wait(60_000)
  expect(await synced()).toEqual(['310003', '310004'])
  backend.drop()
  await wait(1000)
  expect(await synced()).toEqual(['310003', '310004'])
  expect(session().wallets).toMatchObject([{ assetCode: 'GEM', available: '8' }])
})

test('an opened vein is shown at once, and its products are read again only when they changed', async () => {
  const { closed, session, answer, sent } = await setUp({ version: 5 })
  answer('310002', () => ({ gemBalance: '4', instance: { instanceNo: 'V2' } }))
  answer('310003', () => {
    throw new Refused('SERVER_BUSY')
  })
  await closed.openCongVein('SMALL')
  expect(session()).toMatchObject({ congVeinActive: [{ instanceNo: 'V2' }], wallets: [{ available: '4' }] })

  const data = [{ productCode: 'SMALL', maxActiveCount: 2 }]
  answer('310001', ({ version }) => (version === 7 ? { version } : { version: 7, data }))
  sent.length = 0
  await closed.refreshCongVeinConfig()
  await closed.refreshCongVeinConfig()
  expect(sent).toEqual([
    ['310001', {}],
    ['310001', { version: 7 }],
  ])
  expect(session().congVeinProducts).toEqual(data)
})

test('balances for a running round count only when nothing has overtaken them', async () => {
  const { closed, session, answer, backend } = await setUp()
  const gems = (available: string, version: string) => ({
    userId: 42,
    assetCode: 'GEM',
    available,
    versionText: version,
    walletVersion: version,
  })
  answer('200001', () => [gems('9', '6')])
  const overtaken = failureOf(closed.refreshVuzaWallets())
  backend.push('WALLET_CHANGED', gems('7', '7'))
  expect(await overtaken).toBe('STALE_REQUEST: 钱包状态已更新，请重新刷新')
  expect(await failureOf(closed.refreshVuzaWallets(() => false))).toMatch('STALE_REQUEST')
  expect(await closed.refreshVuzaWallets()).toMatchObject([{ available: '7' }])
  backend.drop()
  expect(await failureOf(closed.refreshVuzaWallets())).toBe('NETWORK_ERROR: 实时服务尚未连接')
  expect(session().wallets).toMatchObject([{ available: '7' }])
})

test('a binding succeeds only when the inviter can be shown', async () => {
  const { closed, answer } = await setUp()
  let parent: object | null = null
  answer('100002', () => ({ bound: true }))
  answer('100005', () => ({ parent }))
  expect(await failureOf(closed.bindInviter('A'))).toBe('SERVER_BUSY: 邀请人资料暂未同步，请稍后刷新')
  parent = { userNo: '1000043' }
  expect(await closed.bindInviter('A')).toEqual(parent)
})

test('one address is the default, whichever way it changes', async () => {
  const { closed, session, answer } = await setUp()
  const address = (addressId: number, isDefault = false) => ({
    addressId,
    isDefault,
    recipientName: '林',
    phone: '13800000001',
    region: '浙江省',
    detailAddress: '文三路',
  })
  const shown = () => session().shippingAddresses.map(({ id, isDefault }) => `${id}${isDefault ? '*' : ''}`)
  answer('100009', () => ({ items: [address(1, true), address(2), address(3)] }))
  answer('100010', () => address(3, true))
  answer('100011', () => ({ deletedAddressId: 3, defaultAddressId: 2 }))
  await closed.refreshShippingAddresses()
  await closed.setDefaultShippingAddress(3)
  expect(shown()).toEqual(['3*', '1', '2'])
  await closed.deleteShippingAddress(3)
  expect(shown()).toEqual(['2*', '1'])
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

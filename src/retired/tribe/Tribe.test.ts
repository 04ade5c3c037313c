import { LOST, Refused } from '#/core/session/testing/ScriptedBackend'
import { calm, sessionRig, USER } from '#/core/session/testing/sessionRig'

import { retiredSession } from '../session/retiredSession'
import { Tribe } from './Tribe'
import { PAGES, RECEIPTS } from './testing/replies'

/** Wallets, heartbeats and snapshots. */
const UNRELATED = ['200001', '000000', '001001']

const setUp = async () => {
  const rig = sessionRig({ snapshot: { user: USER, wallets: [] } })
  const { store, session } = await rig.signIn()
  const { clock, appState, storage, backend } = rig
  backend.commands['200001'] = () => []
  const tribe = new Tribe(store, { clock, appState, storage, bootstrapUrls: ['https://boot'] }, async () => ({
    retiredSession,
  }))
  const reads = jest.spyOn(storage, 'get')
  backend.sent.length = 0
  // Taken down and put up again at once, as React may do.
  tribe.start()()
  tribe.start()
  await calm()
  const commands = () => backend.sent.splice(0).filter(code => !UNRELATED.includes(code))
  return { ...rig, tribe, session, reads, commands }
}

test('a sign-in reads the journal once and sends nothing', async () => {
  const { tribe, reads, commands, clock } = await setUp()
  expect(reads.mock.calls.filter(([key]) => key.includes('/tribe/'))).toHaveLength(1)
  expect(commands()).toEqual([])
  expect(tribe.getSnapshot().operation).toMatchObject({ restored: true, pending: null })
  await clock.advance(100_000)
  expect(commands()).toEqual([])
})

test('a shown page is read on opening, on return and at its next change, and a hidden one never', async () => {
  const { tribe, appState, backend, commands, wait } = await setUp()
  backend.commands['100060'] = () => PAGES.bonfire
  const hide = tribe.activate('bonfire')
  await calm()
  expect(commands()).toEqual(['100060'])
  expect(tribe.getSnapshot().pages.bonfire?.cards).toHaveLength(1)
  await wait(3 * 3_600_000 + 999)
  expect(commands()).toEqual([])
  await wait(1)
  expect(commands()).toEqual(['100060'])
  appState.change('background')
  await wait(24 * 3_600_000)
  expect(commands()).toEqual([])
  appState.change('active')
  await wait(5000)
  expect(commands()).toEqual(['100060'])
  hide()
  await wait(24 * 3_600_000)
  expect(commands()).toEqual([])
})

test('an open settlement is looked at on time, whatever the balances do meanwhile', async () => {
  const { tribe, backend, commands, wait } = await setUp()
  backend.commands['100060'] = () => ({ ...PAGES.bonfire, dailySettlementPending: true })
  tribe.activate('bonfire')
  await calm()
  await wait(1500)
  backend.push('updateUserCapital', { userId: 42, assetCode: 'GEM', available: '11', walletVersion: '8' })
  await calm()
  expect(tribe.getSnapshot().pages.bonfire?.gemBalance).toBe('11')
  await wait(500)
  expect(commands()).toEqual(['100060', '100060'])
})

test('an action whose reply was lost stays pending for the next sign-in of its user', async () => {
  const { tribe, backend, session, commands } = await setUp()
  const requests: unknown[] = []
  backend.commands['100083'] = data => {
    requests.push(data)
    return requests.length === 1 ? LOST : { ...RECEIPTS.CLAIM_CAMP, requestId: data.requestId }
  }
  backend.commands['100064'] = () => PAGES.camp
  const lost = tribe.execute({ action: 'CLAIM_CAMP' })
  await calm()
  await session().logout()
  expect(await lost).toBeNull()
  expect(tribe.getSnapshot().operation.pending).toBeNull()
  await session().login('13800000001', '123456')
  await calm()
  expect(tribe.getSnapshot().operation.pending?.payload.action).toBe('CLAIM_CAMP')
  commands()
  expect(await tribe.retryPending()).toMatchObject({ claimedHide: '1.5' })
  expect(requests[1]).toEqual(requests[0])
  expect(commands()).toEqual(['100083', '100064'])
})

test('a refused card makes the cards be read again; without a connection nothing is sent', async () => {
  const { tribe, backend, commands, session } = await setUp()
  backend.commands['100067'] = () => {
    throw new Refused('CONFLICT')
  }
  backend.commands['300002'] = () => [{ id: 1, status: 'PICKED_UP' }]
  expect(await tribe.execute({ action: 'ACTIVATE', cardId: 'c1' })).toBeNull()
  expect(tribe.getSnapshot().operation.error).toBe('配置或操作条件已更新，请刷新页面后重新确认')
  backend.commands['100067'] = data => ({
    ...RECEIPTS.CLAIM_HIDE,
    ...{
      action: 'ACTIVATE',
      requestId: data.requestId,
      cardId: 'c1',
      dailyFireRate: '1',
      expiresAt: PAGES.camp.serverTime,
    },
  })
  expect(await tribe.execute({ action: 'ACTIVATE', cardId: 'c1' })).not.toBeNull()
  expect(commands()).toEqual(['100067', '100067', '300002'])
  expect(session().cards).toHaveLength(1)
  backend.isDown = true
  backend.drop()
  expect(await tribe.execute({ action: 'CLAIM_CAMP' })).toBeNull()
  expect([tribe.getSnapshot().operation.error, commands()]).toEqual(['连接恢复后可继续操作', []])
})

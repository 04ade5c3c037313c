/*
 * Exercises the controller against a fake server and a hand-driven clock. Each test opens a fresh
 * set, changes the server's answer or holds it back, and then checks the published state and the
 * list of requests made. Time passes only through the clock, so the reload delays can be checked
 * to the millisecond, while settle lets pending promises finish.
 */
import { ManualClock, settle } from '#/platform/testing/ManualClock'

import type { WalletLedgerRequest } from './walletLedger'
import { WalletLedgerController } from './WalletLedgerController'

const currencyOptions = ['EQUITY', 'CANDY', 'GOLD', 'COUPON'].map(code => ({ code, name: code }))

const open = () => {
  const clock = new ManualClock()
  const asked: WalletLedgerRequest[] = []
  const server = { ids: ['1'], businessNo: 'B0', hasMore: false, fails: false }
  let gate: Promise<void> | null = null
  const controller = new WalletLedgerController(async request => {
    asked.push(request)
    // Copied before the gate, so a held request answers with what the server had when it was
    // asked, even if the test changes the server meanwhile.
    const { ids, businessNo, hasMore, fails } = { ...server }
    await gate
    if (fails) throw new Error('lost')
    const { assetCode, direction } = request
    // The sign has to agree with the direction, because the controller passes the reply through
    // readWalletLedgerPage, which refuses a mismatch.
    const changeAmount = direction === 'IN' ? '1' : '-1'
    const row = { assetCode, direction, businessNo, assetName: 'a', amount: '1', changeAmount, sourceType: null }
    const told = { balanceBefore: '0', balanceAfter: '1', changeType: 'T', description: 'd' }
    const rows = ids.map(id => ({ ...row, ...told, id, occurredAt: '2026-03-02T12:00:00Z' }))
    return { ...request, rows, hasMore, currencyOptions, total: 99 }
  }, clock)
  const hold = () => {
    let release = () => {}
    gate = new Promise(resolve => (release = resolve))
    // The gate is removed before the promise resolves, so later requests are not held.
    return () => {
      gate = null
      release()
    }
  }
  const ids = () => controller.getSnapshot().rows.map(({ id }) => id)
  return { clock, asked, server, controller, hold, ids, state: controller.getSnapshot }
}

test('the next page is asked behind the rows that the server sent, not behind those shown', async () => {
  const { asked, server, controller, ids, state } = open()
  Object.assign(server, { ids: ['1', '2', '2'], hasMore: true })
  controller.setActive(true)
  await settle()
  expect(ids()).toEqual(['1', '2'])

  server.fails = true
  await controller.more()
  expect(state()).toMatchObject({ moreError: '更多记录暂时无法读取，请重试。', hasMore: true })
  Object.assign(server, { ids: ['2', '3'], fails: false })
  await controller.more()
  expect(ids()).toEqual(['1', '2', '3'])
  // Three rows came with the first page although only two are shown, so the next offset is 3. The
  // failed attempt leaves it there, and the retry asks for 3 again; its two rows then move it to
  // 5.
  expect(asked.map(({ offset }) => offset)).toEqual([0, 3, 3])
  expect(state()).toMatchObject({ nextOffset: 5, moreError: undefined })
})

test('a change that shows up late is waited for with two more reloads, then given up', async () => {
  const { clock, asked, controller } = open()
  controller.setActive(true)
  await settle()
  // Another asset than the shown CANDY, so no reload is scheduled.
  controller.walletChanged({ assetCode: 'GOLD', businessNo: 'B1' })
  await clock.advance(5000)
  expect(asked).toHaveLength(1)

  controller.walletChanged({ assetCode: 'CANDY', businessNo: 'B1' })
  await clock.advance(100)
  controller.walletChanged({ assetCode: 'CANDY', businessNo: 'B1' })
  const reloads: number[] = []
  // The second push came 100 ms after the first but does not move the due time: 100 + 199 is one
  // short of 300, and the next millisecond fires the first reload. The retries follow after 600
  // and 1200 ms, and the last minute shows that there is no fourth reload.
  for (const wait of [199, 1, 599, 1, 1199, 1, 60_000]) {
    await clock.advance(wait)
    reloads.push(asked.length - 1)
  }
  expect(reloads).toEqual([0, 1, 1, 2, 2, 3, 3])
})

test('a change that shows up ends the waiting', async () => {
  const { clock, asked, server, controller } = open()
  server.businessNo = 'B1'
  controller.setActive(true)
  await settle()
  // Row '1' already carries B1, so it does not count as the arrival. The reload at 300 ms still
  // finds only that row; the one 600 ms later finds '2' and ends the waiting, which makes three
  // requests with the initial load.
  controller.walletChanged({ assetCode: 'CANDY', businessNo: 'B1' })
  await clock.advance(300)
  server.ids = ['2', '1']
  await clock.advance(60_000)
  expect(asked).toHaveLength(3)
})

test('an overtaken answer changes nothing', async () => {
  const { controller, server, hold, ids, state, asked } = open()
  const release = hold()
  controller.setActive(true)
  await settle()
  Object.assign(server, { ids: ['9'] })
  controller.setFilter({ assetCode: 'CANDY', direction: 'OUT' })
  expect(state()).toMatchObject({ rows: [], loading: true, direction: 'OUT' })
  // Both requests wait at the same gate. The first carries '1' for the old filter and is dropped
  // as stale; the second carries '9'.
  release()
  await settle()
  expect(ids()).toEqual(['9'])
  expect(asked).toHaveLength(2)
})

test('leaving cancels a due reload, and returning reads the first page anew', async () => {
  const { clock, asked, server, controller, ids, state } = open()
  controller.setActive(true)
  await settle()
  controller.walletChanged({ assetCode: 'CANDY' })
  controller.setActive(false)
  await clock.advance(5000)
  expect(asked).toHaveLength(1)
  expect(state()).toMatchObject({ loading: false, rows: [{ id: '1' }] })

  server.fails = true
  controller.setActive(true)
  await settle()
  // The failed first page leaves the earlier rows in place beside the error, but hasMore is false,
  // so no page can be added to an outdated list.
  expect(state()).toMatchObject({ error: '收支记录暂时未能更新，请重试。', rows: [{ id: '1' }], hasMore: false })
  Object.assign(server, { fails: false, ids: ['5'] })
  await controller.refresh()
  expect(ids()).toEqual(['5'])
  expect(state().error).toBeUndefined()
})

test('no next page is read while a reload is due', async () => {
  const { asked, server, controller } = open()
  server.hasMore = true
  controller.setActive(true)
  await settle()
  // Marks the list as loading and leaves a timer due; either is enough for more() to return
  // without asking.
  controller.walletChanged({ assetCode: 'CANDY' })
  await controller.more()
  expect(asked).toHaveLength(1)
})

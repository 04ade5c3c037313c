import { settle } from '#/platform/testing/ManualClock'

import { LOST, Refused } from './testing/ScriptedBackend'
import { calm, sessionRig, USER } from './testing/sessionRig'

const ASSETS = ['CANDY', 'GOLD', 'EQUITY', 'COUPON', 'GEM']
const STEPS = 10_000

/** The same numbers in every run, so that a failure can be looked at again. */
const seeded = (seed: number) => () => {
  seed = (seed * 48271) % 2147483647
  return seed / 2147483647
}

test('ten thousand mixed pushes and requests with faults leave the balances right and nothing running', async () => {
  const random = seeded(20260302)
  const pick = <T>(choices: readonly T[]) => choices[Math.floor(random() * choices.length)] as T
  const rig = sessionRig({ bootstrapUrls: ['https://a/api/v1/bootstrap', 'https://b/api/v1/bootstrap'] })
  const { backend } = rig
  const balances = new Map(ASSETS.map(asset => [asset, { available: '100', version: 1 }]))
  const rows = () => [...balances].map(([assetCode, row]) => ({ userId: 42, assetCode, frozen: '0', ...row }))

  const faulty = (answer: () => unknown) => () => {
    const fault = random()
    if (fault < 0.02) return LOST
    if (fault < 0.06) throw new Refused('SERVER_BUSY')
    // Read now and answered later: a push can overtake it.
    const reply = answer()
    return fault < 0.3 ? calm().then(() => reply) : reply
  }
  backend.commands['001001'] = () => ({ user: USER, wallets: rows(), serverTime: '2026-03-02T12:00:00+08:00' })
  const { session, stop } = await rig.signIn()
  backend.commands['001001'] = faulty(() => ({ user: USER, wallets: rows() }))
  backend.commands['200001'] = faulty(rows)
  backend.commands['100021'] = faulty(() => ({ items: [] }))

  const late: object[] = []
  const move = () => {
    const asset = pick(ASSETS)
    const version = (balances.get(asset)?.version ?? 0) + 1
    const available = String(Math.floor(random() * 1000))
    balances.set(asset, { available, version })
    const push = { userId: 42, assetCode: asset, available, frozen: '0', walletVersion: String(version) }
    // Some come late and out of order, some twice.
    if (random() < 0.3) late.push(push)
    else backend.push('updateUserCapital', push)
    if (random() < 0.2) backend.push('WALLET_CHANGED', push)
  }
  const deliverLate = () =>
    late
      .splice(0)
      .reverse()
      .forEach(push => backend.push('WALLET_CHANGED', push))
  const ask = (request: Promise<unknown>) => void request.catch(() => undefined)

  const actions: [weight: number, act: () => void][] = [
    [0.6, move],
    [0.7, deliverLate],
    [0.8, () => ask(session().refreshWallets(random() < 0.5))],
    [0.85, () => ask(session().refreshUserProfile())],
    [0.95, () => ask(session().getNotices())],
    [0.97, () => backend.push('updateUserCapital', pick([null, [], { userId: 42 }, { userId: 7, assetCode: 'GEM' }]))],
    [0.98, () => backend.drop()],
    [0.985, () => rig.appState.change('background')],
    [1, () => rig.appState.change('active')],
  ]
  const shown = () => Object.fromEntries(session().wallets.map(({ assetCode, available }) => [assetCode, available]))
  const real = () => Object.fromEntries([...balances].map(([assetCode, { available }]) => [assetCode, available]))
  let compared = 0
  for (let step = 1; step <= STEPS; step++) {
    const chance = random()
    actions.find(([weight]) => chance < weight)?.[1]()
    if (step % 5 === 0) await settle()
    if (step % 50) continue
    deliverLate()
    await rig.wait(random() * 3000)
    if (session().connectionState !== 'ready') continue
    expect(shown()).toEqual(real())
    compared++
  }
  expect(compared).toBeGreaterThan(50)

  stop()
  await rig.wait(10_000)
  expect([rig.clock.pendingTimers, backend.connections, rig.appState.listenerCount]).toEqual([0, 0, 0])
})

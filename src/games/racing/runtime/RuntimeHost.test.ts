/*
 * Drives a `RuntimeHost` with a manual clock, a fake view handle and a source that sends at once,
 * then checks its snapshot and the order of its callbacks. The tests cover when packets start to
 * flow, how broken views are replaced or given up, and what is reported when nothing can be
 * mounted.
 */
import { ManualClock, settle } from '#/platform/testing/ManualClock'

import { RuntimeHost } from './RuntimeHost'
import type { GameRuntimeScene } from './scene'

const scene: GameRuntimeScene = { version: 2, id: 'race', designWidth: 1, designHeight: 1, textures: [], nodes: [] }
const readyEvent = { sceneId: 'race', version: 2, ready: true }

const setUp = (isAvailable = true) => {
  const clock = new ManualClock()
  const host = new RuntimeHost(clock, isAvailable)
  const log: string[] = []
  host.setOptions({
    deferSourceUntilReady: true,
    maxRecoveryAttempts: 2,
    onReadyChange: isReady => log.push(isReady ? 'ready' : 'not ready'),
    onFailure: message => log.push(message),
  })
  // Sends from within `connect`, so delivery is tested before the host has received the function
  // that ends it.
  const source = {
    connect: (send: (packet: string) => void) => {
      send('packet')
      return () => void log.push('disconnected')
    },
  }
  const received: string[] = []
  const handle = { updateRuntime: async (packet: string) => void received.push(packet) }
  /** The view that is mounted now. */
  const mounted = () => {
    const { view } = host.getSnapshot()
    if (!view) throw new Error('No view is mounted')
    host.attach(view, handle)
    return view
  }
  return { clock, host, log, source, received, mounted }
}

test('packets reach the view once it is ready for this scene', () => {
  const { host, source, received, mounted, log } = setUp()
  host.show(scene, source)
  const view = mounted()
  // Neither another scene's report nor one with too low a version may connect the deferred source.
  host.ready(view, { ...readyEvent, sceneId: 'other' })
  host.ready(view, { ...readyEvent, version: 1 })
  expect(received).toEqual([])
  host.ready(view, readyEvent)
  // The second report finds the source connected, so the packet arrives once.
  host.ready(view, readyEvent)
  expect(received).toEqual(['packet'])
  // The copy serializes to the same JSON, so the record stays the very same object.
  host.show({ ...scene }, source)
  expect(host.getSnapshot().view).toBe(view)
  host.close()
  expect(log.slice(-2)).toEqual(['disconnected', 'not ready'])
})

test('a broken view is replaced twice, then given up; what an old one reports changes nothing', async () => {
  const { clock, host, source, mounted, log } = setUp()
  host.show(scene, source)
  const first = mounted()
  // A cancellation doesn't count as a breakage and uses up no attempt.
  host.fail(first, { code: 'E_RUNTIME_CANCELLED' })
  expect(host.getSnapshot().view).toBe(first)
  host.fail(first, new Error('lost'))
  // The first replacement is due after 250 ms: nothing at 249, a view one later.
  await clock.advance(249)
  expect(host.getSnapshot().view).toBeNull()
  await clock.advance(1)
  const second = mounted()
  host.fail(first, new Error('late'))
  expect(host.getSnapshot().view).toBe(second)
  host.fail(second, new Error('lost'))
  await clock.advance(1000)
  // Two attempts are used up, so this third failure schedules no timer, however long the clock
  // runs.
  host.fail(mounted(), new Error('lost'))
  await clock.advance(60_000)
  expect([host.getSnapshot().view, log.at(-1)]).toEqual([null, '原生场景暂不可用'])
})

test.each([
  ['rejects', async () => Promise.reject(new Error('bad packet'))],
  [
    'breaks on',
    () => {
      throw new Error('bad packet')
    },
  ],
])('a packet that the view %s counts as a failure', async (_, updateRuntime) => {
  const { host, source } = setUp()
  host.show(scene, source)
  const { view } = host.getSnapshot()
  if (!view) throw new Error('No view is mounted')
  host.attach(view, { updateRuntime })
  host.ready(view, readyEvent)
  // Lets the rejected promise reach the host's catch; the variant that throws gets there without
  // waiting.
  await settle()
  expect(host.getSnapshot().view).toBeNull()
})

test.each([
  ['without a runtime', false, scene],
  ['for a scene with a fault', true, { ...scene, version: 1 }],
])('nothing is mounted %s', (_, isAvailable, shown) => {
  const { host, log } = setUp(isAvailable)
  host.show(shown)
  // The failure text comes last because the host first reports that it isn't ready.
  expect([host.getSnapshot().view, log.at(-1)]).toEqual([null, '当前原生场景暂不可用'])
})

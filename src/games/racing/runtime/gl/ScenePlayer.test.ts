/*
 * Plays a scene through two surfaces in a row, with the loading of the renderer and the screen's
 * frames replaced by records that the test can inspect. The frames are run by hand, so it can be
 * seen that just one loop survives the second surface.
 */
import type { GlContext } from '#/games/kit/stage/StageRunner'
import { ManualClock } from '#/platform/testing/ManualClock'

import { ScenePlayer } from './ScenePlayer'
import { SceneRenderer } from './SceneRenderer'

const scene = { version: 2, id: 'race', designWidth: 1, designHeight: 1, textures: [], nodes: [] }
const packetOf = (epoch: string) =>
  JSON.stringify({ version: 2, sceneId: 'race', epoch, sequence: 1, timeMs: 5000, reset: true, upsert: [], remove: [] })

afterEach(() => jest.restoreAllMocks())

test('a surface that comes back from behind another screen shows the newest state, in one run of frames', async () => {
  const frames = new Map<number, FrameRequestCallback>()
  let asked = 0
  jest.spyOn(global, 'requestAnimationFrame').mockImplementation(run => {
    frames.set(++asked, run)
    return asked
  })
  jest.spyOn(global, 'cancelAnimationFrame').mockImplementation(frame => void frames.delete(frame ?? 0))
  const drawn: string[] = []
  jest.spyOn(SceneRenderer, 'load').mockImplementation(async () => {
    // Each load starts anew, so a second renderer that is not given the kept packet would draw as
    // 'mounted'.
    let epoch = 'mounted'
    const renderer = {
      apply: (packet: { epoch: string }) => void (epoch = packet.epoch),
      draw: (timeMs: number) => drawn.push(`${epoch} ${timeMs}`),
    }
    return renderer as unknown as SceneRenderer
  })
  const clock = new ManualClock()
  const ready: unknown[] = []
  const events = { onRuntimeReady: ({ epoch }: { epoch?: string }) => ready.push(epoch), onError: jest.fn() }
  const player = new ScenePlayer(JSON.stringify(scene), async () => 'file:///glyphs', clock, events)
  const gl = { isContextLost: () => false, endFrameEXP: () => undefined } as unknown as GlContext

  await player.begin(gl)
  await player.update(packetOf('race:1'))
  await clock.advance(100)
  await player.begin(gl)
  expect([ready, frames.size]).toEqual([[undefined, 'race:1', 'race:1'], 1])
  // Taken out before they run, because each frame asks for its successor.
  const due = [...frames.values()]
  frames.clear()
  for (const run of due) run(0)
  // The packet's 5000 plus the 100 that the clock has advanced since it came.
  expect(drawn).toEqual(['race:1 5100'])
  player.end()
  expect([frames.size, events.onError.mock.calls]).toEqual([0, []])
})

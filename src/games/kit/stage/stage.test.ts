import { held } from '#/platform/testing/held'
import { ManualClock, settle } from '#/platform/testing/ManualClock'

import { style2SpineAssets } from '../pictures/spineAssets'
import { readAtlas } from '../skeleton/atlas'
import { readSkeleton } from '../skeleton/skeletonData'
import { PoseBook } from './PoseBook'
import { type BuildScene, type GlContext, StageRunner } from './StageRunner'

const openStage = (build: BuildScene) => {
  const clock = new ManualClock()
  const waiting = new Map<number, () => void>()
  let asked = 0
  const frames = {
    request: (run: () => void) => {
      waiting.set(++asked, run)
      return asked
    },
    cancel: (frame: number) => void waiting.delete(frame),
  }
  const gl = { isLost: false, shown: 0, isContextLost: () => gl.isLost, endFrameEXP: () => void gl.shown++ }
  const runner = new StageRunner(build, clock, 'Test', frames)
  runner.open()
  const nextFrame = () => {
    const due = [...waiting.values()]
    waiting.clear()
    due.forEach(run => run())
  }
  return { clock, gl, runner, nextFrame, begin: () => runner.begin(gl as unknown as GlContext), frames: waiting }
}

let warn: jest.SpyInstance
beforeEach(() => (warn = jest.spyOn(console, 'warn').mockImplementation(() => undefined)))
afterEach(() => warn.mockRestore())

test('a lost surface is replaced twice by itself, then when the user asks', async () => {
  const { clock, gl, runner, nextFrame, begin } = openStage(async () => ({ draw: () => undefined }))
  await begin()
  nextFrame()
  expect(gl.shown).toBe(1)
  gl.isLost = true
  nextFrame()
  expect(runner.getSnapshot()).toEqual({ surface: 0, hasFailed: true, failures: 1 })
  await clock.advance(750)
  expect(runner.getSnapshot()).toEqual({ surface: 1, hasFailed: false, failures: 1 })
  await begin()
  nextFrame()
  await clock.advance(1500)
  await begin()
  nextFrame()
  await clock.advance(60_000)
  expect(runner.getSnapshot()).toEqual({ surface: 2, hasFailed: true, failures: 3 })
  runner.tryAgain()
  expect(runner.getSnapshot()).toEqual({ surface: 3, hasFailed: false, failures: 0 })
})

test('a picture that comes too late builds nothing', async () => {
  const scene = held<{ draw: () => void }>()
  const { clock, runner, begin, frames } = openStage(() => scene.promise)
  void begin()
  await clock.advance(15_000)
  expect(runner.getSnapshot().hasFailed).toBe(true)
  scene.resolve({ draw: () => undefined })
  await settle()
  expect(frames.size).toBe(0)
})

test('while the app is away nothing is drawn or tried; a return begins on a fresh surface', async () => {
  const { clock, gl, runner, nextFrame, begin } = openStage(async () => ({ draw: () => undefined }))
  await begin()
  runner.setPaused(true)
  nextFrame()
  expect(gl.shown).toBe(0)
  gl.isLost = true
  nextFrame()
  await clock.advance(10_000)
  expect(runner.getSnapshot()).toMatchObject({ surface: 0, hasFailed: true })
  runner.setPaused(false)
  expect(runner.getSnapshot()).toEqual({ surface: 1, hasFailed: false, failures: 0 })
})

test.each([
  ['player', ['daiji', 'zoulu', 'siwang']],
  ['ghost', ['yidong', 'atk']],
  ['damage', ['animation']],
  ['warning', ['ddz_jinggao_ani']],
] as const)('the %s knows its movements, and every piece is on its page', (name, movements) => {
  const { json, atlas } = style2SpineAssets[name]
  const data = readSkeleton(json, readAtlas(atlas))
  expect([...data.animations.keys()]).toEqual(expect.arrayContaining([...movements]))
})

test('a crowd is stamped from recorded poses, in a loop or to the last one', () => {
  const { json, atlas } = style2SpineAssets.player
  const data = readSkeleton(json, readAtlas(atlas))
  const book = new PoseBook(data)
  const { duration = 0 } = data.animations.get('daiji') ?? {}
  expect(book.at('daiji', duration + 0.11)).toBe(book.at('daiji', 0.11))
  expect(book.at('siwang', 60, false)).not.toBe(book.at('siwang', 0, false))
  expect(book.at('siwang', 60, false).count).toBeGreaterThan(0)
  expect(() => book.at('fei', 0)).toThrow('Missing Spine animation: fei')
})

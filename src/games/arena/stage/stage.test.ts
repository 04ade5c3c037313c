import { TriangleBatch } from '#/games/kit/skeleton/TriangleBatch'
import { ManualClock, settle } from '#/platform/testing/ManualClock'

import { CombatRig } from './CombatRig'
import { CombatRunner, type RunnerInputs } from './CombatRunner'
import { combatFrameOf } from './combatScenes'
import { combatSpineAssets, type RigName } from './combatSpineAssets'

const settlement = { period: '2', attackedShip: 'night', record: null } as const
const FRAME_MS = 20

const openRunner = async (change: Partial<RunnerInputs> = {}, build?: () => Promise<never>) => {
  const clock = new ManualClock()
  const context = { isContextLost: () => false, endFrameEXP: () => undefined }
  let frame: (() => void) | null = null
  const scene = { draw: jest.fn(combatFrameOf) }
  const runner = new CombatRunner(build ?? (async () => scene), clock, {
    request: run => {
      frame = run
      return 1
    },
    cancel: () => void (frame = null),
  })
  const onImpact = jest.fn()
  const onBattleComplete = jest.fn()
  const update = (inputs: Partial<RunnerInputs>) =>
    runner.update({
      phase: 'flight',
      settlement,
      isPaused: false,
      reduceMotion: false,
      onImpact,
      onBattleComplete,
      ...inputs,
    })
  update({ phase: 'betting', settlement: null, ...change })
  const close = runner.open()
  const begin = () => runner.begin(context as never)
  await begin()
  const play = async (ms: number, step = FRAME_MS) => {
    for (let passed = 0; passed < ms; passed += step) {
      await clock.advance(step)
      const run = frame
      frame = null
      run?.()
    }
  }
  await play(FRAME_MS)
  const elapsed = () => scene.draw.mock.calls.at(-1)?.[1]
  return { runner, context, play, update, begin, close, elapsed, onImpact, onBattleComplete }
}

test('a fight is heard at each blow, and reported once when it is over', async () => {
  const { play, update, runner, onImpact, onBattleComplete } = await openRunner()
  update({})
  await play(7400)
  expect([onImpact.mock.calls.length, onBattleComplete.mock.calls.length]).toEqual([7, 0])
  expect(runner.getSnapshot().health).toEqual({ holy: 40, night: 0 })
  await play(200)
  expect(onBattleComplete).toHaveBeenCalledTimes(1)
})

test('stands still while the app is away, and never jumps ahead after a stall', async () => {
  const { play, update, elapsed } = await openRunner()
  update({})
  await play(1000)
  const before = elapsed() ?? 0
  update({ isPaused: true })
  await play(5000)
  update({})
  await play(500, 500)
  expect((elapsed() ?? 0) - before).toBe(80)
})

test('who wants less motion sees the end at once', async () => {
  const { play, update, onImpact, onBattleComplete } = await openRunner()
  update({ reduceMotion: true })
  await play(FRAME_MS)
  expect([onImpact.mock.calls.length, onBattleComplete.mock.calls.length]).toEqual([0, 1])
})

test('a lost context is replaced twice, and the fight goes on; then nobody waits for it', async () => {
  const { runner, context, begin, play, update, elapsed, onBattleComplete } = await openRunner()
  update({})
  await play(2000)
  const lose = async () => {
    context.isContextLost = () => true
    await play(FRAME_MS)
    context.isContextLost = () => false
  }
  for (const surface of [1, 2]) {
    await lose()
    expect(runner.getSnapshot()).toMatchObject({ surface, hasFailed: false })
    await begin()
    await play(2 * FRAME_MS)
  }
  expect(elapsed()).toBeGreaterThan(1900)
  await lose()
  expect([runner.getSnapshot().hasFailed, onBattleComplete.mock.calls.length]).toEqual([true, 1])
})

test('a scene that cannot be built is given up, unless its screen has gone', async () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation(() => undefined)
  const broken = () => Promise.reject(new Error('no picture'))
  expect((await openRunner({}, broken)).runner.getSnapshot().hasFailed).toBe(true)
  const { runner, begin, close } = await openRunner()
  const late = begin()
  close()
  await late
  await settle()
  expect([runner.getSnapshot().hasFailed, warn.mock.calls.length]).toEqual([false, 1])
  warn.mockRestore()
})

test.each<[RigName, Record<string, number | null>]>([
  ['holy', { idle: null, atk_near: null, atk_near2: null, skill: null, die: null }],
  ['night', { idle: null, atk_near: null, atk_near2: null, skill: null, die: null }],
  ['crowd', { daiji: null }],
  ['holySkill', { boom: 400 }],
  ['nightSkill', { boom: 467 }],
  ['hit', { show: 500 }],
  ['countdown', { animation: 1200 }],
  ['fighting', { zhengba: 1200 }],
  ['result', { end_show: null, end_loop: null }],
])('the rig %s stands, and moves as the fight needs it', (name, animations) => {
  const rig = new CombatRig(name, 0)
  const batch = new TriangleBatch()
  for (const [animation, durationMs] of Object.entries(animations)) {
    if (durationMs) expect(Math.round(rig.durationMs(animation))).toBe(durationMs)
    rig.stand(batch, { animation, timeMs: 0, loop: false }, 0, 0, 100)
  }
  expect(batch.vertexCount).toBeGreaterThan(0)
  expect(combatSpineAssets[name].texture).toBeTruthy()
})

/*
 * Checks the nodes and packets of waiting, racing and settled states without drawing them. present
 * builds a presentation on a fixed clock and runs its scene through the runtime's validator, so
 * the tests that use it check the scene's form as well. placeOf adds up x along the chain of
 * parents at a given moment, so tests can compare places on the stage and not raw keyframes.
 */
import type { DfjcRacePlan } from '../protocol/round'
import { sampleGameRuntimeTrack } from '../runtime/sampleTrack'
import type { GameRuntimeNode, GameRuntimeUpdatePacket } from '../runtime/scene'
import { validateGameRuntimeScene } from '../runtime/validateScene'
import { plan, RANKING } from '../testing/raceState'
import type { RacingResources } from './raceNodes'
import { createRacingPresentation } from './racingPresentation'
import type { RacingStageState } from './raceTrack'

const START = 1_000_000
const file = (id: string) => ({ id, uri: `file:///${id}` })
const pictures = ['background', 'road', 'startLine', 'finishLine', 'trafficFrame', 'trafficRed', 'trafficGreen']
/**
 * The ranking is copied before sorting, because sort works in place and the tests need the
 * finishing order intact.
 */
const resources: RacingResources = {
  textures: [...pictures, ...RANKING.map(id => `car-${id}`)].map(file),
  cars: [...RANKING]
    .sort((a, b) => a - b)
    .map(id => ({
      id,
      textureId: `car-${id}`,
      atlasUri: 'file:///a',
      skeletonUri: 'file:///s',
      textureUri: 'file:///t',
    })),
}
const serverPlan = plan as unknown as DfjcRacePlan
const race: RacingStageState = {
  roundId: 'zav-1',
  phase: 'RACING',
  raceStartAt: START,
  raceDurationMs: 20_000,
  finishOrder: RANKING,
  serverPlan,
  reducedMotion: false,
}
const waiting: RacingStageState = { ...race, phase: 'BETTING', finishOrder: [], serverPlan: null }

const present = (state: RacingStageState) => {
  const presentation = createRacingPresentation(resources, 2400, state, () => START)
  validateGameRuntimeScene(presentation.scene)
  return presentation
}
const nodesOf = (state: RacingStageState) => new Map(present(state).scene.nodes.map(node => [node.id, node]))

/** Where a node stands on the stage, with everything above it. */
const placeOf = (nodes: ReadonlyMap<string, GameRuntimeNode>, id: string, ms: number): number => {
  const node = nodes.get(id)
  if (!node) return 0
  const track = node.timeline?.tracks.find(({ property }) => property === 'x')
  // An x track replaces the node's own x. It is sampled in the timeline's own time, so a timeline
  // that starts 5000 ms into the race is read at 1000 when ms is 6000.
  const own = track ? sampleGameRuntimeTrack(track, START + ms - (node.timeline?.startMs ?? 0)) : (node.x ?? 0)
  // A node at the top has no parent, so the next lookup finds nothing and adds 0, which ends the
  // recursion.
  return own + placeOf(nodes, node.parentId ?? '', ms)
}

test('before the start all cars wait on the grid under three lamps', () => {
  const nodes = nodesOf(waiting)
  expect(RANKING.map(id => placeOf(nodes, `car-${id}`, 0))).toEqual(RANKING.map(() => 230))
  expect(nodes.get('car-3')).toMatchObject({ spine: { animation: 'daiji' }, timeline: null })
  expect(nodes.get('rank-3')).toMatchObject({ text: '', visible: false })
  const lamps = [0, 1, 2].map(i => nodes.get(`green-${i}`)?.timeline?.startMs)
  expect(lamps).toEqual([START - 3000, START - 2000, START - 1000])
})

test('the camera holds the leader and rests at the finish, where each car arrives with its front on the line', () => {
  const nodes = nodesOf(race)
  expect(placeOf(nodes, 'car-3', 0)).toBe(230)
  // The leader is held at 0.46 of 1080, which is 496.8. Zero digits allow a difference of just
  // under half a unit.
  expect(placeOf(nodes, 'car-10', 9000)).toBeCloseTo(496.8, 0)
  // The line lies at 900 + 3240 on the course, and the camera has gone 3240 by then, which leaves
  // 900.
  const line = placeOf(nodes, 'finish', 18_000)
  expect(line).toBeCloseTo(900)
  const carLength = 250 * (nodes.get('car-3')?.scaleX ?? 0)
  // A car's x is its rear, so its length is added to find the front.
  expect(placeOf(nodes, 'car-3', 18_000) + carLength).toBeCloseTo(line)
  expect(placeOf(nodes, 'car-1', 18_000) + carLength).toBeLessThan(line)
  expect(nodes.get('rank-1')?.timeline?.startMs).toBe(START + 18_200)
  // The timeline begins 1 ms before the effect at 4000 and ends with it at 5000, hence 3999 and
  // 1001.
  expect(nodes.get('prop-0')).toMatchObject({ text: '加速', timeline: { startMs: START + 3999, durationMs: 1001 } })
})

test('with less motion the course stands still, and the whole race fits on it', () => {
  const nodes = nodesOf({ ...race, reducedMotion: true })
  expect(nodes.get('course')?.timeline).toBeNull()
  expect([placeOf(nodes, 'finish', 0), placeOf(nodes, 'finish', 18_000)]).toEqual([900, 900])
  expect(nodes.get('car-3')).toMatchObject({ spine: { speed: 0 } })
})

test('a long way is cut into chained timelines that lead to the same places', () => {
  // 600 points make 599 steps of 30 ms. At 255 steps a timeline that takes three pieces, from
  // points 0, 255 and 510; the car keeps the last and hangs from the second.
  const points = Array.from({ length: 600 }, (_, i): [number, number] => [i * 30, (600 * i) / 599])
  const runners = serverPlan.runners.map(runner => ({ ...runner, points, finishMs: 599 * 30 }))
  const nodes = nodesOf({ ...race, reducedMotion: true, serverPlan: { ...serverPlan, runners, props: [] } })
  expect(nodes.get('car-3')).toMatchObject({ parentId: 'drive-3-255', timeline: { id: 'drive-3-510' } })
  const travel = 900 - 230 - 250 * (nodes.get('car-3')?.scaleX ?? 0)
  // Covers a point inside the first piece, the seam at 255, a point in the second piece and the
  // very end.
  for (const i of [100, 255, 300, 599]) expect(placeOf(nodes, 'car-3', i * 30)).toBeCloseTo(230 + (travel * i) / 599, 5)
})

test('a settled race stands at its end and celebrates its winner', () => {
  const nodes = nodesOf({ ...race, phase: 'SETTLED' })
  // The sky rests at 0.12 of the course's -3240; closeTo allows for rounding.
  expect([nodes.get('course')?.x, nodes.get('sky')?.x]).toEqual([-3240, expect.closeTo(-388.8)])
  expect(nodes.get('car-3')).toMatchObject({ spine: { animation: 'win', startMs: START + 20_000 } })
  expect(nodes.get('car-1')).toMatchObject({ spine: { animation: 'daiji' } })
})

// Each change breaks one rule of an otherwise good race: nine cars in the order, an id one
// character over the limit of 120, and a plan that lacks a runner.
test.each<[string, Partial<RacingStageState>]>([
  ['Incomplete race finish order', { finishOrder: RANKING.slice(1) }],
  ['Invalid race presentation', { roundId: 'z'.repeat(121) }],
  ['Missing runner trajectory', { serverPlan: { ...serverPlan, runners: serverPlan.runners.slice(1) } }],
])('refuses what it cannot show: %s', (message, change) => {
  expect(() => present({ ...race, ...change })).toThrow(message)
})

test('each packet tells the whole stage, and a state that cannot be shown sends none', () => {
  const presentation = present(waiting)
  const packets: GameRuntimeUpdatePacket[] = []
  // Nothing is connected yet, so this sends no packet and uses up no number; the first packet
  // comes from connecting.
  presentation.setState(waiting)
  const stop = presentation.source.connect(packet => packets.push(JSON.parse(packet)))
  presentation.setState({ ...race, roundId: 'zav-2' })
  // The nodes are built before anything is stored, so the throw leaves round zav-2 in place, and
  // the next packet repeats it.
  expect(() => presentation.setState({ ...race, finishOrder: [] })).toThrow()
  presentation.synchronize()
  stop()
  // After stop there is no receiver, so the list below ends at three packets.
  presentation.synchronize()
  expect(packets.map(({ sequence, epoch }) => [sequence, epoch])).toEqual([
    [1, 'race:zav-1'],
    [2, 'race:zav-2'],
    [3, 'race:zav-2'],
  ])
  expect(packets[1]).toMatchObject({ reset: true, timeMs: START, remove: [] })
  expect(packets[2]?.upsert).toEqual(packets[1]?.upsert)
})

/*
 * Turns one state of the race into a flat list of scene nodes, with all movement written as
 * timelines on race time. Each car's drive is worked out once and given to both the camera and the
 * car, so the two agree on where the leader is. Nodes name their parent by id: the road, the cars
 * and the prop texts move with the course, while lane numbers, ranks and lamps hang from the
 * viewport and stay still.
 */
import type { GameRuntimeNode, GameRuntimeResource, SpriteNode, TextNode } from '../runtime/scene'
import { attachDrive, type CarDrive, driveOf, followCamera, timelineOf } from './raceFrames'
import { DESIGN_WIDTH, FINISH, GRID, type Insets, layTrack, type RacingStageState, type Track } from './raceTrack'

export interface RacingResources {
  textures: GameRuntimeResource[]
  cars: { id: number; textureId: string; atlasUri: string; skeletonUri: string; textureUri: string }[]
}

/**
 * The sky goes this part of the course's way, so it seems farther off: 388.8 units while the
 * course goes 3240.
 */
const SKY_PART = 0.12
const PROP_TEXTS: Record<string, string | undefined> = { accelerate: '加速', slowdown: '减速' }
/**
 * For the first three places; a later or unknown place falls back to white.
 */
const PLACE_COLOURS = ['#FFE465', '#E8F1FF', '#FFBC8A']

/**
 * Throws unless the state can be drawn. Length, set size and range together make the order hold
 * each car from 1 to 10 exactly once; ten entries with one repeated give a set of nine and are
 * refused. The order is not checked while betting, when it may still be empty. A race needs it
 * from its start, because the rank labels are written then and only revealed later.
 */
const checkState = ({ roundId, phase, raceStartAt, raceDurationMs, finishOrder }: RacingStageState) => {
  const hasTimes = Number.isFinite(raceStartAt) && Number.isFinite(raceDurationMs) && raceDurationMs > 0
  if (!hasTimes || !roundId || roundId.length > 120) throw new Error('Invalid race presentation')
  if (phase === 'BETTING') return
  const isCar = (id: number) => Number.isInteger(id) && id >= 1 && id <= 10
  if (finishOrder.length !== 10 || new Set(finishOrder).size !== 10 || !finishOrder.every(isCar))
    throw new Error('Incomplete race finish order')
}

/**
 * Turns alpha to its opposite within one millisecond: from 1 it goes to 0, from 0 to 1.
 */
const switchAt = (id: string, startMs: number, from: 0 | 1) =>
  timelineOf(id, startMs, 'alpha', [
    { atMs: 0, value: from },
    { atMs: 1, value: 1 - from },
  ])

/** Pictures side by side, as many as the way is long. */
const tiles = (
  parentId: 'sky' | 'road',
  width: number,
  way: number,
  tile: Pick<SpriteNode, 'textureId' | 'height' | 'zIndex'> & { y?: number },
) =>
  Array.from({ length: Math.ceil(way / width) }, (_, i): SpriteNode => ({
    id: `${parentId}-${i}`,
    type: 'sprite',
    parentId,
    x: width * i,
    width,
    anchorX: 0,
    anchorY: 0,
    ...tile,
  }))

const groundNodes = (
  track: Track,
  designHeight: number,
  { phase, raceStartAt }: RacingStageState,
  drives: readonly CarDrive[],
) => {
  const { sky, road, k, carLength, course, skyTile } = track
  const isOver = phase === 'SETTLED'
  // With reduced motion the course is 0 long, so there is no camera and neither sky nor course
  // gets a timeline.
  const camera = phase === 'RACING' && course > 0 ? followCamera(drives, course) : null
  const scroll = (id: string, part: number) =>
    camera &&
    timelineOf(
      id,
      raceStartAt,
      'x',
      camera.map(({ atMs, value }) => ({ atMs, value: value * part })),
    )
  // The x of a group without a scroll. A settled race stands where the camera came to rest, at
  // -3240 for the course; the other phases begin at 0.
  const rest = (part: number) => (isOver ? -course * part : 0)
  // Tiles must cover the screen plus the whole scroll. The road needs 1080 + 3240 = 4320 units, so
  // four pictures of 1080; the sky needs only 1080 + 388.8, as it scrolls less.
  return [
    { id: 'viewport', type: 'group', clipRect: { x: 0, y: 0, width: DESIGN_WIDTH, height: designHeight } },
    { id: 'sky', type: 'group', parentId: 'viewport', x: rest(SKY_PART), timeline: scroll('sky-scroll', SKY_PART) },
    ...tiles('sky', skyTile, DESIGN_WIDTH + SKY_PART * course, {
      textureId: 'background',
      y: 0,
      height: sky,
      zIndex: 0,
    }),
    { id: 'course', type: 'group', parentId: 'viewport', x: rest(1), timeline: scroll('course-scroll', 1) },
    { id: 'road', type: 'group', parentId: 'course', y: sky },
    ...tiles('road', DESIGN_WIDTH, DESIGN_WIDTH + course, { textureId: 'road', height: road, zIndex: 1 }),
    {
      ...{ id: 'start', type: 'sprite', parentId: 'road', textureId: 'startLine', visible: !isOver },
      ...{ x: GRID + carLength + 20, y: 105 * k, anchorY: 0, width: 13, height: 1993 * k, zIndex: 3 },
    },
    {
      ...{ id: 'finish', type: 'sprite', parentId: 'road', textureId: 'finishLine', visible: phase !== 'BETTING' },
      ...{ x: FINISH + course, y: 90 * k, anchorY: 0, width: 66, height: 2111 * k, zIndex: 4 },
    },
  ] satisfies GameRuntimeNode[]
}

const letters = { type: 'text', fontFamily: 'Arial', fontWeight: 'bold', parentId: 'viewport' } as const

/**
 * The waiting loop is dated a minute before the start, so it is already under way during the last
 * minute. After the race only the car in place 0 gets 'win', counted from the planned end of the
 * race and not from its own finish.
 */
const animationOf = ({ phase, raceStartAt, raceDurationMs }: RacingStageState, place: number) => {
  if (phase === 'RACING') return { animation: 'run', startMs: raceStartAt }
  if (phase === 'BETTING') return { animation: 'daiji', startMs: raceStartAt - 60_000 }
  return { animation: place === 0 ? 'win' : 'daiji', startMs: raceStartAt + raceDurationMs }
}

const carNodes = (
  car: RacingResources['cars'][number],
  { frames, finishMs }: CarDrive,
  state: RacingStageState,
  track: Track,
): GameRuntimeNode[] => {
  const { id, textureId, atlasUri, skeletonUri } = car
  const { phase, raceStartAt, reducedMotion } = state
  const { lane, carScale } = track
  // Is -1 when the order does not name the car, as with an empty order while betting; the rank
  // text is then empty.
  const place = state.finishOrder.indexOf(id)
  const ground = track.yOf(id)
  const isRacing = phase === 'RACING'
  // Only a race moves the car. A long drive is split over nested groups, so the car hangs from the
  // last of them and carries the last piece of the way itself.
  const drive = isRacing ? attachDrive(id, frames, raceStartAt) : { groups: [], parentId: 'course', timeline: null }
  const number: TextNode = {
    ...{ ...letters, id: `lane-${id}`, text: String(id), fontSize: Math.min(65, 0.45 * lane) },
    ...{ color: '#FFFFFF', strokeColor: '#202C3B', strokeWidth: 4 },
    ...{ x: 65, y: ground - 0.38 * lane, width: 100, height: 0.7 * lane, zIndex: 5 },
  }
  // Present but transparent from the start of the race, then revealed at this car's own finish: a
  // finishMs of 18,200 shows it 18.2 seconds after the start.
  const rank: TextNode = {
    ...{
      ...letters,
      id: `rank-${id}`,
      text: place >= 0 ? `第${place + 1}名` : '',
      fontSize: Math.min(48, 0.48 * lane),
    },
    ...{ color: PLACE_COLOURS[place] ?? '#FFFFFF', strokeColor: '#172634', strokeWidth: 7 },
    ...{ x: 996, y: ground - 0.4 * lane, width: 164, height: 0.72 * lane, zIndex: 60 },
    visible: phase !== 'BETTING',
    alpha: isRacing ? 0 : 1,
    timeline: isRacing ? switchAt(`rank-reveal-${id}`, raceStartAt + finishMs, 0) : null,
  }
  // A settled car stands at the last value of its frames, which can differ from car to car.
  // Otherwise x is the grid, and in a race the timeline's x track takes over.
  return [
    ...drive.groups,
    number,
    {
      id: `car-${id}`,
      type: 'spine',
      parentId: drive.parentId,
      timeline: drive.timeline,
      textureId,
      x: phase === 'SETTLED' ? (frames.at(-1)?.value ?? GRID) : GRID,
      y: ground - 65 * carScale,
      scaleX: carScale,
      scaleY: carScale,
      zIndex: 10 + id,
      spine: {
        atlasUri,
        skeletonUri,
        format: 'json',
        skin: 'default',
        playbackMode: 'absolute',
        loop: true,
        speed: reducedMotion ? 0 : 1,
        ...animationOf(state, place),
      },
    },
    rank,
  ]
}

/** What happens to a car on its way, written over its lane for as long as it lasts. */
const propNodes = ({ phase, serverPlan, raceStartAt }: RacingStageState, track: Track): GameRuntimeNode[] => {
  if (phase !== 'RACING' || !serverPlan) return []
  return serverPlan.props.flatMap(({ type, lane, atMs, endMs, distance }, i): TextNode[] => {
    const d = endMs - atMs
    // An effect without a length gets no text. Its index is still used up, so the ids of the
    // others keep matching their places in the plan.
    if (d <= 0) return []
    // Alpha runs 0, 1, 1, 0 at these times, and the timeline starts 1 ms early so that the text is
    // full at atMs. From 4000 to 5000, d is 1000: it starts at 3999, is full from 4000 to 4999 and
    // gone at 5000. When d is 1, the separate d is left out, as it would repeat the time 1.
    const shown = [0, 1, ...(d > 1 ? [d] : []), d + 1]
    const frames = shown.map((ms, at) => ({ atMs: ms, value: Number(at > 0 && at < shown.length - 1) }))
    return [
      {
        ...{ id: `prop-${i}`, type: 'text', parentId: 'course', text: PROP_TEXTS[type] ?? '道具' },
        ...{ x: track.xOf(distance), y: track.yOf(lane, 0.7), width: 110, height: 0.7 * track.lane, zIndex: 40 },
        ...{ fontSize: Math.min(38, 0.42 * track.lane), fontWeight: 'bold', color: '#FFE978' },
        ...{ strokeColor: '#392A1B', strokeWidth: 3, alpha: 0 },
        timeline: timelineOf(`effect-${i}`, raceStartAt + atMs - 1, 'alpha', frames),
      },
    ]
  })
}

/** Three lamps that turn from red to green, three, two and one second before the start. */
const lightNodes = ({ phase, raceStartAt }: RacingStageState, { sky }: Track): GameRuntimeNode[] => {
  const y = sky + 270
  const lamp = { type: 'sprite', parentId: 'traffic', y } as const
  return [
    { id: 'traffic', type: 'group', parentId: 'viewport', visible: phase === 'BETTING' },
    { ...lamp, id: 'traffic-frame', textureId: 'trafficFrame', x: 540, width: 405, height: 158, zIndex: 40 },
    ...[0, 1, 2].flatMap((i): SpriteNode[] => {
      // Gives 416, 540 and 664, evenly spaced about the middle of the 1080 wide stage.
      const x = 416 + 124 * i
      // Red goes out and green comes on in the same millisecond, so each lamp changes colour
      // without a gap.
      const at = raceStartAt - 3000 + 1000 * i
      return [
        {
          ...{ ...lamp, id: `red-${i}`, textureId: 'trafficRed', x, width: 119, height: 122, zIndex: 41 },
          timeline: switchAt(`red-off-${i}`, at, 1),
        },
        {
          ...{ ...lamp, id: `green-${i}`, textureId: 'trafficGreen', x, width: 117, height: 120, zIndex: 42, alpha: 0 },
          timeline: switchAt(`light-${i}`, at, 0),
        },
      ]
    }),
  ]
}

/** Everything on the stage for one state of the race. Throws when the state can't be shown. */
export const buildRacingNodes = (
  { cars }: RacingResources,
  designHeight: number,
  state: RacingStageState,
  insets: Insets,
): GameRuntimeNode[] => {
  // Comes first, so that a bad state throws before any node is made.
  checkState(state)
  const track = layTrack(designHeight, insets, state.reducedMotion)
  // Runs in every phase, so a server plan without a runner for one of the cars throws even before
  // the start.
  const drives = cars.map(car => ({ car, drive: driveOf(car.id, state, track) }))
  return [
    ...groundNodes(
      track,
      designHeight,
      state,
      drives.map(({ drive }) => drive),
    ),
    ...drives.flatMap(({ car, drive }) => carNodes(car, drive, state, track)),
    ...propNodes(state, track),
    ...lightNodes(state, track),
  ]
}

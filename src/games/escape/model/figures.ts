import { compareIds } from '#/games/kit/page/visiblePlayers'

import { type Point, roomAt } from './rooms'
import {
  type Facing,
  facingAlongRoute,
  ghostRoute,
  positionAlongEntranceRoute,
  positionAlongRoute,
  routeToRoom,
  type VodRoute,
} from './routes'
import { phaseOffsetOf, randomPointInRoom, seededRandom, vodPeriodSeed } from './seeds'
import { GHOST_TRAVEL_DURATION_MS, JOIN_TRAVEL_DURATION_MS, roundElapsed, type VodPhase } from './timeline'

export const MAX_VISIBLE_SPECTATORS = 20
const SPECTATORS_IN_ROW = 10
const JOINING_STEP_MS = 300

/** Somebody who has staked, as the scene is told of them. */
export interface VodCrowdParticipant {
  id: string
  name: string
  roomIndex: number
  /** The user has a figure of their own. */
  isSelf?: boolean
  positionSeed?: number
  /** Into the round, when their walk begins. */
  joinedAtMs?: number
  /** On the monotonic clock: they came while the page was open. */
  entranceStartedAtMs?: number
  /** Their room is full: they walk in and are seen no more. */
  transientOnly?: boolean
}

export interface VodCrowdMember {
  id: string
  name: string
  roomIndex: number
  /** In the whole crowd, and in the room. */
  globalIndex: number
  index: number
  joinedAtMs: number
  entranceStartedAtMs?: number
  transientOnly: boolean
  target: Point
  route: VodRoute
  /** An angle. */
  phaseOffset: number
}

export const crowdMembersForParticipants = (
  participants: readonly VodCrowdParticipant[],
  roundSeed: number,
): VodCrowdMember[] => {
  const inRoom = new Map<number, number>()
  return participants
    .filter(({ isSelf }) => !isSelf)
    .map(({ id, name, roomIndex, positionSeed, joinedAtMs, entranceStartedAtMs, transientOnly }, globalIndex) => {
      const index = inRoom.get(roomIndex) ?? 0
      inRoom.set(roomIndex, index + 1)
      const seed = roundSeed * 1009 + roomIndex * 131 + (positionSeed ?? globalIndex * 17) * 43
      const target = randomPointInRoom(roomIndex, seed)
      return {
        id,
        name,
        roomIndex,
        globalIndex,
        index,
        joinedAtMs: joinedAtMs ?? JOINING_STEP_MS * globalIndex,
        entranceStartedAtMs,
        transientOnly: transientOnly === true,
        target,
        route: routeToRoom(roomIndex, target),
        phaseOffset: phaseOffsetOf(seed),
      }
    })
}

export interface VodSpectatorMember {
  id: string
  name: string
  position: Point
  phaseOffset: number
}

/** Two rows at the kerb. Who stands where depends on the round and the ids alone. */
export const spectatorMembersForUsers = (
  spectators: readonly { id: string; name: string }[],
  period: string,
): VodSpectatorMember[] => {
  const free = Array.from({ length: MAX_VISIBLE_SPECTATORS }, (_, place) => place)
  return spectators
    .map(({ id, name }) => ({ id, name, seed: vodPeriodSeed(`${period}:${id}`) }))
    .sort((a, b) => a.seed - b.seed || compareIds(a.id, b.id))
    .slice(0, MAX_VISIBLE_SPECTATORS)
    .map(({ id, name, seed }) => {
      const [place = 0] = free.splice(seed % free.length, 1)
      const x = 62 + (place % SPECTATORS_IN_ROW) * 70 + (seededRandom(seed + 31) - 0.5) * 34
      const y = 1880 + Math.floor(place / SPECTATORS_IN_ROW) * 60 + (seededRandom(seed + 47) - 0.5) * 14
      return { id, name, position: [x, y], phaseOffset: phaseOffsetOf(seed) }
    })
}

/** Another variant gives another place in the room. */
export const ownPlayerPoint = (roundSeed: number, room: number, variant = 0): Point =>
  randomPointInRoom(room, roundSeed * 2027 + room * 97 + variant * 389 + 71_339)

/** The own figure's walk after the first stake of a round; starts on the monotonic clock. */
export interface VodOwnTravel {
  route: VodRoute
  startMs: number
  durationMs: number
}

export const isTravelling = (travel: VodOwnTravel | null, now: number): travel is VodOwnTravel =>
  travel !== null && now < travel.startMs + travel.durationMs

export const travelPoint = (travel: VodOwnTravel | null, resting: Point, now: number): Point =>
  travel ? positionAlongEntranceRoute(travel.route, (now - travel.startMs) / travel.durationMs) : resting

export interface VodCrowdPosition {
  x: number
  y: number
  moving: boolean
  visible: boolean
}

/** `now` is on the monotonic clock, as entrances are. */
export const crowdMemberPosition = (
  member: VodCrowdMember,
  phase: VodPhase,
  elapsed: number,
  ghostRoom: number,
  now?: number,
): VodCrowdPosition => {
  const { entranceStartedAtMs, joinedAtMs, route, target, roomIndex, transientOnly } = member
  if (phase === 'result' && roomIndex === ghostRoom) return { x: 0, y: 0, moving: false, visible: false }
  const walked =
    entranceStartedAtMs === undefined
      ? roundElapsed(phase, elapsed) - joinedAtMs
      : Math.max(0, (now ?? entranceStartedAtMs) - entranceStartedAtMs)
  if (walked < 0) return { x: 0, y: 0, moving: true, visible: false }
  const progress = walked / JOIN_TRAVEL_DURATION_MS
  const moving = progress < 1
  const [x, y] = moving ? positionAlongEntranceRoute(route, progress) : target
  return { x, y, moving, visible: moving || !transientOnly }
}

export interface VodGhostPosition {
  x: number
  y: number
  attacking: boolean
  facing: Facing
}

export const ghostPosition = (huntTime: number, room: number): VodGhostPosition => {
  const route = ghostRoute(room)
  const progress = huntTime / GHOST_TRAVEL_DURATION_MS
  const [x, y] = positionAlongRoute(route, progress)
  const attacking = progress >= 1
  const { center, entry } = roomAt(room)
  const inward = center[0] - entry[0]
  const facing = attacking && inward ? (inward > 0 ? 1 : -1) : facingAlongRoute(route, progress)
  return { x, y, attacking, facing }
}

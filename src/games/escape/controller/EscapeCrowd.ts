import { Store } from '#/core/async/Store'
import { GAME_OTHER_PLAYER_LIMITS, selectVisibleOtherPlayers } from '#/games/kit/page/visiblePlayers'

import { crowdMembersForParticipants, type VodCrowdMember, type VodCrowdParticipant } from '../model/figures'
import type { VodPageState, VodParticipant } from '../model/page'
import { roomNames } from '../model/rooms'
import { vodPeriodSeed } from '../model/seeds'
import { JOIN_TRAVEL_DURATION_MS } from '../model/timeline'

/** How many newcomers walk at a time; the others queue up behind them. */
const LANES = 20
const MAX_PASSERS = 20

const emptyLanes = () => Array.from({ length: LANES }, () => 0)
const keyOf = ({ id, roomIndex, name, transientOnly }: VodCrowdParticipant) =>
  `${id}:${roomIndex}:${transientOnly ? 1 : 0}:${name}`

/** Which of the other players are seen, and when a newcomer walks in. All times are on the monotonic clock. */
export class EscapeCrowd extends Store<{ members: VodCrowdMember[] }> {
  private period = ''
  private drawn = ''
  private seen: VodPageState['participants'] | null = null
  private visible: readonly string[] = []
  /** Whoever found no place stays out for the round, so that figures don't come and go. */
  private hidden = new Set<string>()
  private known = new Set<string>()
  private entrances = new Map<string, number>()
  private lanes = emptyLanes()

  constructor() {
    super({ members: [] })
  }

  /** Those whom a page lists have been there before: they don't walk in. */
  meet(page: VodPageState) {
    if (page.period !== this.period) {
      this.period = page.period
      this.visible = []
      this.hidden = new Set()
      this.known = new Set()
      this.entrances = new Map()
      this.lanes = emptyLanes()
    }
    for (const id of page.participants.keys()) this.known.add(id)
  }

  isKnown = (id: string) => this.known.has(id)

  queueEntrance(id: string, now: number) {
    if (this.entrances.has(id)) return
    const lane = this.lanes.indexOf(Math.min(...this.lanes))
    const start = Math.max(now, this.lanes[lane] ?? 0)
    this.lanes[lane] = start + JOIN_TRAVEL_DURATION_MS
    this.entrances.set(id, start)
  }

  /** Keeps the list as it is while the same figures are seen. */
  update(page: VodPageState, userId: string | undefined, now: number) {
    const others = [...page.participants.values()].filter(({ id }) => id !== userId)
    if (this.seen !== page.participants) this.select(others)
    this.seen = page.participants

    const visible = new Set(this.visible)
    const startOf = (id: string) => this.entrances.get(id) ?? -Infinity
    const passers = others.filter(
      ({ id }) => !visible.has(id) && startOf(id) <= now && now < startOf(id) + JOIN_TRAVEL_DURATION_MS,
    )
    const figure = ({ id, name, roomIndex }: VodParticipant): VodCrowdParticipant => ({
      id,
      name,
      roomIndex,
      positionSeed: vodPeriodSeed(`${page.period}:${id}`),
      joinedAtMs: 0,
      entranceStartedAtMs: this.entrances.get(id),
    })
    const crowd = [
      ...this.visible.flatMap(id => page.participants.get(id) ?? []).filter(({ id }) => startOf(id) <= now),
    ].map(figure)
    crowd.push(...passers.slice(0, MAX_PASSERS).map(passer => ({ ...figure(passer), transientOnly: true })))

    const drawn = [page.period, ...crowd.map(keyOf)].join('|')
    if (drawn === this.drawn) return
    this.drawn = drawn
    this.set({ members: crowdMembersForParticipants(crowd, vodPeriodSeed(page.period)) })
  }

  private select(others: readonly VodParticipant[]) {
    const { perRoom, total } = GAME_OTHER_PLAYER_LIMITS.riDedAziri
    const candidates = others.filter(({ id }) => !this.hidden.has(id))
    const chosen = selectVisibleOtherPlayers({
      participants: candidates,
      getId: ({ id }) => id,
      getRoom: ({ roomIndex }) => roomIndex,
      roomCount: roomNames.length,
      maxPerRoom: perRoom,
      maxTotal: total,
      prioritizedIds: this.visible,
    })
    this.visible = chosen.map(({ id }) => id)
    const visible = new Set(this.visible)
    for (const { id } of candidates) if (!visible.has(id)) this.hidden.add(id)
  }
}

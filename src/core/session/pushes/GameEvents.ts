import type { RealtimeCommand } from '#/core/backend/codec/realtimeCommand'
import { apiLog, failureForLog } from '#/core/backend/startupLog'
import { isRecord } from '#/core/read/fields'

import type { GameRules } from '../features'
import type { SessionCore } from '../life/SessionCore'
import type { GameEvent, GamePushCode, ServerRecord } from '../types'

const GAME_PUSHES: Record<string, GamePushCode> = {
  updateGameInfo: 'updateGameInfo',
  900200: 'updateGameInfo',
  updateGameStatus: 'updateGameStatus',
  900201: 'updateGameStatus',
  gameSettlement: 'gameSettlement',
  900202: 'gameSettlement',
}

/** Listeners by game; one that fails does not keep the others from hearing. */
class GameListeners<Event> {
  private readonly listeners = new Map<string, Set<(event: Event) => void>>()

  constructor(private readonly failureEvent: string) {}

  subscribe(gameCode: string, listener: (event: Event) => void) {
    const listeners = this.listeners.get(gameCode) ?? new Set()
    this.listeners.set(gameCode, listeners.add(listener))
    return () => {
      listeners.delete(listener)
      if (!listeners.size && this.listeners.get(gameCode) === listeners) this.listeners.delete(gameCode)
    }
  }

  call(gameCode: string, event: Event, listeners = this.listeners.get(gameCode) ?? []) {
    for (const listener of [...listeners]) {
      try {
        listener(event)
      } catch (failure) {
        apiLog(this.failureEvent, { gameCode, error: failureForLog(failure) })
      }
    }
  }

  clear = () => this.listeners.clear()
}

/** Brings the games' pushes to the screens of the games. Which games there are, the features tell. */
export class GameEvents {
  private readonly games: ReadonlyMap<string, GameRules>
  private readonly latest = new Map<string, ServerRecord>()
  private readonly events = new GameListeners<GameEvent>('game-event-listener-failed')
  private readonly states = new GameListeners<ServerRecord>('game-state-listener-failed')

  constructor(core: SessionCore) {
    this.games = new Map(Object.entries(core.services.features.games ?? {}))
    core.epochStarted.subscribe(by => {
      if (by === 'sign-in') return
      this.latest.clear()
      this.events.clear()
    })
  }

  subscribeGameEvents = (gameCode: string, listener: (event: GameEvent) => void) =>
    this.events.subscribe(gameCode, listener)

  subscribeGameState = (gameCode: string, listener: (state: ServerRecord) => void) => {
    const unsubscribe = this.states.subscribe(gameCode, listener)
    const state = this.latest.get(gameCode)
    if (state) this.states.call(gameCode, state, new Set([listener]))
    return unsubscribe
  }

  private gameOf(condition: string | undefined, record: ServerRecord) {
    const named = [condition, record.gameCode, record.game].find(
      (code): code is string => typeof code === 'string' && this.games.has(code),
    )
    return named ?? [...this.games].find(([, rules]) => rules.recognises?.(record))?.[0]
  }

  receive({ code: name, condition, data }: RealtimeCommand) {
    const code = Object.hasOwn(GAME_PUSHES, name) ? GAME_PUSHES[name] : undefined
    if (!code) return apiLog('push-ignored', { code: name, reason: 'unsupported push' })
    for (const [gameCode, { claims }] of this.games) {
      const claimed = claims?.(condition, data)
      if (claimed) return claimed.forEach(record => this.events.call(gameCode, { code, gameCode, data: record }))
    }
    const isList = Array.isArray(data) && code === 'updateGameInfo'
    for (const record of isList ? (data as unknown[]) : [data]) {
      const gameCode = isRecord(record) ? this.gameOf(condition, record) : undefined
      if (!isRecord(record) || gameCode === undefined) {
        apiLog('game-state-push-ignored', { condition, reason: 'invalid game payload' })
        continue
      }
      this.events.call(gameCode, { code, gameCode, data: record })
      const isState = !isList && code !== 'gameSettlement' && record.gameCode === gameCode
      if (!isState || typeof record.periodsNum !== 'string' || !this.games.get(gameCode)?.keepsState) continue
      this.latest.set(gameCode, record)
      this.states.call(gameCode, record)
    }
  }
}

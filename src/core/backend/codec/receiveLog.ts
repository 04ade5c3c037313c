import { isRecord } from '#/core/read/fields'
import { commandForLog } from '../startupLog'
import type { RealtimeCommand } from './realtimeCommand'

const WINDOW_MS = 1000

export interface GzqsLogWindow {
  at: number
  count: number
}

export const createGzqsLogWindow = (): GzqsLogWindow => ({ at: -Infinity, count: 0 })

const lengthOf = (value: unknown) => (Array.isArray(value) ? value.length : 0)

/**
 * The form in which a received command is logged, or null for none. World updates arrive many times a second, so one
 * a second is logged, with the number that it stands for.
 */
export const gzqsReceiveLogCommand = (
  command: RealtimeCommand,
  window: GzqsLogWindow,
  now: number,
): RealtimeCommand | null => {
  const { type, success, data } = command
  const isWorldUpdate =
    type === 'PUSH' &&
    success !== false &&
    isRecord(data) &&
    data.gameCode === 'GZQS' &&
    data.eventType === 'WORLD_UPDATED'
  if (!isWorldUpdate) return commandForLog(command)

  window.count++
  if (now >= window.at && now - window.at < WINDOW_MS) return null
  const summarizedSamples = window.count
  window.at = now
  window.count = 0
  const { gameProtocolVersion, worldEpoch, revision, serverTimeMillis, sampleSeq, lastEventSeq, full, delta } = data
  return {
    ...command,
    data: {
      gameCode: 'GZQS',
      eventType: 'WORLD_UPDATED',
      summarizedSamples,
      gameProtocolVersion,
      worldEpoch,
      revision,
      serverTimeMillis,
      sampleSeq,
      lastEventSeq,
      full,
      delta,
      playerCount: lengthOf(data.players),
      lootCount: lengthOf(data.lootPackages),
    },
  }
}

import type { Clock, Timer } from '#/platform/clock'

import type { WebsocketProtocol } from '../codec/frame'
import { BackendError } from '../errors'
import { apiLog } from '../startupLog'

const DEFAULT_INTERVAL_S = 20
const DEFAULT_IDLE_S = 30
const MAX_REPLY_MS = 10_000

const secondsToMs = (seconds: number) => Math.max(1, seconds) * 1000

interface Beat {
  reply: Promise<unknown>
  cancel: (failure: BackendError) => void
}

/** Keeps asking whether the other side is still there. At most one question is open, and everyone shares its answer. */
export class Heartbeat {
  private schedule: Timer | null = null
  private open: Beat | null = null

  constructor(
    private readonly clock: Clock,
    private readonly protocol: WebsocketProtocol,
    private readonly send: (timeoutMs: number) => Beat,
    private readonly onFailure: () => void,
  ) {}

  start() {
    this.stop()
    const everyMs = secondsToMs(this.protocol.heartbeatIntervalSeconds ?? DEFAULT_INTERVAL_S)
    this.schedule = this.clock.setInterval(() => void this.check(), everyMs)
  }

  private async check() {
    try {
      await this.beat()
    } catch (failure) {
      apiLog('ws-heartbeat-failed', { error: failure instanceof Error ? failure.message : 'unknown' })
      const cancelled = failure instanceof BackendError && failure.code === 'STALE_REQUEST'
      if (!cancelled) this.onFailure()
    }
  }

  async beat(): Promise<void> {
    if (!this.open) {
      const idleMs = secondsToMs(this.protocol.idleTimeoutSeconds ?? DEFAULT_IDLE_S)
      const beat = this.send(Math.min(MAX_REPLY_MS, idleMs))
      this.open = beat
      const forget = () => {
        if (this.open === beat) this.open = null
      }
      beat.reply.then(forget, forget)
    }
    await this.open.reply
  }

  stop() {
    this.clock.clear(this.schedule)
    this.schedule = null
    this.open?.cancel(new BackendError('实时服务心跳已取消', 'STALE_REQUEST'))
    this.open = null
  }
}

import { CAPTCHA_UNAVAILABLE } from '#/core/backend/captcha'
import { Store } from '#/core/async/Store'
import type { Clock, Timer } from '#/platform/clock'

import { CaptchaConfigChangedError, CaptchaError } from './errors'
import { type CaptchaProof, parseCaptchaMessage } from './messages'

const LOAD_LIMIT_MS = 25_000
const ATTEMPT_LIMIT_MS = 120_000

export interface CaptchaRequest {
  id: string
  url: string
}

export interface CaptchaOutcome {
  onCancel: (requestId: string) => void
  onComplete: (requestId: string, proof: CaptchaProof) => void
  onFailure: (requestId: string, error: CaptchaError) => void
}

interface AttemptState {
  /** Tags everything that the page of this attempt says, so that nothing of an earlier one counts. */
  attemptId: string
  phase: 'loading' | 'ready' | 'failed'
}

/** The tries of one captcha request: a failed load can be tried again, only a result or the user ends the request. */
export class CaptchaAttempts extends Store<AttemptState> {
  private attempt = 0
  private ended = false
  private loadTimer: Timer | null = null
  private attemptTimer: Timer | null = null

  constructor(
    private readonly request: CaptchaRequest,
    private readonly outcome: CaptchaOutcome,
    private readonly clock: Clock,
  ) {
    super({ attemptId: `${request.id}-0`, phase: 'loading' })
  }

  /** Starts the time limits; returns the function that ends them. */
  open = () => {
    this.startTimers()
    return this.stopTimers
  }

  cancel = () => this.outcome.onCancel(this.request.id)

  reload = () => {
    this.stopTimers()
    this.ended = false
    this.set({ attemptId: `${this.request.id}-${++this.attempt}`, phase: 'loading' })
    this.startTimers()
  }

  loadFailed = (attemptId: string) => {
    if (attemptId === this.state.attemptId) this.fail()
  }

  receive = (tagged: unknown) => {
    const message = this.ended ? null : parseCaptchaMessage(tagged, this.state.attemptId)
    switch (message?.event) {
      case 'ready':
        this.clock.clear(this.loadTimer)
        return this.set({ phase: 'ready' })
      case 'cancel':
        return this.cancel()
      case 'success':
        this.end()
        return this.outcome.onComplete(this.request.id, message.captchaVerifyParam)
      case 'error':
        this.end()
        return this.outcome.onFailure(
          this.request.id,
          message.code === 'CAPTCHA_DISABLED' ? new CaptchaConfigChangedError() : new CaptchaError(CAPTCHA_UNAVAILABLE),
        )
    }
  }

  private end() {
    this.ended = true
    this.stopTimers()
  }

  private fail = () => {
    if (this.ended) return
    this.end()
    this.set({ phase: 'failed' })
  }

  private startTimers() {
    this.loadTimer = this.clock.setTimeout(this.fail, LOAD_LIMIT_MS)
    this.attemptTimer = this.clock.setTimeout(this.fail, ATTEMPT_LIMIT_MS)
  }

  private stopTimers = () => {
    this.clock.clear(this.loadTimer)
    this.clock.clear(this.attemptTimer)
  }
}

import { Store } from '#/core/async/Store'
import type { Clock, Timer } from '#/platform/clock'

export const SPIN_MS = 4500
/** From the first light on the prize to the end. */
const LIT_MS = 500

export interface RevealInputs {
  /** The user has the reveal in front of them. */
  isSeen: boolean
  /** The stage has its size. */
  isLaidOut: boolean
  /** Undefined until the device has told. */
  reduced: boolean | undefined
  onComplete: () => void
}

interface RevealState {
  phase: 'waiting' | 'spinning' | 'lit' | 'stopped'
  /** The prize lies there from the start. */
  still: boolean
  /** The prize has been named. */
  named: boolean
}

/**
 * When what happens in a reveal. It completes once. A reveal that the user turned away from never resumes: it completes
 * when they are back.
 */
export class RevealRun extends Store<RevealState> {
  private inputs: RevealInputs | null = null
  private timer: Timer | null = null
  private isInterrupted = false
  private isCompleted = false

  constructor(private readonly clock: Pick<Clock, 'setTimeout' | 'clear'>) {
    super({ phase: 'waiting', still: false, named: false })
  }

  update = (inputs: RevealInputs) => {
    this.inputs = inputs
    if (this.isCompleted) return
    if (!inputs.isSeen) return this.interrupt()
    if (this.isInterrupted) return this.finish()
    if (!inputs.isLaidOut || inputs.reduced === undefined) return
    // Less motion, once wished for, holds for the whole reveal.
    const isNewlyStill = inputs.reduced && !this.state.still
    if (this.state.phase === 'waiting' || isNewlyStill) this.spin(inputs.reduced)
  }

  /** Also the way out for who does not want to wait. */
  finish = () => {
    if (this.isCompleted || !this.inputs) return
    if (!this.inputs.isSeen) return this.interrupt()
    this.isCompleted = true
    this.clock.clear(this.timer)
    this.inputs.onComplete()
  }

  close = () => {
    this.clock.clear(this.timer)
    this.inputs = null
    this.set({ phase: 'waiting' })
  }

  private interrupt() {
    this.isInterrupted = true
    this.clock.clear(this.timer)
    this.set({ phase: 'stopped' })
  }

  private spin(still: boolean) {
    this.set({ phase: 'spinning', still })
    this.after(SPIN_MS, () => {
      this.set({ phase: 'lit', named: true })
      this.after(LIT_MS, this.finish)
    })
  }

  private after(delayMs: number, next: () => void) {
    this.clock.clear(this.timer)
    this.timer = this.clock.setTimeout(next, delayMs)
  }
}

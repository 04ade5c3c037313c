import { Runs, type Run } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import type { Clock, Timer } from '#/platform/clock'

export interface GlContext extends WebGLRenderingContext {
  /** Presents the frame. */
  endFrameEXP(): void
}

export interface StageScene {
  /** Draws one frame; the time is on the monotonic clock. */
  draw(now: number): void
}

export type BuildScene = (gl: GlContext) => Promise<StageScene>

export interface StageState {
  /** Each surface has a context of its own. */
  surface: number
  hasFailed: boolean
  failures: number
}

export interface Frames {
  request(run: () => void): number
  cancel(frame: number): void
}

export const screenFrames: Frames = {
  request: run => requestAnimationFrame(run),
  cancel: frame => cancelAnimationFrame(frame),
}

export const AUTOMATIC_RETRIES = 2
const RETRY_STEP_MS = 750
const SETUP_LIMIT_MS = 15_000

/**
 * Keeps a scene on its GL surface. A context can be lost at any time, with everything in it; then all is built anew on a
 * fresh surface, twice by itself and after that when the user asks.
 */
export class StageRunner extends Store<StageState> {
  private readonly runs = new Runs()
  private retry: Timer | null = null
  private limit: Timer | null = null
  private frame: number | null = null
  private isPaused = false
  private isOpen = true

  constructor(
    private readonly build: BuildScene,
    private readonly clock: Clock,
    /** Names the stage in warnings. */
    private readonly tag: string,
    private readonly frames = screenFrames,
  ) {
    super({ surface: 0, hasFailed: false, failures: 0 })
  }

  open = () => {
    this.isOpen = true
    return this.close
  }

  close = () => {
    this.isOpen = false
    this.tearDown()
  }

  private tearDown() {
    this.runs.cancel()
    this.clock.clear(this.retry)
    this.clock.clear(this.limit)
    if (this.frame !== null) this.frames.cancel(this.frame)
    this.frame = null
  }

  private restart = () => {
    this.tearDown()
    this.set({ hasFailed: false, surface: this.state.surface + 1 })
  }

  /** The user may try as often as they like. */
  tryAgain = () => {
    this.set({ failures: 0 })
    this.restart()
  }

  /** A surface that was in the background may have lost its context without a word, so a return begins anew. */
  setPaused = (isPaused: boolean) => {
    if (isPaused === this.isPaused) return
    this.isPaused = isPaused
    if (isPaused) this.clock.clear(this.retry)
    else this.tryAgain()
  }

  private fail(run: Run, failure: unknown) {
    if (run.stale || !this.isOpen) return
    this.tearDown()
    const failures = this.state.failures + 1
    this.set({ hasFailed: true, failures })
    if (failures <= AUTOMATIC_RETRIES && !this.isPaused) {
      this.retry = this.clock.setTimeout(this.restart, failures * RETRY_STEP_MS)
    }
    console.warn(`[${this.tag}] animation unavailable`, failure)
  }

  /** The surface has its context. */
  begin = async (gl: GlContext) => {
    if (!this.isOpen) return
    this.tearDown()
    const run = this.runs.start()
    this.limit = this.clock.setTimeout(
      () => this.fail(run, new Error('Spine initialization timed out')),
      SETUP_LIMIT_MS,
    )
    try {
      const scene = await this.build(gl)
      if (run.stale) return
      this.clock.clear(this.limit)
      this.next(run, gl, scene)
    } catch (failure) {
      this.fail(run, failure)
    }
  }

  private next(run: Run, gl: GlContext, scene: StageScene) {
    this.frame = this.frames.request(() => {
      if (run.stale) return
      try {
        // Only browsers tell; a phone's surface is replaced when the app comes back.
        if (gl.isContextLost()) throw new Error('WebGL context lost while rendering')
        // The last picture stays on the surface while the app is away.
        if (!this.isPaused) {
          scene.draw(this.clock.monotonic())
          gl.endFrameEXP()
        }
        this.next(run, gl, scene)
      } catch (failure) {
        this.fail(run, failure)
      }
    })
  }
}

/*
 * Runs the frame loop of one scene and publishes what React has to know: the surface number,
 * failure, and health. A context arriving in begin starts a run, which builds the scene and then
 * requests one frame after another; stopping makes that run stale, so late promises and frames do
 * nothing. Elapsed time is kept apart from the run and starts again only when the phase or the
 * settled period changes. A lost context asks for a new surface, while errors and too many losses
 * end in the failed state.
 */
import { type Run, Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { type Frames, type GlContext, screenFrames } from '#/games/kit/stage/StageRunner'
import type { Clock } from '#/platform/clock'

import { getCombatDurationMs } from '../model/fight'
import type { BySide } from '../model/sides'
import type { BuildCombatScene, CombatInputs, CombatScene } from './combatScenes'

export interface RunnerInputs extends CombatInputs {
  /** The fight has been shown to its end. */
  onBattleComplete?: () => void
  /** A blow has fallen. */
  onImpact?: () => void
}

export interface RunnerState {
  /** Each surface has a context of its own. */
  surface: number
  /** The stage has failed for good: pictures stand in for the figures. */
  hasFailed: boolean
  health: BySide<number>
  /** The phase and round of which the health is. */
  healthOf: string
}

const FULL: BySide<number> = { holy: 100, night: 100 }
/** After a stall the fight goes on from where it was. */
const LONGEST_STEP_MS = 80
/**
 * The first two losses each bring a new surface; the third sets hasFailed.
 */
const REPLACED_CONTEXTS = 2

/**
 * Names one stretch of time, such as "flight:12", or "betting:" without a settlement. The clock,
 * the health and the report of completion all depend on it.
 */
export const momentKey = ({ phase, settlement }: CombatInputs) => `${phase}:${settlement?.period ?? ''}`

/** Keeps a scene moving on its GL surface. Time belongs to the canvas, so a new surface goes on where the last one was lost. */
export class CombatRunner extends Store<RunnerState> {
  private inputs: RunnerInputs = { phase: 'waiting', isPaused: false, reduceMotion: false }
  private readonly runs = new Runs()
  private frame: number | null = null
  private isOpen = true
  private lostContexts = 0
  private time = { key: '', elapsedMs: 0, previous: 0 }
  private completed = ''

  constructor(
    private readonly build: BuildCombatScene,
    private readonly clock: Clock,
    private readonly frames: Frames = screenFrames,
  ) {
    super({ surface: 0, hasFailed: false, health: FULL, healthOf: '' })
  }

  /**
   * Opening starts no run; it only lets begin accept a context. The returned function closes the
   * runner, after which a late context or error is ignored.
   */
  open = () => {
    this.isOpen = true
    return () => {
      this.isOpen = false
      this.stop()
    }
  }

  private stop() {
    this.runs.cancel()
    if (this.frame !== null) this.frames.cancel(this.frame)
    this.frame = null
  }

  update = (inputs: RunnerInputs) => {
    this.inputs = inputs
    this.endUnseenFight()
  }

  /** Nobody should wait for a fight that can't be shown. */
  private endUnseenFight() {
    // After a failure this runs on every update and doesn't look at the completed key, so the
    // receiver must accept repeated calls.
    const { phase, isPaused, onBattleComplete } = this.inputs
    if (this.state.hasFailed && phase === 'flight' && !isPaused) onBattleComplete?.()
  }

  private fail(run: Run, what: string, failure: unknown) {
    // An error of a stale run belongs to a surface that has been given up and must not fail the
    // current one.
    if (run.stale || !this.isOpen) return
    this.stop()
    console.warn(`[CombatSpine] ${what} failed`, failure)
    this.set({ hasFailed: true })
    this.endUnseenFight()
  }

  /** The surface has its context. */
  begin = async (gl: GlContext) => {
    if (!this.isOpen) return
    this.stop()
    const run = this.runs.start()
    try {
      const scene = await this.build(gl, () => !run.stale)
      if (!scene || run.stale) return
      // Loading time is left out of the fight. Only previous is reset; elapsedMs stays, so a
      // replaced surface goes on in the same moment.
      this.time.previous = this.clock.monotonic()
      this.next(run, gl, scene)
    } catch (failure) {
      this.fail(run, 'initialization', failure)
    }
  }

  private next(run: Run, gl: GlContext, scene: CombatScene) {
    this.frame = this.frames.request(() => {
      if (run.stale) return
      try {
        // While paused, previous follows the clock, so the pause adds nothing to the elapsed time.
        // The loop keeps requesting frames in order to notice the end of the pause.
        if (this.inputs.isPaused) this.time.previous = this.clock.monotonic()
        else if (gl.isContextLost()) return this.replaceSurface()
        else this.drawFrame(gl, scene)
        // Drawing calls back to the owner, who may close the runner meanwhile; without this check
        // a stopped run would request another frame.
        if (!run.stale) this.next(run, gl, scene)
      } catch (failure) {
        this.fail(run, 'render', failure)
      }
    })
  }

  private replaceSurface() {
    this.stop()
    if (++this.lostContexts <= REPLACED_CONTEXTS) return this.set({ surface: this.state.surface + 1 })
    this.set({ hasFailed: true })
    this.endUnseenFight()
  }

  private advance() {
    const now = this.clock.monotonic()
    const key = momentKey(this.inputs)
    // A new moment begins at 0 with previous set to now, so its first step is 0.
    if (key !== this.time.key) this.time = { key, elapsedMs: 0, previous: now }
    // A tick of 16 ms adds 16, a stall of 3000 ms adds only 80, and a clock that steps back adds
    // 0.
    const step = Math.min(LONGEST_STEP_MS, Math.max(0, now - this.time.previous))
    this.time = { key, elapsedMs: this.time.elapsedMs + step, previous: now }
    return this.time
  }

  private drawFrame(gl: GlContext, scene: CombatScene) {
    const { inputs } = this
    const { phase, settlement, reduceMotion } = inputs
    const { key, elapsedMs } = this.advance()
    const frame = scene.draw(inputs, elapsedMs)
    gl.endFrameEXP()
    this.showHealth(key, frame?.health ?? FULL)

    // With reduced motion the first drawn frame of a flight already counts as its end.
    const isOver = settlement && (reduceMotion || elapsedMs >= getCombatDurationMs(settlement.period))
    if (phase !== 'flight' || !isOver || this.completed === key) return
    // The key is stored before the callback, so later frames of the same round, even on a new
    // surface, don't report the end again.
    this.completed = key
    inputs.onBattleComplete?.()
  }

  private showHealth(key: string, health: BySide<number>) {
    const { health: before, healthOf } = this.state
    // State is set only on a change, which spares subscribers a render on each frame. The key
    // counts as a change too, since equal health may belong to another round.
    if (healthOf === key && before.holy === health.holy && before.night === health.night) return
    const { phase, reduceMotion, onImpact } = this.inputs
    // This must be compared before the state is set. A fall from 100 to 80 on either side is a
    // blow; a return to 100 for the next round isn't.
    const isHit = health.holy < before.holy || health.night < before.night
    if (isHit && phase === 'flight' && !reduceMotion) onImpact?.()
    this.set({ health, healthOf: key })
  }
}

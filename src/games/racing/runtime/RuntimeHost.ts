/*
 * Holds the record of the view to mount and the connection between a source and that view. `show`
 * checks a scene and publishes a record, `attach` and `ready` open the source, and `fail` ends the
 * view and either schedules a fresh one or gives up. Reports carry their record and count only
 * while it is the published one. Ending a view stops its source before the record is withdrawn.
 */
import { Store } from '#/core/async/Store'
import { errorCode } from '#/core/journal/codedError'
import type { Clock, Timer } from '#/platform/clock'

import type { HalvaneGameGlHandle, RuntimeEvent, RuntimeReadyEvent } from './gameGlView'
import { GAME_RUNTIME_VERSION, type GameRuntimeScene } from './scene'
import { validateGameRuntimeScene } from './validateScene'

/** A producer of update packets. `connect` begins the delivery and returns what ends it. */
export interface GameRuntimeSource {
  connect(send: (packet: string) => void): () => void
}

export interface RuntimeCallbacks {
  onReadyChange?: (isReady: boolean) => void
  /** A fresh view is on its way, or there will be no further one. */
  onRecoveryChange?: (isScheduled: boolean, attempt: number) => void
  onFailure?: (message: string) => void
  onRuntimeReady?: (event: RuntimeReadyEvent) => void
  onRuntimeEvent?: (event: RuntimeEvent) => void
  onPerformanceSample?: (sample: RuntimeEvent) => void
}

export interface RuntimeOptions extends RuntimeCallbacks {
  /** Connects the source only once the view has reported that it is ready. */
  deferSourceUntilReady?: boolean
  /** Fresh views after failures, at most three. */
  maxRecoveryAttempts?: number
  /** Turns the warnings on. */
  performanceTestId?: string
}

/** One mounted view. What a replaced one still reports changes nothing. */
export interface ViewRecord {
  no: number
  sceneId: string
  sceneJson: string
}

interface HostState {
  /** Null while there is nothing to draw. */
  view: ViewRecord | null
}

const NOT_USABLE = '当前原生场景暂不可用'
const GIVEN_UP = '原生场景暂不可用'
const FIRST_RECOVERY_MS = 250
const LATER_RECOVERY_MS = 1000
const MOST_ATTEMPTS = 3

/**
 * Shared by all hosts, so no two records have the same number.
 */
let lastView = 0

const sceneJsonOf = (scene: GameRuntimeScene): { json?: string; fault?: unknown } => {
  try {
    validateGameRuntimeScene(scene)
    return { json: JSON.stringify(scene) }
  } catch (fault) {
    return { fault }
  }
}

/** Keeps one scene on a view: checks it, connects its source, and replaces a view that broke. */
export class RuntimeHost extends Store<HostState> {
  private options: RuntimeOptions = {}
  private scene: GameRuntimeScene | null = null
  /**
   * The result for `scene`, kept so that showing the same object again neither validates nor
   * serializes it twice.
   */
  private checked: ReturnType<typeof sceneJsonOf> = {}
  private source: GameRuntimeSource | undefined
  private handle: HalvaneGameGlHandle | null = null
  /**
   * Not null while a source is connected, which also keeps `connect` from opening a second one.
   */
  private disconnect: (() => void) | null = null
  private isReady = false
  /**
   * Counts replacements begun. A view that becomes ready doesn't reset it, so the limit holds for
   * the host's whole life.
   */
  private attempt = 0
  /**
   * Once true, `begin` publishes no further view, not even for another scene.
   */
  private hasFailed = false
  private recovery: Timer | null = null

  constructor(
    private readonly clock: Clock,
    private readonly isAvailable: boolean,
  ) {
    super({ view: null })
  }

  setOptions = (options: RuntimeOptions) => void (this.options = options)

  show = (scene: GameRuntimeScene, source?: GameRuntimeSource) => {
    const { json, fault } = scene === this.scene ? this.checked : sceneJsonOf(scene)
    // Faulty scenes all have an undefined `json`, so without the check of `fault` two of them
    // would pass as the same. After `close` the scene is null, and showing it again starts anew.
    const isSame = this.scene !== null && json === this.checked.json && source === this.source && !fault
    this.scene = scene
    this.checked = { json, fault }
    this.source = source
    if (isSame) return
    if (fault) this.warn('invalid scene', fault)
    // A pending replacement starts its wait over and then takes the newest scene, so a change of
    // scene can't skip the delay.
    if (this.recovery) this.scheduleRecovery()
    else this.begin()
  }

  close = () => {
    this.clock.clear(this.recovery)
    this.recovery = null
    this.scene = null
    this.endView()
  }

  private begin() {
    // Clears the old view first, even when nothing can follow it.
    this.endView()
    const { scene, checked } = this
    if (!scene || this.hasFailed) return
    if (!this.isAvailable || checked.json === undefined) return this.options.onFailure?.(NOT_USABLE)
    this.set({ view: { no: ++lastView, sceneId: scene.id, sceneJson: checked.json } })
  }

  private endView() {
    this.stopSource()
    this.handle = null
    this.isReady = false
    this.set({ view: null })
    this.options.onReadyChange?.(false)
  }

  /**
   * Compares the object itself: a record is replaced, never altered, so an ended view can't match
   * again.
   */
  private isCurrent = (view: ViewRecord) => this.state.view === view

  /** The mounted view, or null when it goes. */
  attach = (view: ViewRecord, handle: HalvaneGameGlHandle | null) => {
    if (!this.isCurrent(view)) return
    this.handle = handle
    // A handle may go and come back while the source stays connected; `connect` then does nothing.
    if (handle) this.connect(view)
  }

  ready = (view: ViewRecord, event: RuntimeReadyEvent) => {
    if (!this.isCurrent(view) || event.sceneId !== view.sceneId) return
    const isReady = event.version >= GAME_RUNTIME_VERSION && event.ready === true
    // Passed on even when the report says that the runtime isn't usable; only the steps after the
    // return need a usable one.
    this.options.onRuntimeReady?.(event)
    this.options.onReadyChange?.(isReady)
    if (!isReady) return
    this.options.onRecoveryChange?.(false, this.attempt)
    this.isReady = true
    this.connect(view)
  }

  tell = (view: ViewRecord, event: RuntimeEvent) => {
    if (this.isCurrent(view) && event.sceneId === view.sceneId) this.options.onRuntimeEvent?.(event)
  }

  /** A sample may be of the view as a whole. */
  tellSample = (view: ViewRecord, sample: RuntimeEvent) => {
    // A sample that names no scene is taken as one of this view's scene.
    const { sceneId = view.sceneId } = sample
    if (this.isCurrent(view) && sceneId === view.sceneId) this.options.onPerformanceSample?.(sample)
  }

  private connect(view: ViewRecord) {
    const { source, handle, options } = this
    // Called from both `attach` and `ready`, whichever completes the conditions. Without deferral
    // a handle is enough.
    if (!source || !handle || this.disconnect || (options.deferSourceUntilReady && !this.isReady)) return
    // Belongs to this connection alone, so packets and failures that arrive after its end are
    // dropped.
    let isOpen = true
    // Set first: the source may send from within `connect`.
    this.disconnect = () => void (isOpen = false)
    const fail = (failure: unknown) => void (isOpen && this.fail(view, failure))
    const send = async (packet: string) => {
      if (!isOpen || !this.isCurrent(view)) return
      try {
        await handle.updateRuntime(packet)
      } catch (failure) {
        fail(failure)
      }
    }
    try {
      const stop = source.connect(packet => void send(packet))
      // A packet sent within `connect` may have failed already and ended the view, before `stop`
      // was known. The source is then stopped here, as `disconnect` could not do it.
      if (!isOpen) return stop()
      this.disconnect = () => {
        isOpen = false
        stop()
      }
    } catch (failure) {
      fail(failure)
    }
  }

  private stopSource() {
    this.disconnect?.()
    this.disconnect = null
  }

  fail = (view: ViewRecord, failure: unknown) => {
    if (!this.isCurrent(view) || errorCode(failure) === 'E_RUNTIME_CANCELLED') return
    this.warn('native recovery', failure)
    // Withdraws the record before anything is counted, so a second report from the same view costs
    // no further attempt.
    this.endView()
    const { maxRecoveryAttempts = 0, onRecoveryChange, onFailure } = this.options
    // Whole and between 0 and 3: 2.7 gives 2, -1 gives 0 and 5 gives 3.
    const most = Math.min(MOST_ATTEMPTS, Math.max(0, Math.floor(maxRecoveryAttempts)))
    if (this.attempt < most) {
      // The count rises only when the timer fires, so the coming attempt is one more.
      onRecoveryChange?.(true, this.attempt + 1)
      return this.scheduleRecovery()
    }
    this.hasFailed = true
    onRecoveryChange?.(false, this.attempt)
    onFailure?.(GIVEN_UP)
  }

  private scheduleRecovery() {
    // Leaves at most one timer pending.
    this.clock.clear(this.recovery)
    this.recovery = this.clock.setTimeout(
      () => {
        // Cleared before `begin`, because `show` takes a set timer to mean that a replacement is
        // still waiting.
        this.recovery = null
        this.attempt++
        this.begin()
      },
      this.attempt === 0 ? FIRST_RECOVERY_MS : LATER_RECOVERY_MS,
    )
  }

  private warn(what: string, failure: unknown) {
    if (!this.options.performanceTestId) return
    console.warn(`[GameRuntime] ${what}`, this.attempt, failure instanceof Error ? failure.message : failure)
  }
}

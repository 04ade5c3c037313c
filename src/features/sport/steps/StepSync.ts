/*
 * Keeps one watch per enabled session, which runs a pass at once, every 60 seconds and whenever
 * the app returns to the front. A pass asks for the phone's status, asks the user for access if
 * that is allowed, and then reads and uploads the steps. Passes of a watch never overlap, and what
 * they find is published only while their watch is current and the app is in front. `update` must
 * have enabled a session before `request` does anything. Passes that start by themselves show a
 * failure as a status; requested ones also throw it.
 */
import { Store } from '#/core/async/Store'
import { errorCode } from '#/core/journal/codedError'
import type { LifestyleApi } from '#/core/session/lifestyle'
import type { Device } from '#/platform/device'
import type { SystemStepsStatus } from '#/platform/steps/StepSource'

import { syncMovementSystemSteps } from './syncMovementSystemSteps'
import { getSystemStepsStatus, openSystemStepsSettings, requestSystemStepsAccess } from './systemSteps'

/**
 * "provider-required" is missing because it is shown as "unavailable"; only the text of a
 * requested pass tells the two apart.
 */
export type StepSyncStatus =
  | Exclude<SystemStepsStatus, 'provider-required'>
  | 'checking'
  | 'syncing'
  /** The last sync failed. */
  | 'retry'

/** What the last good pass found; "baseline": the step counter has only just begun to count. */
export type StepSampleKind = 'confirmed' | 'counter-available' | 'baseline'

export interface StepSyncInputs {
  enabled: boolean
  sessionKey: string
  /** The same over all sessions of one account. */
  accountKey: string | undefined
  /** The business day of the home on screen. */
  businessDate: string | undefined
  request: LifestyleApi['request']
  refresh: () => Promise<void>
}

interface StepSyncState {
  /** The session that the rest belongs to. */
  key: string
  status: StepSyncStatus
  sample: { businessDate: string; kind: StepSampleKind } | null
}

const SYNC_INTERVAL_MS = 60_000

// Accounts whose user was asked for access without a press since the app started: once is enough.
const askedAccounts = new Set<string | undefined>()

const shownStatus = (status: SystemStepsStatus) => (status === 'provider-required' ? 'unavailable' : status)

/**
 * `last` survives only if the failure came before the sync, for example when the settings could
 * not be opened after "permission-denied". Once a sync has begun, `last` is "syncing" and an
 * unknown code gives "retry".
 */
const failureStatus = (code: string, last: StepSyncStatus): StepSyncStatus => {
  switch (code) {
    case 'ERR_STEPS_SENSOR_BASELINE':
      return 'ready'
    case 'ERR_STEPS_COUNTER_OPTION':
      return 'counter-permission-required'
    case 'ERR_STEPS_SENSOR_PERMISSION':
    case 'ERR_STEPS_PERMISSION':
      return 'permission-required'
    default:
      return last === 'unavailable' || last === 'permission-denied' ? last : 'retry'
  }
}

/**
 * The state of one enabled stretch of a session. Passes compare it by identity, so an answer that
 * arrives after a restart can't touch the watch that followed.
 */
interface Watch {
  readonly key: string
  lastStatus: StepSyncStatus
  isFirstPass: boolean
  isRunning: boolean
  rerunWanted: boolean
  stop: () => void
}

/** Brings the phone's steps to the server for as long as the sport tab is in view. */
export class StepSync extends Store<StepSyncState> {
  private inputs: StepSyncInputs | null = null
  private watch: Watch | null = null

  constructor(private readonly device: Pick<Device, 'clock' | 'appState'>) {
    super({ key: '', status: 'checking', sample: null })
  }

  /** Takes what the newest render knows. */
  update = (inputs: StepSyncInputs) => {
    const previous = this.inputs
    // Stored even when the watch goes on, so that its next steps use the newest `refresh`,
    // `businessDate` and `accountKey`. Only a change of `enabled` or `sessionKey` restarts it.
    this.inputs = inputs
    if (previous?.enabled === inputs.enabled && previous.sessionKey === inputs.sessionKey) return
    this.stop()
    if (inputs.enabled) this.start(inputs.sessionKey)
  }

  /** The screen has gone; an `update` opens it again. */
  close = () => {
    this.inputs = null
    this.stop()
  }

  /** A pass that the user asked for; fails with what the user should know. */
  request = async (counter: boolean) => {
    // Resolves without doing anything when there is no watch, when a pass is already running or
    // when the app is not in front.
    if (this.watch) await this.pass(this.watch, { requested: true, counter })
  }

  private start(key: string) {
    const { appState, clock } = this.device
    // `watch` is declared further down, so this must not be called before that. The timer and the
    // subscription may only call back later.
    const passByItself = () => void this.pass(watch, { requested: false, counter: false })
    const timer = clock.setInterval(passByItself, SYNC_INTERVAL_MS)
    const stopLifecycle = appState.subscribe(state => {
      if (state !== 'active') return
      // A pass under way may be about to end as unwanted because the app had left, so the return
      // is noted and `pass` makes up for it at its end.
      if (watch.isRunning) watch.rerunWanted = true
      else passByItself()
    })
    const stop = () => {
      clock.clear(timer)
      stopLifecycle()
    }
    const watch: Watch = {
      key,
      lastStatus: 'checking',
      isFirstPass: true,
      isRunning: false,
      rerunWanted: false,
      stop,
    }
    this.watch = watch
    passByItself()
  }

  private stop() {
    this.watch?.stop()
    this.watch = null
  }

  private isWanted = (watch: Watch) => this.watch === watch && this.device.appState.current === 'active'

  /**
   * Looks at the current state first, since a return that has already happened would not be
   * reported again. The listener removes itself once the app is active.
   */
  private returnToFront = () =>
    new Promise<void>(resolve => {
      const { appState } = this.device
      if (appState.current === 'active') return resolve()
      const end = appState.subscribe(state => {
        if (state !== 'active') return
        end()
        resolve()
      })
    })

  private show(watch: Watch, status: StepSyncStatus) {
    // Remembered even when nothing is published, because the next press and `failureStatus` go by
    // it.
    watch.lastStatus = status
    if (this.isWanted(watch)) this.publish(watch.key, { status })
  }

  private record(watch: Watch, businessDate: unknown, kind: StepSampleKind) {
    if (!this.isWanted(watch) || typeof businessDate !== 'string' || !businessDate) return
    this.publish(watch.key, { sample: { businessDate, kind } })
  }

  private publish(key: string, change: Partial<StepSyncState>) {
    // The first publication under a new key drops the status and sample of the session before,
    // then applies the change on top.
    const isSameSession = this.state.key === key
    this.set({ ...(!isSameSession && { key, status: 'checking', sample: null }), ...change })
  }

  private async pass(watch: Watch, trigger: { requested: boolean; counter: boolean }) {
    if (watch.isRunning || !this.isWanted(watch)) return
    watch.isRunning = true
    try {
      await this.run(watch, trigger)
    } catch (failure) {
      // What fails after the user has left concerns nobody.
      if (!this.isWanted(watch)) return
      const code = errorCode(failure)
      if (code === 'ERR_STEPS_SENSOR_BASELINE') this.record(watch, this.inputs?.businessDate, 'baseline')
      this.show(watch, failureStatus(code, watch.lastStatus))
      // A pass that started by itself has no caller to catch this, and its rejection would go
      // unhandled.
      if (trigger.requested) throw failure
    } finally {
      watch.isRunning = false
      // Runs after a failure as well. `isRunning` has to be false by now, or the new pass would
      // return at once.
      if (watch.rerunWanted && this.isWanted(watch)) {
        watch.rerunWanted = false
        void this.pass(watch, { requested: false, counter: false })
      }
    }
  }

  private async run(watch: Watch, { requested, counter }: { requested: boolean; counter: boolean }) {
    if (requested && watch.lastStatus === 'permission-denied') return openSystemStepsSettings(counter)

    let status = await getSystemStepsStatus()
    if (!this.isWanted(watch)) return
    const isFirstPass = watch.isFirstPass
    // Used up only after the status has arrived and is still wanted, so leaving during that wait
    // keeps the automatic question for the next pass.
    watch.isFirstPass = false
    // A press for the counter asks in any case; another press asks only if a permission is
    // missing, so "ready" goes straight to the sync. Without a press `mayAsk` comes last, because
    // calling it uses up the account's one question.
    if (requested ? counter || status.endsWith('permission-required') : isFirstPass && this.mayAsk(status)) {
      status = await requestSystemStepsAccess(!requested, counter || status === 'counter-permission-required')
      // While the system asks the user, the app is in the background.
      await this.returnToFront()
      if (!this.isWanted(watch)) return
    }
    if (status !== 'ready') {
      this.show(watch, shownStatus(status))
      if (requested && status === 'provider-required') {
        throw new Error('请安装或更新健康连接，并允许手机健康应用向它写入步数。')
      }
      if (requested && status === 'unavailable') throw new Error('此设备暂时无法读取系统步数。')
      return
    }
    await this.sync(watch, counter)
  }

  private mayAsk(status: SystemStepsStatus) {
    const account = this.inputs?.accountKey
    if (status !== 'permission-required' || askedAccounts.has(account)) return false
    // Marked before the question is put, so a question that fails or is dismissed is not repeated
    // by itself. A missing account key counts as one account.
    askedAccounts.add(account)
    return true
  }

  private async sync(watch: Watch, counterOnly: boolean) {
    const { inputs } = this
    if (!inputs) return
    this.show(watch, 'syncing')
    let kind: StepSampleKind = 'confirmed'
    const { businessDate } = await syncMovementSystemSteps(inputs.request, {
      allowPrompt: false,
      visible: () => this.isWanted(watch),
      counterOnly,
      onSample: sample => {
        if (sample.canTryCounter === true) kind = 'counter-available'
      },
    })
    if (!this.isWanted(watch)) return
    // A return to the front during this pass has been served by it, so no second pass is needed.
    watch.rerunWanted = false
    this.record(watch, businessDate, kind)
    this.show(watch, 'ready')
    // Awaited inside the pass: a refresh that fails is handled like any other failure, after
    // "ready" has been shown.
    await this.inputs?.refresh()
  }
}

import { Store } from '#/core/async/Store'
import type { AppLifecycle } from '#/platform/appState'
import type { Clock } from '#/platform/clock'
import type { AppUpdater } from './AppUpdater'

export const UPDATE_STARTUP_DELAY_MS = 1_200

interface Updates {
  updater: Pick<AppUpdater, 'checkAtStart' | 'returnToForeground' | 'checkForUpdates'>
}

/** Knows when to ask about releases. Until the first time nothing of the updater is loaded, so a start stays light. */
export class UpdateSchedule<Loaded extends Updates> extends Store<{ updates: Loaded | null }> {
  private loading: Promise<Loaded> | null = null
  private checkedAtStart = false

  constructor(
    private readonly device: { clock: Clock; appState: AppLifecycle },
    private readonly loadUpdates: () => Promise<Loaded>,
  ) {
    super({ updates: null })
  }

  private load = () => {
    this.loading ??= this.loadUpdates().then(
      updates => {
        this.set({ updates })
        return updates
      },
      failure => {
        // A browser that was offline may find it next time.
        this.loading = null
        throw failure
      },
    )
    return this.loading
  }

  /** Nobody asked, so nobody is told when the updater cannot be loaded. */
  private quietly = (run: (updates: Loaded) => unknown) => void this.load().then(run, () => undefined)

  start = () => {
    const { clock, appState } = this.device
    const checkAtStart = () => {
      if (this.checkedAtStart) return
      this.checkedAtStart = true
      this.quietly(({ updater }) => updater.checkAtStart())
    }
    const timer = clock.setTimeout(checkAtStart, UPDATE_STARTUP_DELAY_MS)
    let before = appState.current
    const end = appState.subscribe(now => {
      const returned = now === 'active' && before !== 'active'
      before = now
      if (returned) this.quietly(({ updater }) => updater.returnToForeground())
    })
    return () => {
      clock.clear(timer)
      end()
    }
  }

  checkForUpdates = async (manual = true, startup = false) =>
    (await this.load()).updater.checkForUpdates(manual, startup)
}

import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { failureText } from '#/core/journal/codedError'
import { type LifestyleApi, type PendingOperation, refreshAfterCodeActivation } from '#/core/session/lifestyle'
import { isTradePasswordCancelled } from '#/core/session/tradePasswordPayments'

const UNREADABLE = '待确认操作暂时无法读取，请稍后重试。'

const pendingOf = async (api: LifestyleApi, scopes: string) => {
  const listed = scopes.split(',')
  return (await api.getPending('movement:')).filter(({ scope }) => listed.includes(scope))
}

interface PendingState {
  entries: readonly PendingOperation[]
  busy: boolean
  message: string
}

export interface Recheck {
  api: LifestyleApi
  /** Separated by commas. */
  scopes: string
  /** The checked operation has left the journal, whatever became of it. */
  onResolved: () => Promise<unknown>
}

/** The unconfirmed operations of some scopes, and their check by sending them again under their first request id. */
export class PendingMovementController extends Store<PendingState> {
  private readonly reads = new Runs()

  constructor() {
    super({ entries: [], busy: false, message: '' })
  }

  read = async (api: LifestyleApi, scopes: string) => {
    const run = this.reads.start()
    try {
      const entries = await pendingOf(api, scopes)
      if (!run.stale) this.set({ entries })
    } catch {
      if (!run.stale) this.set({ message: UNREADABLE })
    }
  }

  close = () => this.reads.cancel()

  recheck = async ({ scope, code }: PendingOperation, { api, scopes, onResolved }: Recheck) => {
    if (this.state.busy) return
    this.set({ busy: true, message: '' })
    try {
      await api.retryPending(scope)
      if (code === '210102') await refreshAfterCodeActivation(api)
    } catch (failure) {
      if (!isTradePasswordCancelled(failure)) {
        this.set({ message: failureText(failure, '暂未确认结果，请稍后重试。') })
      }
    }
    try {
      const entries = await pendingOf(api, scopes)
      this.set({ entries })
      // A refusal settles the operation as much as a success does.
      if (entries.every(entry => entry.scope !== scope)) await onResolved()
    } catch {
      this.set({ message: UNREADABLE })
    } finally {
      this.set({ busy: false })
    }
  }
}

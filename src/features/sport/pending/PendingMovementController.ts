import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { CODES } from '#/core/backend/commands/codes'
import { failureText } from '#/core/journal/codedError'
import { type LifestyleApi, type PendingOperation, refreshAfterCodeActivation } from '#/core/session/lifestyle'
import { isTradePasswordCancelled } from '#/core/session/tradePasswordPayments'

import { readMovementHome } from '../movementHome'

const UNREADABLE = '待确认操作暂时无法读取，请稍后重试。'

const pendingOf = async (api: LifestyleApi, scopes: string) => {
  const listed = scopes.split(',')
  return (await api.getPending('movement:')).filter(({ scope }) => listed.includes(scope))
}

/** What the trade password pays for if an upgrade has not happened yet; undefined when that can't be read. */
const upgradeCost = async (request: LifestyleApi['request'], { code, data }: PendingOperation) => {
  if (code !== CODES.upgradeCharacter) return undefined
  try {
    const { level, nextLevel } = readMovementHome(await request(CODES.movementHome))
    if (!nextLevel || level !== data.expectedLevel) return undefined
    return `核对人物升级 · 当前 ${level} 级\n若上次未升级，将消耗 ${nextLevel.upgrade_cost} 股权`
  } catch {
    // The panel then names the upgrade without its cost.
    return undefined
  }
}

interface PendingState {
  entries: readonly PendingOperation[]
  busy: boolean
  message: string
}

const nothingPending: PendingState = { entries: [], busy: false, message: '' }

interface Recheck {
  api: LifestyleApi
  /** Separated by commas. */
  scopes: string
  /** The checked operation has left the journal, whatever became of it. */
  onResolved: () => Promise<unknown>
}

/** The unconfirmed operations of some scopes, and their check by sending them again under their first request id. */
export class PendingMovementController extends Store<PendingState> {
  private readonly reads = new Runs()
  private sessionKey = ''

  constructor() {
    super(nothingPending)
  }

  read = async (api: LifestyleApi, scopes: string) => {
    if (api.sessionKey !== this.sessionKey) {
      this.sessionKey = api.sessionKey
      this.set(nothingPending)
    }
    const run = this.reads.start()
    try {
      const entries = await pendingOf(api, scopes)
      if (run.stale) return
      // Settled elsewhere, which makes the last check's failure old news.
      const isSettled = !this.state.busy && entries.length < this.state.entries.length
      this.set({ entries, ...(isSettled && { message: '' }) })
    } catch {
      if (!run.stale) this.set({ message: UNREADABLE })
    }
  }

  close = () => this.reads.cancel()

  /** The user has tried anew, which makes the last check's failure old news. */
  forgetFailure = () => this.set({ message: '' })

  recheck = async (operation: PendingOperation, { api, scopes, onResolved }: Recheck) => {
    if (this.state.busy) return
    const { scope, code } = operation
    const show = (change: Partial<PendingState>) => {
      if (api.sessionKey === this.sessionKey) this.set(change)
    }
    show({ busy: true, message: '' })
    try {
      await api.retryPending(scope, await upgradeCost(api.request, operation))
      if (code === CODES.redeemActivationCode) await refreshAfterCodeActivation(api)
    } catch (failure) {
      if (!isTradePasswordCancelled(failure)) {
        show({ message: failureText(failure, '暂未确认结果，请稍后重试。') })
      }
    }
    try {
      const entries = await pendingOf(api, scopes)
      show({ entries })
      // A refusal settles the operation as much as a success does.
      if (entries.every(entry => entry.scope !== scope)) await onResolved()
    } catch {
      show({ message: UNREADABLE })
    } finally {
      show({ busy: false })
    }
  }
}

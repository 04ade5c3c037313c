import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { rememberReceipt } from '#/core/commerce/entryRoutes'
import { id, rowOf } from '#/core/commerce/values'
import { failureText } from '#/core/journal/codedError'
import type { LifestyleApi, PendingOperation } from '#/core/session/lifestyle'
import { isTradePasswordCancelled } from '#/core/session/tradePasswordPayments'

const JOIN = '220106'

/** Where the user sees what became of the operation. */
const outcomePath = (code: string, reply: unknown) => {
  const { entryId, id: orderId } = rowOf(reply)
  if (code === JOIN) return `/entry?id=${id(entryId)}`
  return orderId == null ? undefined : `/order?id=${id(orderId)}`
}

interface RecheckServices {
  api: Pick<LifestyleApi, 'retryPending' | 'sessionKey'>
  refresh: () => Promise<void>
  onNavigate: (path: string) => void
}

/** Settles an unconfirmed operation of the shop by sending it again under its first request id, one at a time. */
export class CommerceRecheck extends Store<{ busy: boolean; error: string }> {
  private readonly runs = new Runs()

  constructor() {
    super({ busy: false, error: '' })
  }

  /** The page has gone: what is found out no longer moves the user. */
  close = () => this.runs.cancel()

  check = async ({ scope, code }: PendingOperation, { api, refresh, onNavigate }: RecheckServices) => {
    if (this.state.busy) return
    const run = this.runs.start()
    this.set({ busy: true, error: '' })
    try {
      const reply = await api.retryPending(scope)
      await refresh()
      if (code === JOIN) rememberReceipt(api.sessionKey, reply)
      const path = outcomePath(code, reply)
      if (path && !run.stale) onNavigate(path)
    } catch (failure) {
      if (isTradePasswordCancelled(failure)) return
      this.set({ error: failureText(failure, '暂时无法确认，请稍后重试。') })
      // A refusal settles the operation too, and its button must go.
      void refresh()
    } finally {
      this.set({ busy: false })
    }
  }
}

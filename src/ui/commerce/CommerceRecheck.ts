import { type Run, Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { CODES } from '#/core/backend/commands/codes'
import { mayHaveHappened } from '#/core/backend/failureOutcome'
import { rememberReceipt } from '#/core/commerce/entryRoutes'
import { id, rowOf } from '#/core/commerce/values'
import { failureText } from '#/core/journal/codedError'
import type { LifestyleApi, PendingOperation } from '#/core/session/lifestyle'
import { isTradePasswordCancelled } from '#/core/session/tradePasswordPayments'

import type { AppPath } from '../appPaths'
import { recheckCost } from './recheckCost'
import { recheckQuestion, type RecheckQuestion } from './recheckQuestion'

/** Where the user sees what became of the operation, if the reply names it. */
const outcomePath = (code: string, reply: unknown): AppPath | undefined => {
  const { entryId, id: orderId } = rowOf(reply)
  try {
    return code === CODES.joinCloudPurchase ? `/entry?id=${id(entryId)}` : `/order?id=${id(orderId)}`
  } catch {
    // The operation has gone through all the same.
    return undefined
  }
}

interface RecheckServices {
  api: Pick<LifestyleApi, 'request' | 'retryPending' | 'settlePending' | 'sessionKey'>
  onNavigate: (path: AppPath) => void
  showToast: (message: string) => void
}

interface RecheckState {
  busy: boolean
  error: string
  /** The operation whose outcome the error left open, by its request id: once it is settled, the error is outdated. */
  leftOpen: string | null
  /** Waits for the user's word before the operation is sent. */
  asked: { operation: PendingOperation; question: RecheckQuestion } | null
}

/** Settles an unconfirmed operation of the shop by sending it again under its first request id, one at a time. */
export class CommerceRecheck extends Store<RecheckState> {
  private readonly visits = new Runs()

  constructor() {
    super({ busy: false, error: '', leftOpen: null, asked: null })
  }

  /** The user has left the page: nothing opens over the next one, and what is found out no longer moves them. */
  leave = () => {
    this.visits.cancel()
    this.set({ asked: null })
  }

  check = (operation: PendingOperation, services: RecheckServices) =>
    this.run(operation, async visit => {
      const question = await recheckQuestion(services.api.request, operation)
      if (!question) await this.send(operation, services, visit)
      else if (!visit.stale) this.set({ asked: { operation, question } })
    })

  confirm = (services: RecheckServices) => this.answer((operation, visit) => this.send(operation, services, visit))

  /** The user no longer wants what has not happened. */
  giveUp = ({ api }: RecheckServices) => this.answer(operation => api.settlePending(operation))

  dismiss = () => this.set({ asked: null })

  private async answer(step: (operation: PendingOperation, visit: Run) => Promise<void>) {
    const { asked } = this.state
    this.set({ asked: null })
    if (asked) await this.run(asked.operation, visit => step(asked.operation, visit))
  }

  private async run({ requestId }: PendingOperation, step: (visit: Run) => Promise<void>) {
    if (this.state.busy) return
    this.set({ busy: true, error: '' })
    try {
      await step(this.visits.start())
    } catch (failure) {
      if (!isTradePasswordCancelled(failure)) {
        const error = failureText(failure, '暂时无法确认，请稍后重试。')
        this.set({ error, leftOpen: mayHaveHappened(failure, false) ? requestId : null })
      }
    } finally {
      this.set({ busy: false })
    }
  }

  private async send(operation: PendingOperation, { api, onNavigate, showToast }: RecheckServices, visit: Run) {
    const cost = await recheckCost(api.request, operation)
    if (visit.stale) return
    // The operation may have been sent without a price, so the one that the panel names is compared at the last moment.
    const assertCost = async () => {
      const current = await recheckCost(api.request, operation)
      if (current === cost) return
      throw new Error(current && cost ? '价格已变化，请重新核实。' : '价格暂时无法核对，请重新核实。')
    }
    const reply = await api.retryPending(operation.scope, cost, assertCost)
    if (operation.code === CODES.joinCloudPurchase) rememberReceipt(api.sessionKey, reply)
    const path = outcomePath(operation.code, reply)
    if (path && !visit.stale) onNavigate(path)
    else showToast('上次操作已确认，可在订单或参与记录中查看')
  }
}

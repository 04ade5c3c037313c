import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { errorCode } from '#/core/journal/codedError'
import { isUncertainResult, type PendingOperation } from '#/core/session/lifestyle'
import { isTradePasswordCancelled } from '#/core/session/tradePasswordPayments'

import { operationError } from '../failures'
import { isRunning, startInput } from '../participation'
import type { AutoProduct, StartInput } from '../protocol'

/** What the newest render of the page knows. */
export interface ChangeInputs {
  product?: AutoProduct
  /** The service can be reached. */
  online: boolean
  /** Everything that the decision to start needs is here and current. */
  mayDecide: boolean
  /** A start or pause whose outcome is open. */
  pending?: PendingOperation
  pendingError?: string
  checkingPending: boolean
  onStart: (input: StartInput) => Promise<unknown>
  onStop: () => Promise<unknown>
  onRetryPending: () => Promise<unknown>
  /** Reads everything again, the journal too. */
  onSettled: () => void
}

interface ChangeState {
  /** The product as the user saw it when they asked to start; they are being asked whether to. */
  confirming?: AutoProduct
  busy: boolean
  errorText: string
  notice: string
  /** The last operation's outcome is open, which the error tells: it holds for as long as the journal says so. */
  isUncertain: boolean
  /** The server knows other rules than those that the user agreed to. */
  rulesChanged: boolean
}

const idle = { confirming: undefined, errorText: '', isUncertain: false, rulesChanged: false }

/** What the user can do now. */
export const changeRules = ({ confirming, busy, rulesChanged }: ChangeState, inputs: ChangeInputs) => {
  const { product, online, mayDecide, pending, pendingError, checkingPending } = inputs
  const isOutdated =
    rulesChanged ||
    (confirming !== undefined && (product?.id !== confirming.id || product.version !== confirming.version))
  return {
    isOutdated,
    mayStart: mayDecide && !busy && !pending && !pendingError && !checkingPending,
    // Nothing else may keep the user from ending a charge that goes on.
    mayPause: online && !busy && product !== undefined && isRunning(product),
  }
}

/** Starts and pauses the automatic participation in one product, one change at a time. */
export class ParticipationChange extends Store<ChangeState> {
  private readonly runs = new Runs()

  constructor(private inputs: ChangeInputs) {
    super({ ...idle, busy: false, notice: '' })
  }

  update = (inputs: ChangeInputs) => {
    this.inputs = inputs
  }

  /** The page has gone; the journal keeps what is still open. */
  close = () => this.runs.cancel()

  ask = () => {
    if (this.rules.mayStart) this.set({ ...idle, notice: '', confirming: this.inputs.product })
  }

  dismiss = () => {
    if (!this.state.busy) this.set(idle)
  }

  start = async () => {
    const { confirming } = this.state
    const { product, onStart } = this.inputs
    const { mayStart, isOutdated } = this.rules
    if (!mayStart || isOutdated || !confirming || !product) return
    await this.run('自动参与已启动，实际消耗与到账请查看参与结果。', confirming, () => {
      const input = startInput(product, confirming)
      // The trade password is asked for in a window of its own.
      this.set({ confirming: undefined })
      return onStart(input)
    })
  }

  stop = async () => {
    if (!this.rules.mayPause) return
    await this.run('已暂停后续参与，正在结算的一次可能已经完成。', undefined, this.inputs.onStop)
  }

  /** Sends the open operation again, which changes nothing twice. */
  recheck = async () => {
    const { pending, checkingPending, onRetryPending } = this.inputs
    if (this.state.busy || !pending || checkingPending) return
    await this.run('原操作已核对，请以最新进度与结果为准。', undefined, onRetryPending)
  }

  private get rules() {
    return changeRules(this.state, this.inputs)
  }

  private async run(notice: string, confirmed: AutoProduct | undefined, change: () => Promise<unknown>) {
    const run = this.runs.start()
    this.set({ busy: true, errorText: '', notice: '' })
    try {
      await change()
      if (!run.stale) this.set({ ...idle, notice })
    } catch (failure) {
      if (run.stale || isTradePasswordCancelled(failure)) return
      const isUncertain = isUncertainResult(failure)
      this.set({
        errorText: operationError(failure),
        isUncertain,
        confirming: isUncertain ? undefined : confirmed,
        rulesChanged: errorCode(failure) === 'CONFLICT',
      })
    } finally {
      this.set({ busy: false })
      if (!run.stale) this.inputs.onSettled()
    }
  }
}

import { BackendError, maintenanceMessage } from '#/core/backend/errors'

import { sessionChanged } from '../sessionErrors'
import type { ChannelKeeper } from './ChannelKeeper'
import { ForegroundBudget } from './ForegroundBudget'
import type { SessionCore } from './SessionCore'
import type { SessionEnd } from './SessionEnd'

const BUDGET_MS = 20_000
export const INCOMPLETE = '连接未完成，请重新登录'

/** A restored or new session must connect once before the app shows itself signed in. */
export class Verification {
  private cancelCurrent = () => {}

  constructor(
    private readonly core: SessionCore,
    private readonly channel: ChannelKeeper,
    private readonly sessionEnd: SessionEnd,
  ) {
    core.epochStarted.subscribe(by => {
      if (by === 'end') this.cancel()
    })
  }

  cancel = () => this.cancelCurrent()

  run = async () => {
    const { core } = this
    const mark = core.mark()
    let interrupt: (failure: Error) => void = () => {}
    const interrupted = new Promise<never>((_, reject) => {
      interrupt = reject
    })
    const budget = new ForegroundBudget(core.services.device, BUDGET_MS, () =>
      interrupt(new BackendError('连接超时，请重新登录', 'INITIAL_SESSION_TIMEOUT')),
    )
    const cancel = () => interrupt(sessionChanged())
    this.cancelCurrent = cancel
    try {
      await mark.still(Promise.race([this.connectInForeground(budget, () => mark.ended), interrupted]))
      core.verified = true
      core.publish({ hasVerifiedSession: true })
    } catch (failure) {
      if (!mark.ended) {
        const reason = 'initial session verification failed'
        await this.sessionEnd.terminate(maintenanceMessage(failure) ?? INCOMPLETE, reason)
      }
      throw failure
    } finally {
      budget.stop()
      if (this.cancelCurrent === cancel) this.cancelCurrent = () => {}
    }
  }

  /** An attempt during which the app left the foreground decides nothing: it is made again after the return. */
  private async connectInForeground(budget: ForegroundBudget, isOver: () => boolean) {
    for (;;) {
      await budget.foreground()
      if (isOver()) throw sessionChanged()
      const { departures } = budget
      let failure: unknown = new BackendError(INCOMPLETE)
      try {
        await this.channel.connect()
        await budget.foreground()
      } catch (reason) {
        failure = reason
      }
      if (isOver()) throw sessionChanged()
      if (this.core.held && this.channel.isReady) return
      if (budget.isForeground && budget.departures === departures) throw failure
    }
  }
}

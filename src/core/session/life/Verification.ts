import { BackendError, maintenanceMessage } from '#/core/backend/errors'
import { wait } from '#/platform/clock'

import { INCOMPLETE, sessionChanged } from '../sessionErrors'
import { type ChannelKeeper, mayBeTriedAgain } from './ChannelKeeper'
import { ForegroundBudget } from './ForegroundBudget'
import type { SessionCore } from './SessionCore'
import type { SessionEnd } from './SessionEnd'

const BUDGET_MS = 20_000
const RETRY_DELAY_MS = 1000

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
      if (!mark.ended) await this.sessionEnd.giveUp(failure, 'initial session verification failed')
      throw failure
    } finally {
      budget.stop()
      if (this.cancelCurrent === cancel) this.cancelCurrent = () => {}
    }
  }

  /** A phone often gets its network a moment after the app opens, so all of the time is used. */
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
      // An attempt during which the app left the foreground decides nothing.
      if (!budget.isForeground || budget.departures !== departures) continue
      if (!mayBeTriedAgain(failure) || maintenanceMessage(failure)) throw failure
      await wait(this.core.services.device.clock, RETRY_DELAY_MS)
    }
  }
}

import { Store } from '#/core/async/Store'
import type { TradePassword, TradePasswordCredentials } from '#/core/session/tradePassword'
import { tradePasswordCancelled } from '#/core/session/tradePasswordPayments'
import { tradePasswordError } from '#/core/session/tradePasswordProtocol'

interface Payment {
  summary: string
  /** Settles the caller when the payment has an outcome; fails when only the password was refused. */
  run(credentials: TradePasswordCredentials): Promise<void>
  reject(error: unknown): void
}

/** What the panel is open for: a payment, or without one the settings. */
export interface Verification {
  /** Tells one from the next, which may follow at once. */
  readonly id: number
  readonly payment?: Payment
  running: boolean
}

/** At most one confirmation or settings panel at a time; every payment settles exactly once. */
export class PaymentConfirmations extends Store<{ open: Verification | null }> implements TradePassword {
  private lastId = 0

  constructor() {
    super({ open: null })
  }

  confirmPayment = <T>(summary: string, operation: (credentials: TradePasswordCredentials) => Promise<T>) =>
    new Promise<T>((resolve, reject) => {
      if (this.state.open) throw new Error('请先完成当前交易验证')
      const run = async (credentials: TradePasswordCredentials) => {
        try {
          const result = await operation(credentials)
          if (this.take(verification)) resolve(result)
        } catch (failure) {
          if (this.state.open === verification && tradePasswordError(failure)) throw failure
          if (this.take(verification)) reject(failure)
        }
      }
      const verification: Verification = { id: ++this.lastId, payment: { summary, run, reject }, running: false }
      this.set({ open: verification })
    })

  openSettings = () => {
    if (!this.state.open) this.set({ open: { id: ++this.lastId, running: false } })
  }

  pay = async (tradePassword: string) => {
    const { open } = this.state
    if (!open?.payment || open.running) return
    open.running = true
    try {
      await open.payment.run({ tradePassword })
    } finally {
      open.running = false
    }
  }

  /** The user leaves the panel; a payment under way is waited for. */
  close = () => {
    if (!this.state.open?.running) this.drop()
  }

  /** Another session began, or the app goes: whatever still runs has lost its caller. */
  drop = () => {
    const { open } = this.state
    if (open && this.take(open)) open.payment?.reject(tradePasswordCancelled())
  }

  /** True for the one who ends this verification. */
  private take(verification: Verification) {
    if (this.state.open !== verification) return false
    this.set({ open: null })
    return true
  }
}

import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { errorCode, failureText } from '#/core/journal/codedError'
import { isUncertainResult } from '#/core/session/lifestyle'
import { isTradePasswordCancelled } from '#/core/session/tradePasswordPayments'

import { unchangedSeat } from '../bidding'
import type { BigPlayerOverview, BigPlayerSlot } from '../protocol'

export type SeatActionKind = 'bid' | 'refund'

interface SeatDialog {
  kind: SeatActionKind
  /** As it was when the user opened the dialog. */
  seat: BigPlayerSlot
}

interface SeatActionsState {
  dialog: SeatDialog | null
  /** As typed. */
  amount: string
  /** Shown in the dialog, or on the page when none is open. */
  error: string
  /** The server says that the seat is no longer what the user saw. */
  isConflict: boolean
  /** Nobody knows yet what came of the operation that the error is about. */
  isUncertain: boolean
  isRunning: boolean
}

/** "open" while nobody knows what came of it; "cancelled" also when the screen has gone: then there is nothing to say. */
export type Outcome = 'done' | 'failed' | 'open' | 'cancelled'

const closed = { dialog: null, error: '', isConflict: false, isUncertain: false }
const SEAT_CHANGED = new Set(['CONFLICT', 'NOT_FOUND'])

export const isSeatChanged = ({ dialog, isConflict }: SeatActionsState, data: BigPlayerOverview | undefined) =>
  dialog !== null && (isConflict || !data || !unchangedSeat(data, dialog.seat))

/** What the user is doing with a seat: one dialog, one operation at a time. */
export class SeatActions extends Store<SeatActionsState> {
  private readonly runs = new Runs()

  constructor() {
    super({ ...closed, amount: '', isRunning: false })
  }

  /** The screen has gone: what still runs changes nothing any more. */
  leave = () => this.runs.cancel()

  open = (kind: SeatActionKind, seat: BigPlayerSlot) => {
    const [least = ''] = (seat.nextMinimumBid ?? '').split('.')
    this.set({ ...closed, dialog: { kind, seat }, amount: kind === 'bid' ? least : '' })
  }

  close = () => this.set(closed)

  edit = (amount: string) => this.set({ amount, error: '' })

  /** The trade password is asked for in a dialog of its own, so the one of the bid makes way for it. */
  makeWay = () => this.set({ dialog: null })

  run = async (operation: () => Promise<unknown>): Promise<Outcome> => {
    const { dialog, isRunning } = this.state
    if (isRunning) return 'cancelled'
    const run = this.runs.start()
    this.set({ isRunning: true, error: '' })
    try {
      await operation()
      if (run.stale) return 'cancelled'
      this.set({ ...closed, isRunning: false })
      return 'done'
    } catch (failure) {
      if (run.stale) return 'cancelled'
      this.set({ isRunning: false })
      if (isTradePasswordCancelled(failure)) return 'cancelled'
      const isUncertain = isUncertainResult(failure)
      // The page's notice tells of an open outcome; only a check that brought nothing has more to say.
      const openText = dialog ? '' : '原操作暂未核对成功，请稍后重试。'
      this.set({
        isUncertain,
        dialog: isUncertain ? null : dialog,
        error: isUncertain ? openText : failureText(failure, '操作暂时未能完成，请稍后重试。'),
        isConflict: SEAT_CHANGED.has(errorCode(failure)),
      })
      return isUncertain ? 'open' : 'failed'
    }
  }
}

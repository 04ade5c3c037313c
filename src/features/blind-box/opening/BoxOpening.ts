import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import type { AmountText } from '#/core/backend/walletAmounts'
import { errorCode } from '#/core/journal/codedError'
import type { PendingOperation } from '#/core/session/lifestyle'
import { isTradePasswordCancelled } from '#/core/session/tradePasswordPayments'

import type { BlindBoxEquipment, BlindBoxOpenReceipt, BlindBoxPrize, BlindBoxZone } from '../protocol'
import { isUnconfirmed, openError } from './openError'
import { cannotAfford, type OpenInput, validateBlindBoxOpen } from './openInput'

/** What the newest render of the zone page knows. */
export interface OpeningInputs {
  zone?: BlindBoxZone
  availableCandy?: AmountText
  loading: boolean
  error?: string
  /** An opening whose outcome is open. */
  pending?: PendingOperation
  pendingError?: string
  checkingPending: boolean
  onOpen: (input: OpenInput) => Promise<BlindBoxOpenReceipt>
  onRetryPending: () => Promise<BlindBoxOpenReceipt>
  /** Reads the zone and the journal again. */
  onRetry: () => void
}

export interface Reveal {
  equipment: BlindBoxEquipment
  /** The zone's pool, which runs past before the prize; empty when the box came from elsewhere. */
  prizes: readonly BlindBoxPrize[]
}

export interface OpeningState {
  /** The zone as the user saw it when they asked for a box; they are being asked whether to pay. */
  confirming?: BlindBoxZone
  reveal?: Reveal
  won?: BlindBoxEquipment
  busy: boolean
  errorText: string
  /** The error is about an opening that may be paid for. */
  unconfirmed: boolean
  /** The server knows another offer than the page. */
  outdated: boolean
}

const idle = { confirming: undefined, errorText: '', unconfirmed: false, outdated: false }
const OFFER_CHANGES = new Set(['CONFLICT', 'NOT_FOUND'])

/** What the user can do now. */
export const openingRules = (state: OpeningState, inputs: OpeningInputs) => {
  const { zone, availableCandy, loading, error, pending, pendingError, checkingPending } = inputs
  const { confirming, reveal, won, busy } = state
  const isLoaded = zone !== undefined && availableCandy !== undefined
  return {
    blocked: busy || !!pending || !!pendingError || checkingPending || !!reveal || !!won,
    ready: isLoaded && !loading && !error,
    candyShort: isLoaded && cannotAfford(zone, availableCandy),
    offerChanged: confirming !== undefined && zone?.configVersion !== confirming.configVersion,
  }
}

/** One box from the first press to the prize: asked, paid, revealed, shown. */
export class BoxOpening extends Store<OpeningState> {
  private readonly runs = new Runs()

  constructor(private inputs: OpeningInputs) {
    super({ ...idle, busy: false })
  }

  update = (inputs: OpeningInputs) => {
    this.inputs = inputs
  }

  /** The page has gone; the journal keeps what is still open. */
  close = () => this.runs.cancel()

  ask = () => {
    const { ready, blocked } = this.rules
    if (ready && !blocked) this.set({ ...idle, confirming: this.inputs.zone })
  }

  dismiss = () => this.set(idle)

  pay = async () => {
    const { zone, availableCandy, onOpen } = this.inputs
    const { confirming, outdated } = this.state
    const { ready, blocked, offerChanged } = this.rules
    if (!ready || blocked || offerChanged || outdated || !confirming || !zone || availableCandy === undefined) return
    await this.run(confirming, () => {
      const input = validateBlindBoxOpen(zone, confirming, availableCandy)
      this.set({ confirming: undefined })
      return onOpen(input)
    })
  }

  /** Sends the open operation again, which neither pays nor draws twice. */
  recheck = async () => {
    const { checkingPending, onRetryPending } = this.inputs
    const { busy, reveal, won } = this.state
    if (!busy && !reveal && !won && !checkingPending) await this.run(undefined, onRetryPending)
  }

  endReveal = () => this.set({ won: this.state.reveal?.equipment, reveal: undefined })

  closeResult = () => this.set({ won: undefined })

  /** The hardware back button while something lies over the page. */
  back = () => {
    const { busy, reveal, confirming } = this.state
    if (busy) return
    if (reveal) this.endReveal()
    else if (confirming) this.dismiss()
    else this.closeResult()
  }

  private get rules() {
    return openingRules(this.state, this.inputs)
  }

  private async run(confirmed: BlindBoxZone | undefined, open: () => Promise<BlindBoxOpenReceipt>) {
    const run = this.runs.start()
    const pool = confirmed ?? this.inputs.zone
    this.set({ busy: true, errorText: '', unconfirmed: false })
    try {
      const { equipment } = await open()
      if (run.stale) return
      const prizes = pool?.id === equipment.zoneId ? pool.prizes : []
      this.set({ ...idle, reveal: { equipment, prizes } })
    } catch (failure) {
      if (run.stale || isTradePasswordCancelled(failure)) return
      const unconfirmed = isUnconfirmed(failure, !confirmed)
      this.set({
        errorText: openError(failure, unconfirmed),
        unconfirmed,
        confirming: unconfirmed ? undefined : confirmed,
        outdated: OFFER_CHANGES.has(errorCode(failure)),
      })
      this.inputs.onRetry()
    } finally {
      this.set({ busy: false })
    }
  }
}

import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import type { LifestyleApi, PendingOperation } from '#/core/session/lifestyle'

import { addedBidAmount } from './bidding'
import { APPLY_FOR_REFUND, BID, BIG_PLAYER_SCOPE, type BigPlayerOverview, RECORDS } from './protocol'

export interface OperationsState {
  /** The operation whose outcome is open. */
  pending?: PendingOperation
  /** Why the journal could not be read; empty otherwise. */
  pendingError: string
  /** Until it is known whether an operation is open. */
  checkingPending: boolean
}

type Data = Record<string, unknown>

/** What the records list after the operation, so that they are current when the user opens them. */
const recordKinds = new Map([
  [BID, 'bids'],
  [APPLY_FOR_REFUND, 'refunds'],
])

const bidSummary = (data: Data, overview: BigPlayerOverview | undefined) => {
  const slot = overview?.slots.find(({ slotId }) => slotId === data.slotId)
  if (!overview || !slot) return undefined
  const amount = String(data.amount)
  const added = addedBidAmount(overview, slot, amount)
  return `大玩家 · 第 ${slot.slotId} 位\n目标总押金 ${amount} 糖果\n本次新增冻结 ${added} 糖果`
}

/** Sends bids, refund applications and contacts, one at a time, and knows the one whose outcome is open. */
export class BigPlayerOperations extends Store<OperationsState> {
  private readonly reads = new Runs()

  constructor() {
    super({ pendingError: '', checkingPending: true })
  }

  close = () => this.reads.cancel()

  readJournal = async (api: LifestyleApi) => {
    const run = this.reads.start()
    // A known answer stands while it is read again: the journal itself refuses a second operation.
    if (this.state.pendingError) this.set({ checkingPending: true })
    try {
      const pending = (await api.getPending(BIG_PLAYER_SCOPE)).find(({ scope }) => scope === BIG_PLAYER_SCOPE)
      if (!run.stale) this.set({ pending, pendingError: '', checkingPending: false })
    } catch {
      // The text tells what to do; why the device refused helps nobody.
      if (run.stale) return
      this.set({ pendingError: '上次操作暂时无法核对，请重新加载后再操作。', checkingPending: false })
    }
  }

  send = (api: LifestyleApi, code: string, data: Data, overview?: BigPlayerOverview) =>
    this.settle(api, code, async () => {
      const summary = code === BID ? bidSummary(data, overview) : undefined
      await api.mutate(code, data, BIG_PLAYER_SCOPE, summary)
    })

  /** Sends the open operation again, under its first request id. */
  check = (api: LifestyleApi) =>
    this.settle(api, this.state.pending?.code ?? '', async () => {
      if (!api.ready) await api.reconnect()
      await api.retryPending(BIG_PLAYER_SCOPE)
    })

  /** The journal has been read again when this settles, so an open outcome is known together with its failure. */
  private async settle(api: LifestyleApi, code: string, step: () => Promise<void>) {
    try {
      await step()
      const kind = recordKinds.get(code)
      if (kind) await Promise.allSettled([api.request('220115'), api.request(RECORDS, { kind, offset: 0 })])
    } finally {
      await this.readJournal(api)
    }
  }
}

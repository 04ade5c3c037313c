import { apiLog } from '#/core/backend/startupLog'
import { isRecord } from '#/core/read/fields'

import type { SessionCore } from '../life/SessionCore'
import { betterServerClock, startServerClock } from '../snapshot/serverClock'
import type { BootstrapSnapshot, ServerRecord } from '../types'
import { categoryRate, type HomeSummary, readHomeSummary, withCategoryRate } from './homeSummary'

/** No push is on its way for longer: the heartbeat gives such a channel up. */
const LATEST_MS = 10_000

const merged = <Held extends ServerRecord | null | undefined>(held: Held, change: ServerRecord) =>
  (held && { ...held, ...change }) as Held

/**
 * Rates and counts that the server pushes, by revision. What comes between a connection and its snapshot waits: a newer
 * summary then wins over the snapshot, an older one is dropped.
 */
export class HomeSummaries {
  private lastRevision = -1
  private isOpen = false
  private readonly waiting = new Map<number, HomeSummary>()

  constructor(private readonly core: SessionCore) {
    core.epochStarted.subscribe(() => {
      this.lastRevision = -1
      this.hold()
    })
  }

  /** A new connection: its snapshot comes first. */
  hold() {
    this.isOpen = false
    this.waiting.clear()
  }

  release() {
    this.isOpen = true
    const summaries = [...this.waiting.values()].sort((a, b) => a.revision - b.revision)
    this.waiting.clear()
    summaries.forEach(summary => this.apply(summary))
  }

  receive(data: unknown) {
    const summary = readHomeSummary(data)
    if (!summary) apiLog('home-summary-push-ignored', { reason: 'invalid payload' })
    else if (this.isOpen) this.apply(summary)
    else if (summary.revision > this.lastRevision) this.waiting.set(summary.revision, summary)
  }

  private apply({ revision, serverTime, card, ...summary }: HomeSummary) {
    const { core, lastRevision } = this
    if (revision <= lastRevision) {
      apiLog('home-summary-push-ignored', { reason: 'stale revision', revision, lastRevision })
      return
    }
    this.lastRevision = revision
    const { productionRate, mineProductionRate, friendCount, mineFriendCount } = summary
    const { ownDailyRate, directDailyRate, indirectDailyRate } = mineProductionRate
    const rates = { ownDailyRate, directDailyRate, indirectDailyRate, calculatedAt: serverTime }
    const counts = { directCount: friendCount.direct, indirectCount: friendCount.indirect }
    const vein = { totalDailyRate: productionRate.congVeinDailyRate, calculatedAt: serverTime }
    const shown = { productionRate, mineProductionRate, friendCount, mineFriendCount }
    const { income, referral, congVeinSummary } = core.published
    const { clock } = core.services.device
    core.publish({
      ...shown,
      cardSummary: card,
      cardCount: card.activatableCount,
      serverClock: betterServerClock(core.published.serverClock, startServerClock(serverTime, clock), clock, LATEST_MS),
      income: merged(income, rates),
      referral: merged(referral, counts),
      congVeinSummary: merged(congVeinSummary, vein),
    })
    core.updateSnapshot(snapshot => ({
      ...snapshot,
      serverTime,
      incomeState: { ...snapshot.incomeState, ...rates },
      referral: { ...snapshot.referral, ...counts },
      congVeinSummary: merged(snapshot.congVeinSummary, vein),
      summary: { ...snapshot.summary, ...shown, card },
    }))
    apiLog('home-summary-push-applied', { revision })
  }

  /** One category's daily rate changed. */
  receiveIncomeRate(data: unknown) {
    const { core } = this
    if (!isRecord(data)) return
    const { userId, category, rateAfter } = data
    const owner = core.snapshot?.user.id
    if (userId && owner !== undefined && userId !== owner) {
      apiLog('income-rate-push-ignored', { reason: 'user mismatch', category })
      return
    }
    const field = categoryRate(category)
    if (typeof rateAfter !== 'string' || !rateAfter || !field) return
    const { income, productionRate, mineProductionRate } = core.published
    core.publish({
      income: merged(income, { [field]: rateAfter }),
      productionRate: withCategoryRate(productionRate, field, rateAfter),
      mineProductionRate: withCategoryRate(mineProductionRate, field, rateAfter),
    })
    core.updateSnapshot(({ summary, incomeState, ...snapshot }: BootstrapSnapshot) => ({
      ...snapshot,
      incomeState: merged(incomeState, { [field]: rateAfter }),
      summary: {
        ...summary,
        productionRate: withCategoryRate(summary?.productionRate, field, rateAfter),
        mineProductionRate: withCategoryRate(summary?.mineProductionRate, field, rateAfter),
      },
    }))
  }
}

import { useState } from 'react'

import { CODES } from '#/core/backend/commands/codes'
import { useLifestyleApi } from '#/core/session/lifestyle'
import { device } from '#/platform/device'

import {
  type BusinessClock,
  promotionBusinessDate,
  type PromotionFilters,
  promotionId,
  promotionRewardRequest,
  type PromotionScope,
  serverInstant,
} from '../filters'
import { readPromotionRewards } from '../protocol'
import { usePromotionOverviewLoader } from '../usePromotionOverviewLoader'
import { usePromotionPage } from '../usePromotionPage'

/** The newest clock that a reply brought, and how long ago. */
class HeldClock {
  private held: { clock: BusinessClock; arrivedAt: number } | null = null

  get known() {
    return this.held !== null
  }

  /** A reply that was overtaken by a newer one moves no date back. */
  hold(clock: BusinessClock) {
    if (this.held && serverInstant(clock) < serverInstant(this.held.clock)) return
    this.held = { clock, arrivedAt: device.clock.monotonic() }
  }

  today = () =>
    this.held ? promotionBusinessDate(this.held.clock, device.clock.monotonic() - this.held.arrivedAt) : ''
}

/** The rewards of the user, or those that one friend brought. */
export const useRewards = (filters: PromotionFilters, friendId?: string, scope: PromotionScope = 'SELF') => {
  const { request } = useLifestyleApi()
  const loadOverview = usePromotionOverviewLoader()
  const [clock] = useState(() => new HeldClock())

  const load = async (offset: number) => {
    if (friendId !== undefined) promotionId(friendId)
    const isRelative = filters.period !== 'ALL' && filters.period !== 'CUSTOM'
    if (isRelative && !clock.known) clock.hold(await loadOverview())
    const readFor = async (today: string) => {
      const reply = await request(
        CODES.promotionRewards,
        promotionRewardRequest(filters, today, offset, friendId, scope),
      )
      const page = readPromotionRewards(reply)
      clock.hold(page)
      return page
    }
    const today = clock.today()
    const page = await readFor(today)
    // The phone's clock stands still while it sleeps, so only the reply tells that another day has begun.
    return isRelative && clock.today() > today ? readFor(clock.today()) : page
  }
  return usePromotionPage(load, [JSON.stringify(filters), friendId ?? null, scope], 'promotion:rewards')
}

import { useState } from 'react'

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
    const page = readPromotionRewards(
      await request('260103', promotionRewardRequest(filters, clock.today(), offset, friendId, scope)),
    )
    clock.hold(page)
    return page
  }
  return usePromotionPage(load, [JSON.stringify(filters), friendId ?? null, scope], 'promotion:rewards')
}

/*
 * Connects the team screen to the server. It holds the filters, loads a checked page for them
 * through `usePromotionPage`, and turns a pressed friend into a path. Typed text goes to the field
 * at once but reaches the request after a pause.
 */
import { useEffect, useState } from 'react'

import { CODES } from '#/core/backend/commands/codes'
import { useLifestyleApi } from '#/core/session/lifestyle'
import { device } from '#/platform/device'
import type { AppPath } from '#/ui/appPaths'

import { PROMOTION_PAGE_SIZE } from '../filters'
import { readPromotionTeam } from '../protocol'
import { usePromotionPage } from '../usePromotionPage'
import { type EffectiveFilter, PromotionTeamScreen } from './PromotionTeamScreen'

const TYPING_PAUSE_MS = 300

/** What stands still for a moment, so that typing a word sends one request. */
const useSettledText = (text: string) => {
  const [settled, setSettled] = useState(text)
  useEffect(() => {
    // Each change clears the timer of the text before it, so just the last text of a burst is
    // settled.
    const timer = device.clock.setTimeout(() => setSettled(text), TYPING_PAUSE_MS)
    return () => device.clock.clear(timer)
  }, [text])
  return settled
}

export interface LivePromotionTeamProps {
  initialDepth?: 1 | 2
  onBack: () => void
  onNavigate: (path: AppPath) => void
}

export const LivePromotionTeam = ({ initialDepth = 1, onBack, onNavigate }: LivePromotionTeamProps) => {
  const { request } = useLifestyleApi()
  // `initialDepth` counts at the first render; later changes of the prop are ignored.
  const [depth, setDepth] = useState(initialDepth)
  const [typed, setTyped] = useState('')
  const [effective, setEffective] = useState<EffectiveFilter>('all')
  // Trimmed after settling, so an added space gives the same keyword and no new list.
  const keyword = useSettledText(typed).trim()

  // With 'all' the `effective` field is left out altogether.
  const load = async (offset: number) =>
    readPromotionTeam(
      await request(CODES.promotionTeam, {
        depth,
        keyword,
        ...(effective !== 'all' && { effective: effective === 'true' }),
        offset,
        limit: PROMOTION_PAGE_SIZE,
      }),
    )
  // These are the values `load` reads besides the offset; a new filter belongs in both places.
  const { page, loading, error, onPage, onRefresh } = usePromotionPage(
    load,
    [depth, keyword, effective],
    'promotion:team',
  )

  return (
    <PromotionTeamScreen
      page={page}
      loading={loading}
      error={error}
      depth={depth}
      keyword={typed}
      effective={effective}
      onDepth={setDepth}
      onKeyword={setTyped}
      onEffective={setEffective}
      onPage={onPage}
      onRefresh={onRefresh}
      onBack={onBack}
      onFriend={id => onNavigate(`/promotion-friend?friendId=${encodeURIComponent(id)}`)}
    />
  )
}

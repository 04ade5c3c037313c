import { useState } from 'react'

import { CODES } from '#/core/backend/commands/codes'
import { idText } from '#/core/read/fields'
import { isQueryBusy, useLifestyleApi, useLiveQuery } from '#/core/session/lifestyle'
import type { AppPath } from '#/ui/appPaths'

import { emptyPromotionFilters, type PromotionFilters, promotionId } from '../filters'
import { useRewards } from '../income/useRewards'
import { readPromotionFriend } from '../protocol'
import { useMidnightRefresh } from '../useMidnightRefresh'
import { type FriendScope, PromotionFriendScreen } from './PromotionFriendScreen'

export interface LivePromotionFriendProps {
  friendId: string
  onBack: () => void
  onNavigate: (path: AppPath) => void
}

export const LivePromotionFriend = ({ friendId, onBack, onNavigate }: LivePromotionFriendProps) => {
  const { request } = useLifestyleApi()
  const [scope, setScope] = useState<FriendScope>('SELF')
  const [filters, setFilters] = useState<PromotionFilters>(emptyPromotionFilters)
  const detail = useLiveQuery(
    async () => readPromotionFriend(await request(CODES.promotionFriend, { friendId: promotionId(friendId) })),
    [friendId],
    { cacheKey: 'promotion:friend' },
  )
  useMidnightRefresh(detail.data, detail.revalidate)
  const { errorCode, ...rewards } = useRewards(filters, friendId, scope)

  return (
    <PromotionFriendScreen
      {...rewards}
      data={detail.data}
      detailLoading={isQueryBusy(detail)}
      detailError={detail.error}
      unavailable={idText(friendId) === null || detail.errorCode === 'NOT_FOUND' || errorCode === 'NOT_FOUND'}
      scope={scope}
      onScope={setScope}
      filters={filters}
      onFilters={setFilters}
      onRefresh={() => {
        void detail.refresh()
        rewards.onRefresh()
      }}
      onBack={onBack}
      onTeam={() => onNavigate('/promotion-team')}
      onFriend={id => onNavigate(`/promotion-friend?friendId=${encodeURIComponent(id)}`)}
    />
  )
}

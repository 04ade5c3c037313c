import { useState } from 'react'

import type { AppPath } from '#/ui/appPaths'

import { emptyPromotionFilters, type PromotionFilters, type PromotionSource } from '../filters'
import { PromotionIncomeScreen } from './PromotionIncomeScreen'
import { useRewards } from './useRewards'

export interface LivePromotionIncomeProps {
  initialSource?: PromotionSource | ''
  onBack: () => void
  onNavigate: (path: AppPath) => void
}

export const LivePromotionIncome = ({ initialSource = '', onBack, onNavigate }: LivePromotionIncomeProps) => {
  const [filters, setFilters] = useState<PromotionFilters>({ ...emptyPromotionFilters, sourceType: initialSource })
  const { errorCode: _errorCode, ...rewards } = useRewards(filters)
  return (
    <PromotionIncomeScreen
      {...rewards}
      filters={filters}
      onFilters={setFilters}
      onBack={onBack}
      onFriend={id => onNavigate(`/promotion-friend?friendId=${encodeURIComponent(id)}`)}
    />
  )
}

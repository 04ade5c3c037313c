import { useState } from 'react'

import { emptyPromotionFilters, type PromotionFilters, type PromotionSource, promotionSources } from '../filters'
import { PromotionIncomeScreen } from './PromotionIncomeScreen'
import { useRewards } from './useRewards'

/** The source that a link asks for; any other text means all of them. */
export const sourceOfLink = (text: unknown): PromotionSource | '' =>
  promotionSources.find(source => source === text) ?? ''

export interface LivePromotionIncomeProps {
  initialSource?: PromotionSource | ''
  onBack: () => void
  onNavigate: (path: string) => void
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

import { useLocalSearchParams } from 'expo-router'
import { promotionSourceOf } from '#/features/promotion/filters'
import { LivePromotionIncome } from '#/features/promotion/income/LivePromotionIncome'
import { goBackOr, openPath } from '#/shell/navigation/paths'

export default function PromotionIncomeRoute() {
  const { sourceType } = useLocalSearchParams()
  return (
    <LivePromotionIncome
      initialSource={promotionSourceOf(sourceType)}
      onNavigate={openPath}
      onBack={() => goBackOr('/promotion')}
    />
  )
}

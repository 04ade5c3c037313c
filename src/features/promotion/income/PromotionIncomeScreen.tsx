import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { LifestylePage } from '#/ui/page/LifestylePage'
import { IconButton } from '#/ui/press/Buttons'

import { usePull } from '../frame/usePull'
import { IncomeBody, type IncomeBodyProps } from './IncomeBody'

export interface PromotionIncomeScreenProps extends Omit<IncomeBodyProps, 'compact' | 'hideSourceUser'> {
  onBack: () => void
}

/** Every reward that has reached the wallet. */
export const PromotionIncomeScreen = ({ onBack, ...body }: PromotionIncomeScreenProps) => {
  const insets = useSafeAreaInsets()
  const pull = usePull(body.loading, body.onRefresh)
  return (
    <LifestylePage
      title="推广收益"
      action={<IconButton icon="arrow-back" label="返回" onPress={onBack} />}
      bottomInset={insets.bottom + 8}
      {...pull}
    >
      <IncomeBody {...body} />
    </LifestylePage>
  )
}

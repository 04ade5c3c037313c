import { LiveActivationCodes } from '#/features/activation/LiveActivationCodes'
import { LiveCommerceAccountFlow } from '#/features/shop/account/LiveCommerceAccountFlow'
import { LiveMovementAccountFlow } from '#/features/sport/account/LiveMovementAccountFlow'
import type { LifestylePageKey } from '../navigation/routeGate'

export interface AccountFlowProps {
  page: LifestylePageKey
  id?: string
  filter?: string
  onNavigate: (path: string) => void
  onBack: () => void
}

/** The feature that draws an account page. */
export const AccountFlow = (props: AccountFlowProps) => {
  switch (props.page) {
    case 'levels':
    case 'movement-records':
    case 'incentive-records':
    case 'records':
    case 'asset-records':
    case 'transfer':
    case 'transfer-records':
      return <LiveMovementAccountFlow {...props} />
    case 'activation-codes':
    case 'activation-transfer':
    case 'activation-records':
      return <LiveActivationCodes {...props} page={props.page} />
    default:
      return <LiveCommerceAccountFlow {...props} />
  }
}

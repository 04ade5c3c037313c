import { ComingPage } from '../navigation/ComingPage'
import type { LifestylePageKey } from '../navigation/routeGate'

export interface AccountFlowProps {
  page: LifestylePageKey
  id?: string
  filter?: string
  onNavigate: (path: string) => void
  onBack: () => void
}

/** The feature that draws an account page. */
export const AccountFlow = (_props: AccountFlowProps) => <ComingPage />

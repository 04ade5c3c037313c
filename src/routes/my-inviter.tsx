import { LiveMyInviter } from '#/features/promotion/inviter/LiveMyInviter'
import { goBackOr } from '#/shell/navigation/paths'

export default function MyInviterRoute() {
  return <LiveMyInviter onBack={() => goBackOr('/?tab=profile')} />
}

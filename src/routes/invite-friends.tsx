import { LiveInviteFriends } from '#/features/promotion/invite/LiveInviteFriends'
import { goBackOr } from '#/shell/navigation/paths'

export default function InviteFriendsPage() {
  return <LiveInviteFriends onBack={() => goBackOr('/promotion')} />
}

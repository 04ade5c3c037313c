import { useLocalSearchParams } from 'expo-router'
import { LivePromotionFriend } from '#/features/promotion/friend/LivePromotionFriend'
import { goBackOr, openPath, replacePath } from '#/shell/navigation/paths'

export default function PromotionFriendRoute() {
  const params = useLocalSearchParams()
  const friendId = typeof params.friendId === 'string' ? params.friendId : ''
  return (
    <LivePromotionFriend
      key={friendId}
      friendId={friendId}
      onNavigate={path => (path === '/promotion-team' ? replacePath(path) : openPath(path))}
      onBack={() => goBackOr('/promotion-team')}
    />
  )
}

import { LiveSocialInfoScreen } from '#/features/big-player/social/LiveSocialInfoScreen'
import { PageColumn } from '#/shell/navigation/PageColumn'
import { goBackOr } from '#/shell/navigation/paths'

export default function SocialInfoPage() {
  return (
    <PageColumn>
      <LiveSocialInfoScreen onBack={() => goBackOr('/?tab=profile')} />
    </PageColumn>
  )
}

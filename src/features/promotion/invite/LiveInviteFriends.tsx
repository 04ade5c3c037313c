import { isQueryBusy, useLiveQuery } from '#/core/session/lifestyle'
import { readInviteShareInfo } from '#/core/session/profile/inviteShare'
import { useSessionValue } from '#/core/session/useAppSession'

import { InviteFriendsScreen } from './InviteFriendsScreen'

export const LiveInviteFriends = ({ onBack }: { onBack: () => void }) => {
  const refreshUserProfile = useSessionValue(session => session.refreshUserProfile)
  const known = useSessionValue(session => session.inviteShare)
  const query = useLiveQuery(async () => readInviteShareInfo(await refreshUserProfile(true)), [], {
    cacheKey: 'promotion:invite',
    pollMs: 0,
    refreshOnRevision: false,
  })
  const { inviteCode, inviteUrl } = query.data ?? known
  return (
    <InviteFriendsScreen
      inviteCode={inviteCode}
      inviteUrl={inviteUrl}
      loading={isQueryBusy(query)}
      error={query.error}
      onRefresh={() => void query.refresh()}
      onBack={onBack}
    />
  )
}

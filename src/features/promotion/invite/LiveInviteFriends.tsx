import { isQueryBusy, useLiveQuery } from '#/core/session/lifestyle'
import { useSessionValue } from '#/core/session/useAppSession'

import { InviteFriendsScreen } from './InviteFriendsScreen'

export const LiveInviteFriends = ({ onBack }: { onBack: () => void }) => {
  const refreshUserProfile = useSessionValue(session => session.refreshUserProfile)
  // The session keeps the newest invitation: a reply that a change has overtaken comes without one.
  const { inviteCode, inviteUrl } = useSessionValue(session => session.inviteShare)
  const query = useLiveQuery(() => refreshUserProfile(true), [], {
    cacheKey: 'promotion:invite',
    pollMs: 0,
    refreshOnRevision: false,
  })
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

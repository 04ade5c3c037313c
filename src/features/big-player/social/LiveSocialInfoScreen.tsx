import { CODES } from '#/core/backend/commands/codes'
import { useLifestyleApi } from '#/core/session/lifestyle'

import { useBigPlayerPage } from '../useBigPlayerPage'
import { SocialInfoScreen } from './SocialInfoScreen'

const LiveContacts = ({ onBack }: { onBack: () => void }) => {
  const { data, feedback, execute } = useBigPlayerPage()
  return (
    <SocialInfoScreen
      {...feedback}
      profile={data?.mine.profile}
      onBack={onBack}
      onSaveProfile={contacts => execute(CODES.saveSeatContact, contacts)}
    />
  )
}

/** Nothing that one user typed is left for the next. */
export const LiveSocialInfoScreen = ({ onBack }: { onBack: () => void }) => {
  const { sessionKey } = useLifestyleApi()
  return <LiveContacts key={sessionKey} onBack={onBack} />
}

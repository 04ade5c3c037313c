import { useEffect, useState, useSyncExternalStore } from 'react'

import { CODES } from '#/core/backend/commands/codes'
import { isRecord } from '#/core/read/fields'
import { useLifestyleApi, useLiveQuery, useStandingFailure } from '#/core/session/lifestyle'
import { useSessionValue } from '#/core/session/useAppSession'

import { InviterBinding } from './InviterBinding'
import { MyInviterScreen } from './MyInviterScreen'
import { readReferralInfo } from './referral'

export interface LiveMyInviterProps {
  onBack: () => void
}

/** Nothing of one sign-in is shown in the next. */
export const LiveMyInviter = (props: LiveMyInviterProps) => {
  const { sessionKey } = useLifestyleApi()
  return <MyInviter key={sessionKey} {...props} />
}

const MyInviter = ({ onBack }: LiveMyInviterProps) => {
  const api = useLifestyleApi()
  const refreshUserProfile = useSessionValue(session => session.refreshUserProfile)
  const applyTeamCounts = useSessionValue(session => session.applyTeamCountsSnapshot)
  const epoch = useSessionValue(session => session.sessionEpoch)
  const [binding] = useState(() => new InviterBinding())
  const { busy, uncertain, error: bindError, latest } = useSyncExternalStore(binding.subscribe, binding.getSnapshot)

  const refreshAccount = () =>
    Promise.allSettled([
      refreshUserProfile(true),
      api.request(CODES.promotion).then(reply => applyTeamCounts(isRecord(reply) && reply.teamCounts, epoch)),
    ])
  const { data, loading, error, refresh } = useLiveQuery(
    async () => {
      const read = readReferralInfo(await api.request(CODES.inviter))
      if (binding.settle() && read.bound) void refreshAccount()
      return read
    },
    [],
    { cacheKey: 'account:inviter:v246', pollMs: 0, refreshOnRevision: false },
  )
  const referral = latest ?? data

  useEffect(() => binding.open(), [binding])
  useEffect(() => binding.forget(), [binding, data])

  const canBind = referral?.canBind === true && !loading && !error
  return (
    <MyInviterScreen
      referral={referral}
      loading={loading}
      failed={error !== undefined}
      busy={busy}
      uncertain={uncertain}
      bindError={useStandingFailure(bindError, api)}
      onBind={text => {
        if (canBind) void binding.bind(api, text, () => Promise.all([refresh(), refreshAccount()]))
      }}
      onEdit={binding.edit}
      onRefresh={() => void refresh()}
      onBack={onBack}
    />
  )
}

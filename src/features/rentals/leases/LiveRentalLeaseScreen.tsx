import { useEffect, useState, useSyncExternalStore } from 'react'

import { CODES } from '#/core/backend/commands/codes'
import { isQueryBusy, useLifestyleApi, useLiveQuery } from '#/core/session/lifestyle'

import { readRentalLease, rentalId } from '../protocol'
import { LeaseClaim } from './LeaseClaim'
import { RentalLeaseScreen } from './RentalLeaseScreen'

export interface LiveRentalLeaseScreenProps {
  /** Empty when the address names no lease. */
  id: string
  onRecords: () => void
  onBack: () => void
}

const Lease = ({ id, ...navigation }: LiveRentalLeaseScreenProps) => {
  const api = useLifestyleApi()
  const { request } = api
  const query = useLiveQuery(async () => readRentalLease(await request(CODES.rentalLease, { id: rentalId(id) })), [id])
  const { data, error, refresh } = query
  const [claim] = useState(() => new LeaseClaim(id))
  const state = useSyncExternalStore(claim.subscribe, claim.getSnapshot)

  useEffect(() => claim.leave, [claim])
  // The record is another one after every change that could have settled a claim.
  useEffect(() => void claim.recall(api), [claim, api])

  return (
    <RentalLeaseScreen
      {...navigation}
      lease={data}
      claim={state}
      onClaim={() => data && void claim.claim(api, data, refresh)}
      loading={isQueryBusy(query)}
      error={error}
      onRetry={() => void refresh()}
    />
  )
}

/** Nothing of one lease or sign-in is shown in the next. */
export const LiveRentalLeaseScreen = (props: LiveRentalLeaseScreenProps) => {
  const { sessionKey } = useLifestyleApi()
  return <Lease key={`${sessionKey}:${props.id}`} {...props} />
}

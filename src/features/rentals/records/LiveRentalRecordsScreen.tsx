import { useState } from 'react'

import { CODES } from '#/core/backend/commands/codes'
import { isQueryBusy, useLifestyleApi, useLiveQuery } from '#/core/session/lifestyle'

import { readRentalPage, readRentalRecord, rentalId } from '../protocol'
import { RentalRecordsScreen } from './RentalRecordsScreen'

export interface LiveRentalRecordsScreenProps {
  /** Absent for the records of all leases. */
  leaseId?: string
  onBack: () => void
}

const Records = ({ leaseId = '', onBack }: LiveRentalRecordsScreenProps) => {
  const { request } = useLifestyleApi()
  const [offset, setOffset] = useState(0)
  const query = useLiveQuery(
    async () => {
      const filter = leaseId ? { leaseId: rentalId(leaseId) } : {}
      return readRentalPage(await request(CODES.rentalClaims, { ...filter, offset }), readRentalRecord)
    },
    [leaseId, offset],
    { cacheKey: 'rental:records' },
  )
  const { data, error, refresh } = query
  return (
    <RentalRecordsScreen
      page={data}
      onPage={setOffset}
      onBack={onBack}
      loading={isQueryBusy(query)}
      error={error}
      onRetry={() => void refresh()}
    />
  )
}

export const LiveRentalRecordsScreen = (props: LiveRentalRecordsScreenProps) => {
  const { sessionKey } = useLifestyleApi()
  return <Records key={`${sessionKey}:${props.leaseId ?? ''}`} {...props} />
}

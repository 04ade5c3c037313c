import { useState } from 'react'

import { CODES } from '#/core/backend/commands/codes'
import { isQueryBusy, useLifestyleApi, useLiveQuery } from '#/core/session/lifestyle'

import { readRentalLease, readRentalPage } from '../protocol'
import { type LeaseFilter, MyRentalsScreen, type MyRentalsScreenProps } from './MyRentalsScreen'

type Navigation = Pick<MyRentalsScreenProps, 'onOpenLease' | 'onRecords' | 'onBack'>

const Leases = (navigation: Navigation) => {
  const { request } = useLifestyleApi()
  const [{ filter, offset }, show] = useState({ filter: '' as LeaseFilter, offset: 0 })
  const query = useLiveQuery(
    async () =>
      readRentalPage(await request(CODES.rentalLeases, { ...(filter && { status: filter }), offset }), readRentalLease),
    [filter, offset],
    { cacheKey: 'rental:leases' },
  )
  const { data, error, refresh } = query
  return (
    <MyRentalsScreen
      {...navigation}
      page={data}
      filter={filter}
      onFilter={chosen => show({ filter: chosen, offset: 0 })}
      onPage={next => show({ filter, offset: next })}
      loading={isQueryBusy(query)}
      error={error}
      onRetry={() => void refresh()}
    />
  )
}

export const LiveMyRentalsScreen = (navigation: Navigation) => {
  const { sessionKey } = useLifestyleApi()
  return <Leases key={sessionKey} {...navigation} />
}

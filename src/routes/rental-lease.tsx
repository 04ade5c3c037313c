import { router, useLocalSearchParams } from 'expo-router'
import { LiveRentalLeaseScreen } from '#/features/rentals/leases/LiveRentalLeaseScreen'
import { PageColumn } from '#/shell/navigation/PageColumn'
import { firstParam } from '#/shell/navigation/params'
import { goBackOr } from '#/shell/navigation/paths'

export default function RentalLeaseRoute() {
  const id = firstParam(useLocalSearchParams().id) ?? ''
  return (
    <PageColumn>
      <LiveRentalLeaseScreen
        id={id}
        onBack={() => goBackOr('/rentals')}
        onRecords={() => router.push({ pathname: '/rental-records', params: { leaseId: id } })}
      />
    </PageColumn>
  )
}

import { router } from 'expo-router'
import { LiveMyRentalsScreen } from '#/features/rentals/leases/LiveMyRentalsScreen'
import { PageColumn } from '#/shell/navigation/PageColumn'
import { goBackOr } from '#/shell/navigation/paths'

export default function RentalsRoute() {
  return (
    <PageColumn>
      <LiveMyRentalsScreen
        onBack={() => goBackOr('/?tab=profile')}
        onOpenLease={id => router.push({ pathname: '/rental-lease', params: { id } })}
        onRecords={() => router.push('/rental-records')}
      />
    </PageColumn>
  )
}

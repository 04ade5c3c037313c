import { useLocalSearchParams } from 'expo-router'
import { LiveRentalRecordsScreen } from '#/features/rentals/records/LiveRentalRecordsScreen'
import { PageColumn } from '#/shell/navigation/PageColumn'
import { firstParam } from '#/shell/navigation/params'
import { goBackOr } from '#/shell/navigation/paths'

export default function RentalRecordsRoute() {
  const leaseId = firstParam(useLocalSearchParams().leaseId)
  return (
    <PageColumn>
      <LiveRentalRecordsScreen leaseId={leaseId} onBack={() => goBackOr('/rentals')} />
    </PageColumn>
  )
}

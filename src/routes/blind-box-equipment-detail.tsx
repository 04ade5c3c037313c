import { router, useLocalSearchParams } from 'expo-router'
import { LiveBlindBoxEquipmentDetailScreen } from '#/features/blind-box/equipment/LiveEquipmentScreens'
import { PageColumn } from '#/shell/navigation/PageColumn'
import { firstParam } from '#/shell/navigation/params'
import { goBackOr } from '#/shell/navigation/paths'

export default function BlindBoxEquipmentDetailRoute() {
  const id = firstParam(useLocalSearchParams().id) ?? ''
  return (
    <PageColumn>
      <LiveBlindBoxEquipmentDetailScreen
        id={id}
        onBack={() => goBackOr('/blind-box-equipment')}
        onRecords={() => router.push({ pathname: '/blind-box-records', params: { equipmentId: id } })}
      />
    </PageColumn>
  )
}

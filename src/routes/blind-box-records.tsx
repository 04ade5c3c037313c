import { router, useLocalSearchParams } from 'expo-router'
import { LiveBlindBoxRecordsScreen } from '#/features/blind-box/equipment/LiveEquipmentScreens'
import { PageColumn } from '#/shell/navigation/PageColumn'
import { firstParam } from '#/shell/navigation/params'
import { goBackOr } from '#/shell/navigation/paths'

export default function BlindBoxRecordsRoute() {
  const { equipmentId } = useLocalSearchParams()
  return (
    <PageColumn>
      <LiveBlindBoxRecordsScreen
        equipmentId={firstParam(equipmentId)}
        onBack={() => goBackOr('/blind-box-equipment')}
        onDetail={id => router.push({ pathname: '/blind-box-equipment-detail', params: { id } })}
      />
    </PageColumn>
  )
}

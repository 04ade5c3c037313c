import { router } from 'expo-router'
import { LiveBlindBoxEquipmentScreen } from '#/features/blind-box/equipment/LiveEquipmentScreens'
import { PageColumn } from '#/shell/navigation/PageColumn'
import { goBackOr } from '#/shell/navigation/paths'

export default function BlindBoxEquipmentRoute() {
  return (
    <PageColumn>
      <LiveBlindBoxEquipmentScreen
        onBack={() => goBackOr('/?tab=blind-box')}
        onDetail={id => router.push({ pathname: '/blind-box-equipment-detail', params: { id } })}
        onRecords={() => router.push('/blind-box-records')}
      />
    </PageColumn>
  )
}

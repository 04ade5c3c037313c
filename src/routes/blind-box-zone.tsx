import { router, useLocalSearchParams } from 'expo-router'
import { LiveBlindBoxZoneScreen } from '#/features/blind-box/zone/LiveBlindBoxZoneScreen'
import { PageColumn } from '#/shell/navigation/PageColumn'
import { firstParam } from '#/shell/navigation/params'
import { goBackOr } from '#/shell/navigation/paths'

export default function BlindBoxZoneRoute() {
  const { id } = useLocalSearchParams()
  return (
    <PageColumn>
      <LiveBlindBoxZoneScreen
        id={firstParam(id) ?? ''}
        onBack={() => goBackOr('/?tab=blind-box')}
        onEquipment={equipmentId =>
          router.push({ pathname: '/blind-box-equipment-detail', params: { id: equipmentId } })
        }
      />
    </PageColumn>
  )
}

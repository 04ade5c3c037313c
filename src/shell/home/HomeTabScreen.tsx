import { LiveBlindBoxScreen } from '#/features/blind-box/home/LiveBlindBoxScreen'
import { LiveShopScreen } from '#/features/shop/shop/LiveShopScreen'
import { LiveSportScreen } from '#/features/sport/home/LiveSportScreen'
import { LiveIncentiveScreen } from '#/features/sport/incentive/LiveIncentiveScreen'
import { EntertainmentScreen } from '../entertainment/EntertainmentScreen'
import type { HomeTab } from '../navigation/homeTab'
import { LiveAccountScreen } from '../profile/LiveAccountScreen'

interface Props {
  tab: HomeTab
  bottomInset: number
  onNavigate: (path: string) => void
}

export const HomeTabScreen = ({ tab, ...page }: Props) => {
  if (tab === 'sport') return <LiveSportScreen {...page} />
  if (tab === 'incentive') return <LiveIncentiveScreen {...page} />
  if (tab === 'shop') return <LiveShopScreen {...page} />
  if (tab === 'entertainment') return <EntertainmentScreen {...page} />
  if (tab === 'profile') return <LiveAccountScreen {...page} />
  return (
    <LiveBlindBoxScreen
      bottomInset={page.bottomInset}
      onZone={id => page.onNavigate(`/blind-box-zone?id=${id}`)}
      onEquipment={() => page.onNavigate('/blind-box-equipment')}
    />
  )
}

import type { ReactElement } from 'react'
import { LiveBlindBoxScreen } from '#/features/blind-box/home/LiveBlindBoxScreen'
import { LiveShopScreen } from '#/features/shop/home/LiveShopScreen'
import { LiveSportScreen } from '#/features/sport/home/LiveSportScreen'
import { LiveIncentiveScreen } from '#/features/sport/incentive/LiveIncentiveScreen'
import type { AppPath, HomeTab } from '#/ui/appPaths'
import { EntertainmentScreen } from '../entertainment/EntertainmentScreen'
import { LiveAccountScreen } from '../profile/LiveAccountScreen'

interface Props {
  tab: HomeTab
  bottomInset: number
  onNavigate: (path: AppPath) => void
}

export const HomeTabScreen = ({ tab, ...page }: Props): ReactElement => {
  switch (tab) {
    case 'sport':
      return <LiveSportScreen {...page} />
    case 'incentive':
      return <LiveIncentiveScreen {...page} />
    case 'shop':
      return <LiveShopScreen {...page} />
    case 'blind-box':
      return (
        <LiveBlindBoxScreen
          bottomInset={page.bottomInset}
          onZone={id => page.onNavigate(`/blind-box-zone?id=${id}`)}
          onEquipment={() => page.onNavigate('/blind-box-equipment')}
        />
      )
    case 'entertainment':
      return <EntertainmentScreen {...page} />
    case 'profile':
      return <LiveAccountScreen {...page} />
  }
}

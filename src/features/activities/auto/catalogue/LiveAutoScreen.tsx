import { useState } from 'react'

import { useLifestyleApi, useRetainedData } from '#/core/session/lifestyle'
import type { AppPath } from '#/ui/appPaths'

import { queryError } from '../failures'
import { usePendingParticipations } from '../pendingParticipations'
import { AutoScreen } from './AutoScreen'
import { useAutoCatalogue } from './useAutoCatalogue'

export interface LiveAutoScreenProps {
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

const Catalogue = (navigation: LiveAutoScreenProps) => {
  const { ready, sessionKey } = useLifestyleApi()
  const [zone, setZone] = useState('')
  const catalogue = useAutoCatalogue(zone)
  const { refreshPending, checkingPending: _, ...pending } = usePendingParticipations()
  const { data: page } = catalogue
  // The tabs stand while another zone loads.
  const zones = useRetainedData(page?.zones, sessionKey, catalogue.errorCode)

  const refresh = () => {
    void refreshPending()
    void catalogue.refresh()
  }
  return (
    <AutoScreen
      {...navigation}
      {...pending}
      page={page}
      zones={zones ?? []}
      zone={zone}
      onZone={setZone}
      onMore={catalogue.loadMore}
      loadingMore={catalogue.loadingMore}
      moreError={catalogue.moreError}
      loading={catalogue.loading}
      refreshing={catalogue.refreshing}
      error={queryError(catalogue, '商品列表', ready)}
      onRefresh={refresh}
      onRetry={refresh}
    />
  )
}

/** Another session begins with all zones. */
export const LiveAutoScreen = (navigation: LiveAutoScreenProps) => (
  <Catalogue key={useLifestyleApi().sessionKey} {...navigation} />
)

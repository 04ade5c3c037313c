import { CODES } from '#/core/backend/commands/codes'
import { isQueryBusy, useLifestyleApi, useLiveQuery, visibleData } from '#/core/session/lifestyle'

import { usePendingOpen } from '../opening/pendingOpening'
import { blindBoxZoneId, readBlindBoxHome } from '../protocol'
import { queryError } from '../queryError'
import { BlindBoxScreen } from './BlindBoxScreen'

export interface LiveBlindBoxScreenProps {
  bottomInset: number
  onZone: (id: string) => void
  onEquipment: () => void
}

export const LiveBlindBoxScreen = ({ onZone, ...screen }: LiveBlindBoxScreenProps) => {
  const { request, ready, sessionKey } = useLifestyleApi()
  const { pending, pendingError, refreshPending } = usePendingOpen()
  const query = useLiveQuery(async () => readBlindBoxHome(await request(CODES.blindBoxes)), [], {
    cacheKey: 'home:blind-box:v247',
    persist: true,
    pollMs: 15_000,
  })
  const refresh = () => {
    void refreshPending()
    void query.refresh()
  }

  return (
    <BlindBoxScreen
      key={sessionKey}
      {...screen}
      data={visibleData(query)}
      loading={isQueryBusy(query)}
      refreshing={query.refreshing}
      error={queryError(query, '专区资料', ready)}
      onRefresh={refresh}
      onRetry={refresh}
      onZone={onZone}
      pending={pending}
      pendingError={pendingError}
      onRecover={pending && (() => onZone(blindBoxZoneId(pending.data.zoneId)))}
    />
  )
}

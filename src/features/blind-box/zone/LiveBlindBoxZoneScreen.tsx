import { CODES } from '#/core/backend/commands/codes'
import { money, rowOf } from '#/core/commerce/values'
import { isQueryBusy, type LifestyleApi, useLifestyleApi, useLiveQuery, visibleData } from '#/core/session/lifestyle'

import { OPENING_SCOPE, openingCost, usePendingOpen } from '../opening/pendingOpening'
import { blindBoxId, readBlindBoxOpenReceipt, readBlindBoxZone } from '../protocol'
import { queryError } from '../queryError'
import { BlindBoxZoneScreen } from './BlindBoxZoneScreen'

const loadZone = async (request: LifestyleApi['request'], routeId: string) => {
  const id = blindBoxId(routeId)
  const [zoneReply, balances] = await Promise.all([
    request(CODES.blindBoxZone, { id }),
    request(CODES.spendableBalances),
  ])
  const zone = readBlindBoxZone(zoneReply)
  if (zone.id !== id) throw new Error('专区资料暂未同步完整，请重新加载。')
  return { zone, availableCandy: money(rowOf(balances).candy) }
}

export interface LiveBlindBoxZoneScreenProps {
  id: string
  onBack: () => void
  onEquipment: (id: string) => void
}

export const LiveBlindBoxZoneScreen = ({ id, onBack, onEquipment }: LiveBlindBoxZoneScreenProps) => {
  const { request, mutate, retryPending, reconnect, ready, sessionKey } = useLifestyleApi()
  const { refreshPending, ...pendingOpen } = usePendingOpen()
  const query = useLiveQuery(() => loadZone(request, id), [id], { cacheKey: 'blind-box:zone:v247', pollMs: 8000 })
  const data = visibleData(query)
  const refresh = () => {
    void refreshPending()
    void query.refresh()
  }

  const settle = (opening: Promise<unknown>) =>
    opening.then(readBlindBoxOpenReceipt).finally(() => {
      void query.revalidate()
      // The next opening must find out first whether this one is still open.
      return refreshPending()
    })
  const retry = async () => {
    if (!ready) await reconnect()
    return retryPending(OPENING_SCOPE, await openingCost(request, pendingOpen.pending))
  }

  return (
    <BlindBoxZoneScreen
      key={`${sessionKey}:${id}`}
      {...pendingOpen}
      zone={data?.zone}
      availableCandy={data?.availableCandy}
      loading={isQueryBusy(query)}
      refreshing={query.refreshing}
      error={queryError(query, '专区', ready)}
      onRefresh={refresh}
      onRetry={refresh}
      onBack={onBack}
      onEquipment={onEquipment}
      onOpen={input => {
        const name = data?.zone.name ?? '开盲盒'
        const summary = `${name}\n本次消耗 ${data?.zone.price ?? '以本次确认金额为准'} 糖果`
        return settle(mutate(CODES.openBlindBox, { ...input }, OPENING_SCOPE, summary))
      }}
      onRetryPending={() => settle(retry())}
    />
  )
}

import { useState } from 'react'

import { CODES } from '#/core/backend/commands/codes'
import { isQueryBusy, useLifestyleApi, useLiveQuery, visibleData } from '#/core/session/lifestyle'

import { blindBoxId, readBlindBoxEquipment, readBlindBoxHome, readBlindBoxPage, readBlindBoxReward } from '../protocol'
import { queryError } from '../queryError'
import { BlindBoxEquipmentDetailScreen } from './BlindBoxEquipmentDetailScreen'
import { BlindBoxEquipmentScreen, type StatusFilter } from './BlindBoxEquipmentScreen'
import { BlindBoxRecordsScreen } from './BlindBoxRecordsScreen'

const POLL_MS = 15_000

/** State that begins anew whenever `owner` changes. */
const useOwned = <T,>(owner: string, initial: T) => {
  const [held, setHeld] = useState({ owner, value: initial })
  const value = held.owner === owner ? held.value : initial
  return [value, (next: T) => setHeld({ owner, value: next })] as const
}

const firstPage = { status: '' as StatusFilter, offset: 0 }

export interface LiveBlindBoxEquipmentScreenProps {
  onBack: () => void
  onDetail: (id: string) => void
  onRecords: () => void
}

export const LiveBlindBoxEquipmentScreen = (navigation: LiveBlindBoxEquipmentScreenProps) => {
  const { request, ready, sessionKey } = useLifestyleApi()
  const [{ status, offset }, show] = useOwned(sessionKey, firstPage)
  const query = useLiveQuery(
    async () =>
      readBlindBoxPage(
        await request(CODES.blindBoxEquipment, { ...(status && { status }), offset }),
        readBlindBoxEquipment,
      ),
    [status, offset],
    { cacheKey: 'blind-box:equipment', pollMs: POLL_MS },
  )
  const refresh = () => void query.refresh()
  return (
    <BlindBoxEquipmentScreen
      key={sessionKey}
      {...navigation}
      page={visibleData(query)}
      status={status}
      onStatus={chosen => show({ status: chosen, offset: 0 })}
      onPage={next => show({ status, offset: next })}
      loading={isQueryBusy(query)}
      refreshing={query.refreshing}
      error={queryError(query, '装备', ready)}
      onRefresh={refresh}
      onRetry={refresh}
    />
  )
}

export interface LiveBlindBoxEquipmentDetailScreenProps {
  id: string
  onBack: () => void
  onRecords: () => void
}

export const LiveBlindBoxEquipmentDetailScreen = ({ id, ...navigation }: LiveBlindBoxEquipmentDetailScreenProps) => {
  const { request, ready, sessionKey } = useLifestyleApi()
  const query = useLiveQuery(
    async () => {
      const wanted = blindBoxId(id)
      const equipment = readBlindBoxEquipment(await request(CODES.blindBoxEquipmentPiece, { id: wanted }))
      if (equipment.id !== wanted) throw new Error('装备资料暂未同步完整，请重新加载。')
      return equipment
    },
    [id],
    { cacheKey: 'blind-box:equipment-detail', pollMs: POLL_MS },
  )
  const refresh = () => void query.refresh()
  return (
    <BlindBoxEquipmentDetailScreen
      key={`${sessionKey}:${id}`}
      {...navigation}
      equipment={visibleData(query)}
      loading={isQueryBusy(query)}
      refreshing={query.refreshing}
      error={queryError(query, '装备', ready)}
      onRefresh={refresh}
      onRetry={refresh}
    />
  )
}

export interface LiveBlindBoxRecordsScreenProps {
  /** Absent for the records of all equipment. */
  equipmentId?: string
  onBack: () => void
  onDetail: (equipmentId: string) => void
}

export const LiveBlindBoxRecordsScreen = ({ equipmentId, ...navigation }: LiveBlindBoxRecordsScreenProps) => {
  const { request, ready, sessionKey } = useLifestyleApi()
  const owner = `${sessionKey}:${equipmentId ?? ''}`
  const [offset, setOffset] = useOwned(owner, 0)
  const isOfAll = equipmentId === undefined
  const records = useLiveQuery(
    async () => {
      const filter = isOfAll ? {} : { equipmentId: blindBoxId(equipmentId) }
      return readBlindBoxPage(await request(CODES.blindBoxPayouts, { ...filter, offset }), readBlindBoxReward)
    },
    [equipmentId, offset],
    { cacheKey: 'blind-box:records', pollMs: POLL_MS },
  )
  const summary = useLiveQuery(
    async () => (isOfAll ? readBlindBoxHome(await request(CODES.blindBoxes)).summary : null),
    [equipmentId],
    { cacheKey: 'blind-box:record-summary', pollMs: POLL_MS },
  )
  return (
    <BlindBoxRecordsScreen
      key={owner}
      {...navigation}
      page={visibleData(records)}
      onPage={setOffset}
      loading={isQueryBusy(records)}
      refreshing={records.refreshing || (isOfAll && summary.refreshing)}
      error={queryError(records, '到账记录', ready)}
      onRefresh={() => {
        void records.refresh()
        void summary.refresh()
      }}
      onRetry={() => void records.refresh()}
      summary={
        isOfAll
          ? {
              totals: visibleData(summary) ?? undefined,
              loading: isQueryBusy(summary),
              error: queryError(summary, '到账汇总', ready),
              onRetry: () => void summary.refresh(),
            }
          : undefined
      }
    />
  )
}

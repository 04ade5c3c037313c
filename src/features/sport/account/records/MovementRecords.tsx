import { useState } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { isRecord } from '#/core/read/fields'
import { type LifestyleApi, useLifestyleApi, useLiveQuery } from '#/core/session/lifestyle'
import { TabBar } from '#/ui/list/TabBar'
import { LifestylePage } from '#/ui/page/LifestylePage'
import { TextButton } from '#/ui/press/Buttons'
import { EmptyState } from '#/ui/state/PageStates'
import { glaze, homeTextStyle } from '#/ui/theme'

import { Action } from '../../Action'
import { QueryNotice } from '../../QueryNotice'
import { LevelTableView } from './LevelTableView'
import {
  LAST_RECORDS_OFFSET,
  MOVEMENT_RECORD_TABS,
  type MovementRecordKind,
  readLevelTable,
  readMovementRecords,
  RECORDS_PAGE_SIZE,
} from './movementRecords'
import { RecordCard } from './RecordCard'

interface PageProps {
  onBack: () => void
}

const fetchRecords = async (api: LifestyleApi, kind: MovementRecordKind, offset: number) => {
  if (kind === 'dividends') {
    const state = await api.request('210107')
    return readMovementRecords(kind, isRecord(state) ? state.rewards : null)
  }
  const [rows, snapshot] = await Promise.all([
    api.request('210110', { kind, offset }),
    kind === 'transfers' ? api.request('001001') : null,
  ])
  const user = isRecord(snapshot) && isRecord(snapshot.user) ? snapshot.user : null
  return readMovementRecords(kind, rows, user?.id)
}

const back = (onBack: () => void) => <Action light label="返回" onPress={onBack} />

export const LevelsPage = ({ onBack }: PageProps) => {
  const api = useLifestyleApi()
  const { data, initialLoading, refreshing, error, refresh } = useLiveQuery(
    async () => readLevelTable(...(await Promise.all([api.request('210111'), api.request('210101')]))),
    ['levels'],
    { cacheKey: 'movement:levels:v2410' },
  )
  return (
    <LifestylePage title="人物等级" action={back(onBack)}>
      <QueryNotice loading={initialLoading || refreshing} error={error} onRetry={() => void refresh()} />
      {data?.rows.length === 0 && !error ? <EmptyState title="暂无记录" /> : null}
      {data?.rows.length ? <LevelTableView table={data} /> : null}
    </LifestylePage>
  )
}

export interface MovementRecordsProps extends PageProps {
  title: string
  kinds: readonly MovementRecordKind[]
  initialKind?: MovementRecordKind
}

/** Records of one kind, or of several on tabs. */
export const MovementRecords = ({ title, kinds, initialKind = kinds[0], onBack }: MovementRecordsProps) => {
  const api = useLifestyleApi()
  const [{ kind, offset }, show] = useState({ kind: initialKind ?? 'transfers', offset: 0 })
  const { data, loading, initialLoading, refreshing, error, refresh } = useLiveQuery(
    () => fetchRecords(api, kind, offset),
    [title, kind, offset],
    { cacheKey: 'movement:records' },
  )
  const isFull = data?.length === RECORDS_PAGE_SIZE
  const isPaged = kind !== 'dividends' && (offset > 0 || isFull)

  return (
    // Another page is read from its top.
    <LifestylePage key={`${kind}:${offset}`} title={title} action={back(onBack)}>
      {kinds.length > 1 ? (
        <TabBar
          tabs={MOVEMENT_RECORD_TABS.filter(({ value }) => kinds.includes(value))}
          selected={kind}
          onSelect={value => show({ kind: value, offset: 0 })}
        />
      ) : null}
      {kind === 'dividends' ? <Text style={styles.note}>最近 30 次分红</Text> : null}
      <QueryNotice loading={initialLoading || refreshing} error={error} onRetry={() => void refresh()} />
      {data?.length === 0 && !loading && !error ? <EmptyState title="暂无记录" /> : null}
      {data?.map(record => (
        <RecordCard key={record.key} record={record} />
      ))}
      {isPaged ? (
        <View style={styles.pager}>
          <TextButton
            label="上一页"
            icon="chevron-back"
            disabled={offset === 0 || loading}
            onPress={() => show({ kind, offset: Math.max(0, offset - RECORDS_PAGE_SIZE) })}
          />
          <Text style={styles.note}>{`第 ${offset / RECORDS_PAGE_SIZE + 1} 页`}</Text>
          <TextButton
            label="下一页"
            icon="chevron-forward"
            disabled={!isFull || loading || !!error || offset >= LAST_RECORDS_OFFSET}
            onPress={() => show({ kind, offset: offset + RECORDS_PAGE_SIZE })}
          />
        </View>
      ) : null}
    </LifestylePage>
  )
}

const styles = StyleSheet.create({
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 18, textAlign: 'center', color: glaze.plumMuted },
  pager: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8, marginTop: 12 },
})

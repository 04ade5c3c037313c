/*
 * Loads one page of records for the chosen kind and draws it as a list of cards, with tabs when
 * there are several kinds. The kind and offset in state drive the live query, whose fetch picks
 * the commands and hands the replies to readMovementRecords. Tabs and pager write that state back,
 * which starts the next load.
 */
import { useState } from 'react'
import { StyleSheet, Text } from 'react-native'

import { CODES } from '#/core/backend/commands/codes'
import { isRecord } from '#/core/read/fields'
import { type LifestyleApi, useLifestyleApi, useLiveQuery } from '#/core/session/lifestyle'
import { OpenPager } from '#/ui/list/Paging'
import { TabBar } from '#/ui/list/TabBar'
import { PanelPage } from '#/ui/page/PanelPage'
import { EmptyState } from '#/ui/state/PageStates'
import { ReadFeedback } from '#/ui/state/ReadFeedback'
import { glaze, homeTextStyle } from '#/ui/theme'

import { MOVEMENT_RECORD_TABS, type MovementRecordKind, readMovementRecords, RECORDS_PAGE_SIZE } from './recordRows'
import { RecordCard } from './RecordCard'

/**
 * Dividends come as the `rewards` list inside one state reply, so the offset has no effect on them
 * and the page shows no pager. The other kinds share one command and are read page by page.
 */
const fetchRecords = async (api: LifestyleApi, kind: MovementRecordKind, offset: number) => {
  if (kind === 'dividends') {
    const state = await api.request(CODES.dividend)
    return readMovementRecords(kind, isRecord(state) ? state.rewards : null)
  }
  // Both requests run together, and if either fails the whole page fails. The snapshot is asked
  // for with transfers alone, because the user's id settles the direction of a row that names
  // none.
  const [rows, snapshot] = await Promise.all([
    api.request(CODES.movementRecords, { kind, offset }),
    kind === 'transfers' ? api.request(CODES.userSnapshot) : null,
  ])
  // Without a usable snapshot the id is undefined, and a transfer without a direction then counts
  // as received.
  const user = isRecord(snapshot) && isRecord(snapshot.user) ? snapshot.user : null
  return readMovementRecords(kind, rows, user?.id)
}

export interface MovementRecordsProps {
  title: string
  kinds: readonly MovementRecordKind[]
  initialKind?: MovementRecordKind
  onBack: () => void
}

/** Records of one kind, or of several on tabs. */
export const MovementRecords = ({ title, kinds, initialKind, onBack }: MovementRecordsProps) => {
  const api = useLifestyleApi()
  // Kind and offset sit in one state so that they change in one step. Picking a tab on offset 50
  // goes straight to offset 0 of the new kind, never to offset 50 of it.
  const [{ kind, offset }, show] = useState({ kind: initialKind ?? kinds[0] ?? 'transfers', offset: 0 })
  // Undefined data means nothing has been read yet, while an empty array is a real answer and may
  // show the empty state. A page of exactly 50 rows counts as having a successor, so a total of 50
  // leads to an empty second page.
  const { data, loading, initialLoading, refreshing, error, refresh } = useLiveQuery(
    () => fetchRecords(api, kind, offset),
    [title, kind, offset],
    { cacheKey: 'movement:records' },
  )

  return (
    // Another page is read from its top.
    <PanelPage key={`${kind}:${offset}`} title={title} onBack={onBack}>
      {kinds.length > 1 ? (
        <TabBar
          tabs={MOVEMENT_RECORD_TABS.filter(({ value }) => kinds.includes(value))}
          selected={kind}
          onSelect={value => show({ kind: value, offset: 0 })}
        />
      ) : null}
      {kind === 'dividends' ? <Text style={styles.note}>最近 30 次分红</Text> : null}
      <ReadFeedback
        loading={initialLoading || refreshing}
        error={error}
        onRetry={() => void refresh()}
        hasData={data !== undefined}
        waiting="正在同步…"
      />
      {data?.length === 0 && !loading && !error ? <EmptyState title="暂无记录" /> : null}
      {data?.map(record => (
        <RecordCard key={record.key} record={record} />
      ))}
      {kind === 'dividends' ? null : (
        <OpenPager
          offset={offset}
          pageSize={RECORDS_PAGE_SIZE}
          hasMore={data?.length === RECORDS_PAGE_SIZE}
          nextDisabled={error !== undefined}
          busy={loading}
          onChange={next => show({ kind, offset: next })}
        />
      )}
    </PanelPage>
  )
}

const styles = StyleSheet.create({
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 18, textAlign: 'center', color: glaze.plumMuted },
})

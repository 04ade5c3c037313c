/*
 * Draws the old pages for claims, incentives, all records and levels on a common panel. Lists come
 * in as props and default to empty, so a page opened without data shows its empty text. The record
 * pages pick records by kind and leave the rows to `RecordList`. The incentive page follows the
 * filter it is given, while the records page keeps its choice in its own state.
 */
import { useState } from 'react'

import type { AppPath } from '#/ui/appPaths'
import { DetailRow } from '#/ui/list/DetailRow'
import { TabBar } from '#/ui/list/TabBar'
import { EmptyState } from '#/ui/state/PageStates'

import { PanelPage } from '#/ui/page/PanelPage'
import { type MovementLevelRow, type MovementRecord, RECORD_KIND_TEXTS, recordFilter } from './movementRecords'
import { RecordList } from './RecordList'

// Thin views of what they are given; nothing reads it for them.

interface OldPageProps {
  records?: readonly MovementRecord[]
  filter?: string
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

interface OldLevelsPageProps {
  levels?: readonly MovementLevelRow[]
  currentLevel?: number
  onBack: () => void
}

export const OldClaimsPage = ({ records = [], ...page }: OldPageProps) => (
  <PanelPage title="领取记录" {...page}>
    <RecordList
      byDate
      records={records.filter(({ kind }) => kind === 'claim')}
      emptyText="暂无股权领取记录，达标并领取后会显示在这里。"
    />
  </PanelPage>
)

const incentiveTabs = [
  { value: 'dividend', label: '分红记录' },
  { value: 'contribution', label: '投入记录' },
]

export const OldIncentivePage = ({ records = [], ...page }: OldPageProps) => {
  // Whatever is not 'contribution' shows dividends, so a missing or unknown filter still selects a
  // tab. Choosing a tab only navigates; the list changes once the page is given the new filter.
  const shown = recordFilter(page.filter) === 'contribution' ? 'contribution' : 'dividend'
  return (
    <PanelPage title="激励记录" {...page}>
      <TabBar
        tabs={incentiveTabs}
        selected={shown}
        onSelect={value => page.onNavigate(`/incentive-records?filter=${value}`)}
      />
      <RecordList
        byDate
        records={records.filter(({ kind }) => kind === shown)}
        emptyText={shown === 'dividend' ? '暂无分红记录。' : '暂无股权投入记录。'}
      />
    </PanelPage>
  )
}

/**
 * Built from the kind texts, so a kind added there gets its tab here as well.
 */
const recordTabs = [
  { value: 'all', label: '全部记录' },
  ...Object.entries(RECORD_KIND_TEXTS).map(([value, label]) => ({ value, label })),
]

export const OldRecordsPage = ({ records = [], ...page }: OldPageProps) => {
  // The filter sets the first tab only, as `useState` reads its argument on the first render.
  // Later choices stay in this component and leave the path alone.
  const [kind, setKind] = useState(recordFilter(page.filter))
  return (
    <PanelPage title="收支记录" {...page}>
      <TabBar tabs={recordTabs} selected={kind} onSelect={setKind} />
      <RecordList records={records.filter(record => kind === 'all' || record.kind === kind)} />
    </PanelPage>
  )
}

export const OldLevelsPage = ({ levels = [], currentLevel, ...page }: OldLevelsPageProps) => (
  <PanelPage title="人物等级" {...page}>
    {levels.length === 0 ? <EmptyState title="暂无等级信息" /> : null}
    {levels.map(({ level, steps, cost, reward }) => {
      // With a current level of 3, row 3 is marked as current and row 4 as next. Without a current
      // level neither comparison holds and no row is marked.
      const mark = level === currentLevel ? ' · 当前' : level - 1 === currentLevel ? ' · 下一级' : ''
      return <DetailRow key={level} label={`${level} 级${mark}`} value={`${steps} 步 · ${cost} · 每日 ${reward}`} />
    })}
  </PanelPage>
)

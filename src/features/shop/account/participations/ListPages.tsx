/*
 * Shows participations and plans as lists on the raised panel, with tabs where there is more than
 * one kind to tell apart. The pages differ in who holds the chosen tab: EntriesPage keeps it in
 * its own state and filters the rows at hand, while AiHistoryPage navigates to another filter and
 * reads the choice back from its props.
 */
import { useState } from 'react'

import { TabBar } from '#/ui/list/TabBar'

import { showsPlans } from '../accountRecords'
import type { AccountPartProps } from '../accountPage'
import { PageBody } from '../frame/PageBody'
import { PanelPage } from '../frame/PanelPage'
import { EntryList } from './EntryList'
import { PlanList } from './PlanList'

/**
 * Apart from all, the values must equal the kind of an entry, since the rows are compared with
 * them directly.
 */
const kindTabs = [
  { value: 'all', label: '全部' },
  { value: 'AI', label: 'Ai 购' },
  { value: 'CLOUD', label: '糖果云购' },
]

/** All participations; the kinds are told apart among the rows loaded so far. */
export const EntriesPage = ({ entries, filter, ...page }: AccountPartProps) => {
  // Read only at the first render; a later change of the filter prop does not move the tab. A
  // missing filter and NORMAL both start at all, as neither has a tab of its own.
  const [kind, setKind] = useState(filter && filter !== 'NORMAL' ? filter : 'all')
  // The local state switches the rows at once, and the caller is told as well.
  const select = (value: string) => {
    setKind(value)
    page.onFilterChange(value)
  }
  return (
    <PanelPage title="我的参与" {...page}>
      <TabBar tabs={kindTabs} selected={kind} onSelect={select} />
      <PageBody {...page}>
        <EntryList
          showsKind
          entries={entries.filter(entry => kind === 'all' || entry.kind === kind)}
          onNavigate={page.onNavigate}
        />
      </PageBody>
    </PanelPage>
  )
}

const historyTabs = [
  { value: 'entries', label: '历史拼团' },
  { value: 'plans', label: '历史权益' },
]

export const AiHistoryPage = ({ entries, plans, ...page }: AccountPartProps) => {
  const { onNavigate } = page
  // The rest object still holds the filter here, unlike in EntriesPage, so showsPlans can decide
  // from it.
  const isPlans = showsPlans(page)
  return (
    <PanelPage title="Ai 购历史" {...page}>
      <TabBar
        tabs={historyTabs}
        selected={isPlans ? 'plans' : 'entries'}
        onSelect={value => onNavigate(`/ai-history?filter=${value}`)}
      />
      <PageBody {...page}>
        {isPlans ? (
          <PlanList plans={plans} onNavigate={onNavigate} />
        ) : (
          <EntryList
            entries={entries.filter(({ kind }) => kind === 'AI')}
            emptyText="暂无 Ai 购参与记录。"
            onNavigate={onNavigate}
          />
        )}
      </PageBody>
    </PanelPage>
  )
}

export const PlansPage = ({ plans, ...page }: AccountPartProps) => (
  <PanelPage title="历史 AI 权益" {...page}>
    <PageBody {...page}>
      <PlanList plans={plans} onNavigate={page.onNavigate} />
    </PageBody>
  </PanelPage>
)

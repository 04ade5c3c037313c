import { useState } from 'react'

import { useAccountList } from '#/core/commerce/accountRead'
import { useLifestyleApi } from '#/core/session/lifestyle'
import { AccountBody } from '#/ui/account/AccountBody'
import type { AppPath } from '#/ui/appPaths'
import { PanelPage } from '#/ui/page/PanelPage'
import { TabBar } from '#/ui/list/TabBar'

import { EntryList } from './EntryList'
import { LOADED_ROWS_ONLY, readEntries, useEntrySource } from './entrySource'
import { PlanList } from './PlanList'
import { readPlans } from './plans'

export interface ListPageProps {
  filter?: string
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

const kindTabs = [
  { value: 'all', label: '全部' },
  { value: 'AI', label: 'Ai 购' },
  { value: 'CLOUD', label: '糖果云购' },
]

/** All participations; the kinds are told apart among the rows loaded so far. */
export const EntriesPage = ({ filter, onNavigate, onBack }: ListPageProps) => {
  const [kind, setKind] = useState(filter && filter !== 'NORMAL' ? filter : 'all')
  return (
    <PanelPage title="我的参与" onBack={onBack}>
      <TabBar tabs={kindTabs} selected={kind} onSelect={setKind} />
      <AllEntries key={kind} kind={kind} filter={filter} onNavigate={onNavigate} />
    </PanelPage>
  )
}

const AllEntries = ({ kind, filter, onNavigate }: Omit<ListPageProps, 'onBack'> & { kind: string }) => {
  const source = useEntrySource()
  const read = useAccountList(pages => readEntries(source, pages), ['entries', '', filter])
  return (
    <AccountBody offersRefresh read={read} onNavigate={onNavigate} moreNote={LOADED_ROWS_ONLY}>
      {({ entries }) => (
        <EntryList
          showsKind
          entries={entries.filter(entry => kind === 'all' || entry.kind === kind)}
          onNavigate={onNavigate}
        />
      )}
    </AccountBody>
  )
}

const historyTabs = [
  { value: 'entries', label: '历史拼团' },
  { value: 'plans', label: '历史权益' },
]

export const AiHistoryPage = ({ filter, onNavigate, onBack }: ListPageProps) => (
  <PanelPage title="Ai 购历史" onBack={onBack}>
    <TabBar
      tabs={historyTabs}
      selected={filter === 'plans' ? 'plans' : 'entries'}
      onSelect={value => onNavigate(`/ai-history?filter=${value}`)}
    />
    {filter === 'plans' ? (
      <Plans page="ai-history" filter={filter} onNavigate={onNavigate} />
    ) : (
      <OldEntries filter={filter} onNavigate={onNavigate} />
    )}
  </PanelPage>
)

const OldEntries = ({ filter, onNavigate }: Omit<ListPageProps, 'onBack'>) => {
  const source = useEntrySource()
  const read = useAccountList(pages => readEntries(source, pages, 'AI'), ['ai-history', '', filter])
  return (
    <AccountBody offersRefresh read={read} onNavigate={onNavigate} moreNote={LOADED_ROWS_ONLY}>
      {({ entries }) => <EntryList entries={entries} emptyText="暂无 Ai 购参与记录。" onNavigate={onNavigate} />}
    </AccountBody>
  )
}

export const PlansPage = ({ filter, onNavigate, onBack }: ListPageProps) => (
  <PanelPage title="历史 AI 权益" onBack={onBack}>
    <Plans page="plans" filter={filter} onNavigate={onNavigate} />
  </PanelPage>
)

const Plans = ({ page, filter, onNavigate }: Omit<ListPageProps, 'onBack'> & { page: string }) => {
  const { request } = useLifestyleApi()
  const read = useAccountList(pages => readPlans(request, pages), [page, '', filter])
  return (
    <AccountBody offersRefresh read={read} onNavigate={onNavigate}>
      {({ plans }) => <PlanList plans={plans} onNavigate={onNavigate} />}
    </AccountBody>
  )
}

import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'

import type { AppPath } from '#/ui/appPaths'
import { SwipeTabs } from '#/ui/list/SwipeTabs'
import { TabBar } from '#/ui/list/TabBar'
import { PageFrame } from '#/ui/page/PageFrame'
import { glaze } from '#/ui/theme'

import { AUTO_TASKS_PATH, autoRecordsPath } from '../participation'

export type HistoryView = 'records' | 'tasks'

const tabs: { value: HistoryView; label: string }[] = [
  { value: 'records', label: '参与结果' },
  { value: 'tasks', label: '自动参与任务' },
]

export interface HistoryFrameProps {
  selected: HistoryView
  /** Whose results the first tab shows; absent for all products. */
  productId?: string
  onNavigate: (path: AppPath) => void
  onBack: () => void
  children: ReactNode
}

export const HistoryFrame = ({ selected, productId, onNavigate, onBack, children }: HistoryFrameProps) => {
  const select = (view: HistoryView) => {
    if (view !== selected) onNavigate(view === 'tasks' ? AUTO_TASKS_PATH : autoRecordsPath(productId))
  }
  return (
    <PageFrame title="AI 购记录" onBack={onBack}>
      <View style={styles.sheet}>
        <TabBar tabs={tabs} selected={selected} onSelect={select} />
        <SwipeTabs values={tabs.map(({ value }) => value)} selected={selected} onSelect={select}>
          {children}
        </SwipeTabs>
      </View>
    </PageFrame>
  )
}

const styles = StyleSheet.create({
  sheet: {
    flex: 1,
    paddingTop: 6,
    borderTopLeftRadius: 20,
    borderTopRightRadius: 20,
    overflow: 'hidden',
    backgroundColor: glaze.lilacPale,
  },
})

import { useEffect, useState, useSyncExternalStore } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import {
  isQueryBusy,
  refreshAfterCodeActivation,
  useLifestyleApi,
  useLiveQuery,
  useRetainedData,
} from '#/core/session/lifestyle'
import type { AppPath } from '#/ui/appPaths'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { OpenPager } from '#/ui/list/Paging'
import { LifestylePage } from '#/ui/page/LifestylePage'
import { IconButton, TextButton } from '#/ui/press/Buttons'
import { ReadFeedback } from '#/ui/state/ReadFeedback'

import {
  type ActivationPage,
  CODE_PAGE_SIZE,
  type CodePageData,
  type CodeSelection,
  initialCodeSelection,
  loadCodeData,
} from './activationCodes'
import { ActivationController, isLocked } from './ActivationController'
import { CodeDialog } from './CodeDialog'
import { CodesBody } from './CodesBody'
import { Notices } from './Notices'
import { RecordsBody } from './RecordsBody'
import { TransferBody } from './TransferBody'

const titles: Record<ActivationPage, string> = {
  'activation-codes': '我的激活码',
  'activation-transfer': '激活码转出',
  'activation-records': '转入转出记录',
}

export interface LiveActivationCodesProps {
  page: ActivationPage
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

/** Nothing of one page or sign-in is shown in the next. */
export const LiveActivationCodes = (props: LiveActivationCodesProps) => {
  const { sessionKey } = useLifestyleApi()
  return <ActivationCodes key={`${sessionKey}:${props.page}`} {...props} />
}

const hasMore = (data: CodePageData | undefined, { tab, offset }: CodeSelection) => {
  // The list of own codes tells no total: a full page may be followed by another.
  if (data?.personal && tab === 'personal') return data.personal.length === CODE_PAGE_SIZE
  return offset + CODE_PAGE_SIZE < ((data?.records ?? data?.stock)?.total ?? 0)
}

const ActivationCodes = ({ page, onNavigate, onBack }: LiveActivationCodesProps) => {
  const api = useLifestyleApi()
  const insets = useSafeAreaInsets()
  const { showToast } = useAppFeedback()
  const [selection, setSelection] = useState(initialCodeSelection)
  const { tab, direction, offset } = selection
  const query = useLiveQuery(() => loadCodeData(api, page, selection), [page, tab, direction, offset])
  const { data, initialLoading, refreshing, error, refresh, revalidate } = query
  // The counts stay while another list loads.
  const known = useRetainedData(data, page, query.errorCode)
  const [controller] = useState(() => new ActivationController(page))
  const state = useSyncExternalStore(controller.subscribe, controller.getSnapshot)
  const { busy } = state

  useEffect(() => {
    void controller.readJournal(api)
    return controller.close
  }, [controller, api])

  const select = (change: Partial<CodeSelection>) => setSelection({ ...selection, offset: 0, ...change })
  const refreshAll = () => {
    void refresh()
    void controller.readJournal(api)
  }
  const execute = async (entry?: Parameters<typeof controller.execute>[1]) => {
    if (await controller.execute(api, entry)) {
      showToast('人物已激活')
      await refreshAfterCodeActivation(api)
    }
    void revalidate()
  }

  const hasData = data !== undefined
  const canAct = api.ready && !error && hasData && !isLocked(state)
  const body = { data, known, selection, onSelect: select, canAct }
  // A list that is still to come waits below its tabs, which so stay where they are.
  const feedback = (
    <ReadFeedback
      loading={initialLoading}
      error={error && hasData ? `显示上次数据，暂时无法更新。${error}` : error}
      onRetry={refreshAll}
      hasData={hasData}
    />
  )
  return (
    <LifestylePage
      title={titles[page]}
      bottomInset={insets.bottom + 12}
      refreshing={refreshing}
      onRefresh={refreshAll}
      action={
        <View style={styles.actions}>
          {page === 'activation-codes' ? (
            <TextButton light label="记录" disabled={busy} onPress={() => onNavigate('/activation-records')} />
          ) : null}
          <IconButton icon="arrow-back" label="返回" disabled={busy} onPress={onBack} />
        </View>
      }
    >
      {hasData ? feedback : null}
      <Notices
        {...state}
        loading={initialLoading}
        canCheck={api.ready && !busy}
        onCheck={entry => void execute(entry)}
        onRefresh={refreshAll}
      />
      {page === 'activation-codes' ? (
        <CodesBody {...body} onUse={controller.chooseCode} onTransfer={() => onNavigate('/activation-transfer')} />
      ) : page === 'activation-transfer' ? (
        <TransferBody {...state} data={known} canAct={canAct} locked={isLocked(state)} controller={controller} />
      ) : (
        <RecordsBody {...body} />
      )}
      {hasData ? null : feedback}
      {page === 'activation-transfer' ? null : (
        <OpenPager
          offset={offset}
          pageSize={CODE_PAGE_SIZE}
          hasMore={hasMore(data, selection)}
          nextDisabled={error !== undefined}
          busy={isQueryBusy(query)}
          onChange={next => select({ offset: next })}
        />
      )}
      <CodeDialog {...state} ready={api.ready} onConfirm={() => void execute()} onClose={controller.closeDialog} />
    </LifestylePage>
  )
}

const styles = StyleSheet.create({ actions: { flexDirection: 'row' } })

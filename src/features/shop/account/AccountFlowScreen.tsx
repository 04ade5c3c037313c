import { useEffect, useState, useSyncExternalStore } from 'react'
import { Keyboard } from 'react-native'

import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { EmptyState } from '#/ui/state/PageStates'

import { AccountActions, type AccountDialog } from './AccountActions'
import type { AccountFlowScreenProps, AccountPartProps } from './accountPage'
import { AddressBookPage } from './addresses/AddressBookPage'
import { AddressEditPage } from './addresses/AddressEditPage'
import { FeedbackPage } from './feedback/FeedbackPage'
import { ActionDialog } from './frame/ActionDialog'
import { PanelPage } from './frame/PanelPage'
import { OrderPage } from './orders/OrderPage'
import { OrdersPage } from './orders/OrdersPage'
import { CloudRecordsPage } from './participations/cloud/CloudRecordsPage'
import { EntryPage } from './participations/EntryPage'
import { AiHistoryPage, EntriesPage, PlansPage } from './participations/ListPages'
import { PlanPage } from './participations/PlanPage'
import { OldClaimsPage, OldIncentivePage, OldLevelsPage, OldRecordsPage } from './retired/RetiredPages'
import { SettingsPage } from './settings/SettingsPage'

const UnknownPage = (page: AccountPartProps) => (
  <PanelPage title="账户" {...page}>
    <EmptyState title="页面暂时不可用，请返回后重试。" />
  </PanelPage>
)

const parts: Record<string, ((page: AccountPartProps) => React.ReactNode) | undefined> = {
  orders: OrdersPage,
  order: OrderPage,
  addresses: AddressBookPage,
  'address-edit': AddressEditPage,
  entries: EntriesPage,
  entry: EntryPage,
  plans: PlansPage,
  plan: PlanPage,
  'ai-history': AiHistoryPage,
  'cloud-records': CloudRecordsPage,
  feedback: FeedbackPage,
  settings: SettingsPage,
  levels: OldLevelsPage,
  records: OldRecordsPage,
  'movement-records': OldClaimsPage,
  'incentive-records': OldIncentivePage,
}

/** Where the user finds out what became of an action without an answer. */
const recordsOf: Record<string, string | undefined> = {
  order: '/orders',
  addresses: '/addresses',
  'address-edit': '/addresses',
}

const unconfirmedDialog = (page: string, onNavigate: (path: string) => void): AccountDialog =>
  page === 'feedback'
    ? {
        title: '反馈结果待确认',
        message:
          '暂时无法确认反馈是否提交成功。当前文字和附件已保留，请勿重复提交；可先保留当前页面，稍后确认处理结果。',
        label: '返回反馈',
      }
    : {
        title: '结果待确认',
        message: '暂未确认操作结果，请先查看最新记录。不要重新提交，以免重复操作。',
        label: '查看最新记录',
        after: () => onNavigate(recordsOf[page] ?? '/records?kind=transfer'),
      }

/** Every account page of the shop: its key picks the content, and all share how an action is asked for and told. */
export const AccountFlowScreen = (props: AccountFlowScreenProps) => {
  const { page, changeOpen, onNavigate, onBack } = props
  const { showToast } = useAppFeedback()
  const [actions] = useState(
    () =>
      new AccountActions({
        showToast,
        unconfirmed: unconfirmedDialog(page, onNavigate),
        isJournalled: page === 'order',
      }),
  )
  const state = useSyncExternalStore(actions.subscribe, actions.getSnapshot)
  useEffect(() => actions.close, [actions])

  const goBack = () => {
    if (state.busy) return
    Keyboard.dismiss()
    onBack()
  }
  const Part = parts[page] ?? UnknownPage
  return (
    <>
      <Part
        {...props}
        actions={actions}
        state={state}
        locked={state.busy || state.locked || changeOpen}
        onBack={goBack}
      />
      <ActionDialog actions={actions} state={state} />
    </>
  )
}

import { Redirect } from 'expo-router'
import type { ReactElement } from 'react'
import { AddressBookPage } from '#/features/account/addresses/AddressBookPage'
import { AddressEditPage } from '#/features/account/addresses/AddressEditPage'
import { FeedbackPage } from '#/features/account/feedback/FeedbackPage'
import { SettingsPage } from '#/features/account/settings/SettingsPage'
import { LiveActivationCodes } from '#/features/activation/LiveActivationCodes'
import { OrderPage } from '#/features/shop/orders/OrderPage'
import { OrdersPage } from '#/features/shop/orders/OrdersPage'
import { CloudRecordsPage } from '#/features/shop/participations/cloud/CloudRecordsPage'
import { EntryPage } from '#/features/shop/participations/EntryPage'
import { AiHistoryPage, EntriesPage, PlansPage } from '#/features/shop/participations/ListPages'
import { PlanPage } from '#/features/shop/participations/PlanPage'
import { LevelsPage } from '#/features/sport/levels/LevelsPage'
import { LiveWalletLedgerScreen } from '#/features/wallet/ledger/LiveWalletLedgerScreen'
import { MovementRecords } from '#/features/wallet/records/MovementRecords'
import { LiveAssetTransfer } from '#/features/wallet/transfer/LiveAssetTransfer'
import type { AppPath, LifestylePageKey } from '#/ui/appPaths'

type ActivationPageKey = 'activation-codes' | 'activation-transfer' | 'activation-records'
type MovementPageKey =
  'levels' | 'movement-records' | 'incentive-records' | 'records' | 'asset-records' | 'transfer' | 'transfer-records'
type CommercePageKey = Exclude<LifestylePageKey, ActivationPageKey | MovementPageKey | 'ai-records'>

interface AccountFlowProps<PageKey extends LifestylePageKey> {
  page: PageKey
  /** The order, participation, plan or address that the page shows. */
  id?: string
  filter?: string
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

/** Each account page by its key; the types ask for a page for every key. */
export const AccountFlow = ({ page, ...place }: AccountFlowProps<LifestylePageKey>) => {
  switch (page) {
    case 'ai-records':
      return <Redirect href={place.filter === 'plans' ? '/lifestyle/ai-history?filter=plans' : '/ai-auto-records'} />
    case 'levels':
    case 'movement-records':
    case 'incentive-records':
    case 'records':
    case 'asset-records':
    case 'transfer':
    case 'transfer-records':
      return <LiveMovementAccountFlow page={page} {...place} />
    case 'activation-codes':
    case 'activation-transfer':
    case 'activation-records':
      return <LiveActivationCodes page={page} {...place} />
    default:
      return <LiveCommerceAccountFlow page={page} {...place} />
  }
}

/** Orders, participations and what belongs to the account itself. */
export const LiveCommerceAccountFlow = ({ page, ...place }: AccountFlowProps<CommercePageKey>): ReactElement => {
  switch (page) {
    case 'orders':
      return <OrdersPage {...place} />
    case 'order':
      return <OrderPage {...place} />
    case 'entries':
      return <EntriesPage {...place} />
    case 'entry':
      return <EntryPage {...place} />
    case 'plans':
      return <PlansPage {...place} />
    case 'plan':
      return <PlanPage {...place} />
    case 'ai-history':
      return <AiHistoryPage {...place} />
    case 'cloud-records':
      return <CloudRecordsPage {...place} />
    case 'addresses':
      return <AddressBookPage {...place} />
    case 'address-edit':
      return <AddressEditPage {...place} />
    case 'feedback':
      return <FeedbackPage {...place} />
    case 'settings':
      return <SettingsPage {...place} />
  }
}

/** Walking and the wallet. */
export const LiveMovementAccountFlow = ({
  page,
  filter,
  onNavigate,
  onBack,
}: AccountFlowProps<MovementPageKey>): ReactElement => {
  const transfers = <MovementRecords title="转赠收发记录" kinds={['transfers']} onBack={onBack} />
  switch (page) {
    case 'levels':
      return <LevelsPage onBack={onBack} />
    case 'movement-records':
      return <MovementRecords title="领取记录" kinds={['claims']} onBack={onBack} />
    case 'incentive-records':
      return (
        <MovementRecords
          title="激励记录"
          kinds={['contributions', 'dividends']}
          initialKind={filter === 'contribution' || filter === 'contributions' ? 'contributions' : 'dividends'}
          onBack={onBack}
        />
      )
    case 'transfer':
      return <LiveAssetTransfer onNavigate={onNavigate} onBack={onBack} />
    case 'transfer-records':
      return transfers
    case 'records':
    case 'asset-records':
      return filter === 'transfer' || filter === 'transfers' ? transfers : <LiveWalletLedgerScreen onBack={onBack} />
  }
}

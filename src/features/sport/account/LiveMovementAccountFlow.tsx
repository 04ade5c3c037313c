import { useLifestyleApi } from '#/core/session/lifestyle'

import { LiveWalletLedgerScreen } from './ledger/LiveWalletLedgerScreen'
import { LevelsPage, MovementRecords } from './records/MovementRecords'
import { LiveAssetTransfer } from './transfer/LiveAssetTransfer'

export interface LiveMovementAccountFlowProps {
  page: string
  id?: string
  filter?: string
  onNavigate: (path: string) => void
  onBack: () => void
}

const isTransferFilter = (filter?: string) => filter === 'transfer' || filter === 'transfers'
const isContributionFilter = (filter?: string) => filter === 'contribution' || filter === 'contributions'

/** The account pages of walking: levels, records, the ledger and the transfer. */
export const LiveMovementAccountFlow = ({ page, id, filter, onNavigate, onBack }: LiveMovementAccountFlowProps) => {
  const { sessionKey } = useLifestyleApi()
  const recordsKey = `${page}:${id ?? ''}:${filter ?? ''}`
  const transfers = (key: string) => (
    <MovementRecords key={key} title="转赠收发记录" kinds={['transfers']} onBack={onBack} />
  )

  // What shows or moves a user's money starts afresh with every sign-in.
  switch (page) {
    case 'transfer':
      return <LiveAssetTransfer key={sessionKey} onNavigate={onNavigate} onBack={onBack} />
    case 'transfer-records':
      return transfers(recordsKey)
    case 'movement-records':
      return <MovementRecords key={recordsKey} title="领取记录" kinds={['claims']} onBack={onBack} />
    case 'incentive-records':
      return (
        <MovementRecords
          key={recordsKey}
          title="激励记录"
          kinds={['contributions', 'dividends']}
          initialKind={isContributionFilter(filter) ? 'contributions' : 'dividends'}
          onBack={onBack}
        />
      )
    case 'levels':
      return <LevelsPage key={recordsKey} onBack={onBack} />
    default:
      return isTransferFilter(filter) ? (
        transfers(`${sessionKey}:transfers`)
      ) : (
        <LiveWalletLedgerScreen key={sessionKey} onBack={onBack} />
      )
  }
}

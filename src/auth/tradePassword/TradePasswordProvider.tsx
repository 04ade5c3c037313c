import { type ReactNode, useEffect, useState, useSyncExternalStore } from 'react'

import { TradePasswordContext } from '#/core/session/tradePassword'
import { useSessionValue } from '#/core/session/useAppSession'

import { PaymentConfirmations } from './PaymentConfirmations'
import { TradePasswordPanel } from './TradePasswordPanel'
import { usePanelServices } from './usePanelServices'

/** Owns the app's one trade-password panel and offers it to everything below. */
export const TradePasswordProvider = ({ children }: { children: ReactNode }) => {
  const [confirmations] = useState(() => new PaymentConfirmations())
  const { open } = useSyncExternalStore(confirmations.subscribe, confirmations.getSnapshot, confirmations.getSnapshot)
  const epoch = useSessionValue(session => session.sessionEpoch)
  const services = usePanelServices(epoch)
  // Another session, or the end of the app, takes the open confirmation with it.
  useEffect(() => confirmations.drop, [confirmations, epoch])

  return (
    <TradePasswordContext value={confirmations}>
      {children}
      {open && (
        <TradePasswordPanel
          key={open.id}
          services={services}
          summary={open.payment?.summary}
          onPay={open.payment && confirmations.pay}
          onClose={confirmations.close}
        />
      )}
    </TradePasswordContext>
  )
}

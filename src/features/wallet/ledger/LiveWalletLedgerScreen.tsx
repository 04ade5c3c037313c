/*
 * Connects a WalletLedgerController to the session, the wallet pushes and the app's foreground
 * state, and feeds its snapshot to the screen. The controller works only while the session is
 * ready and this screen is in front. Without a connection the last rows stay visible under an
 * offline message, and a pull tries to reconnect instead of reloading.
 */
import { useEffect, useState, useSyncExternalStore } from 'react'

import { CODES } from '#/core/backend/commands/codes'
import { useLifestyleApi } from '#/core/session/lifestyle'
import { useSessionValue } from '#/core/session/useAppSession'
import { deviceClock } from '#/platform/clock'
import { useInFront } from '#/platform/useInFront'

import { WalletLedgerController } from './WalletLedgerController'
import { WalletLedgerScreen } from './WalletLedgerScreen'

/** Lives for one session: its parent gives it the session's key. */
export const LiveWalletLedgerScreen = ({ onBack }: { onBack: () => void }) => {
  const { ready, request, reconnect } = useLifestyleApi()
  const subscribeWalletChanges = useSessionValue(session => session.subscribeWalletChanges)
  const isInFront = useInFront()
  const [controller] = useState(
    () => new WalletLedgerController(query => request(CODES.assetRecords, { ...query }), deviceClock),
  )
  const ledger = useSyncExternalStore(controller.subscribe, controller.getSnapshot)
  const [refreshing, setRefreshing] = useState(false)
  const [reconnectError, setReconnectError] = useState<string>()
  // Setting state during render makes React render again at once; the condition is false by then,
  // so this cannot loop. It keeps an old failure from returning at the next disconnect.
  if (ready && reconnectError) setReconnectError(undefined)

  useEffect(() => {
    controller.setActive(ready && isInFront)
    // Runs on unmount as well as before a changed dependency, so no reload timer outlives the
    // screen.
    return () => controller.setActive(false)
  }, [controller, ready, isInFront])

  useEffect(() => subscribeWalletChanges(controller.walletChanged), [controller, subscribeWalletChanges])

  const refresh = async () => {
    setRefreshing(true)
    setReconnectError(undefined)
    // After a successful reconnect no refresh is needed here: ready turns true and the effect
    // above activates the controller, which loads the first page.
    const refreshed = ready ? controller.refresh() : reconnect()
    await refreshed.catch(() => setReconnectError('暂时无法恢复连接，请稍后重试。'))
    setRefreshing(false)
  }

  const offline = { loading: false, hasMore: false, error: reconnectError ?? '连接暂不可用，恢复后自动刷新。' }
  return (
    <WalletLedgerScreen
      {...ledger}
      {...(!ready && offline)}
      refreshing={refreshing}
      onFilterChange={controller.setFilter}
      onRefresh={() => void refresh()}
      onMore={() => void controller.more()}
      onBack={onBack}
    />
  )
}

/*
 * Feeds the incentive screen with live data and carries its contributions to the server. Two
 * queries, the dividend and the movement home, must both have data before the screen replaces the
 * gate; afterwards their errors appear as a notice above figures that stay. The dividend is read
 * again by polling and also at the moment its state can next change. A contribution goes out
 * through mutate, after which both queries are refreshed, while one controller tracks operations
 * still open and blocks a new one until they are resolved.
 */
import { useEffect, useState, useSyncExternalStore } from 'react'
import { StyleSheet, View } from 'react-native'

import { CODES } from '#/core/backend/commands/codes'
import type { AmountText } from '#/core/backend/walletAmounts'
import { useLifestyleApi, useLiveQuery } from '#/core/session/lifestyle'
import { device } from '#/platform/device'
import { useScreenFocused } from '#/platform/screenFocus'
import type { AppPath } from '#/ui/appPaths'
import { LivePageGate } from '#/ui/state/LivePageGate'
import { ReadFeedback } from '#/ui/state/ReadFeedback'
import { glaze } from '#/ui/theme'

import { readMovementHome } from '../movementHome'
import { PendingMovementActions } from '../pending/PendingMovementActions'
import { PendingMovementController } from '../pending/PendingMovementController'
import { atDividendBoundary } from './dividend/boundaryTimer'
import { isSettling, type MovementDividend, readMovementDividend, toIncentiveData } from './dividend/dividend'
import { IncentiveScreen } from './IncentiveScreen'

const POLL_MS = 20_000
const SETTLING_POLL_MS = 5_000

const useDividend = () => {
  const { request } = useLifestyleApi()
  const isFocused = useScreenFocused()
  const [settling, setSettling] = useState(false)
  // The reply is checked inside the query, so a malformed one becomes the query's error and never
  // its data.
  const query = useLiveQuery<MovementDividend>(async () => readMovementDividend(await request(CODES.dividend)), [], {
    cacheKey: 'home:incentive:v247',
    persist: true,
    pollMs: settling ? SETTLING_POLL_MS : POLL_MS,
  })
  const { data, revalidate } = query
  const isSettlingNow = data !== undefined && isSettling(data)
  // The poll interval has to be given before the query returns its data, so the answer goes
  // through state. Setting it during render makes React render again at once, and the comparison
  // ends that after one round.
  if (isSettlingNow !== settling) setSettling(isSettlingNow)

  // Each new dividend or change of focus ends the old timer through the returned function and arms
  // one for the new state. Out of focus there is none.
  useEffect(
    () => (data && isFocused ? atDividendBoundary(data, device, () => void revalidate()) : undefined),
    [data, isFocused, revalidate],
  )
  return query
}

export interface LiveIncentiveScreenProps {
  bottomInset: number
  onNavigate: (path: AppPath) => void
}

export const LiveIncentiveScreen = ({ bottomInset, onNavigate }: LiveIncentiveScreenProps) => {
  const { mutate, request, sessionKey } = useLifestyleApi()
  const dividend = useDividend()
  const home = useLiveQuery(async () => readMovementHome(await request(CODES.movementHome)), [], {
    cacheKey: 'home:movement',
    persist: true,
  })
  // The initializer runs once, so the same controller lasts as long as this component. It is held
  // here because the key below remounts everything under IncentiveScreen.
  const [pending] = useState(() => new PendingMovementController())
  const { entries } = useSyncExternalStore(pending.subscribe, pending.getSnapshot, pending.getSnapshot)
  const [attempt, setAttempt] = useState(0)
  const [generation, setGeneration] = useState(0)
  const refresh = () => Promise.all([dividend.refresh(), home.refresh()])

  if (!dividend.data || !home.data) {
    return (
      <LivePageGate
        ready={false}
        loading={dividend.initialLoading || home.initialLoading}
        error={dividend.error ?? home.error}
        onRetry={() => void refresh()}
      />
    )
  }

  // The promise settles only after the refresh, so the caller sees success with the new figures in
  // place. A failed mutate skips the refresh, but the finally step still runs and the error still
  // reaches the caller.
  const contribute = (amount: AmountText) =>
    mutate(CODES.contributeEquity, { amount }, 'movement:contribute', `永久投入 ${amount} 股权`)
      .then(refresh)
      .finally(() => {
        pending.forgetFailure()
        setAttempt(count => count + 1)
      })
  // Refreshes first, so the remounted screen starts from the new figures.
  const showResolved = async () => {
    await refresh()
    setGeneration(count => count + 1)
  }
  const error = dividend.error ?? (home.error && '人物状态暂未同步，请刷新后再投入。')

  // A change of session or generation alters the key and so discards the screen's own state.
  // contribute leaves generation alone, so that state survives an ordinary contribution.
  return (
    <IncentiveScreen
      key={`${sessionKey}:${generation}`}
      data={toIncentiveData(dividend.data, home.data.activated)}
      bottomInset={bottomInset}
      statusNotice={
        <View style={styles.notice}>
          <PendingMovementActions
            controller={pending}
            scopes="movement:contribute"
            attempt={attempt}
            onResolved={showResolved}
          />
          <ReadFeedback
            hasData
            loading={dividend.refreshing || home.refreshing}
            error={error}
            onRetry={() => void refresh()}
          />
        </View>
      }
      contributionOpen={entries.length > 0}
      onContribute={contribute}
      onRefresh={refresh}
      onNavigate={onNavigate}
    />
  )
}

const styles = StyleSheet.create({
  notice: {
    marginTop: 2,
    marginHorizontal: 16,
    borderRadius: 14,
    overflow: 'hidden',
    backgroundColor: glaze.porcelain,
  },
})

/*
 * Connects the sport home to the service: it reads the movement home, keeps it fresh, and hands
 * state and operations to the screen that draws them. The first data can come from the session's
 * snapshot; after that a poll, the end of the business day, step syncs and the user's refresh
 * bring newer ones. Activation, claim and upgrade are built anew in each render from the current
 * query, while the pending controller and two counters live as long as the component.
 */
import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'

import { CODES } from '#/core/backend/commands/codes'
import { useLifestyleApi, useLiveQuery } from '#/core/session/lifestyle'
import { useSessionValue } from '#/core/session/useAppSession'
import { nextBeijingMidnight } from '#/core/time/beijing'
import { parseInstant } from '#/core/time/instant'
import { useScreenFocused } from '#/platform/screenFocus'
import type { AppPath } from '#/ui/appPaths'
import { glaze } from '#/ui/theme'
import { LivePageGate } from '#/ui/state/LivePageGate'
import { ReadFeedback } from '#/ui/state/ReadFeedback'

import { PendingMovementActions } from '../pending/PendingMovementActions'
import { PendingMovementController } from '../pending/PendingMovementController'
import { readMovementHome } from '../movementHome'
import { useSportStepSync } from '../steps/useSportStepSync'
import { movementOperations } from './movementOperations'
import { toSportHome, withStepSync } from './sportHome'
import { SportHomeScreen } from './SportHomeScreen'

/**
 * Waits a little past midnight, so that the read does not fall on the very edge of the old day.
 */
const AFTER_MIDNIGHT_MS = 250

/** Reads again when the business day of the last answer ends; its time is the server's, so the phone's clock is not asked. */
const useNextDay = (serverTime: unknown, revalidate: () => Promise<void>) => {
  // Each new server time replaces the timer. An answer from 23:59:00 Beijing time gives 60,000 +
  // 250 ms; without a readable time no timer is set.
  useEffect(() => {
    const now = parseInstant(serverTime, '+08:00')
    if (Number.isNaN(now)) return
    const timer = setTimeout(() => void revalidate(), nextBeijingMidnight(now) - now + AFTER_MIDNIGHT_MS)
    return () => clearTimeout(timer)
  }, [serverTime, revalidate])
}

export interface LiveSportScreenProps {
  bottomInset: number
  onNavigate: (path: AppPath) => void
}

export const LiveSportScreen = ({ bottomInset, onNavigate }: LiveSportScreenProps) => {
  const api = useLifestyleApi()
  const isFocused = useScreenFocused()
  const officialQqGroup = useSessionValue(session => session.officialQqGroup)
  const refreshLifestyle = useSessionValue(session => session.refreshLifestyle)
  const initialHome = useSessionValue(session => session.initialHome)
  const query = useLiveQuery(async () => readMovementHome(await api.request(CODES.movementHome)), [], {
    initialData: initialHome ? readMovementHome(initialHome.data) : undefined,
    cacheKey: 'home:movement',
    persist: true,
    pollMs: 60_000,
  })
  const { data: home, error, refresh, revalidate } = query
  // The initialiser runs once, so every render shares one controller and a failure it remembers
  // survives new reads.
  const [pending] = useState(() => new PendingMovementController())
  const [attempt, setAttempt] = useState(0)
  // Part of the screen's key below: raising it mounts the screen afresh and drops what it held,
  // such as inputs or an open result.
  const [resolved, setResolved] = useState(0)

  useNextDay(home?.serverTime, revalidate)
  // Steps are synced only in a focused page with a ready service and an activated home that is not
  // locked; before the first home this is false.
  const stepSync = useSportStepSync({
    enabled: isFocused && api.ready && home !== undefined && home.activated && home.status !== 'LOCKED',
    sessionKey: api.sessionKey,
    accountKey: api.cacheAccountKey,
    businessDate: home?.businessDate,
    request: api.request,
    refresh: revalidate,
  })

  // Has to stay below the hooks, which must run in the same order in each render.
  if (!home) {
    return <LivePageGate ready={false} loading={query.initialLoading} error={error} onRetry={() => void refresh()} />
  }

  const { activate, claim, upgrade } = movementOperations({
    api,
    query,
    refreshLifestyle,
    // A new attempt clears the remembered failure and tells the pending actions, through the
    // count, that something was started.
    onAttempt: () => {
      pending.forgetFailure()
      setAttempt(count => count + 1)
    },
  })
  // Reads first and remounts second, so that the fresh screen does not start from the home before
  // the result.
  const showResolved = async () => {
    await refresh()
    setResolved(count => count + 1)
  }

  return (
    <SportHomeScreen
      key={`${api.sessionKey}:${resolved}`}
      state={withStepSync(toSportHome(home), stepSync)}
      bottomInset={bottomInset}
      officialQqGroup={officialQqGroup}
      statusNotice={
        <View style={styles.notice}>
          <PendingMovementActions
            controller={pending}
            scopes="movement:activate,movement:upgrade"
            attempt={attempt}
            onResolved={showResolved}
          />
          <ReadFeedback hasData loading={query.refreshing} error={error} onRetry={() => void refresh()} />
        </View>
      }
      onActivate={activate}
      onClaimReward={claim}
      onUpgrade={upgrade}
      onSyncSteps={stepSync.onSyncSteps}
      onRefresh={refresh}
      onNavigate={onNavigate}
      onViewLevels={() => onNavigate('/levels')}
    />
  )
}

const styles = StyleSheet.create({
  notice: {
    marginTop: 6,
    marginHorizontal: 16,
    borderRadius: 14,
    overflow: 'hidden',
    backgroundColor: glaze.porcelain,
  },
})

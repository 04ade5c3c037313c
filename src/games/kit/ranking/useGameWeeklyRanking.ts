/*
 * Feeds the session, the game's options and the device to one WeeklyRankingLoader and turns the
 * loader's state into what a ranking view shows. Each render gathers fresh inputs; an effect hands
 * them to the loader after the render, and the loader's snapshots bring the component to render
 * again. The view is worked out from both the snapshot and the inputs of the same render.
 */
import { useEffect, useState, useSyncExternalStore } from 'react'

import { useSessionValue } from '#/core/session/useAppSession'
import { device } from '#/platform/device'

import { type RankingInputs, rankingView, WeeklyRankingLoader } from './WeeklyRankingLoader'

type Wanted = Pick<RankingInputs, 'gameCode' | 'active'> &
  Partial<
    Pick<
      RankingInputs,
      'refreshKey' | 'pollCurrent' | 'pollPending' | 'readsBothWeeks' | 'failureText' | 'getGameWeeklyRanking'
    >
  >

/**
 * A game's weekly ranking, this week's and last week's. Polls run only while the ranking is seen. A `getGameWeeklyRanking`
 * of the game's own must stay the same function, since a new one reads again.
 */
export const useGameWeeklyRanking = ({
  active,
  pollCurrent = active,
  pollPending = active,
  gameCode,
  refreshKey,
  ...own
}: Wanted) => {
  const userId = useSessionValue(({ user }) => (user ? String(user.id) : null))
  // `own` is spread last, so a reader passed by the game takes the place of the session's.
  const inputs: RankingInputs = {
    gameCode,
    active,
    refreshKey,
    pollCurrent,
    pollPending,
    userId,
    connectionState: useSessionValue(session => session.connectionState),
    sessionEpoch: useSessionValue(session => session.sessionEpoch),
    serverClock: useSessionValue(session => session.serverClock),
    weeklyRewardRevision: useSessionValue(session => session.weeklyRewardRevision),
    getSessionEpoch: useSessionValue(session => session.getSessionEpoch),
    retryRealtime: useSessionValue(session => session.retryRealtime),
    getGameWeeklyRanking: useSessionValue(session => session.getGameWeeklyRanking),
    ...own,
  }
  const [loader] = useState(() => new WeeklyRankingLoader(device))
  // The loader's functions are passed without their object, so they must work without a `this`
  // from the call.
  const state = useSyncExternalStore(loader.subscribe, loader.getSnapshot, loader.getSnapshot)

  // No dependency list: the loader has to hear of every render's inputs.
  useEffect(() => loader.update(inputs))
  // `close` is the cleanup itself and runs on unmount.
  useEffect(() => loader.close, [loader])

  const { setPeriodType, refresh } = loader
  return { ...rankingView(state, inputs), setPeriodType, refresh }
}

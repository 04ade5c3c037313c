/*
 * Supplies the weekly ranking for game code 'ZAV' by giving the shared ranking hook a reader and a
 * wording for failures. The reader sends the request through the session and parses the reply
 * before the hook gets it. While the hook is active and nobody is signed in, a sign-in prompt
 * takes the place of the hook's error.
 */
import { useMemo } from 'react'

import { CODES } from '#/core/backend/commands/codes'
import { maintenanceMessage } from '#/core/backend/errors'
import { errorCode } from '#/core/journal/codedError'
import { useSessionValue } from '#/core/session/useAppSession'
import { useGameWeeklyRanking } from '#/games/kit/ranking/useGameWeeklyRanking'
import { rankingBusyMessage } from '#/games/kit/ranking/weeklyRanking'

import { parseDfjcWeeklyRanking } from './rankingReply'

const texts = new Map([
  ['FORBIDDEN', '排行榜暂不可用，请稍后重试'],
  ['GAME_DISABLED', '排行榜暂不可用，请稍后重试'],
  ['UNAUTHORIZED', '登录已过期，请重新登录后查看排行榜'],
  ['NETWORK_ERROR', '排行榜连接暂时中断，请重试'],
  ['TIMEOUT', '排行榜连接暂时中断，请重试'],
  ['RATE_LIMITED', '刷新过于频繁，请稍后重试'],
  ['SERVER_BUSY', rankingBusyMessage],
])

/**
 * A maintenance message wins over the table, and a code without an entry gets the general retry
 * text.
 */
export const rankingError = (failure: unknown): string =>
  maintenanceMessage(failure) ?? texts.get(errorCode(failure)) ?? '排行榜暂时无法更新，请重试'

interface Wanted {
  active: boolean
  /** The board is in front, so it keeps itself current. */
  boardVisible?: boolean
  /** Another text reads again. */
  refreshKey: string
}

/** The race's weekly ranking, every reply read strictly. */
export const useDfjcRanking = ({ active, boardVisible = active, refreshKey }: Wanted) => {
  const requestLifestyle = useSessionValue(session => session.requestLifestyle)
  const isSignedIn = useSessionValue(({ user }) => user !== null)
  // Another function would be read with again, so it must not change with every render.
  const getGameWeeklyRanking = useMemo(
    () => async (gameCode: string, type: number) =>
      parseDfjcWeeklyRanking(await requestLifestyle(CODES.weeklyRanking, { gameCode, type }), type as 1 | 2),
    [requestLifestyle],
  )
  // Both kinds of polling follow `boardVisible`, which equals `active` unless the caller passes
  // it.
  const ranking = useGameWeeklyRanking({
    gameCode: 'ZAV',
    active,
    refreshKey,
    pollCurrent: boardVisible,
    pollPending: boardVisible,
    readsBothWeeks: true,
    failureText: rankingError,
    getGameWeeklyRanking,
  })
  // Only `error` is replaced; the other fields of the hook's result pass through.
  return active && !isSignedIn ? { ...ranking, error: '请先登录后查看排行榜' } : ranking
}

export type DfjcRankingResult = ReturnType<typeof useDfjcRanking>

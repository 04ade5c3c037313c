/*
 * Sends the three movement commands: redeeming an activation code, claiming the reward and
 * upgrading the character. Failures reach the caller, and fresh data is requested so that the
 * screen follows the server. Activation and upgrade use `api.mutate` and call `onAttempt` whether
 * or not it succeeds; a claim uses `api.request` and reports an open outcome as `RESULT_UNKNOWN`.
 */
import { CODES } from '#/core/backend/commands/codes'
import { maintenanceMessage } from '#/core/backend/errors'
import { mayHaveHappened } from '#/core/backend/failureOutcome'
import { codedError, errorCode } from '#/core/journal/codedError'
import { type LifestyleApi, type LiveQueryResult, refreshAfterCodeActivation } from '#/core/session/lifestyle'

import { isMovementMaxLevel, type MovementHome, readMovementHome } from '../movementHome'

interface MovementServices {
  api: LifestyleApi
  query: Pick<LiveQueryResult<MovementHome>, 'data' | 'loading' | 'error' | 'refresh'>
  refreshLifestyle: () => void
  /** After every attempt that may have left an unconfirmed operation. */
  onAttempt: () => void
}

export const movementOperations = ({ api, query, refreshLifestyle, onAttempt }: MovementServices) => ({
  activate: async (code: string) => {
    try {
      await api.mutate(CODES.redeemActivationCode, { code }, 'movement:activate')
      await refreshAfterCodeActivation(api)
      await query.refresh()
    } finally {
      onAttempt()
    }
  },

  claim: async () => {
    try {
      const reply = await api.request(CODES.claimEquity)
      refreshLifestyle()
      return reply
    } catch (failure) {
      // Without an answer to a command that was sent the reward may be booked; the refresh will tell.
      const isOpen = mayHaveHappened(failure, true) && errorCode(failure) !== 'STALE_REQUEST'
      throw isOpen ? codedError('RESULT_UNKNOWN', maintenanceMessage(failure) ?? '暂未收到领取结果。') : failure
    } finally {
      // Runs after success and failure alike, and isn't awaited, so the caller gets the reply or
      // the error without waiting for it.
      void query.refresh()
    }
  },

  upgrade: async () => {
    // Level and cost are taken from the query's data, so nothing is sent while that is loading or
    // failed. These checks stand before the `try`, so a refusal here doesn't count as an attempt.
    if (!api.ready || query.loading || query.error) throw new Error('人物信息尚未更新，请刷新后再确认升级。')
    const home = readMovementHome(query.data)
    const { activated, level, nextLevel } = home
    if (!activated || isMovementMaxLevel(home) || !nextLevel) throw new Error('人物已满级，无法继续升级。')
    const summary = `人物 Lv.${level} → Lv.${nextLevel.level}，消耗 ${nextLevel.upgrade_cost} 股权`
    try {
      // The level named in the summary goes along as `expectedLevel`, so 7 for a step from Lv.7 to
      // Lv.8.
      return await api.mutate(CODES.upgradeCharacter, { expectedLevel: level }, 'movement:upgrade', summary)
    } finally {
      onAttempt()
      void query.refresh()
    }
  },
})

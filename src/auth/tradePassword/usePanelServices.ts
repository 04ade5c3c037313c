/*
 * Ties the session's requests to the epoch the panel was opened in, and passes the captcha
 * configuration and device id along unchanged.
 */
import { sharedBackend } from '#/core/backend/sharedBackend'
import { tradePasswordCancelled } from '#/core/session/tradePasswordPayments'
import { useSessionValue } from '#/core/session/useAppSession'

import type { PanelServices } from './PanelController'

const { getDeviceId } = sharedBackend.storage

/** The session as its panel may use it: once another one has begun, every request counts as cancelled. */
export const usePanelServices = (epoch: number): PanelServices => {
  const getSessionEpoch = useSessionValue(session => session.getSessionEpoch)
  const requestLifestyle = useSessionValue(session => session.requestLifestyle)
  const captchaConfig = useSessionValue(session => session.getSmsCaptchaConfig)

  const assertSession = () => {
    if (getSessionEpoch() !== epoch) throw tradePasswordCancelled()
  }
  // Checked twice because the epoch may change during the wait: a request sent in epoch 1 and
  // answered in epoch 2 throws, so the old panel never sees the reply.
  const request: PanelServices['request'] = async (code, data) => {
    assertSession()
    const reply = await requestLifestyle(code, data)
    assertSession()
    return reply
  }
  return { request, captchaConfig, deviceId: getDeviceId }
}

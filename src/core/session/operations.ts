import { CODES } from '#/core/backend/commands/codes'
import type { UploadFile } from '#/platform/fetch'

import type { SessionOperations } from './AppSession'
import { ACCOUNT, type Guard, guarded, READY } from './life/guarded'
import type { SessionCore } from './life/SessionCore'
import { REOPEN_PAGE, signedOut } from './sessionErrors'
import type { ServerRecord } from './types'

const HOME_LIFETIME_MS = 5000
const UPLOAD: Guard = { needs: 'account', changed: REOPEN_PAGE }

/** Commands that name the caller's own data; what they answer changes nothing that is shared. */
export const requestOperations = (core: SessionCore) => {
  const { api, client, storage, device } = core.services
  const accessToken = () => core.held?.accessToken ?? ''

  /** The first snapshot has just brought the movement home: its first reader need not ask for it again. */
  const takeInitialHome = (code: string, data: ServerRecord) => {
    if (code !== CODES.movementHome || Object.keys(data).length) return null
    const home = core.published.initialHome
    if (!home) return null
    core.publish({ initialHome: null })
    return device.clock.monotonic() - home.receivedAt <= HOME_LIFETIME_MS ? home : null
  }

  return {
    requestLifestyle: (code, data = {}) =>
      guarded(core, READY, async () => {
        const home = takeInitialHome(code, data)
        return home ? home.data : client.request(code, data)
      }),

    getGameWeeklyRanking: (gameCode, type) =>
      guarded(core, { changed: REOPEN_PAGE }, () => client.commands.getGameWeeklyRanking(gameCode, type)),

    getStoreProducts: () => guarded(core, ACCOUNT, () => api.getStoreProducts(accessToken())),

    submitFeedback: (problemType: string, problem: string, images: UploadFile[] = []) =>
      guarded(core, UPLOAD, () => api.submitFeedback(accessToken(), problemType, problem, images)),

    getFeedbackImageSource: path => {
      if (!core.held) throw signedOut()
      const uri = api.feedbackImageUrl(path)
      return { uri, headers: api.imageHeaders(uri, core.held.accessToken) }
    },

    // A captcha comes before an SMS code, and takes the user a while.
    getSmsCaptchaConfig: async () => {
      const hadBegun = core.signInBegun
      core.signInBegun = true
      try {
        return await api.getSmsCaptchaConfig()
      } catch (failure) {
        // Nothing came of it, as without a network. The stored session may still come back by itself.
        core.signInBegun = hadBegun
        throw failure
      }
    },

    requestSms: async (phone, captchaVerifyParam) => {
      core.signInBegun = true
      const { expiresInSeconds } = await api.sendSms(phone, await storage.getDeviceId(), captchaVerifyParam)
      return expiresInSeconds
    },
  } satisfies Partial<SessionOperations>
}

import { BackendError } from '#/core/backend/errors'
import { apiLog, failureForLog } from '#/core/backend/startupLog'
import { isRecord } from '#/core/read/fields'

import { guarded } from '../life/guarded'
import type { SessionCore } from '../life/SessionCore'
import { REOPEN_PAGE, signedOut } from '../sessionErrors'
import type { FaceVerificationResult } from '../types'
import type { Profile } from './Profile'

const PASSED: FaceVerificationResult = {
  verified: true,
  status: 'PASSED',
  certifyId: '',
  subCode: null,
  message: '认证通过',
  verifiedAt: null,
  retryAllowed: false,
}

const hasPassed = (reply: unknown) => isRecord(reply) && reply.verified === true && reply.status === 'PASSED'

const textOrNull = (value: unknown) => (typeof value === 'string' ? value : null)

const readResult = (reply: unknown, certifyId: string): FaceVerificationResult => {
  const row = isRecord(reply) ? reply : {}
  return {
    verified: row.verified === true,
    status: textOrNull(row.status) ?? '',
    certifyId: textOrNull(row.certifyId) ?? certifyId,
    subCode: textOrNull(row.subCode),
    message: textOrNull(row.message) ?? '',
    verifiedAt: textOrNull(row.verifiedAt),
    retryAllowed: row.retryAllowed === true,
  }
}

/** Brings the identity record; the flags on the profile follow with the profile read. */
export const refreshIdentity = async (core: SessionCore) => {
  const identity = await guarded(core, {}, () => core.services.client.commands.getIdentityInfo())
  if (isRecord(identity)) core.publish({ identityInfo: identity })
  return identity
}

/** Every step checks the account: after a new sign-in it would mark somebody else as verified. */
export const verifyFaceIdentity =
  (core: SessionCore, profile: Profile) =>
  async (realName: string, cardNumber: string, retry = false): Promise<FaceVerificationResult> => {
    if (core.disposed || core.userId === null) throw signedOut()
    const { client, face } = core.services
    const mark = core.mark()
    const still = <T>(step: Promise<T>) => mark.still(step, REOPEN_PAGE)
    const refresh = () =>
      Promise.all([refreshIdentity(core), profile.refresh()]).catch((failure: unknown) => {
        apiLog('face-verification-refresh-failed', { error: failureForLog(failure) })
      })

    const metaInfo = await still(face.createMetaInfo())
    const started = await still(client.commands.initializeFaceVerification(realName, cardNumber, metaInfo, retry))
    if (hasPassed(started)) {
      profile.change({ identityVerified: true, faceVerified: true })
      await face.clear()
      void refresh()
      return PASSED
    }
    const certifyId = isRecord(started) && typeof started.certifyId === 'string' ? started.certifyId.trim() : ''
    if (!certifyId) throw new BackendError('认证请求已失效，请重新发起', 'CONFLICT')

    if (await still(face.wasLaunched(certifyId))) {
      apiLog('face-sdk-duplicate-launch-prevented')
    } else {
      // Whatever the camera says, the server knows the outcome.
      const logged = (failure: unknown) => apiLog('face-sdk-callback-error', { error: failureForLog(failure) })
      await still(face.launch(certifyId).then(() => undefined, logged))
    }

    const reply = await still(client.commands.getFaceVerificationResult(certifyId))
    const result = readResult(reply, certifyId)
    if (hasPassed(reply)) {
      profile.change({ identityVerified: true, faceVerified: true, faceVerifiedAt: result.verifiedAt })
      await face.clear()
      await refresh()
    }
    return result
  }

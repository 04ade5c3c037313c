import { type ReactNode, useEffect } from 'react'

import { sharedBackend } from '#/core/backend/sharedBackend'
import { AppSessionStore } from '#/core/session/AppSessionStore'
import { clearLiveQueryCache } from '#/core/session/lifestyle/query/liveQueryCache'
import { AppSessionContext } from '#/core/session/useAppSession'
import { reportOpenInstallRegistration } from '#/platform/attribution/installAttribution'
import { device } from '#/platform/device'
import {
  clearLaunchedFaceVerification,
  createFaceVerificationMetaInfo,
  getFaceVerificationCapability,
  launchFaceVerification,
  wasFaceVerificationLaunched,
} from '#/platform/face/faceVerification'

import { sessionFeatures } from './sessionFeatures'

const { api, realtime, storage } = sharedBackend

const session = new AppSessionStore({
  device,
  api,
  client: realtime,
  storage,
  features: sessionFeatures,
  face: {
    capability: getFaceVerificationCapability,
    createMetaInfo: createFaceVerificationMetaInfo,
    wasLaunched: wasFaceVerificationLaunched,
    launch: launchFaceVerification,
    clear: clearLaunchedFaceVerification,
  },
  reportRegistration: reportOpenInstallRegistration,
  clearLiveQueryCache,
})

/** The one owner of the signed-in session, for as long as the app shows anything. */
export const AppSessionProvider = ({ children }: { children: ReactNode }) => {
  useEffect(() => session.start(), [])
  return <AppSessionContext value={session}>{children}</AppSessionContext>
}

import { device } from '#/platform/device'

import { createBackend } from './backend'

/** The app has one backend: sign-in, session and updater share its endpoints and its connection. */
export const sharedBackend = createBackend(device)

export const getSharedBackendApi = () => sharedBackend.api

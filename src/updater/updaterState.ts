import type { ReleaseDecision } from './releaseDecision'

export type UpdatePhase =
  | 'idle'
  | 'checking'
  /** New resources are on their way. */
  | 'downloading'
  | 'restarting'
  /** A new package is offered or required, and waits for the user. */
  | 'native-update'
  | 'native-downloading'
  | 'native-verifying'
  /** The user must first allow this app to install packages. */
  | 'native-permission'
  /** The system's installer is in front. */
  | 'native-installing'
  | 'native-update-error'
  | 'safe-mode'

export interface UpdaterState {
  phase: UpdatePhase
  decision: ReleaseDecision | null
  nativeError: string | null
  /** How much has been downloaded, 0 to 1. */
  progress: number
}

export const idleUpdater: UpdaterState = { phase: 'idle', decision: null, nativeError: null, progress: 0 }

export type UpdateNoticeKey = 'failed' | 'latest' | 'missing-store-url' | 'open-store-failed'

/** Only a new decision of the service opens the app again. */
export const isLocked = (decision: ReleaseDecision | null) =>
  decision?.action === 'SAFE_MODE' || decision?.action === 'FORCE_STORE_UPDATE'

export const blocksApp = ({ phase, decision }: UpdaterState) =>
  phase === 'downloading' || phase === 'restarting' || isLocked(decision)

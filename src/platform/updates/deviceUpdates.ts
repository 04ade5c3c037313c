import * as Updates from 'expo-updates'

import type { ResourceUpdates } from './ResourceUpdates'

const REJECTED = Updates.UpdateCheckResultNotAvailableReason.UPDATE_REJECTED_BY_SELECTION_POLICY

export const deviceUpdates: ResourceUpdates = {
  isEnabled: Updates.isEnabled,
  isEmbedded: Updates.isEmbeddedLaunch,
  manifest: Updates.manifest,
  runtimeVersion: Updates.runtimeVersion ?? '',
  restartCount: Updates.latestContext.restartCount,

  async check() {
    const { isAvailable, manifest, reason } = await Updates.checkForUpdateAsync()
    return isAvailable ? { available: true, manifest } : { available: false, unwanted: reason === REJECTED }
  },

  async fetch(onProgress) {
    const progress = Updates.addUpdatesStateChangeListener(({ context }) => onProgress(context.downloadProgress ?? 0))
    try {
      return (await Updates.fetchUpdateAsync()).isNew
    } finally {
      progress.remove()
    }
  },

  reload: () => Updates.reloadAsync(),
}

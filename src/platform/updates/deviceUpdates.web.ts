import { appVersion } from '../buildSettings'
import type { ResourceUpdates } from './ResourceUpdates'

/** A browser always runs what its server gives it, so there is nothing to fetch; it may still ask about releases. */
export const deviceUpdates: ResourceUpdates = {
  isEnabled: true,
  isEmbedded: true,
  manifest: null,
  runtimeVersion: appVersion,
  restartCount: 0,
  check: async () => ({ available: false, unwanted: false }),
  fetch: async () => false,
  reload: async () => window.location.reload(),
}

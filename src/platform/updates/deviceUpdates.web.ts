import type { ResourceUpdates } from './ResourceUpdates'

/** A browser always runs what its server gives it, so there is nothing to fetch; it may still ask about releases. */
export const deviceUpdates: ResourceUpdates = {
  isEnabled: true,
  isEmbedded: true,
  manifest: null,
  // No build's: resources that are announced for one would only take the page from under the user.
  runtimeVersion: 'browser',
  restartCount: 0,
  check: async () => ({ available: false, unwanted: false }),
  fetch: async () => false,
  reload: async () => window.location.reload(),
}

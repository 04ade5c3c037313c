import type { SessionFeatures } from '#/core/session/features'

/** What the features teach the session. A command whose receipt check is missing here is refused, never sent unchecked. */
export const sessionFeatures: SessionFeatures = {
  receiptChecks: {},
  pushRules: {},
  games: {
    VOD: { keepsState: true, recognises: record => record.gameId === 1 },
    VAV: { keepsState: true },
    ZAV: {},
  },
}

import { NotSentError } from '#/core/backend/errors'

import { REOPEN_PAGE, sessionChanged, signedOut } from '../sessionErrors'
import type { SessionCore } from './SessionCore'

export const NEEDS_CONNECTION = '连接恢复后可继续操作'

/** What a call needs before anything is sent, and the text for a session that changed while it waited. */
export interface Guard {
  needs?: 'ready' | 'account'
  changed?: string
}

export const READY: Guard = { needs: 'ready', changed: REOPEN_PAGE }
export const ACCOUNT: Guard = { needs: 'account' }

/** Runs an operation under the present session; the answer of an earlier one reaches nobody. */
export const guarded = async <T>(
  core: SessionCore,
  { needs, changed }: Guard,
  run: (userId: string) => Promise<T>,
): Promise<T> => {
  const mark = core.mark()
  const { userId } = core
  const isSignedIn = !core.disposed && userId !== null
  if (needs === 'ready' && !(isSignedIn && core.services.client.isReady())) {
    throw new NotSentError(NEEDS_CONNECTION)
  }
  if (needs === 'account' && !isSignedIn) throw signedOut()
  const result = await run(userId ?? '')
  if (mark.stale) throw sessionChanged(changed)
  return result
}

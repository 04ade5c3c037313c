import { useState } from 'react'

import { isDefiniteFailure } from './LiveQuery'

/**
 * The last data of a query under the same key: a longer or newer version of what is shown may load or fail without
 * emptying the screen. Another key starts empty, and so does a user who may no longer see it.
 */
export const useRetainedData = <T>(data: T | undefined, key: string, errorCode?: string): T | undefined => {
  const [held, setHeld] = useState({ key, data })
  const kept = held.key === key ? held.data : undefined
  const shown = isDefiniteFailure(errorCode) ? undefined : (data ?? kept)
  if (held.key !== key || held.data !== shown) setHeld({ key, data: shown })
  return shown
}

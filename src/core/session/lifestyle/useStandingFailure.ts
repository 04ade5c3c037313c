import { useState } from 'react'

import { lineFailures } from '#/core/backend/realtime/lineFailures'

import { NEEDS_CONNECTION } from '../life/guarded'
import type { LifestyleApi } from './LifestyleApi'

const overOnReturn = new Set([...Object.values(lineFailures), NEEDS_CONNECTION])

/** Why something failed, unless it only lacked the line, and that has come back since. */
export const useStandingFailure = (text: string, { ready }: Pick<LifestyleApi, 'ready'>) => {
  const [wasCut, setCut] = useState(false)
  const isCut = text !== '' && (wasCut || !ready)
  if (isCut !== wasCut) setCut(isCut)
  return isCut && ready && overOnReturn.has(text) ? '' : text
}

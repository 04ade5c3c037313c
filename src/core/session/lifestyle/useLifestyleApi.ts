import { createContext, use, useMemo, useSyncExternalStore } from 'react'

import { bootstrapUrlsSetting } from '#/platform/buildSettings'
import { device } from '#/platform/device'

import { useTradePassword } from '../tradePassword'
import { AppSessionContext } from '../useAppSession'
import type { LifestyleApi } from './LifestyleApi'
import { lifestyleReader, type LifestyleServices } from './lifestyleReader'
import { PendingOperations } from './PendingOperations'

/** Takes the place of the signed-in session's API in tests and previews. */
export const LifestyleApiContext = createContext<LifestyleApi | null>(null)

// One journal for each account and the life of the app, so that all screens share its calls in flight.
const journals = new Map<string, PendingOperations>()

const services: LifestyleServices = {
  backend: bootstrapUrlsSetting,
  journalOf: journalScope => {
    const journal =
      journals.get(journalScope) ??
      new PendingOperations(device.storage, `muhe.pending.v1:${journalScope}`, device.clock)
    journals.set(journalScope, journal)
    return journal
  },
}

const noSubscription = () => () => undefined
const noApi = () => null

export const useLifestyleApi = (): LifestyleApi => {
  const replacement = use(LifestyleApiContext)
  const source = use(AppSessionContext)
  const tradePassword = useTradePassword()
  // Screens key their work on the record's identity, which therefore can't be left to the compiler.
  const read = useMemo(
    () => (source ? lifestyleReader(source, tradePassword, services) : noApi),
    [source, tradePassword],
  )
  const api = useSyncExternalStore(source?.subscribe ?? noSubscription, read, read)
  const found = replacement ?? api
  if (!found) throw new Error('useLifestyleApi must be used inside AppSessionProvider')
  return found
}

import { createContext, use, useSyncExternalStore } from 'react'

import type { AppSession } from './AppSession'
import type { SessionFeatures } from './features'

/** What the app mounts above its screens; tests mount a small one of their own. */
export interface AppSessionSource {
  readonly features: SessionFeatures
  subscribe(listener: () => void): () => void
  getSnapshot(): AppSession
}

export const AppSessionContext = createContext<AppSessionSource | null>(null)

const noSubscription = () => () => undefined

export const useOptionalAppSession = (): AppSession | null => {
  const source = use(AppSessionContext)
  const read = () => source?.getSnapshot() ?? null
  return useSyncExternalStore(source?.subscribe ?? noSubscription, read, read)
}

const useSource = () => {
  const source = use(AppSessionContext)
  if (!source) throw new Error('useAppSession must be used inside AppSessionProvider')
  return source
}

/** The whole session: its reader is drawn again at every change. For one value or operation take `useSessionValue`. */
export const useAppSession = (): AppSession => {
  const { subscribe, getSnapshot } = useSource()
  return useSyncExternalStore(subscribe, getSnapshot, getSnapshot)
}

/** Draws again only when the selected value changes, so select what is held and build nothing new. */
export const useSessionValue = <T>(select: (session: AppSession) => T): T => {
  const { subscribe, getSnapshot } = useSource()
  const read = () => select(getSnapshot())
  return useSyncExternalStore(subscribe, read, read)
}

/*
 * Creates one Tribe store per mounted provider, starts it in an effect and hands it down through
 * context. useTribe subscribes a component to the store's snapshots and returns that state beside
 * the store's methods. useTribePage takes no snapshot, so a change in the store doesn't re-render
 * its caller by that path; it activates pages while the screen has focus and releases them
 * afterwards.
 */
import { createContext, type ReactNode, use, useEffect, useState, useSyncExternalStore } from 'react'

import { AppSessionContext } from '#/core/session/useAppSession'
import { device } from '#/platform/device'
import { useScreenFocused } from '#/platform/screenFocus'

import type { TribePageKind } from './pages'
import { Tribe } from './Tribe'

const loadCommands = () => import('../session/retiredSession')

const TribeContext = createContext<Tribe | null>(null)

/** Keeps the tribe of whoever is signed in; draws nothing of its own. */
export const TribeProvider = ({ children }: { children: ReactNode }) => {
  const source = use(AppSessionContext)
  if (!source) throw new Error('TribeProvider must be used inside AppSessionProvider')
  // The initializer runs on the first render alone, so a different source later on doesn't replace
  // the store.
  const [tribe] = useState(() => new Tribe(source, device, loadCommands))
  // What start returns becomes the effect's cleanup.
  useEffect(() => tribe.start(), [tribe])
  return <TribeContext value={tribe}>{children}</TribeContext>
}

const useTribeStore = () => {
  const tribe = use(TribeContext)
  if (!tribe) throw new Error('useTribe requires TribeProvider')
  return tribe
}

export const useTribe = () => {
  const tribe = useTribeStore()
  const state = useSyncExternalStore(tribe.subscribe, tribe.getSnapshot, tribe.getSnapshot)
  // These are taken off the instance and called bare, so they must work without it as their
  // `this`.
  const { refresh, execute, retryPending, activate } = tribe
  const { loadFriends, loadRecords, loadLedger, loadBonfireHistory } = tribe
  const loaders = { loadFriends, loadRecords, loadLedger, loadBonfireHistory }
  return { ...state, refresh, execute, retryPending, activate, ...loaders }
}

/** Keeps one or two pages fresh for as long as the user has the screen in front of them. */
export const useTribePage = (kind: TribePageKind, second?: TribePageKind) => {
  const { activate } = useTribeStore()
  const isFocused = useScreenFocused()
  useEffect(() => {
    if (!isFocused) return
    // Without a second page the kind stands in for it, and the Set folds the two into one
    // activation.
    const releases = [...new Set([kind, second ?? kind])].map(activate)
    return () => releases.forEach(release => release())
  }, [activate, isFocused, kind, second])
}

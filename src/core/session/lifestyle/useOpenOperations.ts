import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react'

import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { useAppActive } from '#/platform/useAppActive'
import { useScreenFocused } from '#/platform/screenFocus'

import type { LifestyleApi } from './LifestyleApi'
import type { PendingOperation } from './PendingOperations'
import { useLifestyleApi } from './useLifestyleApi'

interface OpenOperationsOptions {
  /** Begins every scope that is looked for. */
  prefix: string
  /** Exactly one scope of them. */
  scope?: string
  /** Throws at a record that could not be sent again. */
  assertSound?: (operation: PendingOperation) => void
  /** Told when the journal cannot be read, or should not be trusted. */
  unreadable: string
}

interface OpenOperationsState {
  /** The session and scope that the rest belongs to. */
  owner: string
  pending: readonly PendingOperation[]
  error?: string
  checking: boolean
}

class OpenOperations extends Store<OpenOperationsState> {
  private readonly checks = new Runs()
  private newest: () => Promise<void> = async () => undefined

  constructor(owner: string) {
    super({ owner, pending: [], checking: true })
  }

  /** Looks now, and wherever `refresh` is called until the next watch. */
  watch = (...subject: Parameters<OpenOperations['check']>) => {
    this.newest = () => this.check(...subject)
    return this.newest()
  }

  /** Safe to keep across renders: it looks for the session that the screen shows now. */
  refresh = () => this.newest()

  private async check(owner: string, getPending: LifestyleApi['getPending'], options: OpenOperationsOptions) {
    const { prefix, scope, assertSound = () => undefined, unreadable } = options
    const check = this.checks.start()
    // A known answer stands while it is read again: the journal itself refuses a second operation.
    if (this.state.owner !== owner) this.set({ owner, checking: true, pending: [], error: undefined })
    else if (this.state.error) this.set({ checking: true })
    try {
      const entries = await getPending(prefix)
      if (check.stale) return
      const pending = entries.filter(entry => scope === undefined || entry.scope === scope)
      pending.forEach(assertSound)
      this.set({ pending, error: undefined, checking: false })
    } catch {
      // Without the journal nobody can tell whether the last operation went through, so the next one waits.
      if (!check.stale) this.set({ pending: [], error: unreadable, checking: false })
    }
  }

  close = () => this.checks.cancel()
}

/** The operations of some scopes whose outcome nobody knows, as the journal has them. */
export const useOpenOperations = (options: OpenOperationsOptions) => {
  const api = useLifestyleApi()
  const isFocused = useScreenFocused()
  const isActive = useAppActive()
  const owner = `${api.sessionKey}:${options.scope ?? options.prefix}`
  const [operations] = useState(() => new OpenOperations(owner))
  const state = useSyncExternalStore(operations.subscribe, operations.getSnapshot, operations.getSnapshot)

  const look = useEffectEvent(() => operations.watch(owner, api.getPending, options))
  // The record is another one after every change that could have settled an operation.
  useEffect(() => {
    void look()
    return operations.close
  }, [operations, api, owner, isFocused, isActive])

  const isOwn = state.owner === owner
  return {
    pending: isOwn ? state.pending : [],
    pendingError: isOwn ? state.error : undefined,
    checkingPending: !isOwn || state.checking,
    refreshPending: operations.refresh,
  }
}

import { useEffect, useState, useSyncExternalStore } from 'react'

import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { idText } from '#/core/read/fields'
import { type LifestyleApi, type PendingOperation, useLifestyleApi } from '#/core/session/lifestyle'
import { useAppActive } from '#/platform/useAppActive'
import { useScreenFocused } from '#/platform/screenFocus'

import { autoId } from './protocol'

export const START = '220123'
export const PAUSE = '220124'
const SCOPES = 'ai-auto:'

export const scopeOf = (productId: string) => SCOPES + autoId(productId)

const assertSound = ({ code, scope, data, requestId }: PendingOperation) => {
  const isSound =
    (code === PAUSE || (code === START && idText(data.expectedVersion, 0) !== null)) &&
    scope === SCOPES + idText(data.productId) &&
    /^[A-Za-z0-9:_-]{1,48}$/.test(requestId)
  if (!isSound) throw new Error('Not a start or a pause')
}

interface PendingState {
  /** The session and product that the rest belongs to. */
  owner: string
  pending: readonly PendingOperation[]
  error?: string
  checking: boolean
}

/** The starts and pauses whose outcome nobody knows, as the journal has them. */
export class PendingParticipations extends Store<PendingState> {
  private readonly checks = new Runs()

  constructor(owner: string) {
    super({ owner, pending: [], checking: true })
  }

  /** Of one product, or of all. */
  check = async (owner: string, getPending: LifestyleApi['getPending'], productId?: string) => {
    const check = this.checks.start()
    this.set({ owner, checking: true, ...(this.state.owner !== owner && { pending: [], error: undefined }) })
    try {
      const entries = await getPending(SCOPES)
      if (check.stale) return
      const pending = entries.filter(({ scope }) => productId === undefined || scope === SCOPES + productId)
      pending.forEach(assertSound)
      this.set({ pending, error: undefined, checking: false })
    } catch {
      // Without the journal nobody can tell whether the last change went through, so the next one waits.
      if (check.stale) return
      this.set({ pending: [], error: '暂时无法核对上次自动参与操作，请重新加载后再操作。', checking: false })
    }
  }

  close = () => this.checks.cancel()
}

export const usePendingParticipations = (productId?: string) => {
  const api = useLifestyleApi()
  const isFocused = useScreenFocused()
  const isActive = useAppActive()
  const owner = `${api.sessionKey}:${productId ?? ''}`
  const [participations] = useState(() => new PendingParticipations(owner))
  const state = useSyncExternalStore(participations.subscribe, participations.getSnapshot, participations.getSnapshot)

  // The record is another one after every change that could have settled an operation.
  useEffect(() => {
    void participations.check(owner, api.getPending, productId)
    return participations.close
  }, [participations, api, owner, productId, isFocused, isActive])

  const refreshPending = () => participations.check(owner, api.getPending, productId)
  const isOwn = state.owner === owner
  return {
    pending: isOwn ? state.pending : [],
    pendingError: isOwn ? state.error : undefined,
    checkingPending: !isOwn || state.checking,
    refreshPending,
  }
}

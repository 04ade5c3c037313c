import { useEffect, useState, useSyncExternalStore } from 'react'

import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { idText } from '#/core/read/fields'
import { type LifestyleApi, type PendingOperation, useLifestyleApi } from '#/core/session/lifestyle'
import { useAppActive } from '#/platform/useAppActive'
import { useScreenFocused } from '#/platform/screenFocus'

import { blindBoxZoneId } from '../protocol'

export const OPEN_BOX = '250103'
export const OPENING_SCOPE = 'blind-box:open'

const assertOpening = ({ code, data, requestId }: PendingOperation) => {
  blindBoxZoneId(data.zoneId)
  const isSound =
    code === OPEN_BOX && idText(data.configVersion, 0) !== null && /^[A-Za-z0-9:_-]{1,48}$/.test(requestId)
  if (!isSound) throw new Error('Not an opening')
}

interface PendingState {
  /** The session that the rest belongs to. */
  sessionKey: string
  entry?: PendingOperation
  error?: string
  checking: boolean
}

/** The opening whose outcome nobody knows, as the journal has it. There is one at most, whatever the zone. */
export class PendingOpening extends Store<PendingState> {
  private readonly checks = new Runs()

  constructor(sessionKey: string) {
    super({ sessionKey, checking: true })
  }

  check = async ({ sessionKey, getPending }: LifestyleApi) => {
    const check = this.checks.start()
    const isSameSession = this.state.sessionKey === sessionKey
    this.set({ sessionKey, checking: true, ...(!isSameSession && { entry: undefined, error: undefined }) })
    try {
      const entry = (await getPending(OPENING_SCOPE)).find(({ scope }) => scope === OPENING_SCOPE)
      if (check.stale) return
      if (entry) assertOpening(entry)
      this.set({ entry, error: undefined, checking: false })
    } catch {
      // Without the journal nobody can tell whether the last opening was paid, so the next one waits.
      if (check.stale) return
      this.set({ entry: undefined, error: '暂时无法核对上次开盒，请重新加载后再操作。', checking: false })
    }
  }

  close = () => this.checks.cancel()
}

export interface PendingOpen {
  pending?: PendingOperation
  pendingError?: string
  checkingPending: boolean
  refreshPending: () => Promise<void>
}

export const usePendingOpen = (): PendingOpen => {
  const api = useLifestyleApi()
  const isFocused = useScreenFocused()
  const isActive = useAppActive()
  const [opening] = useState(() => new PendingOpening(api.sessionKey))
  const state = useSyncExternalStore(opening.subscribe, opening.getSnapshot, opening.getSnapshot)

  // The record is another one after every change that could have settled the opening.
  useEffect(() => {
    void opening.check(api)
    return opening.close
  }, [opening, api, isFocused, isActive])

  const refreshPending = () => opening.check(api)
  if (state.sessionKey !== api.sessionKey) return { checkingPending: true, refreshPending }
  return { pending: state.entry, pendingError: state.error, checkingPending: state.checking, refreshPending }
}

import { Store } from '#/core/async/Store'
import { CODES } from '#/core/backend/commands/codes'
import { displayMessage } from '#/core/backend/errors'
import { errorCode } from '#/core/journal/codedError'
import type { LifestyleApi } from '#/core/session/lifestyle'

import { inviterCode, readReferralInfo, type ReferralInfo } from './referral'

// The server said that it bound nobody; after any other failure it may have.
const REFUSALS = ['INVALID_ARGUMENT', 'FORBIDDEN', 'UNAUTHORIZED', 'STALE_REQUEST']

interface BindingState {
  busy: boolean
  /** A binding was sent, and nobody knows yet what came of it. */
  uncertain: boolean
  error: string
  /** Newer than what the screen has read. */
  latest: ReferralInfo | null
}

/** Binds the inviter, once and for good. */
export class InviterBinding extends Store<BindingState> {
  private isOpen = true

  constructor() {
    super({ busy: false, uncertain: false, error: '', latest: null })
  }

  open = () => {
    this.isOpen = true
    return () => {
      this.isOpen = false
    }
  }

  edit = () => this.set({ error: '' })

  /** The screen has read another relation. */
  forget = () => this.set({ latest: null })

  /** A read went well, so it tells what came of the binding; true if that was open. */
  settle = () => {
    const { uncertain } = this.state
    if (uncertain) this.set({ uncertain: false, error: '' })
    return uncertain
  }

  bind = async ({ request }: LifestyleApi, text: string, onBound: () => Promise<unknown>) => {
    if (this.state.busy || this.state.uncertain) return
    this.set({ busy: true, error: '' })
    try {
      const latest = readReferralInfo(await request(CODES.bindInviter, { inviteCode: inviterCode(text) }))
      if (!latest.bound) throw new Error('Not bound')
      if (!this.isOpen) return
      this.set({ latest })
      await onBound()
    } catch (failure) {
      if (!this.isOpen) return
      this.set({ error: displayMessage(failure) })
      if (!REFUSALS.includes(errorCode(failure))) await this.recover(request, onBound)
    } finally {
      this.set({ busy: false })
    }
  }

  private async recover(request: LifestyleApi['request'], onBound: () => Promise<unknown>) {
    this.set({ uncertain: true })
    try {
      const latest = readReferralInfo(await request(CODES.inviter))
      if (!this.isOpen) return
      this.set({ latest, uncertain: false, ...(latest.bound && { error: '' }) })
      if (latest.bound) await onBound()
    } catch {
      // Still open: the user is asked to read the relation again.
    }
  }
}

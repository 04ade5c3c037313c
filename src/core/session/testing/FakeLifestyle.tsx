import { type ReactNode, useSyncExternalStore } from 'react'

import { Store } from '#/core/async/Store'
import { codedError } from '#/core/journal/codedError'

import {
  isUncertainResult,
  type LifestyleApi,
  LifestyleApiContext,
  type PendingOperation,
  type RequestData,
} from '../lifestyle'

type Answer = unknown | ((data: RequestData) => unknown)

export interface SentCommand {
  code: string
  data: RequestData
  /** Present when it went through `mutate`. */
  scope?: string
}

interface FakeState {
  ready: boolean
  revision: number
  session: number
  pending: PendingOperation[]
}

/**
 * The lifestyle API of a screen test: answers each command from a table and remembers what was sent. An answer is the
 * reply, an error to fail with, or a function of the data that gives or throws either. It asks for no trade password.
 */
export class FakeLifestyle extends Store<FakeState> {
  readonly sent: SentCommand[] = []

  constructor(readonly answers: Record<string, Answer> = {}) {
    super({ ready: true, revision: 0, session: 1, pending: [] })
  }

  setReady = (ready: boolean) => this.set({ ready })
  /** As after a push or a change of the account: live queries read again. */
  refresh = () => this.set({ revision: this.state.revision + 1 })
  setPending = (pending: PendingOperation[]) => this.set({ pending })
  /** As after a new sign-in: what was begun before fails as stale. */
  changeSession = () => this.set({ session: this.state.session + 1 })

  private async answer(command: SentCommand) {
    this.sent.push(command)
    if (!(command.code in this.answers)) throw new Error(`No answer for ${command.code}`)
    const answer = this.answers[command.code]
    const reply: unknown = typeof answer === 'function' ? await answer(command.data) : answer
    if (reply instanceof Error) throw reply
    return reply
  }

  /** The operations are the same for the whole session, as a screen that keys its work on them expects. */
  private operations = { session: 0, ...this.operationsOf(0) }

  private operationsOf(session: number) {
    const mutate: LifestyleApi['mutate'] = async (code, data, scope, _summary, assertCurrent) => {
      await assertCurrent?.()
      if (this.state.pending.some(entry => entry.scope === scope && entry.code !== code)) {
        throw codedError('PENDING_OPERATION', '请先确认上次操作结果，再提交新操作')
      }
      const reply = await this.answer({ code, data, scope }).catch((failure: unknown) => {
        if (!isUncertainResult(failure)) this.refresh()
        throw failure
      })
      const pending = this.state.pending.filter(entry => entry.scope !== scope)
      this.set({ pending, revision: this.state.revision + 1 })
      return reply
    }
    return {
      mutate,
      request: (code: string, data: RequestData = {}) => this.answer({ code, data }),
      assertSession: () => {
        if (session !== this.state.session) throw codedError('STALE_REQUEST', '登录状态已更新，请重新打开页面')
      },
      getPending: async (prefix = '') => this.state.pending.filter(({ scope }) => scope.startsWith(prefix)),
      retryPending: async (scope: string, summary?: string, assertCurrent?: () => Promise<unknown>) => {
        const entry = this.state.pending.find(pending => pending.scope === scope)
        if (!entry) throw new Error('未找到待确认操作，请刷新查看最新状态')
        return mutate(entry.code, entry.data, scope, summary, assertCurrent)
      },
      settlePending: async ({ requestId }: PendingOperation) => {
        this.setPending(this.state.pending.filter(entry => entry.requestId !== requestId))
        this.refresh()
      },
      reconnect: async () => this.setReady(true),
    }
  }

  /** The record that one render sees. */
  api = ({ ready, revision, session }: FakeState = this.state): LifestyleApi => {
    if (this.operations.session !== session) this.operations = { session, ...this.operationsOf(session) }
    const { session: _session, ...operations } = this.operations
    const sessionKey = `https://service.test:7:${session}`
    return { ...operations, ready, revision, sessionKey, cacheAccountKey: '["https://service.test","7"]' }
  }
}

export const FakeLifestyleProvider = ({ lifestyle, children }: { lifestyle: FakeLifestyle; children: ReactNode }) => {
  const state = useSyncExternalStore(lifestyle.subscribe, lifestyle.getSnapshot)
  return <LifestyleApiContext value={lifestyle.api(state)}>{children}</LifestyleApiContext>
}

import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { displayMessage } from '#/core/backend/errors'
import { mayHaveHappened } from '#/core/backend/failureOutcome'
import type { AppSession } from '#/core/session/AppSession'
import type { CustomerServiceConversation } from '#/core/session/types'

const PAGE_SIZE = 50
const MESSAGE_MAX_LENGTH = 1000
const QUICK_REPLY = '人工客服'
const OFFLINE = '网络连接恢复后可加载客服会话'

/** Further codes with which the service says that it did not take the message. */
const OWN_REFUSALS = new Set(['COMMAND_NOT_FOUND', 'INVALID_COMMAND'])

export interface SupportState {
  input: string
  initialLoading: boolean
  loadError: string | null
  /** The conversation whose last page was a full one, so that older messages may exist. */
  hasEarlierIn: string | null
  loadingEarlier: boolean
  sending: boolean
  checking: boolean
  composerError: string | null
  /** A message that may or may not have arrived; `checked` once the user has seen the conversation since. */
  unconfirmed: { content: string; checked: boolean } | null
}

export type SupportRequests = Pick<AppSession, 'openCustomerService' | 'sendCustomerServiceMessage'>

/**
 * The page's side of the conversation, which itself lives in the session. A message is stored anew each time it is sent,
 * so one whose fate is unknown goes out again only when the user has looked and says so.
 */
export class SupportController extends Store<SupportState> {
  private connected = false
  private conversation: CustomerServiceConversation | null = null
  private loadedSinceConnected = false
  private readonly loads = new Runs()

  constructor(
    private readonly requests: SupportRequests,
    hasConversation: boolean,
  ) {
    super({
      input: '',
      initialLoading: !hasConversation,
      loadError: null,
      hasEarlierIn: null,
      loadingEarlier: false,
      sending: false,
      checking: false,
      composerError: null,
      unconfirmed: null,
    })
  }

  private get busy() {
    return this.state.sending || this.state.checking
  }

  /** Each connection brings what was missed without one. */
  follow = (connected: boolean, conversation: CustomerServiceConversation | null) => {
    this.connected = connected
    this.conversation = conversation
    if (!connected) {
      this.loadedSinceConnected = false
      if (!conversation) this.set({ initialLoading: false, loadError: OFFLINE })
    } else if (!this.loadedSinceConnected) {
      this.loadedSinceConnected = true
      void this.load()
    }
  }

  private async openPage(beforeId?: string | number) {
    const { conversationId, messages } = await this.requests.openCustomerService(beforeId, PAGE_SIZE)
    this.set({ hasEarlierIn: messages.length === PAGE_SIZE ? String(conversationId) : null })
  }

  load = async () => {
    if (!this.connected) return this.set({ initialLoading: false, loadError: OFFLINE })
    const run = this.loads.start()
    this.set({ initialLoading: !this.conversation, loadError: null })
    try {
      await this.openPage()
    } catch (failure) {
      if (!run.stale) this.set({ loadError: displayMessage(failure) })
    }
    if (!run.stale) this.set({ initialLoading: false })
  }

  loadEarlier = async () => {
    const oldest = this.conversation?.messages[0]
    if (!oldest || this.state.loadingEarlier || !this.connected) return
    this.set({ loadingEarlier: true, loadError: null })
    try {
      await this.openPage(oldest.id)
    } catch (failure) {
      this.set({ loadError: displayMessage(failure) })
    }
    this.set({ loadingEarlier: false })
  }

  edit = (input: string) => {
    if (!this.state.sending) this.set({ input, composerError: null })
  }

  send = async () => {
    if (this.state.unconfirmed) return
    const { input } = this.state
    if (await this.deliver(input)) this.set({ input: '' })
  }

  askForAgent = async () => {
    if (!this.state.unconfirmed) await this.deliver(QUICK_REPLY)
  }

  resend = async () => {
    const { unconfirmed } = this.state
    if (unconfirmed?.checked && (await this.deliver(unconfirmed.content))) this.clearInputOf(unconfirmed.content)
  }

  /** True when the service has the message. */
  private async deliver(text: string): Promise<boolean> {
    if (this.busy) return false
    const content = text.trim()
    const fault = this.faultOf(content)
    if (fault) {
      this.set({ composerError: fault })
      return false
    }
    this.set({ sending: true, composerError: null, unconfirmed: null })
    try {
      await this.requests.sendCustomerServiceMessage(content)
      return true
    } catch (failure) {
      const isOpen = mayHaveHappened(failure, true, OWN_REFUSALS)
      this.set(isOpen ? { unconfirmed: { content, checked: false } } : { composerError: displayMessage(failure) })
      return false
    } finally {
      this.set({ sending: false })
    }
  }

  private faultOf(content: string) {
    if (!content) return '请输入消息内容'
    if ([...content].length > MESSAGE_MAX_LENGTH) return `消息不能超过${MESSAGE_MAX_LENGTH}个字符`
    return this.connected && this.conversation ? null : '网络连接恢复后再发送消息'
  }

  private clearInputOf(content: string) {
    if (this.state.input.trim() === content) this.set({ input: '' })
  }

  /** Shows the conversation as the service has it, for the user to look whether the message is there. */
  check = async () => {
    const { unconfirmed } = this.state
    if (!unconfirmed || this.busy || !this.connected) return
    this.set({ checking: true, composerError: null })
    try {
      await this.openPage()
      this.set({ unconfirmed: { ...unconfirmed, checked: true } })
    } catch {
      // Whatever the reason, the user can only look again later.
      this.set({ composerError: '会话暂时无法更新，请连接恢复后再核对。' })
    }
    this.set({ checking: false })
  }

  drop = () => {
    const { unconfirmed } = this.state
    if (!unconfirmed || this.busy) return
    this.clearInputOf(unconfirmed.content)
    this.set({ unconfirmed: null, composerError: null })
  }
}

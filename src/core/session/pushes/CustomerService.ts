import { Emitter } from '#/core/async/Emitter'
import { CODES } from '#/core/backend/commands/codes'
import { BackendError } from '#/core/backend/errors'
import { apiLog, failureForLog } from '#/core/backend/startupLog'
import { idText, isRecord } from '#/core/read/fields'
import { parseInstant } from '#/core/time/instant'

import { guarded, READY } from '../life/guarded'
import type { SessionCore } from '../life/SessionCore'
import type { CustomerServiceConversation, CustomerServiceMessage } from '../types'

type Id = number | string

const isId = (value: unknown): value is Id => idText(value) !== null

const isMessage = (value: unknown): value is CustomerServiceMessage =>
  isRecord(value) && isId(value.id) && isId(value.conversationId) && typeof value.content === 'string'

const isStatus = (value: unknown): value is CustomerServiceConversation['status'] =>
  value === 'OPEN' || value === 'CLOSED'

const keyOf = ({ conversationId, id }: CustomerServiceMessage) => `${conversationId}:${id}`

const byId = (a: CustomerServiceMessage, b: CustomerServiceMessage) => (BigInt(a.id) < BigInt(b.id) ? -1 : 1)

/** One message for each id, the later list's copy; oldest first. */
export const mergeCustomerServiceMessages = (...lists: CustomerServiceMessage[][]): CustomerServiceMessage[] =>
  [...new Map(lists.flat().map(message => [String(message.id), message])).values()].sort(byId)

const readConversation = (reply: unknown): CustomerServiceConversation => {
  const { conversationId, status, messages } = isRecord(reply) ? reply : {}
  if (!isRecord(reply) || !isId(conversationId) || !isStatus(status) || !Array.isArray(messages)) {
    throw new BackendError('会话数据暂时无法读取，请稍后重试', 'PROTOCOL_ERROR')
  }
  return { ...reply, conversationId, status, messages: messages.filter(isMessage) }
}

const isStored = (reply: unknown, content: string): reply is CustomerServiceMessage =>
  isMessage(reply) &&
  reply.senderType === 'USER' &&
  reply.content === content.trim() &&
  typeof reply.createdAt === 'string' &&
  /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d/.test(reply.createdAt) &&
  !Number.isNaN(parseInstant(reply.createdAt, '+08:00'))

/** The user's conversation with the service: what was read, what was sent and what was pushed make one list. */
export class CustomerService {
  private readonly changed = new Emitter()
  private readonly taken = new Set<string>()
  private statusChanges = 0

  constructor(private readonly core: SessionCore) {
    core.epochStarted.subscribe(by => {
      if (by === 'end') this.taken.clear()
    })
  }

  subscribe = this.changed.subscribe

  private request = (code: string, data: object) =>
    guarded(this.core, READY, () => this.core.services.client.request(code, data))

  private update(
    conversationId: Id,
    change: (conversation: CustomerServiceConversation) => Partial<CustomerServiceConversation>,
  ) {
    const { customerServiceConversation: held } = this.core.published
    if (!held || String(held.conversationId) !== String(conversationId)) return false
    this.core.publish({ customerServiceConversation: { ...held, ...change(held) } })
    return true
  }

  private get heldId() {
    return this.core.published.customerServiceConversation?.conversationId
  }

  open = async (beforeId?: Id | null, limit = 50) => {
    const { heldId, statusChanges } = this
    const page = readConversation(
      await this.request(CODES.supportConversation, beforeId == null ? { limit } : { limit, beforeId }),
    )
    page.messages.forEach(message => this.taken.add(keyOf(message)))
    const isHeld = this.update(page.conversationId, held => ({
      ...page,
      // A change that was told meanwhile may be newer than a slow page.
      status: statusChanges === this.statusChanges ? page.status : held.status,
      messages: mergeCustomerServiceMessages(page.messages, held.messages),
    }))
    this.core.publish({ customerServiceUnreadCount: 0 })
    if (isHeld) return page
    // An older part lacks the newest messages, and a conversation that came meanwhile may be the newer one.
    if (beforeId != null || heldId !== this.heldId) this.openNewest()
    else this.core.publish({ customerServiceConversation: page })
    return page
  }

  send = async (content: string) => {
    const message = await this.request(CODES.sendSupportMessage, { content })
    if (!isStored(message, content)) {
      throw new BackendError('消息发送结果待确认，请先刷新会话核对', 'RESULT_UNKNOWN')
    }
    this.taken.add(keyOf(message))
    this.statusChanges++
    const isHeld = this.update(message.conversationId, ({ messages }) => ({
      status: 'OPEN',
      messages: mergeCustomerServiceMessages(messages, [message]),
    }))
    if (!isHeld) {
      const { conversationId } = message
      this.core.publish({ customerServiceConversation: { conversationId, status: 'OPEN', messages: [message] } })
      this.openNewest()
    }
    return message
  }

  /** Another conversation than the held one has begun; what else was said in it is read. */
  private openNewest() {
    // The page reads it again with the next connection.
    this.open().catch(failure => apiLog('customer-service-open-failed', { error: failureForLog(failure) }))
  }

  private tell() {
    try {
      this.changed.emit()
    } catch (failure) {
      apiLog('customer-service-listener-failed', { error: failureForLog(failure) })
    }
  }

  receiveMessage(message: unknown) {
    if (!isMessage(message)) return apiLog('customer-service-message-ignored', { reason: 'invalid payload' })
    const key = keyOf(message)
    if (this.taken.has(key)) return
    this.taken.add(key)
    const isHeld = this.update(message.conversationId, ({ messages }) => ({
      messages: mergeCustomerServiceMessages(messages, [message]),
    }))
    if (!isHeld && this.changed.size) this.openNewest()
    // Whoever listens shows the message at once.
    const unread = this.changed.size ? 0 : this.core.published.customerServiceUnreadCount + 1
    this.core.publish({ customerServiceUnreadCount: unread })
    this.tell()
  }

  receiveStatus(data: unknown) {
    const { conversationId, status } = isRecord(data) ? data : {}
    if (!isId(conversationId) || !isStatus(status)) {
      return apiLog('customer-service-status-ignored', { reason: 'invalid payload' })
    }
    this.statusChanges++
    const isHeld = this.update(conversationId, () => ({ status }))
    if (!isHeld && this.changed.size) this.openNewest()
    this.tell()
  }
}

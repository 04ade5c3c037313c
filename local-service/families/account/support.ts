/*
 * Runs the customer service chat: users write and read through commands, and the agent's side
 * comes from a switch or a delayed automatic answer. Every message, seeded ones included, goes
 * through say, which picks the conversation, opens it and stores the message. Agent messages and
 * changes of status are pushed to the user. Each user has one current conversation in memory.
 */
import { family, isoTime, read, refuse, SECOND, write } from '../../kit'
import { DEMO, EXTREMES } from './people'

interface Message {
  id: bigint
  senderType: 'USER' | 'AGENT'
  content: string
  createdAt: number
}

interface Conversation {
  id: bigint
  status: 'OPEN' | 'CLOSED'
  /** Closed for good: the next message begins another conversation. */
  over?: boolean
  messages: Message[]
}

const AGENT = '客服小禾'
const ANSWER_MS = 4 * SECOND

/** The chat with customer service. */
export const support = family('support', world => {
  // Beginning another conversation replaces the entry, so the earlier one and its messages can no
  // longer be reached through the commands.
  const conversations = new Map<number, Conversation>()

  const begin = (userId: number): Conversation => {
    const conversation: Conversation = { id: world.newId(), status: 'OPEN', messages: [] }
    conversations.set(userId, conversation)
    return conversation
  }

  // Creates a conversation on first use, even when the user merely opens the chat to read.
  const conversationOf = (userId: number) => conversations.get(userId) ?? begin(userId)

  const show = (conversation: Conversation, { createdAt, ...message }: Message) => ({
    ...message,
    conversationId: conversation.id,
    senderName: message.senderType === 'AGENT' ? AGENT : undefined,
    createdAt: isoTime(createdAt),
  })

  const setStatus = (userId: number, status: Conversation['status']) => {
    const conversation = conversationOf(userId)
    // Without this each message would push a status that hasn't changed.
    if (conversation.status === status) return
    conversation.status = status
    world.push(userId, 'customerServiceStatus', { conversationId: conversation.id, status })
  }

  const say = (userId: number, senderType: Message['senderType'], content: string) => {
    const current = conversationOf(userId)
    // Must come before setStatus, which looks the conversation up again. A new one is already
    // open, so nothing is pushed for it, while a merely closed one is reopened and the user told.
    const conversation = current.over ? begin(userId) : current
    setStatus(userId, 'OPEN')
    const message = { id: world.newLongId(), senderType, content, createdAt: world.clock.now() }
    conversation.messages.push(message)
    const shown = show(conversation, message)
    // The user's own messages aren't pushed; they come back as the answer to the command.
    if (senderType === 'AGENT') world.push(userId, 'customerServiceMessage', shown)
    return shown
  }

  return {
    commands: {
      100041: read(({ user, input }) => {
        const limit = input.integer('limit', 1, 50)
        const beforeId = input.optionalId('beforeId')
        const conversation = conversationOf(user.id)
        // Pages go backwards by id. With messages 1 to 130 and a limit of 50, the first page is 81
        // to 130, and beforeId 81 then gives 31 to 80, each oldest first.
        const older = conversation.messages.filter(({ id }) => beforeId === undefined || id < beforeId)
        const messages = older.slice(-limit).map(message => show(conversation, message))
        return { conversationId: conversation.id, status: conversation.status, messages }
      }),

      100042: write(({ user, input }) => {
        const content = input.text('content').trim()
        if (!content) refuse('INVALID_ARGUMENT', '请输入消息内容')
        if (content.includes('人工客服')) {
          // The delay lets the user's message, stored just below, come before the answer.
          world.soon(ANSWER_MS, () => say(user.id, 'AGENT', '您好，人工客服已接入，请问有什么可以帮您？'))
        }
        return say(user.id, 'USER', content)
      }),
    },
    switches: {
      chat: input => {
        const { id } = world.users.named(input.fields.user)
        // Said before the status is set, because say opens the conversation and would undo a
        // CLOSED sent in the same call.
        const message = input.has('message') ? say(id, 'AGENT', input.text('message')) : undefined
        const status = input.has('status') ? input.oneOf('status', ['OPEN', 'CLOSED', 'OVER']) : undefined
        // Clients see OVER as plain CLOSED; the difference is kept only in the over mark.
        if (status) setStatus(id, status === 'OPEN' ? 'OPEN' : 'CLOSED')
        // OPEN and CLOSED also clear the mark, so the next message stays in this conversation.
        if (status) conversationOf(id).over = status === 'OVER'
        return { message, status: conversationOf(id).status }
      },
    },
    seed() {
      world.history(6, '14:02', () => say(DEMO, 'USER', '你好，我的订单什么时候发货？'))
      world.history(6, '14:05', () =>
        say(DEMO, 'AGENT', '您好，订单会在付款后两天内发出，发货后可以在订单里看到快递单号。'),
      )
      world.history(6, '14:06', () => say(DEMO, 'USER', '好的，谢谢！'))
      world.history(6, '14:07', () => say(DEMO, 'AGENT', '不客气，祝您运动愉快。'))
      world.history(20, '09:00', () => {
        // Odd numbers come from the user and even ones from the agent. The length varies with the
        // remainder by 7, so message 7 has only its opening words.
        for (let no = 1; no <= 130; no++) {
          say(EXTREMES, no % 2 ? 'USER' : 'AGENT', `第${no}条消息：${'内容很长，需要换行。'.repeat(no % 7)}`)
        }
      })
    },
  }
})

import type { CustomerServiceMessage } from '#/core/session/types'
import { messageLines } from './messageLines'

const agent = (second: number, change: object = {}): CustomerServiceMessage => ({
  id: 1,
  conversationId: 1,
  senderType: 'AGENT',
  senderName: '小禾',
  content: '您好',
  createdAt: new Date(Date.UTC(2026, 2, 2) + second * 1000).toISOString(),
  ...change,
})

test.each([
  ['the first', agent(0), undefined, true, '小禾'],
  ['a close one', agent(299.999), agent(0), false, null],
  ['one after five minutes', agent(300), agent(0), true, '小禾'],
  ['one older than the last', agent(0), agent(1), true, '小禾'],
  ['one without a time', agent(1, { createdAt: '刚刚' }), agent(0), true, '小禾'],
  ['another agent’s', agent(1, { senderName: ' ' }), agent(0), false, '沐禾客服'],
  ['the user’s own', agent(0, { senderType: 'USER' }), undefined, true, null],
])('%s message', (_which, message, previous, showsTime, senderName) =>
  expect(messageLines(message, previous)).toEqual({ showsTime, senderName }),
)

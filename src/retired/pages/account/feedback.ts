import { type Reading, reading } from '../frame/reading'

const readTicket = ({ text, flag, rows }: Reading) => ({
  ticketNo: text('ticketNo'),
  problemType: text('problemType'),
  problemText: text('problemText'),
  statusText: text('statusText'),
  createdAt: text('createdAt'),
  updatedAt: text('updatedAt'),
  canClose: flag('canClose'),
  images: rows('images', image => ({ imageId: image.text('imageId'), url: image.text('url') })),
  messages: rows('messages', message => ({
    senderName: message.text('senderName'),
    content: message.text('content'),
    createdAt: message.text('createdAt'),
  })),
})

export type FeedbackTicket = ReturnType<typeof readTicket>

export const readClosedTicket = (reply: unknown) => readTicket(reading(reply))

export const readFeedback = (reply: unknown) => {
  const { rows, count } = reading(reply)
  return { items: rows('items', readTicket), total: count('total'), processingCount: count('processingCount') ?? 0 }
}

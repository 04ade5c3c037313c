import type { CustomerServiceMessage } from '#/core/session/types'
import { parseInstant } from '#/core/time/instant'

const TIME_GAP_MS = 300_000

const instantOf = ({ createdAt }: CustomerServiceMessage) => parseInstant(createdAt, '+08:00')

/** Messages that follow each other closely share one time, and one name of their sender. */
export const messageLines = (message: CustomerServiceMessage, previous?: CustomerServiceMessage) => {
  const gap = previous ? instantOf(message) - instantOf(previous) : NaN
  const showsTime = !(gap >= 0 && gap < TIME_GAP_MS)
  const { senderType, senderName } = message
  const isNewSender = previous?.senderType !== senderType || previous.senderName !== senderName
  const name = (typeof senderName === 'string' && senderName.trim()) || '沐禾客服'
  return { showsTime, senderName: senderType !== 'USER' && (showsTime || isNewSender) ? name : null }
}

import { formatAsset } from '../formats'
import { type Reading, reading } from '../frame/reading'

/** A row of either list: who or what, when, and by how much the gems changed. */
export interface GemRow {
  key: string
  title: string
  detail?: string
  occurredAt: string
  /** With its sign. */
  change: string
  avatarUrl: string
  /** Somebody stands behind it, with or without a picture. */
  isPersonal: boolean
}

const signed = (amount: string, isOutgoing = false) =>
  /^[+-]/.test(amount) ? amount : `${isOutgoing ? '-' : '+'}${amount}`

const readGift = ({ text }: Reading): GemRow => ({
  key: text('giftNo'),
  title: text('title'),
  detail: `${text('counterpartyNickname')} · ${text('counterpartyUserNo')}`,
  occurredAt: text('occurredAt'),
  change: signed(formatAsset(text('amount')), text('recordType') === 'OUT'),
  avatarUrl: text('counterpartyAvatarUrl'),
  isPersonal: true,
})

const readChange = ({ text, optionalText }: Reading): GemRow => {
  const name = optionalText('counterpartyNickname') ?? text('counterpartyUserNo')
  return {
    key: text('businessNo'),
    title: [text('title'), name].filter(Boolean).join(' · '),
    occurredAt: text('occurredAt'),
    change: signed(text('availableDelta')),
    avatarUrl: text('counterpartyAvatarUrl'),
    isPersonal: text('giftDirection') !== '',
  }
}

export const readGiftRecords = (reply: unknown) => {
  const { rows, count } = reading(reply)
  return { items: rows('items', readGift), total: count('total') }
}

export const readGemRecords = (reply: unknown) => {
  const { rows, flag } = reading(reply)
  return { items: rows('items', readChange), hasMore: flag('hasMore') }
}

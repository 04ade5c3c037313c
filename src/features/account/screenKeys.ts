/*
 * Names the pages that share the prototype route, and opens them by name. The list is the one
 * source: the key type and the runtime check are both derived from it, so a page added there is
 * known to both.
 */
import type { ImperativeRouter } from 'expo-router'

const prototypeScreenKeys = [
  'tree',
  'tree-guide',
  'space-world',
  'park',
  'income',
  'channel',
  'support',
  'announcements',
  'announcement-detail',
  'inbox',
  'avatar',
  'friends',
  'identity',
  'addresses',
  'address-new',
  'social',
  'feedback',
  'feedback-new',
  'inviter',
  'manager',
  'gift',
  'gift-records',
  'records',
  'nickname',
  'orders',
  'invite-code',
  'share-poster',
  'backpack',
  'stones',
  'update',
  'settings',
] as const

export type PrototypeScreenKey = (typeof prototypeScreenKeys)[number]

/**
 * Takes unknown because a route parameter may be missing or an array; neither equals a key, so
 * both give false.
 */
export const isPrototypeScreenKey = (value: unknown): value is PrototypeScreenKey =>
  prototypeScreenKeys.some(key => key === value)

/** Puts another page of the set on top of the present one; the route gate decides whether it shows. */
export const openPrototypeScreen = (
  navigator: Pick<ImperativeRouter, 'push'>,
  page: PrototypeScreenKey,
  params: Record<string, string> = {},
) => navigator.push({ pathname: '/prototype/[page]', params: { page, ...params } })

import { isRecord } from '#/core/read/fields'

import type { InviteShareInfo } from '../types'

const MAX_LENGTH = 2048

const webAddress = (value: unknown): string => {
  const text = typeof value === 'string' ? value.trim() : ''
  if (!text || text.length > MAX_LENGTH) return ''
  try {
    if (encodeURI(text).length > MAX_LENGTH) return ''
    const { protocol, hostname, username, password } = new URL(text)
    return /^https?:$/.test(protocol) && hostname && !username && !password ? text : ''
  } catch {
    // No address at all, or a text that no address can hold.
    return ''
  }
}

/** What a reply says about inviting others; whatever is unusable becomes an empty text. */
export const readInviteShareInfo = (reply?: unknown): InviteShareInfo => {
  const row = isRecord(reply) ? reply : {}
  const code = typeof row.inviteCode === 'string' ? row.inviteCode.trim() : ''
  const inviteCode = /^[A-Za-z0-9_-]{1,64}$/.test(code) ? code : ''
  const inviteLinkPrefix = webAddress(row.inviteLinkPrefix)
  const ownLink = () => inviteLinkPrefix && webAddress(inviteLinkPrefix + encodeURIComponent(inviteCode))
  return { inviteCode, inviteLinkPrefix, inviteUrl: inviteCode && (webAddress(row.inviteUrl) || ownLink()) }
}

import { isRecord } from '#/core/read/fields'

/** One side of a transfer, as far as the server names it. */
export interface TransferUser {
  userId: string
  userNo: string | null
  nickname: string | null
  avatarUrl: string | null
}

const trimmed = (value: unknown) => (typeof value === 'string' && value.trim()) || null

/** Null for whatever names nobody; a record is never refused for its counterparty. */
export const readTransferUser = (value: unknown): TransferUser | null => {
  if (!isRecord(value)) return null
  const userId = Number.isSafeInteger(value.userId) ? String(value.userId) : trimmed(value.userId)
  if (userId === null) return null
  const avatarUrl = trimmed(value.avatarUrl)
  return {
    userId,
    userNo: trimmed(value.userNo),
    nickname: trimmed(value.nickname),
    avatarUrl: avatarUrl && /^https?:\/\//i.test(avatarUrl) ? avatarUrl : null,
  }
}

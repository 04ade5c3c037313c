import { fields, type Fields } from '#/core/read/fields'

import { BackendError } from '../errors'

export interface Tokens {
  accessToken: string
  /** Kept as sent: the server alone judges what has expired. */
  accessExpiresAt: unknown
  refreshToken: string
  refreshExpiresAt: unknown
}

/** Their own readers take these from the reply: a sign-in must not fail for a broken count. */
interface AccountExtras {
  teamCounts?: unknown
  inviteCode?: unknown
  inviteLinkPrefix?: unknown
  inviteUrl?: unknown
}

export interface LoginReply extends Tokens, AccountExtras {
  userId: number | string
  userNo: string
  nickname: string
  newUser: boolean
  apiEndpoints?: unknown
  wsEndpoints?: unknown
}

export interface RefreshReply extends Tokens, AccountExtras {}

export interface TicketReply {
  ticket: string
  apiEndpoints?: unknown
  wsEndpoints?: unknown
}

const invalid = () => new BackendError('服务返回的数据无法识别，请稍后重试', 'PROTOCOL_ERROR')

const readTokens = (row: Fields): Tokens => ({
  accessToken: row.filledText('accessToken'),
  accessExpiresAt: row.record.accessExpiresAt,
  refreshToken: row.filledText('refreshToken'),
  refreshExpiresAt: row.record.refreshExpiresAt,
})

const readExtras = ({ record }: Fields): AccountExtras => {
  const { teamCounts, inviteCode, inviteLinkPrefix, inviteUrl } = record
  return { teamCounts, inviteCode, inviteLinkPrefix, inviteUrl }
}

const userIdOf = (row: Fields) => {
  const text = row.id('userId')
  return typeof row.record.userId === 'number' ? row.record.userId : text
}

/** A new user may have none yet, and the user snapshot tells it anyway. */
const shownText = (value: unknown) => (typeof value === 'string' ? value : '')

export const readLoginReply = (data: unknown): LoginReply => {
  const row = fields(data, invalid)
  return {
    ...readTokens(row),
    ...readExtras(row),
    userId: userIdOf(row),
    userNo: shownText(row.record.userNo),
    nickname: shownText(row.record.nickname),
    newUser: row.record.newUser === true,
    apiEndpoints: row.record.apiEndpoints,
    wsEndpoints: row.record.wsEndpoints,
  }
}

export const readRefreshReply = (data: unknown): RefreshReply => {
  const row = fields(data, invalid)
  return { ...readTokens(row), ...readExtras(row) }
}

export const readTicketReply = (data: unknown): TicketReply => {
  const row = fields(data, invalid)
  const { apiEndpoints, wsEndpoints } = row.record
  return { ticket: row.filledText('ticket'), apiEndpoints, wsEndpoints }
}

export const readSmsReply = (data: unknown) => ({ expiresInSeconds: fields(data, invalid).integer('expiresInSeconds') })
export const readAvatarReply = (data: unknown) => ({ avatarUrl: fields(data, invalid).text('avatarUrl') })
export const readFeedbackReply = (data: unknown) => ({ ticketNo: fields(data, invalid).text('ticketNo') })

import { isRecord } from './fields'

// For records that are shown as the server wrote them: what a row lacks stays empty.

export type LooseRow = Record<string, unknown>

export const looseText = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : ''

export const looseRows = (reply: unknown): LooseRow[] => {
  if (!Array.isArray(reply)) throw new Error('记录暂未同步完整，请刷新后重试。')
  return reply.filter(isRecord)
}

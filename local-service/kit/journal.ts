import { writeJson } from './json'
import { refuse } from './refusal'

/** Fields that may differ when the app sends an operation again. */
const UNCOMPARED = new Set(['requestId', 'tradePassword', 'oldTradePassword', 'smsCode'])

interface Accepted {
  outcome: 'accepted'
  request: string
  /** The reply's data as it went out. */
  reply: string
}

interface Refused {
  outcome: 'refused'
  errorCode: string
  message: string
}

const sorted = (value: unknown): unknown => {
  if (Array.isArray(value)) return value.map(sorted)
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(
    Object.entries(value)
      .sort(([a], [b]) => (a < b ? -1 : 1))
      .map(([key, member]) => [key, sorted(member)]),
  )
}

const fingerprint = (code: string, fields: object) =>
  code + writeJson(sorted(Object.fromEntries(Object.entries(fields).filter(([key]) => !UNCOMPARED.has(key)))))

/** Remembers what became of each request id, so that an operation sent again happens once. */
export class Journal {
  private readonly entries = new Map<string, Accepted | Refused>()

  lookup(userId: number, id: string) {
    return this.entries.get(`${userId}:${id}`)
  }

  /** The first reply, or nothing when the operation has yet to be done. */
  replay(userId: number, id: string, code: string, fields: object, conflict: string): string | undefined {
    const entry = this.lookup(userId, id)
    if (entry?.outcome !== 'accepted') return undefined
    if (entry.request !== fingerprint(code, fields)) refuse(conflict, '该操作编号已用于其他内容')
    return entry.reply
  }

  accepted(userId: number, id: string, code: string, fields: object, reply: string) {
    this.entries.set(`${userId}:${id}`, { outcome: 'accepted', request: fingerprint(code, fields), reply })
  }

  /** Only told to those who ask; the same id may still succeed. */
  refused(userId: number, id: string, errorCode: string, message: string) {
    this.entries.set(`${userId}:${id}`, { outcome: 'refused', errorCode, message })
  }
}

import { BackendError } from '#/core/backend/errors'
import { isRecord, isWhole } from '#/core/read/fields'

export interface Reading {
  /** Numbers too; empty when it isn't given. */
  text: (name: string) => string
  /** As `text`; undefined only when it isn't given. */
  optionalText: (name: string) => string | undefined
  /** As it came, for sending it back. */
  id: (name: string) => number | string
  flag: (name: string) => boolean
  count: (name: string) => number | undefined
  record: <T>(name: string, read: (fields: Reading) => T) => T
  rows: <T>(name: string, read: (fields: Reading) => T) => T[]
}

export const unreadable = () => new BackendError('数据暂时无法读取，请稍后重试', 'PROTOCOL_ERROR')

/**
 * A record of a reply that has no strict contract: a field that is missing or of another type reads as not given, so that
 * one odd row spoils no page. Only a reply of another shape fails.
 */
export const reading = (value: unknown): Reading => {
  if (!isRecord(value)) throw unreadable()
  const id = (name: string) => {
    const field = value[name]
    return typeof field === 'number' || typeof field === 'string' ? field : ''
  }
  const text = (name: string) => String(id(name))
  return {
    id,
    text,
    optionalText: name => (value[name] === undefined || value[name] === null ? undefined : text(name)),
    flag: name => value[name] === true,
    count: name => {
      const field = value[name]
      return isWhole(field) ? field : undefined
    },
    record: (name, read) => read(reading(value[name])),
    rows: (name, read) => {
      const rows = value[name]
      if (!Array.isArray(rows)) throw unreadable()
      return rows.filter(isRecord).map(row => read(reading(row)))
    },
  }
}

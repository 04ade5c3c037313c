const INSTANT = /^(\d{4})-(\d\d)-(\d\d)[T ](\d\d):(\d\d)(?::(\d\d)(?:[.,](\d{1,9}))?)?(Z|[+-]\d\d(?::?\d\d)?)?$/i

const daysInMonth = (year: number, month: number) => new Date(Date.UTC(year, month, 0)).getUTCDate()

const offsetMinutes = (zone: string) => {
  if (zone.toUpperCase() === 'Z') return 0
  const digits = zone.slice(1).replace(':', '')
  const minutes = Number(digits.slice(0, 2)) * 60 + Number(digits.slice(2) || 0)
  return zone.startsWith('-') ? -minutes : minutes
}

/**
 * Reads an ISO 8601 date-time without the engine's date parser, which differs between phone and browser.
 * A text without a zone means the given one; without a default it is refused. NaN for anything else.
 */
export const parseInstant = (text: unknown, defaultZone?: '+08:00'): number => {
  const parts = typeof text === 'string' ? INSTANT.exec(text.trim()) : null
  const zone = parts?.[8] ?? defaultZone
  if (!parts || !zone) return NaN
  const [year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0] = parts
    .slice(1, 7)
    .map(part => Number(part ?? 0))
  if (month < 1 || month > 12 || day < 1 || day > daysInMonth(year, month)) return NaN
  if (hour > 24 || minute > 59 || second > 59 || (hour === 24 && minute + second > 0)) return NaN
  const ms = Number((parts[7] ?? '').padEnd(3, '0').slice(0, 3))
  return Date.UTC(year, month - 1, day, hour, minute, second, ms) - offsetMinutes(zone) * 60_000
}

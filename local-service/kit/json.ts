import { Dec } from './dec'

// A text, or a number token; group 1 catches whole numbers that a double may not hold.
const TOKEN = /"(?:[^"\\]|\\.)*"|(-?\d{16,})(?![\d.eE])|-?\d+(?:\.\d+)?(?:[eE][+-]?\d+)?/g
const LONG = /\d{16}/
const MARK = '\u0000long:'

/** Reads JSON; whole numbers beyond 2^53 − 1 arrive as bigint. */
export const parseJson = (text: string): unknown => {
  if (!LONG.test(text)) return JSON.parse(text)
  const marked = text.replace(TOKEN, (token, long?: string) =>
    long !== undefined && !Number.isSafeInteger(Number(long)) ? `"\\u0000long:${long}"` : token,
  )
  return JSON.parse(marked, (_key, value: unknown) =>
    typeof value === 'string' && value.startsWith(MARK) ? BigInt(value.slice(MARK.length)) : value,
  )
}

/** Writes JSON; a bigint becomes a bare number, a Dec its text. */
export const writeJson = (value: unknown): string => {
  if (typeof value === 'bigint') return value.toString()
  if (value === null || typeof value !== 'object') return JSON.stringify(value) ?? 'null'
  if (value instanceof Dec) return `"${value.toString()}"`
  if (Array.isArray(value)) return `[${value.map(writeJson).join(',')}]`
  const members = Object.entries(value).filter(([, member]) => member !== undefined)
  return `{${members.map(([key, member]) => `${JSON.stringify(key)}:${writeJson(member)}`).join(',')}}`
}

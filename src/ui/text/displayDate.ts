const ZONED = /^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}(:\d{2}(\.\d+)?)?(Z|[+-]\d{2}:?\d{2})$/i
const ZONELESS = /^(\d{4}-\d{2}-\d{2})T(\d{2}:\d{2}(?::\d{2})?)(?:\.\d+)?$/
const BEIJING_OFFSET_MS = 8 * 3_600_000

// A zone without its colon and small letters are valid here, but not for every engine's parser.
const parseZoned = (text: string) => Date.parse(text.toUpperCase().replace(/([+-]\d{2})(\d{2})$/, '$1:$2'))

/** A server's time as Beijing date and time; what is no time comes back as it is. */
export const displayDate = (text: string | null | undefined): string => {
  const trimmed = text?.trim()
  if (!trimmed) return '—'
  if (!ZONED.test(trimmed)) return trimmed.replace(ZONELESS, '$1 $2')
  const instant = parseZoned(trimmed)
  if (Number.isNaN(instant)) return trimmed
  return new Date(instant + BEIJING_OFFSET_MS).toISOString().slice(0, 16).replace('T', ' ')
}

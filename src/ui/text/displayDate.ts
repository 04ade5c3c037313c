import { beijingDateTime } from '#/core/time/beijing'
import { parseInstant } from '#/core/time/instant'

const ZONELESS = /^(\d{4}-\d{2}-\d{2})T(\d{2}:\d{2}(?::\d{2})?)(?:\.\d+)?$/

/** A server's time as Beijing date and time; what is no time comes back as it is. */
export const displayDate = (text: string | null | undefined): string => {
  const trimmed = text?.trim()
  if (!trimmed) return '—'
  const instant = parseInstant(trimmed)
  return Number.isNaN(instant) ? trimmed.replace(ZONELESS, '$1 $2') : beijingDateTime(instant)
}

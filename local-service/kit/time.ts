/** A calendar day in Beijing, "YYYY-MM-DD". */
export type Day = string

export const SECOND = 1000
export const MINUTE = 60 * SECOND
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR
const BEIJING = 8 * HOUR

export const isoTime = (ms: number) => new Date(ms).toISOString()
export const dayOf = (ms: number): Day => new Date(ms + BEIJING).toISOString().slice(0, 10)

/** The moment of a Beijing day and clock time, "HH:MM" or "HH:MM:SS". */
export const momentOf = (day: Day, time = '00:00') =>
  Date.parse(`${day}T${time.length === 5 ? `${time}:00` : time}+08:00`)

export const addDays = (day: Day, days: number): Day => dayOf(momentOf(day) + days * DAY)
export const daysBetween = (from: Day, to: Day) => Math.round((momentOf(to) - momentOf(from)) / DAY)

/** The Monday of the day's week. */
export const weekStartOf = (day: Day): Day => addDays(day, -((new Date(momentOf(day) + BEIJING).getUTCDay() + 6) % 7))

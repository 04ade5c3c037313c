const HOUR_MS = 3_600_000
export const DAY_MS = 24 * HOUR_MS
const BEIJING_OFFSET_MS = 8 * HOUR_MS

const two = (value: number) => String(value).padStart(2, '0')

/** The number of the Beijing calendar day that holds the moment; days are counted from 1970. */
export const beijingDay = (ms: number) => Math.floor((ms + BEIJING_OFFSET_MS) / DAY_MS)

export const beijingMidnight = (day: number) => day * DAY_MS - BEIJING_OFFSET_MS

export const nextBeijingMidnight = (ms: number) => beijingMidnight(beijingDay(ms) + 1)

/** The wall clock in Beijing, whatever the phone's own zone is. */
export const beijingClock = (ms: number) => {
  const shifted = new Date(ms + BEIJING_OFFSET_MS)
  return {
    year: shifted.getUTCFullYear(),
    month: shifted.getUTCMonth() + 1,
    day: shifted.getUTCDate(),
    hour: shifted.getUTCHours(),
    minute: shifted.getUTCMinutes(),
    second: shifted.getUTCSeconds(),
    /** 0 is Sunday. */
    weekday: shifted.getUTCDay(),
  }
}

/** "2026-05-01" */
export const beijingDate = (ms: number) => {
  const { year, month, day } = beijingClock(ms)
  return `${String(year).padStart(4, '0')}-${two(month)}-${two(day)}`
}

/** "2026-05-01 08:30" */
export const beijingDateTime = (ms: number) => {
  const { hour, minute } = beijingClock(ms)
  return `${beijingDate(ms)} ${two(hour)}:${two(minute)}`
}

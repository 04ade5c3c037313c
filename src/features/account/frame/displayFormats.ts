import { parseInstant } from '#/core/time/instant'

const two = (value: number) => String(value).padStart(2, '0')

const withLocalDate = (text: string, format: (date: Date) => string) => {
  const at = parseInstant(text, '+08:00')
  return Number.isNaN(at) ? text : format(new Date(at))
}

const dateOf = (date: Date) => [date.getFullYear(), two(date.getMonth() + 1), two(date.getDate())].join('/')

/** "2024/01/05" as the phone's own calendar has it; what is no time comes back as it is. */
export const formatDisplayDate = (text: string) => withLocalDate(text, dateOf)

/** "2024/01/05 09:07" */
export const formatDisplayDateTime = (text: string) =>
  withLocalDate(text, date => `${dateOf(date)} ${two(date.getHours())}:${two(date.getMinutes())}`)

/** "138 **** 0001" */
export const maskPhone = (text: string) => text.replace(/^([0-9]{3})[0-9]{4}([0-9]{4})$/, '$1 **** $2')

export const createInviteShareLink = (prefix: string, userNo: string) => prefix + encodeURIComponent(userNo)

/** "136天 10:12:12" */
export const formatVoyageElapsed = (seconds: number) => {
  const clock = [Math.floor(seconds / 3600) % 24, Math.floor(seconds / 60) % 60, seconds % 60]
  return `${Math.floor(seconds / 86_400)}天 ${clock.map(two).join(':')}`
}

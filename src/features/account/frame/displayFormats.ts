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

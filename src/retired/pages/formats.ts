/** Cuts a decimal text to some places for display, without rounding; anything else comes back as it is. */
export const formatAsset = (text: string | null | undefined, places = 8): string => {
  if (!text) return '0'
  const match = /^([+-]?)(\d*)(?:\.(\d*))?$/.exec(text.trim())
  if (!match) return text
  const [, sign, whole, fraction = ''] = match
  const shown = fraction.slice(0, places).replace(/0+$/, '')
  return `${sign}${whole || '0'}${shown && `.${shown}`}`
}

/** "138 **** 0001" */
export const maskPhone = (text: string) => text.replace(/^([0-9]{3})[0-9]{4}([0-9]{4})$/, '$1 **** $2')

export const createInviteShareLink = (prefix: string, userNo: string) => prefix + encodeURIComponent(userNo)

/** "136天 10:12:12" */
export const formatVoyageElapsed = (seconds: number) => {
  const clock = [Math.floor(seconds / 3600) % 24, Math.floor(seconds / 60) % 60, seconds % 60]
  return `${Math.floor(seconds / 86_400)}天 ${clock.map(part => String(part).padStart(2, '0')).join(':')}`
}

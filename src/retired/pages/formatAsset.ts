/** Cuts a decimal text to some places for display, without rounding; anything else comes back as it is. */
export const formatAsset = (text: string | null | undefined, places = 8): string => {
  if (!text) return '0'
  const match = /^([+-]?)(\d*)(?:\.(\d*))?$/.exec(text.trim())
  if (!match) return text
  const [, sign, whole, fraction = ''] = match
  const shown = fraction.slice(0, places).replace(/0+$/, '')
  return `${sign}${whole || '0'}${shown && `.${shown}`}`
}

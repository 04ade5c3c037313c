/** What the games call the assets that they are played with. */
export const vodAssetNames = { CANDY: '糖果', GOLD: '金币', GEM: '历史资产' } as const

const DECIMAL = /^([+-]?)(\d*)(?:\.(\d*))?$/

/** A decimal text cut to so many places, without zeros at its end; what is no decimal stays as it is. */
export const formatAmount = (value: string | number | null | undefined, places = 2): string => {
  const text = String(value ?? '').trim()
  if (!text) return '0'
  const match = DECIMAL.exec(text)
  if (!match) return text
  const whole = (match[2] ?? '').replace(/^0+(?=\d)/, '') || '0'
  const fraction = (match[3] ?? '').slice(0, Math.max(0, places)).replace(/0+$/, '')
  const sign = match[1] === '-' && (whole !== '0' || fraction) ? '-' : ''
  return `${sign}${whole}${fraction && `.${fraction}`}`
}

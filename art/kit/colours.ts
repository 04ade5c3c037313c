export const lion = {
  fur: '#FFC878',
  furLight: '#FFE6B4',
  furDeep: '#F0A356',
  maneTip: '#FFB653',
  mane: '#F58A3C',
  maneDeep: '#D7602F',
  cream: '#FFF3DC',
  blush: '#FF8F8F',
  nose: '#8A4630',
}
/** The three stops of an object's own colour: light, own, deeper and warmer. */
export type Glaze = readonly [light: string, own: string, deep: string]

export const ink = '#3B2A5E'
export const violet = { own: '#6950E8', light: '#9B86FF', deep: '#4A34B5' }
export const plum = '#513275'
export const gold = { light: '#FFF58D', own: '#FFE95B', deep: '#FFCE31', brush: '#FFE344' }
export const coral = '#F05B63'
export const mint = '#3DBE96'
export const sky = ['#6A5FE6', '#A39DF8', '#C3CCFD', '#DFE6FF', '#EFE5FD']

/** Fits the filter of the selected tab, which turns exactly these into brand violet. */
export const periwinkle = ['#4A57A8', '#707DE3', '#F7FAFF'] as const

const channels = (hex: string) => [1, 3, 5].map(at => parseInt(hex.slice(at, at + 2), 16))

/** The colour on the way from one to another, `part` of 1. */
export const mix = (from: string, to: string, part: number) => {
  const end = channels(to)
  return (
    '#' +
    channels(from)
      .map((value, i) =>
        Math.round(value + ((end[i] ?? 0) - value) * part)
          .toString(16)
          .padStart(2, '0'),
      )
      .join('')
  )
}

/** The three stops of a glaze from its own colour: towards the lamp, itself, deeper and more violet. */
export const glazeOf = (own: string): Glaze => [mix(own, '#FFFFFF', 0.42), own, mix(own, '#4A1A5C', 0.32)]

import { glaze, openOutcomeStyle, palette } from './theme'

const luminance = (colour: string) => {
  const [red = 0, green = 0, blue = 0] = [1, 3, 5]
    .map(place => parseInt(colour.slice(place, place + 2), 16) / 255)
    .map(share => (share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4))
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

const contrast = (text: string, ground: string) => {
  const [dark = 0, light = 0] = [luminance(text), luminance(ground)].sort((a, b) => a - b)
  return (light + 0.05) / (dark + 0.05)
}

const { white, ink, violet } = palette
const { porcelain, lilacPale, plum, plumMuted, action, indigo, danger, placeholder } = glaze

test.each([
  ['a panel', porcelain, { ink, violet, plum, plumMuted, action, indigo, danger, placeholder }],
  ['a dialog or a field', white, { ink, violet, plum, plumMuted, action, indigo, danger, placeholder }],
  ['a quiet part of a panel', lilacPale, { ink, violet, plum, plumMuted, action, indigo, danger }],
  ['the notice of an open outcome', openOutcomeStyle.backgroundColor, { plum, plumMuted, action, danger }],
])('small text can be read on %s', (_name, ground, texts) => {
  const tooPale = Object.entries(texts).filter(([, text]) => contrast(text, ground) < 4.5)
  expect(tooPale).toEqual([])
})

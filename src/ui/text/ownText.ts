import { formatCandyText } from '#/core/backend/walletAmounts'

// Unicode's invisible marks around an inserted text of someone else.
const NAME = /\u2068([^\u2069]*)\u2069/

/** Puts a name into a text of the app, so that "100糖果礼盒" is not taken for an amount of candy. */
export const asName = (name: string) => `\u2068${name.replace(/[\u2068\u2069]/g, '')}\u2069`

/** The parts of a text in turn: the app's own words at even places, names at odd ones. */
export const splitNames = (text: string) => text.split(NAME)

/** The text as it is shown and spoken: two decimals for the app's candy amounts, names untouched. */
export const formatOwnText = (text: string) =>
  splitNames(text)
    .map((part, place) => (place % 2 ? part : formatCandyText(part)))
    .join('')

/** The font size at which a text of this natural width fits; never above the base size. */
export const fitVireZivaAmountFont = (baseSize: number, naturalWidth: number, availableWidth: number, padding = 2) =>
  naturalWidth <= 0 || availableWidth <= 0
    ? baseSize
    : Math.min(baseSize, (baseSize * Math.max(1, availableWidth - padding)) / naturalWidth)

const SMALLEST_SIZE = 12
const AVERAGE_CHARACTER = 0.7

/** Whether one of the texts is too long for this width even at the smallest readable size. */
export const vireZivaAmountNeedsFullWidth = (texts: readonly string[], width: number, fontScale = 1) =>
  texts.some(text => text.length * SMALLEST_SIZE * AVERAGE_CHARACTER * fontScale > width)

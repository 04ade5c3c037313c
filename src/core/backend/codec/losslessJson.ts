// The longest safe integer has 16 digits, so shorter runs of digits need no look.
const LONG = 16
const ZERO = 48
const BACKSLASH = 92

const isDigit = (code: number) => code >= ZERO && code <= ZERO + 9

const opensValue = (text: string, at: number) => at === 0 || ':,[ \n\r\t'.includes(text.charAt(at - 1))

const closesValue = (text: string, at: number) => {
  while (at < text.length && ' \n\r\t'.includes(text.charAt(at))) at++
  return at === text.length || ',]}'.includes(text.charAt(at))
}

/** Tells for rising positions whether they lie inside a string literal, hopping from quote to quote. */
const stringTracker = (text: string) => {
  let inside = false
  let quote = text.indexOf('"')
  return (at: number) => {
    while (quote !== -1 && quote < at) {
      let slashes = quote
      if (inside) while (text.charCodeAt(slashes - 1) === BACKSLASH) slashes--
      if ((quote - slashes) % 2 === 0) inside = !inside
      quote = text.indexOf('"', quote + 1)
    }
    return inside
  }
}

/** The JSON text with every integer beyond the safe range as a string; the very same text when it has none. */
export const quoteLongIntegers = (text: string): string => {
  const insideString = stringTracker(text)
  let quoted = ''
  let copied = 0
  // Every long run of digits covers one of these positions, so the others are never looked at.
  for (let probe = LONG - 1; probe < text.length; probe += LONG) {
    if (!isDigit(text.charCodeAt(probe))) continue
    let start = probe
    while (isDigit(text.charCodeAt(start - 1))) start--
    let end = probe + 1
    while (isDigit(text.charCodeAt(end))) end++
    probe += Math.floor((end - 1 - probe) / LONG) * LONG
    if (end - start < LONG || text.charCodeAt(start) === ZERO) continue

    const literal = text.charAt(start - 1) === '-' ? start - 1 : start
    if (!opensValue(text, literal) || !closesValue(text, end)) continue
    if (Number.isSafeInteger(Number(text.slice(start, end))) || insideString(literal)) continue
    quoted += `${text.slice(copied, literal)}"${text.slice(literal, end)}"`
    copied = end
  }
  return copied ? quoted + text.slice(copied) : text
}

/** Reads JSON; integers that a number can't hold exactly arrive as texts of their digits. */
export const parseLosslessJson = (text: string): unknown => JSON.parse(quoteLongIntegers(text))

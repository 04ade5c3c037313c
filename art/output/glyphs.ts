import { readFileSync } from 'node:fs'

const known = new Map<string, (code: number) => boolean>()

/** Whether a font draws a character, read from its character map (formats 4 and 12). */
const reader = (file: string) => {
  const font = readFileSync(file)
  const table = Array.from({ length: font.readUInt16BE(4) }, (_, i) => 12 + 16 * i).find(
    at => font.toString('latin1', at, at + 4) === 'cmap',
  )
  if (!table) throw new Error(`${file} has no character map`)
  const cmap = font.readUInt32BE(table + 8)
  const ranges: [first: number, last: number][] = []
  for (let i = 0; i < font.readUInt16BE(cmap + 2); i++) {
    const at = cmap + font.readUInt32BE(cmap + 8 + 8 * i)
    const format = font.readUInt16BE(at)
    if (format === 4) {
      const segments = font.readUInt16BE(at + 6)
      for (let s = 0; s < segments; s += 2)
        ranges.push([font.readUInt16BE(at + 16 + segments + s), font.readUInt16BE(at + 14 + s)])
    }
    if (format === 12)
      for (let g = 0; g < font.readUInt32BE(at + 12); g++)
        ranges.push([font.readUInt32BE(at + 16 + 12 * g), font.readUInt32BE(at + 20 + 12 * g)])
  }
  return (code: number) => ranges.some(([first, last]) => first <= code && code <= last)
}

export const missingGlyphs = (file: string, text: string) => {
  const has = known.get(file) ?? reader(file)
  known.set(file, has)
  return [...new Set(text)].filter(character => !has(character.codePointAt(0) ?? 0))
}

import { readFileSync } from 'node:fs'

const file = 'node_modules/@iconify-json/fluent-emoji/icons.json'
const entry = '\n\t\t"'

/** Finds icons in their 100 MB file without parsing all of it. */
export const readIcons = (names: Set<string>) => {
  const found: Record<string, string> = {}
  const bytes = readFileSync(file)
  for (let at = bytes.indexOf(entry); at >= 0; at = bytes.indexOf(entry, at + 1)) {
    const start = at + entry.length
    const name = bytes.toString('latin1', start, bytes.indexOf('"', start))
    if (!names.has(name) || found[name]) continue
    const open = bytes.indexOf('{', start)
    const icon: { body: string; width?: number; height?: number } = JSON.parse(
      bytes.toString('utf8', open, bytes.indexOf('\n\t\t}', open) + 4),
    )
    found[name] =
      `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${icon.width ?? 32} ${icon.height ?? 32}">${icon.body}</svg>`
  }
  const missing = [...names].filter(name => !found[name])
  if (missing.length) throw new Error(`No such icon: ${missing.join(', ')}`)
  return found
}

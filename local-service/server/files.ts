import { createReadStream, statSync } from 'node:fs'
import type { ServerResponse } from 'node:http'
import { extname, join, resolve, sep } from 'node:path'

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.map': 'application/json',
  '.webp': 'image/webp',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.svg': 'image/svg+xml',
  '.ico': 'image/x-icon',
  '.ttf': 'font/ttf',
  '.otf': 'font/otf',
  '.woff2': 'font/woff2',
  '.mp3': 'audio/mpeg',
  '.ogg': 'audio/ogg',
  '.wav': 'audio/wav',
  '.wasm': 'application/wasm',
}

const isFile = (path: string) => statSync(path, { throwIfNoEntry: false })?.isFile() ?? false

/** Sends the first of these files that exists inside the folder. */
export const sendFile = (response: ServerResponse, folder: string, names: readonly string[]): boolean => {
  const root = resolve(folder)
  const found = names
    .filter(name => !name.includes('\0'))
    .map(name => resolve(join(root, name)))
    .find(path => path.startsWith(root + sep) && isFile(path))
  if (!found) return false
  response.setHeader('Content-Type', TYPES[extname(found)] ?? 'application/octet-stream')
  response.setHeader('Cache-Control', 'no-cache')
  createReadStream(found).pipe(response)
  return true
}

/** A route of the web app: its file, its own page, or the page that starts every route. */
export const webNames = (path: string) =>
  extname(path) ? [path] : [`${path}.html`, join(path, 'index.html'), 'index.html']

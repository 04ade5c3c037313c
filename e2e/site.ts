import { readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { extname, join, normalize } from 'node:path'

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css',
  '.webp': 'image/webp',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.ttf': 'font/ttf',
  '.ogg': 'audio/ogg',
  '.wav': 'audio/wav',
}

const read = (folder: string, path: string) => {
  try {
    return { name: path, content: readFileSync(join(folder, path)) }
  } catch {
    // Every address that is no file starts the app, which finds its own way.
    return { name: 'index.html', content: readFileSync(join(folder, 'index.html')) }
  }
}

/** Serves an exported web app on a free port of this machine; `rewrite` may change its scripts on the way out. */
export const serveSite = async (folder: string, rewrite = (script: string) => script) => {
  const server = createServer((request, response) => {
    const { name, content } = read(
      folder,
      normalize(decodeURIComponent(new URL(request.url ?? '/', 'http://site').pathname)),
    )
    const type = extname(name)
    response.setHeader('Content-Type', types[type] ?? 'application/octet-stream')
    response.end(type === '.js' ? rewrite(content.toString()) : content)
  })
  await new Promise<void>(ready => server.listen(0, '127.0.0.1', ready))
  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    close() {
      server.close()
      server.closeAllConnections()
    },
  }
}

import { existsSync, readFileSync, statSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { extname, join, normalize } from 'node:path'
import type { Browser, Page } from 'playwright-core'
import { type Service, startLocalService } from '../local-service'
import { openBrowser, openPhone, type PHONES } from './browser'

const build = process.env.WEB_BUILD ?? join(__dirname, '..', 'dist', 'web')

/** What the exported app was built with; each journey has a service of its own on free ports. */
const BUILT_ORIGINS = ['http://127.0.0.1:8787', 'http://127.0.0.1:8788']

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css',
  '.webp': 'image/webp',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.ttf': 'font/ttf',
}

const serveApp = (origins: readonly string[]) => {
  const server = createServer((request, response) => {
    const path = normalize(decodeURIComponent((request.url ?? '/').split('?', 1)[0] ?? '/'))
    const asked = join(build, path)
    const file = existsSync(asked) && statSync(asked).isFile() ? asked : join(build, 'index.html')
    const type = types[extname(file)] ?? 'application/octet-stream'
    response.setHeader('Content-Type', type)
    const content = readFileSync(file)
    if (extname(file) !== '.js') return response.end(content)
    response.end(
      BUILT_ORIGINS.reduce((text, built, place) => text.replaceAll(built, origins[place] ?? ''), content.toString()),
    )
  })
  return new Promise<{ url: string; close: () => void }>(resolve =>
    server.listen(0, '127.0.0.1', () =>
      resolve({
        url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
        close: () => {
          server.close()
          server.closeAllConnections()
        },
      }),
    ),
  )
}

export interface App {
  readonly url: string
  readonly service: Service
  readonly browser: Browser
  /** A new phone: nothing is stored on it yet. */
  phone(path?: string, size?: keyof typeof PHONES): Promise<Page>
  close(): Promise<void>
}

/** The exported app, a local service of its own and a browser. */
export const openApp = async (options: Parameters<typeof startLocalService>[0] = {}): Promise<App> => {
  if (!existsSync(join(build, 'index.html'))) throw new Error('Build the web app first: npm run build:web')
  const service = await startLocalService({ ...options, control: true })
  const [pages, browser] = await Promise.all([serveApp(service.apiUrls), openBrowser()])
  return {
    url: pages.url,
    service,
    browser,
    phone: (path = '/', size) => openPhone(browser, pages.url + path, size),
    async close() {
      await browser.close()
      pages.close()
      await service.stop()
    },
  }
}

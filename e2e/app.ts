import { existsSync } from 'node:fs'
import { join } from 'node:path'
import type { Browser, Page } from 'playwright-core'
import { type Service, startLocalService } from '../local-service'
import { openBrowser, openPhone, type PHONES } from './browser'
import { serveSite } from './site'

export const WEB_BUILD = process.env.WEB_BUILD ?? join(__dirname, '..', 'dist', 'web')

/** What the exported app was built with; each journey has a service of its own on free ports. */
const BUILT_ORIGINS = ['http://127.0.0.1:8787', 'http://127.0.0.1:8788']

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
  if (!existsSync(join(WEB_BUILD, 'index.html'))) throw new Error('Build the web app first: npm run build:web')
  const browser = await openBrowser()
  const service = await startLocalService({ ...options, control: true })
  const toOwnService = (script: string) =>
    BUILT_ORIGINS.reduce((text, built, place) => text.replaceAll(built, service.apiUrls[place] ?? ''), script)
  const pages = await serveSite(WEB_BUILD, toOwnService)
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

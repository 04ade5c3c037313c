import { execFileSync } from 'node:child_process'
import { existsSync, mkdirSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import chromium from '@sparticuz/chromium'
import { chromium as playwright, type Browser, type Page } from 'playwright-core'

export const PHONES = {
  narrow: { width: 320, height: 640 },
  small: { width: 360, height: 800 },
  large: { width: 412, height: 915 },
} as const

const cache = join(__dirname, '..', '.cache')

const systemBrowser = () => {
  if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH
  try {
    return execFileSync('sh', ['-c', 'command -v chromium || command -v google-chrome'], { encoding: 'utf8' }).trim()
  } catch {
    // None on PATH: the one that the npm package carries serves.
    return null
  }
}

// A machine without Chinese fonts would draw boxes: the browser gets one from an npm package.
const fontConfig = () => {
  const fonts = dirname(require.resolve('@expo-google-fonts/noto-sans-sc/package.json'))
  const file = join(cache, 'fonts.conf')
  mkdirSync(cache, { recursive: true })
  writeFileSync(
    file,
    `<?xml version="1.0"?><!DOCTYPE fontconfig SYSTEM "fonts.dtd"><fontconfig>
<dir>/usr/share/fonts</dir>${['400Regular', '500Medium', '700Bold'].map(weight => `<dir>${join(fonts, weight)}</dir>`).join('')}
<cachedir>${join(cache, 'fonts')}</cachedir>
<alias><family>sans-serif</family><prefer><family>Noto Sans SC</family></prefer></alias></fontconfig>`,
  )
  return file
}

/** The browser to test with; the npm package unpacks its own at the first call. */
export const findBrowser = async () => {
  const own = systemBrowser()
  chromium.setGraphicsMode = true
  const executablePath = own || (await chromium.executablePath())
  if (!existsSync(executablePath)) throw new Error(`No browser at ${executablePath}`)
  return { executablePath, isOwn: Boolean(own) }
}

export const openBrowser = async (): Promise<Browser> => {
  const { executablePath, isOwn } = await findBrowser()
  return playwright.launch({
    executablePath,
    headless: true,
    env: { ...process.env, FONTCONFIG_FILE: fontConfig() } as Record<string, string>,
    args: [
      ...(isOwn
        ? []
        : chromium.args.filter(arg => !/^--(single-process|no-zygote|headless|incognito|window-size)/.test(arg))),
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
      '--disable-quic',
    ],
  })
}

/** A page of phone size, as a phone's browser would show it. */
export const openPhone = async (browser: Browser, url: string, size: keyof typeof PHONES = 'small'): Promise<Page> => {
  const context = await browser.newContext({
    viewport: PHONES[size],
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
  })
  const page = await context.newPage()
  await page.goto(url)
  return page
}

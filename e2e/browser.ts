import { execFileSync } from 'node:child_process'
import { existsSync, mkdirSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import chromium from '@sparticuz/chromium'
import { chromium as playwright, type Browser, type Page } from 'playwright-core'
import { devDependencies } from '../package.json'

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

/** The npm package's browser and the libraries that a small Linux lacks, in a folder that is there when all of it is. */
const unpackBrowser = () => {
  if (process.platform !== 'linux' || process.arch !== 'x64') {
    throw new Error('No Chromium on PATH: name one in CHROMIUM_PATH')
  }
  const folder = join(cache, `chromium-${devDependencies['@sparticuz/chromium']}`)
  if (existsSync(folder)) return folder
  const unfinished = `${folder}.${process.pid}`
  mkdirSync(unfinished, { recursive: true })
  // The package unpacks into the temporary folder, and its libraries only for a host that it knows.
  execFileSync(process.execPath, ['-e', `require('@sparticuz/chromium').executablePath()`], {
    cwd: __dirname,
    env: { ...process.env, TMPDIR: unfinished, AWS_LAMBDA_JS_RUNTIME: 'nodejs22.x' },
  })
  if (existsSync(folder)) rmSync(unfinished, { recursive: true })
  else renameSync(unfinished, folder)
  return folder
}

/** The browser to test with, and what the npm package's own needs to run anywhere. */
export const findBrowser = () => {
  const own = systemBrowser()
  if (own) {
    if (!existsSync(own)) throw new Error(`No browser at ${own}`)
    return { executablePath: own, args: [], env: {} }
  }
  const folder = unpackBrowser()
  // The system's own libraries come first: the package's need a newer Linux than the browser does.
  const libraries = [
    '/lib/x86_64-linux-gnu',
    '/usr/lib/x86_64-linux-gnu',
    '/lib64',
    '/usr/lib64',
    `${folder}/al2023/lib`,
  ]
  return {
    executablePath: join(folder, 'chromium'),
    args: chromium.args.filter(arg => !/^--(single-process|no-zygote|headless|incognito|window-size)/.test(arg)),
    env: { LD_LIBRARY_PATH: libraries.join(':') },
  }
}

export const openBrowser = async (): Promise<Browser> => {
  const { executablePath, args, env } = findBrowser()
  return playwright.launch({
    executablePath,
    headless: true,
    env: { ...process.env, ...env, FONTCONFIG_FILE: fontConfig() } as Record<string, string>,
    args: [
      ...args,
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

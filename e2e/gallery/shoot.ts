import { execFileSync } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import { type AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { extname, join, normalize } from 'node:path'

import { openBrowser, openPhone, PHONES } from '../browser'

// npx tsx e2e/gallery/shoot.ts [page …]: exports the gallery and takes a picture of each page in both phone sizes.
const site = join(tmpdir(), 'muhe-gallery')
const all = 'buttons amounts lists states icons headers page raised clouds rules confirm danger pictures'.split(' ')
const types: Record<string, string> = {
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.webp': 'image/webp',
  '.png': 'image/png',
}

const serve = async () => {
  const server = createServer((request, response) => {
    const path = normalize(new URL(request.url ?? '/', 'http://local').pathname)
    const file = join(site, path === '/' ? 'index.html' : path)
    try {
      const body = readFileSync(file)
      response.writeHead(200, { 'content-type': types[extname(file)] ?? 'application/octet-stream' }).end(body)
    } catch {
      // What the export does not hold is simply not there.
      response.writeHead(404).end()
    }
  })
  await new Promise<void>(ready => server.listen(0, '127.0.0.1', ready))
  return { server, url: `http://127.0.0.1:${(server.address() as AddressInfo).port}` }
}

const main = async () => {
  const asked = process.argv.slice(2)
  const env = { ...process.env, EXPO_OFFLINE: '1', CI: '1' }
  execFileSync('npx', ['expo', 'export', '-p', 'web', '--output-dir', site], { cwd: __dirname, env, stdio: 'pipe' })
  const { server, url } = await serve()
  const browser = await openBrowser()
  for (const size of Object.keys(PHONES) as (keyof typeof PHONES)[])
    for (const name of asked.length ? asked : all) {
      const page = await openPhone(browser, `${url}/?page=${name}`, size)
      page.on('pageerror', error => console.error(name, error.message))
      await page.waitForTimeout(900)
      // The page's scroller grows to its content, so that one picture holds it all.
      const height = await page.evaluate(() =>
        Math.max(
          ...[...document.querySelectorAll('div')]
            .filter(div => getComputedStyle(div).overflowY === 'auto')
            .map(div => div.scrollHeight),
          0,
        ),
      )
      if (!['page', 'raised', 'rules'].includes(name) && height > PHONES[size].height)
        await page.setViewportSize({ width: PHONES[size].width, height: Math.min(height, 4000) })
      await page.waitForTimeout(200)
      await page.screenshot({ path: join(site, `${name}-${size}.png`) })
      await page.context().close()
    }
  await browser.close()
  server.close()
  console.log(`Pictures are in ${site}`)
}

void main()

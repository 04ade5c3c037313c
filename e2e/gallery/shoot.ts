/*
 * Builds the gallery as a web site, serves it locally and photographs the pages in a headless run,
 * one fresh phone for each pair of size and page. The pictures land beside the exported site in
 * the temporary folder.
 */
import { execFileSync } from 'node:child_process'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { openBrowser, openPhone, PHONES } from '../browser'
import { serveSite } from '../site'

// npx tsx e2e/gallery/shoot.ts [page …]: exports the gallery and takes a picture of each page in every phone size.
const site = join(tmpdir(), 'muhe-gallery')
/**
 * Used when no page is named. A name goes into the address as it stands, so the argument
 * 'retired&screen=gift' reaches a single retired screen.
 */
const all =
  'buttons amounts lists states icons headers page raised clouds rules confirm danger pictures boxes games ranking settling unranked rankingLoad'.split(
    ' ',
  )
const main = async () => {
  const asked = process.argv.slice(2)
  const env = { ...process.env, EXPO_OFFLINE: '1', CI: '1' }
  // Runs in the gallery's folder, so that Expo exports this project. The call blocks until the
  // export is done and throws if it fails, so nothing old is photographed after a failed build.
  execFileSync('npx', ['expo', 'export', '-p', 'web', '--output-dir', site], { cwd: __dirname, env, stdio: 'pipe' })
  const { url, close } = await serveSite(site)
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
      // The listed pages keep the phone's height. Others grow to their content, up to 4000:
      // content of 2300 gives a window of 2300, content of 5200 is cut at 4000.
      if (
        !['page', 'raised', 'rules', 'games', 'ranking', 'settling', 'unranked', 'rankingLoad'].includes(name) &&
        height > PHONES[size].height
      )
        await page.setViewportSize({ width: PHONES[size].width, height: Math.min(height, 4000) })
      // Gives the layout time to follow the new height.
      await page.waitForTimeout(200)
      await page.screenshot({ path: join(site, `${name}-${size}.png`) })
      await page.context().close()
    }
  await browser.close()
  close()
  console.log(`Pictures are in ${site}`)
}

void main()

/*
 * Serves a folder with the built gallery from this machine, opens its confirm page at phone size,
 * and prints what has focus, what is outlined and how many dialogs there are. The same dialog is
 * taken through open, busy, Escape, closing and opening again, with st recording each stage under
 * a name. Nothing is asserted: the results are the console lines and the pictures in the temporary
 * folder, to be read by a person.
 */
import { openBrowser, openPhone } from '/work/main/e2e/browser'
import { createServer } from 'node:http'
import { readFileSync } from 'node:fs'
const main = async () => {
  const server = createServer((q, r) => {
    try {
      const p = decodeURIComponent(new URL(q.url!, 'http://x').pathname)
      r.end(readFileSync('/tmp/muhe-gallery' + (p === '/' ? '/index.html' : p)))
    } catch {
      r.writeHead(404).end()
    }
  })
  // Port 0 lets the system pick a free port, which can be read only once the server listens. Hence
  // the wait before the address is built.
  await new Promise<void>(d => server.listen(0, '127.0.0.1', d))
  const url = 'http://127.0.0.1:' + (server.address() as any).port
  const b = await openBrowser()
  // The server looks at the path alone, so this request gets index.html. The query is left for the
  // gallery, which picks its page by it.
  let p = await openPhone(b, url + '/?page=confirm')
  // openPhone returns after the page has loaded, so messages from the first load are not among
  // these.
  p.on('console', m => console.log('console', m.text().slice(0, 200)))
  await p.waitForTimeout(800)
  console.log(
    await p.evaluate(() => {
      const a = document.activeElement!
      return [a.tagName, a.getAttribute('role'), a.outerHTML.slice(0, 300), getComputedStyle(a).outline]
    }),
  )
  // Lists elements with a visible outline, or with a top border on a box at least 350 wide. The
  // phone is 360 wide by default, so the second case finds lines that run across nearly the whole
  // screen.
  console.log(
    await p.evaluate(() =>
      [...document.querySelectorAll('*')]
        .filter(e => {
          const s = getComputedStyle(e)
          return (
            (s.outlineStyle !== 'none' && s.outlineWidth !== '0px') ||
            (parseFloat(s.borderTopWidth) > 0 && e.getBoundingClientRect().width >= 350)
          )
        })
        .map(e => e.outerHTML.slice(0, 200)),
    ),
  )

  // Takes the picture first, then counts dialogs in two ways. getByRole passes over elements
  // hidden from assistive technology while the attribute selector counts them too, so differing
  // numbers point to a dialog that is in the page but hidden.
  const st = async (n: string) => {
    await p.screenshot({ path: `/tmp/try-${n}.png` })
    console.log(
      n,
      await p.getByRole('dialog').count(),
      await p.locator('[role=dialog]').count(),
      await p.evaluate(() => {
        // This function runs inside the browser and cannot see n or p. It returns plain text
        // because elements themselves do not come back as values.
        const a = document.activeElement!
        return [a.tagName, a.className.slice(0, 40), getComputedStyle(a).outline, a.matches(':focus-visible')].join(' ')
      }),
    )
  }
  await st('open')
  // Without exact, the name would also match any button whose label merely contains it.
  await p.getByRole('button', { name: '确认兑换', exact: true }).click()
  await p.waitForTimeout(250)
  await st('busy')
  // Escape comes about a quarter of a second into the 4 seconds for which the page stays busy, so
  // the next record shows how a busy dialog answers it.
  await p.keyboard.press('Escape')
  await p.waitForTimeout(300)
  await st('escaped')
  await p.waitForTimeout(2500)
  await st('done')
  // Playwright waits until the button can receive the click, so a dialog still covering it delays
  // this step.
  await p.getByRole('button', { name: '打开' }).click()
  await p.waitForTimeout(400)
  await st('again')
  await p.keyboard.press('Escape')
  await p.waitForTimeout(500)
  await st('closed')
  await b.close()
  // A listening server would keep the process running after the browser is gone.
  server.close()
  return
  p = await openPhone(b, url + '/?page=page')
  await p.waitForTimeout(600)
  const c = await p.context().newCDPSession(p)
  const drag = async (x0: number, y0: number, x1: number, y1: number, hold = false) => {
    await c.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x0, y: y0 }] })
    for (let i = 1; i <= 12; i++) {
      await c.send('Input.dispatchTouchEvent', {
        type: 'touchMove',
        touchPoints: [{ x: x0 + ((x1 - x0) * i) / 12, y: y0 + ((y1 - y0) * i) / 12 }],
      })
      await p.waitForTimeout(16)
    }
    if (hold) await p.screenshot({ path: '/tmp/try-pull.png' })
    await c.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  }
  await drag(180, 200, 180, 380, true)
  await p.waitForTimeout(300)
  console.log('refreshing', await p.getByRole('progressbar').count())
  await p.screenshot({ path: '/tmp/try-refresh.png' })
  await p.waitForTimeout(1800)
  console.log('refreshed', await p.getByLabel('正在刷新').count())
  await drag(180, 600, 180, 200)
  await p.waitForTimeout(900)
  await drag(180, 300, 180, 420)
  await p.waitForTimeout(200)
  console.log('mid scroll no refresh', await p.getByLabel('正在刷新').count())
  await p.close()
  p = await openPhone(b, url + '/?page=page')
  await p.waitForTimeout(600)
  await p.mouse.move(180, 200)
  await p.mouse.down()
  await p.mouse.move(180, 260, { steps: 4 })
  await p.mouse.move(182, 380, { steps: 6 })
  await p.mouse.up()
  await p.waitForTimeout(200)
  console.log('mouse pull', await p.getByLabel('正在刷新').count())
  await p.close()
  p = await openPhone(b, url + '/?page=lists')
  await p.waitForTimeout(600)
  const c2 = await p.context().newCDPSession(p)
  const y = (await p.getByText('左右滑动').boundingBox())!.y + 5
  await c2.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: 250, y }] })
  for (let i = 1; i <= 10; i++)
    await c2.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x: 250 - i * 12, y }] })
  await c2.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await p.waitForTimeout(200)
  console.log(await p.getByText('左右滑动').textContent())
  await p.mouse.move(100, y)
  await p.mouse.down()
  await p.mouse.move(220, y, { steps: 6 })
  await p.mouse.up()
  await p.waitForTimeout(200)
  console.log(await p.getByText('左右滑动').textContent())
  await b.close()
  server.close()
}
void main()

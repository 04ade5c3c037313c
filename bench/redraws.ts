import { openApp } from '../e2e/app'
import { DEMO_PHONE, signIn } from '../e2e/steps'
import type { BenchRow } from './measure'

const SETTLED_MS = 3000

/** What React tells its developer tools about a drawn node. */
interface Fiber {
  tag: number
  flags: number
  child: Fiber | null
  sibling: Fiber | null
  alternate: Fiber | null
}

/**
 * Runs in the page before the app: `redraws` counts the components whose functions ran. Its own functions must be
 * methods, since tsx wraps all others in a helper that the page lacks.
 */
const countRedraws = () => {
  const PERFORMED_WORK = 1
  // Plain functions, those with a forwarded reference and memoised ones.
  const componentTags = [0, 11, 15]
  const redraws = { count: 0 }
  const hook = {
    supportsFiber: true,
    inject() {
      return 1
    },
    onCommitFiberUnmount() {},
    onPostCommitFiberRoot() {},
    onCommitFiberRoot(_renderer: number, { current }: { current: Fiber }) {
      const open = [current]
      for (const fiber of open) {
        if (componentTags.includes(fiber.tag) && fiber.flags & PERFORMED_WORK) redraws.count++
        // The same child as before means that nothing below was touched.
        if (fiber.child === fiber.alternate?.child) continue
        for (let child = fiber.child; child; child = child.sibling) open.push(child)
      }
    },
  }
  Object.assign(window, { __REACT_DEVTOOLS_GLOBAL_HOOK__: hook, redraws })
}

/** A balance that changes must not draw the whole shop again. */
export const redrawRows = async (): Promise<BenchRow[]> => {
  const app = await openApp()
  try {
    const page = await app.phone()
    await page.addInitScript(countRedraws)
    await signIn(page)
    await page.goto(`${app.url}/?tab=shop`)
    await page.getByLabel(/^查看/).first().waitFor()
    await page.waitForTimeout(SETTLED_MS)
    const redraws = await page.evaluateHandle<{ count: number }>('redraws')
    const before = await redraws.evaluate(({ count }) => count)
    app.service.control('wallet', { user: DEMO_PHONE, assetCode: 'CANDY', available: '1234.5' })
    await page.waitForTimeout(SETTLED_MS)
    const after = await redraws.evaluate(({ count }) => count)
    return [
      {
        task: 'components redrawn by one change of a balance, in the shop',
        ours: String(after - before),
        aim: '≤ 130',
      },
    ]
  } finally {
    await app.close()
  }
}

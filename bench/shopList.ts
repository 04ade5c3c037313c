/*
 * Measures whether scrolling the shop costs more when its list is longer. A made-up family of the
 * local service supplies as many products as asked, a browser loads them all page by page, and an
 * observer then counts the product cards added while ten screens scroll by. The result sets 1,000
 * products beside 150, where a ratio of 1 means that length doesn't matter.
 */
import type { Page } from 'playwright-core'
import { openApp } from '../e2e/app'
import { signIn } from '../e2e/steps'
import { family, pageOf, read } from '../local-service/kit'
import type { BenchRow } from './measure'

const TURNS = 10
const PAGE_SIZE = 50

const shopOf = (size: number) =>
  family('endless shelf', world => {
    const products = Array.from({ length: size }, (_, place) => ({
      id: BigInt(place + 1),
      name: `好物 ${place + 1}`,
      product_code: `B-${place + 1}`,
      description: '',
      thumbnailUrl: world.picture(`products/${String((place % 60) + 1).padStart(2, '0')}.webp`),
      price: '9.9',
      priceAssetCode: 'COUPON',
      stock: 9,
      sold: place,
    }))
    return { commands: { 220101: read(({ input }) => pageOf(products, input.offset(), world.clock)) } }
  })

/** Products put on the screen while one screen after another scrolls by, for each of them. */
const drawnPerTurn = (page: Page) =>
  page.evaluate(async turns => {
    // Must match the names given in shopOf, since the label is how cards are found and counted.
    const card = '[aria-label^="查看好物"]'
    let drawn = 0
    new MutationObserver(changes => {
      for (const node of changes.flatMap(({ addedNodes }) => [...addedNodes]))
        if (node instanceof Element) drawn += node.querySelectorAll(card).length
    }).observe(document.body, { childList: true, subtree: true })

    // Climbs from a card to the nearest ancestor that scrolls, because the list and not the window
    // moves.
    let scroller = document.querySelector(card)?.parentElement
    while (scroller && getComputedStyle(scroller).overflowY !== 'auto') scroller = scroller.parentElement
    if (!scroller) throw new Error('The list of products does not scroll')
    scroller.scrollTop = 0
    await new Promise(resolve => setTimeout(resolve, 1000))
    // The jump to the top draws cards of its own; after a second for them to settle, the count
    // starts afresh.
    drawn = 0
    for (let turn = 0; turn < turns; turn++) {
      scroller.scrollTop += scroller.clientHeight
      // Gives the list time to draw and the observer time to count before the next screen.
      await new Promise(resolve => setTimeout(resolve, 300))
    }
    return drawn / turns
  }, TURNS)

const scrollThrough = async (size: number) => {
  const app = await openApp({ families: [shopOf(size)] })
  try {
    const page = await app.phone()
    await signIn(page)
    await page.goto(`${app.url}/?tab=shop`)
    await page.getByLabel(/^查看好物 1，/).waitFor()
    // The wheel acts on what lies under the pointer, so it must rest over the list first.
    await page.mouse.move(180, 500)
    const more = page.getByRole('button', { name: '加载更多商品' })
    // The first 50 are there already: 150 products need two clicks, 1,000 need nineteen.
    for (let shown = PAGE_SIZE; shown < size; shown += PAGE_SIZE) {
      // Only the end of the list holds the button, and it moves away as the next products come.
      while (!(await more.isVisible())) await page.mouse.wheel(0, 100_000)
      await more.click()
      await page.waitForTimeout(400)
    }
    return await drawnPerTurn(page)
  } finally {
    await app.close()
  }
}

/** A longer list must not make its scrolling dearer. */
export const shopListRows = async (): Promise<BenchRow[]> => {
  // One after the other, so that the two browsers don't compete for the processor.
  const [long, short] = [await scrollThrough(1000), await scrollThrough(150)]
  return [
    {
      task: 'products drawn for each screen scrolled, 1,000 in the shop beside 150',
      ours: long.toFixed(1),
      bare: short.toFixed(1),
      ratio: Number((long / short).toFixed(2)),
      aim: '1',
    },
  ]
}

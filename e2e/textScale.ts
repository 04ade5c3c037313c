import type { Page } from 'playwright-core'

/** Android's own steps: large text grows less than small text. */
const CURVES = {
  1: [8, 10, 12, 14, 18, 20, 24, 30, 100],
  1.3: [10.4, 13, 15.6, 18.8, 21.6, 23.6, 26.4, 30, 100],
  1.5: [12, 15, 18, 22, 24, 26, 28, 30, 100],
  2: [16, 20, 24, 26, 30, 34, 36, 38, 100],
}

export type TextScale = keyof typeof CURVES

export const textScales = Object.keys(CURVES).map(Number) as TextScale[]

/** Runs in the page, before the app. */
const scaleTexts = ({ from, to }: { from: number[]; to: number[] }) => {
  const along = (size: number, given: number[], wanted: number[]) => {
    const next = given.findIndex(step => size <= step)
    const [x1 = 0, x2 = 0] = next > 0 ? [given[next - 1], given[next]] : [0, given.at(next)]
    const [y1 = 0, y2 = 0] = next > 0 ? [wanted[next - 1], wanted[next]] : [0, wanted.at(next)]
    return y1 + ((size - x1) * (y2 - y1)) / (x2 - x1)
  }
  const grow = (size: number) => along(size, from, to)
  const growIn = (css: string) =>
    css.replace(/((?:font-size|line-height):)([\d.]+)px/g, (_all, name, size) => `${name}${grow(Number(size))}px`)

  const insertRule = CSSStyleSheet.prototype.insertRule
  CSSStyleSheet.prototype.insertRule = function (rule, place) {
    return insertRule.call(this, growIn(rule), place)
  }
  for (const name of ['fontSize', 'lineHeight'] as const) {
    const property = name === 'fontSize' ? 'font-size' : 'line-height'
    Object.defineProperty(CSSStyleDeclaration.prototype, name, {
      get(this: CSSStyleDeclaration) {
        return this.getPropertyValue(property)
      },
      set(this: CSSStyleDeclaration, value: string) {
        this.setProperty(
          property,
          value.replace(/^([\d.]+)px$/, (_all, size) => `${grow(Number(size))}px`),
        )
      },
    })
  }

  interface Fiber {
    type: unknown
    return: Fiber | null
    memoizedProps: { maxFontSizeMultiplier?: number; allowFontScaling?: boolean } | null
  }
  /** How far the app lets this text grow: the browser's own text forgets it. */
  const limitOf = (element: Element) => {
    const key = Object.keys(element).find(name => name.startsWith('__reactFiber$'))
    let fiber = key ? (element as unknown as Record<string, Fiber>)[key]?.return : null
    for (; fiber && typeof fiber.type !== 'string'; fiber = fiber.return) {
      if (fiber.memoizedProps?.allowFontScaling === false) return 1
      if (fiber.memoizedProps?.maxFontSizeMultiplier) return fiber.memoizedProps.maxFontSizeMultiplier
    }
    return Infinity
  }
  const limited = new WeakMap<Element, Record<string, number>>()
  const limit = (element: HTMLElement) => {
    const growth = limitOf(element)
    if (growth === Infinity) return
    const done = limited.get(element) ?? {}
    limited.set(element, done)
    for (const property of ['font-size', 'line-height']) {
      const size = parseFloat(getComputedStyle(element).getPropertyValue(property))
      const most = along(size, to, from) * growth
      if (!(size > most) || Math.abs(size - (done[property] ?? 0)) < 0.1) continue
      element.style.setProperty(property, `${most}px`)
      done[property] = most
    }
  }
  new MutationObserver(() => document.querySelectorAll<HTMLElement>('[dir=auto]').forEach(limit)).observe(document, {
    childList: true,
    subtree: true,
    attributes: true,
    attributeFilter: ['style', 'class'],
  })

  // On a phone a text in a row keeps its width, up to the row's own, unless its style lets it shrink.
  document.addEventListener('DOMContentLoaded', () => {
    const style = document.createElement('style')
    style.textContent = ':where([dir=auto]) { flex-shrink: 0; min-width: 0; max-width: 100% }'
    document.head.append(style)
  })
}

/** Lays texts out as a phone does whose user has set this size; for the pages that open from here on. */
export const setTextScale = async (page: Page, scale: TextScale) => {
  // The runner compiles functions to ones that call this helper.
  await page.addInitScript('globalThis.__name = value => value')
  await page.addInitScript(scaleTexts, { from: CURVES[1], to: CURVES[scale] })
  await page.route(/\.js$/, async route => {
    const response = await route.fetch()
    await route.fulfill({ response, body: (await response.text()).replaceAll('fontScale:1', `fontScale:${scale}`) })
  })
}

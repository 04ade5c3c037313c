import { parseUrl } from './parseUrl'

const hasCredentials = ({ username, password }: URL) => Boolean(username || password)
const isWebPage = ({ protocol }: URL) => protocol === 'https:' || protocol === 'http:'

/** The same page whatever its fragment. */
export const sameCaptchaPage = (address: string, pageUrl: string): boolean => {
  const [target, page] = [parseUrl(address), parseUrl(pageUrl)]
  return Boolean(
    target &&
    page &&
    isWebPage(target) &&
    !hasCredentials(target) &&
    !hasCredentials(page) &&
    target.origin === page.origin &&
    target.pathname === page.pathname &&
    target.search === page.search,
  )
}

export const sameCaptchaMessageSource = (address: string, pageUrl: string, platform: string): boolean => {
  if (sameCaptchaPage(address, pageUrl)) return true
  const [source, page] = [parseUrl(address), parseUrl(pageUrl)]
  if (platform !== 'android' || !source || !page || !isWebPage(source) || hasCredentials(source)) return false
  // Android may name the source of a message by its origin alone.
  return source.origin === page.origin && (address === page.origin || address === `${page.origin}/`)
}

/** The page never leaves its address; the frames of the captcha component inside it may go to any secure one. */
export const captchaNavigationAllowed = (address: string, pageUrl: string, isTopFrame = true): boolean => {
  if (isTopFrame) return sameCaptchaPage(address, pageUrl)
  if (address === 'about:blank') return true
  const target = parseUrl(address)
  return target !== null && target.protocol === 'https:' && !hasCredentials(target)
}

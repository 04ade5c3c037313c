import { fields, isRecord } from '#/core/read/fields'

import { CaptchaError } from './errors'

export const CAPTCHA_UNAVAILABLE = '安全验证暂不可用，请稍后重试'

export interface SmsCaptchaConfig {
  provider: 'ALIYUN'
  architecture: 'V3'
  region: 'cn' | 'sgp'
  enabled: boolean
  prefix: string | null
  sceneId: string | null
  /** Where the captcha page is served; none while no proof is asked for. */
  pageUrl: string | null
}

export const MAX_PROOF_LENGTH = 16_384
const KEY = /^[A-Za-z0-9_-]{1,128}$/
// Hosts of the realtime channel answer API calls too, but serve no pages.
const PAGELESS_HOST = /^ws(?:\.|$)/i

const unavailable = () => new CaptchaError(CAPTCHA_UNAVAILABLE)

export const validCaptchaProof = (proof: unknown): proof is string =>
  typeof proof === 'string' && proof.trim() !== '' && proof.length <= MAX_PROOF_LENGTH

const isPrivateAddress = (host: string) => {
  const parts = host.split('.')
  if (parts.length !== 4 || !parts.every(part => /^\d{1,3}$/.test(part) && Number(part) <= 255)) return false
  const [first = 0, second = 0] = parts.map(Number)
  return (
    first === 10 ||
    first === 127 ||
    (first === 169 && second === 254) ||
    (first === 172 && second >= 16 && second <= 31) ||
    (first === 192 && second === 168)
  )
}

/** Captcha pages come over https; over plain http only from this machine's own network, in a test build. */
export const captchaPageTransportAllowed = ({ protocol, hostname }: URL, localHttpAllowed = false) => {
  if (protocol === 'https:') return true
  if (protocol !== 'http:' || !localHttpAllowed) return false
  const host = hostname.toLowerCase()
  return (
    host === 'localhost' ||
    host.endsWith('.local') ||
    host === '[::1]' ||
    /^\[fe[89ab][0-9a-f]:/.test(host) ||
    isPrivateAddress(host)
  )
}

const captchaOrigin = (apiBaseUrl: string, localHttpAllowed: boolean) => {
  try {
    const url = new URL(apiBaseUrl)
    const isOrigin = url.pathname === '/' && !url.username && !url.password && !/[?#]/.test(apiBaseUrl)
    if (isOrigin && !PAGELESS_HOST.test(url.hostname) && captchaPageTransportAllowed(url, localHttpAllowed)) return url
  } catch {
    // Not an address.
  }
  throw unavailable()
}

/** A configuration that breaks a rule means that the captcha is unavailable, never that none is needed. */
export const parseSmsCaptchaConfig = (
  data: unknown,
  apiBaseUrl: string,
  localHttpAllowed = false,
): SmsCaptchaConfig => {
  if (!isRecord(data)) throw unavailable()
  const row = fields(data, unavailable)
  const enabled = row.boolean('enabled')
  const provider = row.oneOf('provider', ['ALIYUN'])
  const architecture = row.oneOf('architecture', ['V3'])
  const region = row.oneOf('region', ['cn', 'sgp'])
  const origin = captchaOrigin(apiBaseUrl, localHttpAllowed)
  const key = (name: string) => (enabled ? row.matching(name, KEY) : row.oneOf(name, [null]))
  const prefix = key('prefix')
  const sceneId = key('sceneId')
  const pageUrl = enabled ? new URL('/captcha/sms.html', origin).toString() : null
  return { provider, architecture, region, enabled, prefix, sceneId, pageUrl }
}

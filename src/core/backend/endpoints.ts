/** Trimmed, without blanks and repeats, in the order given. */
export const uniqueEndpoints = (endpoints: readonly string[]) => [
  ...new Set(endpoints.map(endpoint => endpoint.trim()).filter(Boolean)),
]

/** `path` begins with "/". */
export const endpointUrl = (base: string, path: string) => base.replace(/\/$/, '') + path

const parseUrl = (text: string) => {
  try {
    return new URL(text)
  } catch {
    // Not an address; the callers have a rule for that.
    return null
  }
}

export const sameOrigin = (one: string, other: string) => {
  const url = parseUrl(one)
  const otherUrl = parseUrl(other)
  return !!url && !!otherUrl && url.protocol === otherUrl.protocol && url.host === otherUrl.host
}

const LOOPBACK = /^(?:localhost|127(?:\.\d{1,3}){3}|\[?::1\]?)$/i

export interface Endpoints {
  apiEndpoints: readonly string[]
  wsEndpoints: readonly string[]
}

/** A backend that reports local addresses is reached through the host that served the lists. */
export const normalizeLoopbackEndpoints = (endpoints: Endpoints, sourceUrl: string): Endpoints => {
  const host = parseUrl(sourceUrl)?.hostname
  if (!host || LOOPBACK.test(host)) return endpoints
  const urls = [...endpoints.apiEndpoints, ...endpoints.wsEndpoints].map(parseUrl)
  if (urls.includes(null)) return endpoints
  const reachable = (endpoint: string) => {
    const url = parseUrl(endpoint)
    if (!url || !LOOPBACK.test(url.hostname)) return endpoint
    url.hostname = host
    return url.toString().replace(/\/$/, '')
  }
  return {
    apiEndpoints: endpoints.apiEndpoints.map(reachable),
    wsEndpoints: endpoints.wsEndpoints.map(reachable),
  }
}

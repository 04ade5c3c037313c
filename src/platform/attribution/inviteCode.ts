const PARAMETER = 'inviteCode'
const NO_TOKEN = /[\s{}[\]"&#?/:]/

const asInviteCode = (value: unknown): string | null => {
  const text = Number.isSafeInteger(value) ? String(value) : value
  return (typeof text === 'string' && text.trim()) || null
}

const fromQuery = (query: URLSearchParams) => asInviteCode(query.getAll(PARAMETER).at(-1))

const parseJson = (text: string): unknown => {
  try {
    return JSON.parse(text)
  } catch {
    // Not JSON: the other forms are tried.
    return null
  }
}

const parseAddress = (text: string) => {
  try {
    return new URL(text)
  } catch {
    // Not an address: the other forms are tried.
    return null
  }
}

const fromText = (text: string): string | null => {
  if (!text) return null
  const embedded = extractOpenInstallInviteCode(parseJson(text))
  if (embedded) return embedded
  const address = parseAddress(text)
  if (address) return fromQuery(address.searchParams)
  const query = text.replace(/^[?#]/, '')
  if (query.includes('=')) return fromQuery(new URLSearchParams(query))
  return NO_TOKEN.test(text) ? null : text
}

/** Invite links carry their code as a record, as JSON, in an address, as a query or bare. */
export const extractOpenInstallInviteCode = (value: unknown): string | null => {
  if (typeof value === 'string') return fromText(value.trim())
  const isRecord = typeof value === 'object' && value !== null && !Array.isArray(value)
  return isRecord && PARAMETER in value ? asInviteCode(value[PARAMETER]) : null
}

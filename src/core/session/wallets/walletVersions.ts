import type { WalletRecord } from '../types'

type Owned = { userId?: unknown; userIdText?: unknown }

export const decimalVersion = (value: unknown): string | null =>
  typeof value === 'string' && /^[0-9]{1,128}$/.test(value) ? value : null

/** A version text that is present alone counts: a malformed one means no version, even beside a good number. */
export const walletVersion = ({ version, versionText }: Pick<WalletRecord, 'version' | 'versionText'>) => {
  if (versionText !== undefined) return decimalVersion(versionText)
  return Number.isSafeInteger(version) && Number(version) >= 0 ? String(version) : null
}

export const walletOwnerMatches = ({ userId: owner, userIdText }: Owned, userId: unknown): boolean => {
  if (!Number.isSafeInteger(userId)) return false
  if (userIdText === undefined) return owner === userId
  const text = decimalVersion(userIdText)
  return text !== null && BigInt(text) === BigInt(Number(userId))
}

const canonicalBalance = (text: string | undefined) => {
  const [, whole, fraction = ''] = /^0*(\d+?)(?:\.(\d+?)0*)?$/.exec(text ?? '') ?? []
  return whole === undefined ? null : fraction === '' || fraction === '0' ? whole : `${whole}.${fraction}`
}

export const isSameBalance = (a: string | undefined, b: string | undefined) => {
  const canonical = canonicalBalance(a)
  return canonical !== null && canonical === canonicalBalance(b)
}

const lacksFrozen = ({ assetCode, frozen }: WalletRecord) => assetCode === 'FIRE_CRYSTAL' && typeof frozen !== 'string'

/** At an equal version a balance stands, but a row that states the same one may bring fields that were missing. */
const completed = (held: WalletRecord, incoming: WalletRecord) => {
  if (!isSameBalance(held.available, incoming.available)) return held
  const row: WalletRecord = { ...held, ...incoming, available: held.available }
  return Object.keys(row).every(field => row[field] === held[field]) ? held : row
}

const judged = (held: WalletRecord | undefined, incoming: WalletRecord, allowUnversioned: boolean) => {
  if (lacksFrozen(incoming)) return held
  const version = walletVersion(incoming)
  if (version === null) {
    const isMalformed = incoming.versionText !== undefined
    return isMalformed || !allowUnversioned || held?.versionText !== undefined ? held : incoming
  }
  const heldVersion = held && walletVersion(held)
  if (!held || heldVersion == null || BigInt(version) > BigInt(heldVersion)) return incoming
  return BigInt(version) === BigInt(heldVersion) ? completed(held, incoming) : held
}

/** The newer row of each asset; the very same list when nothing changed. */
export const mergeWalletSnapshots = (
  current: WalletRecord[],
  incoming: readonly WalletRecord[],
  allowUnversioned: boolean,
): WalletRecord[] => {
  const merged = new Map(current.map(row => [row.assetCode, row]))
  for (const row of incoming) {
    const next = judged(merged.get(row.assetCode), row, allowUnversioned)
    if (next) merged.set(row.assetCode, next)
  }
  const rows = [...merged.values()]
  return rows.length === current.length && rows.every((row, index) => row === current[index]) ? current : rows
}

const overlaid = (held: WalletRecord, update: WalletRecord): WalletRecord => {
  const { version, versionText, ...present } = Object.fromEntries(
    Object.entries(update).filter(([, value]) => value !== undefined),
  ) as WalletRecord
  const row = { ...held, ...present }
  if (versionText !== undefined) return { ...row, version, versionText }
  // A balance written differently is another balance for the version that came with it.
  const isUnchanged = update.available === held.available
  return {
    ...row,
    version: version ?? (isUnchanged ? held.version : undefined),
    versionText: isUnchanged ? held.versionText : undefined,
  }
}

/** Writes one row into a list. Whether it may is decided before; a new row must name its owner. */
export const walletFromPush = (wallets: WalletRecord[], update: WalletRecord): WalletRecord[] => {
  if (wallets.some(row => row.assetCode === update.assetCode)) {
    return wallets.map(row => (row.assetCode === update.assetCode ? overlaid(row, update) : row))
  }
  const isOwned = typeof update.userId === 'number' || decimalVersion(update.userIdText) !== null
  return isOwned ? [...wallets, { ...update, frozen: update.frozen ?? '0' }] : wallets
}

import { isRecord } from '#/core/read/fields'

/** Why the server refused, where it says so in a word for the app. */
export const structuredReason = (failure: unknown) => {
  const data = isRecord(failure) ? failure.data : undefined
  return isRecord(data) && typeof data.reason === 'string' ? data.reason : null
}

/** What is missing before an order can be picked up, the first thing first. */
export const pickupGuardReason = (identity: unknown, addresses: readonly unknown[]) => {
  if (!isRecord(identity)) return 'IDENTITY_UNKNOWN'
  if (identity.verified !== true) return 'REAL_NAME_REQUIRED'
  return addresses.length === 0 ? 'ADDRESS_REQUIRED' : null
}

export const pickupAddress = <Address extends { isDefault: boolean }>(addresses: readonly Address[]) =>
  addresses.find(({ isDefault }) => isDefault) ?? addresses[0]

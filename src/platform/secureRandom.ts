/** Where this device finds randomness that nobody can guess. A source that it lacks is undefined. */
export interface SecureRandom {
  nativeUuid?: () => string
  randomUuid?: () => string
  fill?: (bytes: Uint8Array) => void
}

/** Looked up at each call, because the native part arrives after the first modules. */
export const secureRandom = (): SecureRandom => {
  const { expo, crypto } = globalThis as {
    expo?: { uuidv4?: () => string }
    crypto?: { randomUUID?: () => string; getRandomValues?: (bytes: Uint8Array) => Uint8Array }
  }
  return {
    nativeUuid: expo?.uuidv4 && (() => expo.uuidv4?.() ?? ''),
    randomUuid: crypto?.randomUUID && (() => crypto.randomUUID?.() ?? ''),
    fill: crypto?.getRandomValues && (bytes => void crypto.getRandomValues?.(bytes)),
  }
}

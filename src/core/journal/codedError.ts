/** An error whose text is for the user and whose code is for the program. */
export const codedError = (code: string, message: string, data?: unknown): Error & { code: string; data?: unknown } =>
  Object.assign(new Error(message), data === undefined ? { code } : { code, data })

/** The code that a failure carries, as text; empty when it has none. */
export const errorCode = (error: unknown): string =>
  typeof error === 'object' && error !== null && 'code' in error && error.code != null ? String(error.code) : ''

/** The failure's own words, or others where it has none. */
export const failureText = (failure: unknown, otherwise: string) =>
  failure instanceof Error && failure.message ? failure.message : otherwise

/** An error whose text is for the user and whose code is for the program. */
export const codedError = (code: string, message: string, data?: unknown): Error & { code: string; data?: unknown } =>
  Object.assign(new Error(message), data === undefined ? { code } : { code, data })

/** The code that a failure carries, as text; empty when it has none. */
export const errorCode = (error: unknown): string =>
  typeof error === 'object' && error !== null && 'code' in error && error.code != null ? String(error.code) : ''

const ENGINE_ERROR = /^(?:Type|Range|Reference|Syntax|Eval|URI|Internal|Aggregate)Error$/

/** The failure's own words, or others where it has none for users. */
export const failureText = (failure: unknown, otherwise: string) =>
  failure instanceof Error && !ENGINE_ERROR.test(failure.name) && failure.message ? failure.message : otherwise

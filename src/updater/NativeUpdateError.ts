/** A failed store update: what the user reads, and what the log tells. */
export class NativeUpdateError extends Error {
  override readonly name = 'NativeUpdateError'

  constructor(
    readonly userMessage: string,
    logText = userMessage,
  ) {
    super(logText)
  }
}

export const nativeUpdateMessage = (failure: unknown, fallback: string) =>
  failure instanceof NativeUpdateError ? failure.userMessage : fallback

/** Ends a command without an effect; the app gets the code, the message and the data. */
export class Refusal extends Error {
  constructor(
    readonly code: string,
    message: string,
    readonly data?: unknown,
    /** Over HTTP; by the code when absent. */
    readonly status?: number,
  ) {
    super(message)
  }
}

export function refuse(code: string, message: string, data?: unknown): never {
  throw new Refusal(code, message, data)
}

import type { PendingOperation } from './PendingOperations'

export type RequestData = Record<string, unknown>

/** What a screen works with: commands of the signed-in user, bound to the session of the render that made the record. */
export interface LifestyleApi {
  /** Sends a command. Where it has a receipt check, a reply that does not confirm it fails with "RESULT_UNKNOWN". */
  request(code: string, data?: RequestData): Promise<unknown>
  /**
   * Sends a command that changes something. It is journalled under its scope first, so that an open outcome can be
   * checked without acting twice; commands that pay ask for the trade password. `assertCurrent` runs after that, as the
   * last thing that can stop the command.
   */
  mutate(
    code: string,
    data: RequestData,
    scope: string,
    summary?: string,
    assertCurrent?: () => Promise<unknown>,
  ): Promise<unknown>
  /** The unconfirmed operations whose scope begins with the prefix. */
  getPending(prefix?: string): Promise<PendingOperation[]>
  /** Sends the unconfirmed operation of this scope again, under its first request id; the rest as for `mutate`. */
  retryPending(scope: string, summary?: string, assertCurrent?: () => Promise<unknown>): Promise<unknown>
  /** Forgets an unconfirmed operation whose outcome the screen has read. */
  settlePending(operation: PendingOperation): Promise<void>
  reconnect(): Promise<void>
  /** Throws "STALE_REQUEST" once another session has begun. */
  assertSession(): void
  /** For caches: the same over all sessions of one account, undefined while nobody is signed in. */
  readonly cacheAccountKey: string | undefined
  /** For screen state: another one with every sign-in and sign-out. */
  readonly sessionKey: string
  readonly ready: boolean
  /** Rises when what screens show may have changed. */
  readonly revision: number
}

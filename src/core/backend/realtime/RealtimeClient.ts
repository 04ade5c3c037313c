import { wait } from '#/platform/clock'
import type { Device } from '#/platform/device'

import type { WebsocketProtocol } from '../codec/frame'
import { COMMANDS } from '../commands'
import { commandsOf } from '../commands/table'
import { BackendError, maintenanceMessage, NotSentError } from '../errors'
import { failureOutcome } from '../failureOutcome'
import { Connection, type RealtimeHandlers } from './Connection'
import { lineFailures } from './lineFailures'

const RETRY_DELAY_MS = 600

const mayRetry = (failure: unknown) =>
  failure instanceof BackendError &&
  (failure.code === 'SERVER_BUSY' || failure.code === 'INTERNAL_ERROR') &&
  !maintenanceMessage(failure)

/** The second send did nothing and its failure tells nothing about the first, which may have been carried out. */
const leavesFirstOpen = (second: unknown) => ['refusedUnread', 'notSent'].includes(failureOutcome(second))

const readKey = (code: string, data: object) => `${code}:${JSON.stringify(data)}`

/** The app's one realtime channel. Commands with a name are in `commands`; the rest go out by their code. */
export class RealtimeClient {
  readonly commands = commandsOf(this, COMMANDS)
  private connection: Connection | null = null
  private appActive = true

  constructor(private readonly device: Pick<Device, 'openSocket' | 'clock'>) {}

  /** Replaces whatever connection there is; completes when `onReady` has taken the user snapshot. */
  async connect(
    endpoint: string,
    ticket: string,
    protocol: WebsocketProtocol,
    handlers: RealtimeHandlers,
    firstData: object = {},
  ) {
    this.close()
    const connection = new Connection(this.device, { endpoint, ticket, protocol }, handlers, this.appActive)
    this.connection = connection
    await connection.open(firstData)
  }

  /** Everything that waits on the connection fails; `onClose` is not called. */
  close() {
    this.connection?.close()
    this.connection = null
  }

  isReady = () => !!this.connection?.isReady

  private async present() {
    if (!this.connection) throw new NotSentError(lineFailures.notConnected)
    return this.connection
  }

  /** Sends one command; gives the `data` of its reply, or fails with the server's code and text. */
  request = async (code: string, data: object = {}) => (await this.present()).request(code, data)

  /** Identical reads on their way at the same time are one command. */
  read = async (code: string, data: object = {}) =>
    (await this.present()).share(readKey(code, data), () => this.request(code, data))

  /** The next read of these is a fresh one, even while an older answer is on its way. */
  forgetReads = (codes: readonly string[]) => codes.forEach(code => this.connection?.forget(readKey(code, {})))

  /** A busy game server gets a second chance. */
  gameRequest = async (code: string, data: object = {}) => {
    const connection = await this.present()
    try {
      return await connection.request(code, data)
    } catch (failure) {
      if (!mayRetry(failure)) throw failure
      await wait(this.device.clock, RETRY_DELAY_MS)
      // Another connection may belong to another user by now, and one that has gone would say that nothing was sent.
      if (connection !== this.connection || !connection.isReady) throw failure
      return connection.request(code, data).catch((second: unknown) => {
        throw leavesFirstOpen(second) ? failure : second
      })
    }
  }

  /** One entry of a game's page at a time, whatever its reason. */
  gamePage = async (code: string, data: { gameCode: string }) =>
    (await this.present()).share(`page:${data.gameCode}`, () => this.gameRequest(code, data))

  /** Fails unless the other side answers, within the given time if there is one. */
  checkHealth = async (timeoutMs?: number) => (await this.present()).checkHealth(timeoutMs)

  /** In the background no heartbeat runs; the connection stays open. */
  setAppActive(active: boolean) {
    if (active === this.appActive) return
    this.appActive = active
    this.connection?.setAppActive(active)
  }
}

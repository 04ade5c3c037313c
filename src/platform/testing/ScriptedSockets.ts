/*
 * Lets a test play the server behind `OpenSocket`. `ScriptedSockets.open` goes to the code under
 * test and keeps each socket it creates; the test then drives that socket's listener with
 * `accept`, `deliver`, `fail` and `drop`.
 */
import type { Socket, SocketClose, SocketListener } from '../socket'

/** A socket whose other end is the test. */
export class ScriptedSocket implements Socket {
  isOpen = false
  readonly sent: Uint8Array[] = []
  closedWith: Partial<SocketClose> | null = null

  constructor(
    readonly url: string,
    private readonly listener: SocketListener,
  ) {}

  send(message: Uint8Array) {
    this.sent.push(message)
  }

  /**
   * Doesn't call the listener's `onClose`; a test that wants the event calls `drop`.
   */
  close(code?: number, reason?: string) {
    this.isOpen = false
    // The first close is kept, so a later one can't overwrite its code and reason.
    this.closedWith ??= { code, reason }
  }

  accept() {
    this.isOpen = true
    this.listener.onOpen()
  }

  deliver = (message: Uint8Array | string) => this.listener.onMessage(message)
  fail = () => this.listener.onError()

  drop(reason = '', code = 1006) {
    this.isOpen = false
    this.listener.onClose({ code, reason })
  }
}

export class ScriptedSockets {
  readonly opened: ScriptedSocket[] = []

  open = (url: string, listener: SocketListener): Socket => {
    const socket = new ScriptedSocket(url, listener)
    this.opened.push(socket)
    return socket
  }

  get last() {
    const socket = this.opened.at(-1)
    if (!socket) throw new Error('No socket has been opened')
    return socket
  }
}

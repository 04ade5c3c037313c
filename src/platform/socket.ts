/**
 * Puts one small interface in front of the platform's WebSocket. `socketsOf` takes a function that
 * creates a socket and returns an `OpenSocket`, which wires the four platform events to the
 * caller's listener and hands back an object for sending and closing. Incoming data passes through
 * `messageOf`, so the listener gets either bytes or text.
 */
export interface SocketClose {
  code: number
  reason: string
}

export interface SocketListener {
  onOpen(): void
  /** Binary messages come as bytes, in the order of their arrival. */
  onMessage(message: Uint8Array | string): void
  onError(): void
  onClose(close: SocketClose): void
}

export interface Socket {
  readonly isOpen: boolean
  send(message: Uint8Array): void
  close(code?: number, reason?: string): void
}

export type OpenSocket = (url: string, listener: SocketListener) => Socket

interface SocketEvent {
  data?: unknown
  code?: number
  reason?: string
}

/** What phone, browser and the test library have in common. */
interface PlatformSocket {
  binaryType: string
  readonly readyState: number
  onopen: ((event: never) => void) | null
  onmessage: ((event: never) => void) | null
  onerror: ((event: never) => void) | null
  onclose: ((event: never) => void) | null
  send(message: Uint8Array<ArrayBuffer>): void
  close(code?: number, reason?: string): void
}

const OPEN = 1

const messageOf = (data: unknown): Uint8Array | string => {
  if (data instanceof ArrayBuffer) return new Uint8Array(data)
  // A view may cover just part of its buffer: one of 4 bytes at offset 8 must give those 4 bytes,
  // not the whole buffer.
  if (ArrayBuffer.isView(data)) return new Uint8Array(data.buffer, data.byteOffset, data.byteLength)
  // Data of another kind, such as a blob, becomes an empty message.
  return typeof data === 'string' ? data : new Uint8Array()
}

export const socketsOf =
  (create: (url: string) => PlatformSocket): OpenSocket =>
  (url, listener) => {
    const socket = create(url)
    // Browsers deliver blobs by default, which `messageOf` would turn into empty messages.
    socket.binaryType = 'arraybuffer'
    socket.onopen = () => listener.onOpen()
    socket.onmessage = ({ data }: SocketEvent) => listener.onMessage(messageOf(data))
    socket.onerror = () => listener.onError()
    // 1006 is the protocol's code for a connection that ended without a close frame.
    socket.onclose = ({ code = 1006, reason = '' }: SocketEvent) => listener.onClose({ code, reason })
    return {
      // A getter, because a copied value would go stale as the socket opens and closes.
      get isOpen() {
        return socket.readyState === OPEN
      },
      send: message => socket.send(message as Uint8Array<ArrayBuffer>),
      close(code, reason) {
        try {
          socket.close(code, reason)
        } catch {
          // Browsers refuse the protocol's own close codes.
          socket.close()
        }
      },
    }
  }

export const openSocket = socketsOf(url => new WebSocket(url))

/*
 * Turns HTTP upgrades into sockets of a user and answers the command frames that arrive on them.
 * An accepted ticket leads to a device, which is registered both with the world's pushes and with
 * the service until its socket closes. A valid command is carried out at once, and its reply goes
 * out before the pushes it caused. Faults taken from the service can lose the request or the
 * reply, refuse the command, or alter and delay the answer.
 */
import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer, type WebSocket } from 'ws'
import { parseJson, WIRE_PROTOCOL, writeJson, type Connection } from '../kit'
import { carryOut } from './commands'
import { readFrame, writeFrame } from './frames'
import { asRefusal } from './http'
import type { Service } from './service'

const HEARTBEAT = '000000'
const RESTARTING = 1012
const INVALID_FRAME = 1007
/** A close reason holds at most 123 bytes. */
const LONGEST_REASON = 40

interface Frame {
  id: string
  code: string
  traceId: unknown
  data: unknown
}

const readCommand = (bytes: Buffer): Frame => {
  const frame = parseJson(readFrame(bytes)) as Partial<Frame> | null
  if (typeof frame?.id !== 'string' || typeof frame.code !== 'string') throw new Error('Not a command')
  return { id: frame.id, code: frame.code, traceId: frame.traceId ?? null, data: frame.data }
}

/** One socket of a user. */
export class Device implements Connection {
  readonly pages = new Set<string>()

  constructor(
    private readonly service: Service,
    private readonly socket: WebSocket,
    private readonly host: string | undefined,
    readonly userId: number,
    readonly endpoint: number,
  ) {
    socket.on('message', (bytes: Buffer, isBinary) => this.receive(bytes, isBinary))
    socket.on('error', () => socket.terminate())
  }

  send(json: string) {
    if (this.socket.readyState === this.socket.OPEN) {
      this.socket.send(writeFrame(this.service.seenFrom(this.host, json)))
    }
  }

  close(reason: string) {
    // Cutting by code point keeps surrogate pairs whole. Forty characters of three bytes each make
    // 120 bytes, which fits.
    this.socket.close(RESTARTING, Array.from(reason).slice(0, LONGEST_REASON).join(''))
  }

  /** As when the line breaks. */
  cut() {
    this.socket.terminate()
  }

  private receive(bytes: Buffer, isBinary: boolean) {
    let frame: Frame
    try {
      if (!isBinary) throw new Error('Not a binary message')
      frame = readCommand(bytes)
    } catch {
      // Whatever was wrong with it, the sender only learns that it was no frame.
      return this.socket.close(INVALID_FRAME, 'Invalid protocol frame')
    }
    const { world } = this.service
    const faults = this.service.faults.take(frame.code, this.userId)
    if (faults.requestIsLost) return
    const head = `{"id":${JSON.stringify(frame.id)},"code":${JSON.stringify(frame.code)},"type":"RESPONSE"`
    let reply: string
    try {
      // Thrown inside the try, so a staged refusal is written the same way as a real one.
      if (faults.refusal) throw faults.refusal
      const data = frame.code === HEARTBEAT ? '{}' : carryOut(world, this, frame.code, frame.data)
      reply = `${head},"success":true,"data":${faults.alter(data)}}`
    } catch (error) {
      const { code: errorCode, message, data } = asRefusal(error)
      // The slice drops the opening brace, so `{"errorCode":…}` continues the object begun in the
      // head, and its last brace closes the whole reply.
      reply = `${head},"success":false,${writeJson({ errorCode, message, traceId: frame.traceId, data }).slice(1)}`
    }
    // Taken now even if the reply is delayed; otherwise the next flush would send these pushes
    // ahead of the reply they belong to.
    const pushes = world.pushes.take()
    const finish = () => {
      if (!faults.replyIsLost) this.send(reply)
      this.service.sendPushes(pushes)
    }
    if (faults.delayMs) setTimeout(finish, faults.delayMs)
    else finish()
  }
}

const sockets = new WebSocketServer({
  noServer: true,
  perMessageDeflate: false,
  maxPayload: WIRE_PROTOCOL.maxWireMessageBytes,
})

/** Opens the realtime channel for whoever holds a fresh ticket. */
export const answerUpgrade = (
  service: Service,
  endpoint: number,
  request: IncomingMessage,
  socket: Duplex,
  head: Buffer,
) => {
  const { searchParams } = new URL(request.url ?? '/', 'http://service')
  const notice = service.maintenance
  const userId = service.refusesTickets ? undefined : service.world.sessions.useTicket(searchParams.get('ticket') ?? '')
  // Without a notice, a bad ticket is answered in plain HTTP. During maintenance the upgrade goes
  // through first, because only an open socket can carry a close code and the notice.
  if (userId === undefined && notice === undefined) {
    return socket.end('HTTP/1.1 401 Unauthorized\r\nConnection: close\r\n\r\n')
  }
  sockets.handleUpgrade(request, socket, head, opened => {
    if (notice !== undefined || userId === undefined) return opened.close(RESTARTING, notice)
    const { world } = service
    const device = new Device(service, opened, request.headers.host, userId, endpoint)
    world.pushes.connections.add(device)
    service.devices.add(device)
    opened.on('close', () => {
      service.devices.delete(device)
      world.left(device)
      service.flush()
    })
  })
}

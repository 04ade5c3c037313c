/*
 * Plays the server for tests, over HTTP and over sockets, entirely in memory. A request finds its
 * answer by path and a socket command by code, in two tables whose entries a test may replace;
 * what the answer returns or throws decides between success, refusal and silence. Sockets that
 * have opened share one set of lines, which pushes and breaks walk through.
 */
import { decodeFrame, encodeFrame, type WebsocketProtocol } from '#/core/backend/codec/frame'
import type { RealtimeCommand } from '#/core/backend/codec/realtimeCommand'
import type { Fetch } from '#/platform/fetch'
import type { OpenSocket, SocketListener } from '#/platform/socket'

/**
 * The bootstrap answer hands out this same object that encodes and decodes the frames here, so
 * both ends of a socket agree on the format.
 */
const PROTOCOL: WebsocketProtocol = {
  wireVersion: 2,
  compressions: [],
  compressionThresholdBytes: 1_000_000,
  compressionMinSavingPercent: 10,
  maxDecompressedBytes: 4_000_000,
  maxWireMessageBytes: 4_000_000,
}

/** Thrown by an answer: the server refuses with this code. */
export class Refused extends Error {
  constructor(readonly code: string) {
    super('refused')
  }
}

/**
 * Over HTTP this leaves the request pending until its signal aborts; on a socket no response is
 * sent at all.
 */
export const LOST = Symbol('no answer')

type Answer = (data: Record<string, unknown>) => unknown

interface Line {
  listener: SocketListener
  isOpen: boolean
}

/** A backend in memory, without time of its own: it answers at once, unless the test holds it back. */
export class ScriptedBackend {
  /** Nothing reaches it: calls fail and sockets don't open. */
  isDown = false
  /** Sockets are closed with this reason instead of being opened. */
  closingReason: string | null = null
  readonly asked: string[] = []
  readonly sent: string[] = []
  /** By HTTP path and by command code; each gives the data, throws `Refused`, or returns `LOST`. */
  readonly http: Record<string, Answer> = {}
  readonly commands: Record<string, Answer> = {}
  private readonly lines = new Set<Line>()

  constructor(endpoints = ['wss://one/ws', 'wss://two/ws']) {
    const lists = { apiEndpoints: ['https://api'], wsEndpoints: endpoints }
    const tokens = { accessToken: 'a1', accessExpiresAt: '', refreshToken: 'r1', refreshExpiresAt: '' }
    this.http['/api/v1/bootstrap'] = () => ({ ...lists, websocketProtocol: PROTOCOL })
    this.http['/api/v1/auth/ws-ticket'] = () => ({ ticket: 't', ...lists })
    this.http['/api/v1/auth/sms/login'] = () => ({
      ...tokens,
      userId: 42,
      userNo: '1000042',
      nickname: '小明',
      ...lists,
    })
    this.http['/api/v1/auth/token/refresh'] = () => ({ ...tokens, accessToken: 'a2', refreshToken: 'r2' })
    this.http['/api/v1/auth/logout'] = () => ({})
    this.commands['000000'] = () => ({})
  }

  fetch: Fetch = async (url, { signal, body }) => {
    const path = url.replace(/^https:\/\/[^/]+/, '')
    this.asked.push(url)
    if (this.isDown) throw new TypeError('unreachable')
    const reply = (status: number, envelope: object) => ({ status, text: JSON.stringify(envelope) })
    try {
      const data = await this.http[path]?.(typeof body === 'string' ? JSON.parse(body) : {})
      if (data !== LOST) return reply(200, { success: true, code: 'OK', data })
    } catch (failure) {
      if (failure instanceof Refused) return reply(400, { success: false, code: failure.code, message: 'refused' })
      throw failure
    }
    return new Promise((_, reject) => signal.addEventListener('abort', () => reject(new Error('aborted'))))
  }

  openSocket: OpenSocket = (_url, listener) => {
    const line: Line = { listener, isOpen: false }
    // The outcome is told one microtask later, so the caller already holds the returned socket
    // when its listener first hears something.
    void Promise.resolve().then(() => {
      const reason = this.isDown ? '' : this.closingReason
      if (reason !== null) return listener.onClose({ code: 1006, reason })
      line.isOpen = true
      this.lines.add(line)
      listener.onOpen()
    })
    const close = () => {
      line.isOpen = false
      this.lines.delete(line)
    }
    return {
      // A getter, because the line's state changes after this object is handed out, for instance
      // when `drop` breaks it.
      get isOpen() {
        return line.isOpen
      },
      send: bytes => void this.answer(line, JSON.parse(decodeFrame(bytes, PROTOCOL)) as RealtimeCommand),
      close,
    }
  }

  private deliver(line: Line, command: object) {
    if (line.isOpen) line.listener.onMessage(encodeFrame(JSON.stringify(command), PROTOCOL))
  }

  private async answer(line: Line, { id, code, data }: RealtimeCommand) {
    this.sent.push(code)
    // No network answers while the question is still being sent.
    await null
    try {
      const reply = await this.commands[code]?.(data as Record<string, unknown>)
      if (reply !== LOST) this.deliver(line, { id, code, type: 'RESPONSE', success: true, data: reply })
    } catch (failure) {
      // Unlike `fetch`, which passes an unexpected failure on to its caller, a socket turns it
      // into an error response.
      const errorCode = failure instanceof Refused ? failure.code : 'INTERNAL_ERROR'
      this.deliver(line, { id, code, type: 'RESPONSE', success: false, errorCode, message: 'refused' })
    }
  }

  get connections() {
    return this.lines.size
  }

  push(code: string, data: unknown, more: Partial<RealtimeCommand> = {}) {
    for (const line of [...this.lines]) this.deliver(line, { code, type: 'PUSH', success: true, data, ...more })
  }

  /** Every socket breaks. */
  drop(reason = '') {
    // Walks a copy, since lines leave the set on the way. Each is marked closed before its
    // listener hears of it, so a listener that looks at the socket finds it closed.
    for (const line of [...this.lines]) {
      line.isOpen = false
      this.lines.delete(line)
      line.listener.onClose({ code: 1006, reason })
    }
  }
}

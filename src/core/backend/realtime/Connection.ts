import { isRecord } from '#/core/read/fields'
import type { Timer } from '#/platform/clock'
import type { Device } from '#/platform/device'
import type { Socket, SocketClose } from '#/platform/socket'

import { readCommand, writeCommand } from '../codec/commandText'
import { decodeFrame, encodeFrame, type WebsocketProtocol } from '../codec/frame'
import { isVodCommand, isZavCommand, type RealtimeCommand } from '../codec/realtimeCommand'
import { createGzqsLogWindow, gzqsReceiveLogCommand } from '../codec/receiveLog'
import { CODES } from '../commands/codes'
import { createId } from '../createId'
import { BackendError, displayMessage, maintenanceMessage, NotSentError } from '../errors'
import { apiLog, beginStartupStage, commandForLog, failureForLog, isDebugEnabled } from '../startupLog'
import { Heartbeat } from './Heartbeat'
import { lineFailures } from './lineFailures'

export interface RealtimeHandlers {
  /** The user snapshot, once for each connection; a failure here fails the connect. */
  onReady(snapshot: unknown): void
  onPush(push: RealtimeCommand): void
  /** A ready connection ended, and not by its owner. */
  onClose(reason: string): void
}

export interface RealtimeTarget {
  endpoint: string
  ticket: string
  protocol: WebsocketProtocol
}

interface Pending {
  /** The game of the command, by whose rules its reply is read. */
  gameCode: string | undefined
  timer: Timer
  resolve: (data: unknown) => void
  reject: (failure: unknown) => void
}

const TIMEOUT_MS = 10_000
const HEARTBEAT = '000000'

const closedByOwner = () => new BackendError(lineFailures.closed)
const notConnected = () => new NotSentError(lineFailures.notConnected)
const replaced = () => new BackendError('实时连接已被替换', 'STALE_REQUEST')

const socketUrl = ({ endpoint, ticket }: RealtimeTarget) =>
  `${endpoint}${endpoint.includes('?') ? '&' : '?'}ticket=${encodeURIComponent(ticket)}&protocol=2&compression=gzip`

const gameOf = (command: RealtimeCommand) => {
  if (isVodCommand(command)) return 'VOD'
  return isZavCommand(command) ? 'ZAV' : undefined
}

const textIn = (value: unknown) => (typeof value === 'string' && value ? value : undefined)

/**
 * One socket from its opening to its end, with everything that waits on it. A client that connects anew makes a new
 * one, so no event, timer or reply of an old socket can touch the present one.
 */
export class Connection {
  /** "closed" by this side, "lost" by the other. */
  private phase: 'opening' | 'initialising' | 'ready' | 'closed' | 'lost' = 'opening'
  private socket: Socket | null = null
  private openTimer: Timer | null = null
  private failOpening: (failure: unknown) => void = () => {}
  private readonly pending = new Map<string, Pending>()
  private readonly shared = new Map<string, Promise<unknown>>()
  private readonly heartbeat: Heartbeat
  private readonly logWindow = createGzqsLogWindow()

  constructor(
    private readonly device: Pick<Device, 'openSocket' | 'clock'>,
    private readonly target: RealtimeTarget,
    private readonly handlers: RealtimeHandlers,
    private appActive: boolean,
  ) {
    this.heartbeat = new Heartbeat(
      device.clock,
      target.protocol,
      timeoutMs => this.exchange('HEARTBEAT', HEARTBEAT, {}, timeoutMs, '实时服务心跳超时'),
      () => this.fail('websocket heartbeat failed'),
    )
  }

  get isReady() {
    return this.phase === 'ready' && !!this.socket?.isOpen
  }

  private get isOver() {
    return this.phase === 'closed' || this.phase === 'lost'
  }

  /** Completes when the user snapshot has arrived and its handler has taken it. */
  open = (firstData: object) =>
    new Promise<void>((resolve, reject) => {
      const { endpoint } = this.target
      const endStage = beginStartupStage('ws-connect', { endpoint })
      apiLog('ws-connecting', { endpoint, wireVersion: this.target.protocol.wireVersion, compression: 'gzip' })
      this.failOpening = failure => {
        endStage('failed', { error: displayMessage(failure) })
        reject(failure)
      }
      this.openTimer = this.device.clock.setTimeout(() => {
        apiLog('ws-connect-timeout', { endpoint, timeoutMs: TIMEOUT_MS })
        this.close(new BackendError('实时服务连接超时'))
      }, TIMEOUT_MS)

      const onOpen = () => {
        // A phone cannot close a socket that is still opening: whoever gave it up does so here.
        if (this.isOver) return this.socket?.close()
        apiLog('ws-open')
        this.device.clock.clear(this.openTimer)
        endStage()
        this.phase = 'initialising'
        void this.initialise(firstData).then(resolve, failure => this.close(failure))
      }
      try {
        this.socket = this.device.openSocket(socketUrl(this.target), {
          onOpen,
          onMessage: message => this.receive(message),
          onError: () => this.socketFailed(),
          onClose: close => this.socketClosed(close),
        })
      } catch (failure) {
        this.close(failure instanceof Error ? failure : new BackendError('实时服务连接失败'))
      }
    })

  private async initialise(firstData: object) {
    const endStage = beginStartupStage('ws-initialize', { commandCode: CODES.userSnapshot })
    try {
      const snapshot = await this.request(CODES.userSnapshot, firstData)
      if (this.isOver) throw new BackendError('实时连接已被替换')
      this.phase = 'ready'
      if (this.appActive) this.heartbeat.start()
      this.handlers.onReady(snapshot)
      apiLog('ws-ready')
      endStage()
    } catch (failure) {
      endStage('failed', { error: displayMessage(failure) })
      throw failure
    }
  }

  private end(phase: 'closed' | 'lost', waiting: BackendError, opening: unknown) {
    this.phase = phase
    this.device.clock.clear(this.openTimer)
    this.heartbeat.stop()
    for (const { timer, reject } of this.pending.values()) {
      this.device.clock.clear(timer)
      reject(waiting)
    }
    this.pending.clear()
    this.failOpening(opening)
  }

  /** Ends the connection from this side; its `onClose` is not called. */
  close(openingFailure: unknown = closedByOwner()) {
    if (this.isOver) return
    this.end('closed', closedByOwner(), openingFailure)
    this.socket?.close()
  }

  /** Gives up a ready connection that no longer works, and tells its owner. */
  private fail(reason: string) {
    if (this.phase !== 'ready') return
    this.close()
    this.handlers.onClose(reason)
  }

  private socketFailed() {
    apiLog('ws-error')
    if (this.phase === 'opening') this.close(new BackendError('实时服务连接失败'))
    else if (this.phase === 'initialising') this.close()
    else this.fail('websocket error')
  }

  private socketClosed({ code, reason }: SocketClose) {
    if (this.isOver) return
    apiLog('ws-close', { code, reason })
    const text = reason || `连接已关闭 (${code})`
    const notice = maintenanceMessage(reason)
    const wasReady = this.phase === 'ready'
    this.end(
      'lost',
      new BackendError(notice ?? lineFailures.lost),
      new BackendError(text, notice ? 'FORBIDDEN' : 'NETWORK_ERROR'),
    )
    if (wasReady) this.handlers.onClose(text)
  }

  private receive(message: Uint8Array | string) {
    if (this.isOver) return
    try {
      if (typeof message === 'string') throw new BackendError('实时服务返回了非二进制消息', 'PROTOCOL_ERROR')
      const text = decodeFrame(message, this.target.protocol)
      const command = readCommand(text, id => this.pending.get(String(id))?.gameCode)
      if (!isRecord(command)) throw new BackendError('实时消息格式错误', 'PROTOCOL_ERROR')
      if (isDebugEnabled) this.logReceived({ ...command, code: String(command.code) })
      if (command.type === 'PUSH') this.handlers.onPush({ ...command, code: String(command.code) })
      else this.settle(command)
    } catch (failure) {
      apiLog('ws-decode-failed', { error: failureForLog(failure) })
      const close = { code: 1007, reason: 'Invalid protocol frame' }
      this.socket?.close(close.code, close.reason)
      // The other side's answer to the close may never come.
      this.socketClosed(close)
    }
  }

  private logReceived(command: RealtimeCommand) {
    const logged = gzqsReceiveLogCommand(command, this.logWindow, this.device.clock.now())
    if (logged) apiLog('ws-receive', { command: logged })
  }

  private settle({ id, success, data, message, errorCode, traceId }: Record<string, unknown>) {
    const entry = this.pending.get(String(id))
    if (!entry) return
    this.pending.delete(String(id))
    this.device.clock.clear(entry.timer)
    if (success === true) entry.resolve(data)
    else {
      const text = textIn(message) ?? '实时服务请求失败'
      entry.reject(new BackendError(text, textIn(errorCode), textIn(traceId), undefined, data))
    }
  }

  private send(command: RealtimeCommand) {
    if (this.isOver || !this.socket?.isOpen) {
      this.fail('websocket unavailable when sending')
      throw notConnected()
    }
    const frame = encodeFrame(writeCommand(command), this.target.protocol)
    apiLog('ws-send', () => ({ command: commandForLog(command), compressed: frame[3] === 1, bytes: frame.length }))
    try {
      this.socket.send(frame)
    } catch {
      this.fail('websocket send failed')
      throw new BackendError(lineFailures.notSent)
    }
  }

  private exchange(
    type: 'REQUEST' | 'HEARTBEAT',
    code: string,
    data: unknown,
    timeoutMs: number,
    timeoutText: string,
    onTimeout?: () => void,
  ) {
    const { clock } = this.device
    const id = createId('cmd')
    let cancel = (_failure: unknown) => {}
    const reply = new Promise<unknown>((resolve, reject) => {
      const requestTime = new Date(clock.now()).toISOString()
      const traceId = createId('trace')
      const command = { id, code, type, protocolVersion: 1, requestTime, traceId, success: true, data }
      this.send(command)
      cancel = failure => {
        const entry = this.pending.get(id)
        if (!entry) return
        this.pending.delete(id)
        clock.clear(entry.timer)
        reject(failure)
      }
      const timer = clock.setTimeout(() => {
        cancel(new BackendError(timeoutText))
        onTimeout?.()
      }, timeoutMs)
      this.pending.set(id, { gameCode: gameOf(command), timer, resolve, reject })
    })
    return { reply, cancel }
  }

  request = (code: string, data: unknown): Promise<unknown> => {
    const onTimeout = () => void this.checkAfterTimeout()
    return this.exchange('REQUEST', code, data, TIMEOUT_MS, lineFailures.noReply, onTimeout).reply
  }

  /** A reply that never came may mean that the whole connection is dead. */
  private async checkAfterTimeout() {
    if (!this.isReady || !this.appActive) return
    try {
      await this.checkHealth()
    } catch (failure) {
      const stale = failure instanceof BackendError && failure.code === 'STALE_REQUEST'
      if (!stale && this.appActive) this.fail('websocket request timeout and health check failed')
    }
  }

  /** One answer for all who ask under the same key while it is on its way. */
  share = (key: string, start: () => Promise<unknown>): Promise<unknown> => {
    const running = this.shared.get(key)
    if (running) {
      // The rest of the key is the data, which may be personal.
      apiLog('ws-read-deduplicated', { code: key.split(':', 1)[0] })
      return running
    }
    const reply = start().finally(() => {
      if (this.shared.get(key) === reply) this.shared.delete(key)
    })
    this.shared.set(key, reply)
    return reply
  }

  /** Whoever asks next gets an answer of its own. */
  forget = (key: string) => void this.shared.delete(key)

  async checkHealth(timeoutMs?: number) {
    if (!this.isReady) throw notConnected()
    const { clock } = this.device
    let timer: Timer | null = null
    try {
      const beat = this.heartbeat.beat()
      const tooLate = new Promise<never>((_, reject) => {
        if (timeoutMs !== undefined) {
          timer = clock.setTimeout(() => reject(new BackendError('实时服务心跳超时')), timeoutMs)
        }
      })
      await Promise.race([beat, tooLate])
    } catch (failure) {
      throw this.phase === 'closed' ? replaced() : failure
    } finally {
      clock.clear(timer)
    }
    if (!this.isReady || !this.appActive) throw replaced()
  }

  setAppActive(active: boolean) {
    this.appActive = active
    if (!active) this.heartbeat.stop()
    else if (this.isReady) this.heartbeat.start()
  }
}

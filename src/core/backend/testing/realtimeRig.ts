import { ManualClock, settle } from '#/platform/testing/ManualClock'
import { ScriptedSockets } from '#/platform/testing/ScriptedSockets'

import { decodeFrame, encodeFrame, type WebsocketProtocol } from '../codec/frame'
import type { RealtimeCommand } from '../codec/realtimeCommand'
import { RealtimeClient } from '../realtime/RealtimeClient'

export const PROTOCOL: WebsocketProtocol = {
  wireVersion: 2,
  compressions: ['gzip'],
  compressionThresholdBytes: 1024,
  compressionMinSavingPercent: 10,
  maxDecompressedBytes: 100_000,
  maxWireMessageBytes: 100_000,
}

export const frame = (command: object) => encodeFrame(JSON.stringify(command), PROTOCOL)

/** A realtime client whose server is the test. */
export const realtimeRig = (protocol = PROTOCOL) => {
  const clock = new ManualClock()
  const sockets = new ScriptedSockets()
  const client = new RealtimeClient({ clock, openSocket: sockets.open })
  const handlers = { onReady: jest.fn(), onPush: jest.fn(), onClose: jest.fn() }
  const connect = () => client.connect('wss://one/ws', 'a b', protocol, handlers)
  const sent = () => sockets.last.sent.map(bytes => JSON.parse(decodeFrame(bytes, protocol)) as RealtimeCommand)
  const codes = () => sent().map(({ code }) => code)
  const reply = (code: string, answer: object = { success: true, data: {} }) => {
    const id = sent().findLast(command => command.code === code)?.id
    sockets.last.deliver(frame({ id, code, type: 'RESPONSE', ...answer }))
  }
  const ready = async () => {
    const connected = connect()
    sockets.last.accept()
    await settle()
    reply('001001')
    await connected
  }
  return { clock, sockets, client, handlers, connect, sent, codes, reply, ready }
}

/** How a call ended, in one line. */
export const failureOf = (promise: Promise<unknown>) =>
  promise.then(
    () => 'succeeded',
    (failure: Error & { code?: string }) => `${failure.code}: ${failure.message}`,
  )

/*
 * Drives a running local service from tests, over real HTTP and real sockets. `connect` signs in,
 * trades the access token for a ticket, opens the socket with it, and then matches replies to
 * commands by id while logging everything that arrives. Commands that need a quiet point
 * afterwards can be followed by `settle`.
 */
import { request } from 'node:http'
import { WebSocket } from 'ws'
import { parseLosslessJson } from '#/core/backend/codec/losslessJson'
import { parseJson, writeJson } from './kit'
import { readFrame, writeFrame } from './server/frames'
import type { Service } from './server/service'

export interface Reply {
  id: string
  code: string
  type: string
  success: boolean
  errorCode?: string
  message?: string
  data: any // eslint-disable-line @typescript-eslint/no-explicit-any -- tests look into replies freely
  condition?: string
}

/** Node's own HTTP, since the app's test environment replaces `fetch`. */
export const callHttp = (url: string, headers: Record<string, string> = {}, body?: string | Buffer) =>
  new Promise<{ status: number; bytes: Buffer }>((resolve, reject) => {
    // Without a shared agent, each call opens a connection of its own.
    const call = request(url, { method: body === undefined ? 'GET' : 'POST', headers, agent: false }, response => {
      const chunks: Buffer[] = []
      response.on('data', (chunk: Buffer) => chunks.push(chunk))
      response.on('end', () => resolve({ status: response.statusCode ?? 0, bytes: Buffer.concat(chunks) }))
    })
    call.on('error', reject)
    call.end(body)
  })

/**
 * `endpoint` is an index into the API origins: 0 is the first, which the service itself numbers 1.
 * Leaving out the body makes the call a GET.
 */
export const callApi = async (service: Service, path: string, body?: object, accessToken = '', endpoint = 0) => {
  const headers = { 'Content-Type': 'application/json', Authorization: `Bearer ${accessToken}` }
  const { status, bytes } = await callHttp(`${service.apiUrls[endpoint]}${path}`, headers, body && writeJson(body))
  return { status, ...(parseJson(bytes.toString()) as Pick<Reply, 'success' | 'code' | 'data'>) }
}

export const signIn = async (service: Service, phone: string, inviteCode: string | null = null) => {
  await callApi(service, '/api/v1/auth/sms/send', { phone, deviceId: 'test' })
  const login = { phone, code: '123456', inviteCode, deviceId: 'test', os: 'ANDROID', appVersion: '1.0.0' }
  return callApi(service, '/api/v1/auth/sms/login', login)
}

/** A signed-in device that speaks real frames. `log` holds everything that arrived, in order. */
export const connect = async (service: Service, phone: string) => {
  const { data: session } = await signIn(service, phone)
  const { data: ticket } = await callApi(service, '/api/v1/auth/ws-ticket', {}, session.accessToken)
  const socket = new WebSocket(`${ticket.wsEndpoints[0]}?ticket=${ticket.ticket}&protocol=2&compression=gzip`)
  const log: Reply[] = []
  const texts: string[] = []
  const waiting = new Map<string, (reply: Reply) => void>()
  const closed = new Promise<string>(resolve => socket.on('close', (_code, reason) => resolve(String(reason))))
  let sent = 0

  // Attached before the wait for the opening, so that a message arriving right after it is not
  // missed.
  socket.on('message', (bytes: Buffer) => {
    const text = readFrame(bytes)
    const reply = parseJson(text) as Reply
    texts.push(text)
    log.push(reply)
    // A push has an id that nobody waits for, so it is only logged.
    waiting.get(reply.id)?.(reply)
  })
  // A refused upgrade raises an error instead of opening, which makes `connect` reject.
  await new Promise((resolve, reject) => socket.on('open', resolve).on('error', reject))

  const send = (code: string | number, data: object = {}) => {
    const id = `cmd_${++sent}`
    // Stays pending for good if the reply is dropped, so tests of lost replies must not await it.
    const reply = new Promise<Reply>(resolve => waiting.set(id, resolve))
    socket.send(writeFrame(writeJson({ id, code: String(code), type: 'REQUEST', protocolVersion: 1, data })))
    return reply
  }
  /** The reply as the app reads it, with every long id in full. */
  const sendAsApp = async (code: string | number, data: object = {}) => {
    const { id } = await send(code, data)
    // Goes back to the raw text, since the logged reply has already been parsed in another way.
    // The closing quote in the search keeps `cmd_1` from matching `cmd_10`.
    return (parseLosslessJson(texts.findLast(text => text.includes(`"id":"${id}"`)) ?? '') as Reply).data as unknown
  }
  /** Replies keep their order, so after this everything sent before has been dealt with. */
  const settle = () => send('000000')

  return { session, socket, log, texts, closed, send, sendAsApp, settle, close: () => socket.close() }
}

/*
 * Answers plain HTTP requests: the API, two built-in pages, pictures and, when a web folder is
 * set, the app itself. An API call is read into one call object, meets the faults ordered for it,
 * runs the first matching family route and is wrapped in an envelope. Pushes that are waiting by
 * then go out after the reply.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { join } from 'node:path'
import { DEMO } from '../families/account/people'
import { movement } from '../families/movement'
import { verification } from '../families/verification'
import { Input, parseJson, Refusal, refuse, writeJson, type HttpCall } from '../kit'
import { captchaPage } from './captchaPage'
import { sendFile, webNames } from './files'
import { readForm } from './multipart'
import type { Service } from './service'
import { stepsPage } from './stepsPage'

const PICTURES = join(__dirname, '..', 'pictures')
const MOST_BODY_BYTES = 20_000_000
const STATUS: Record<string, number> = { UNAUTHORIZED: 401, FORBIDDEN: 403, NOT_FOUND: 404, RATE_LIMITED: 429 }

export const readBody = async (request: IncomingMessage) => {
  const chunks: Buffer[] = []
  let size = 0
  for await (const chunk of request as AsyncIterable<Buffer>) {
    size += chunk.length
    // Counting while reading stops an oversized body early, before the rest is held in memory.
    // Exactly 20,000,000 bytes still pass.
    if (size > MOST_BODY_BYTES) refuse('INVALID_ARGUMENT', '上传内容过大')
    chunks.push(chunk)
  }
  return Buffer.concat(chunks)
}

export const sendJson = (response: ServerResponse, status: number, json: string) => {
  response.writeHead(status, { 'Content-Type': 'application/json; charset=utf-8', 'Cache-Control': 'no-store' })
  response.end(json)
}

/**
 * `data` falls back to null so that the field is present in every refusal.
 */
const refusalJson = ({ code, message, data = null }: Refusal) => writeJson({ success: false, code, message, data })

/** A failure that nobody meant shows itself in the log and as INTERNAL_ERROR. */
export const asRefusal = (error: unknown) => {
  // Meant refusals pass through unchanged and unlogged.
  if (error instanceof Refusal) return error
  console.error(error)
  return new Refusal('INTERNAL_ERROR', '服务繁忙，请稍后重试', undefined, 500)
}

const toCall = async (service: Service, request: IncomingMessage): Promise<HttpCall> => {
  const { world } = service
  const accessToken = /^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1] ?? ''
  // A function, so the session is looked up only when a route asks for the user; routes that don't
  // ask work without a token.
  const user = () => world.users.must(world.sessions.userOf(accessToken))
  const body = await readBody(request)
  const type = request.headers['content-type'] ?? ''
  if (type.startsWith('multipart/form-data')) {
    const { fields, files } = readForm(body, type)
    return { input: Input.from(fields), files, accessToken, user }
  }
  let data: unknown = {}
  try {
    // An empty body, as with a GET, leaves the input without fields.
    if (body.length) data = parseJson(body.toString('utf8'))
  } catch {
    refuse('INVALID_ARGUMENT', '请求格式错误')
  }
  return { input: Input.from(data), files: [], accessToken, user }
}

const answerApi = async (service: Service, request: IncomingMessage, response: ServerResponse, path: string) => {
  // Comes before the body is read and before faults are taken, so faults ordered earlier outlast
  // the maintenance.
  if (service.maintenance !== undefined) {
    const notice = new Refusal('SERVICE_UNAVAILABLE', service.maintenance)
    return sendJson(response, 503, refusalJson(notice))
  }
  const call = await toCall(service, request)
  const { world } = service
  const faults = service.faults.take(path, world.sessions.holder(call.accessToken))
  // The route never runs and nothing is answered, so the client is left waiting as after a lost
  // request.
  if (faults.requestIsLost) return
  let status = 200
  let json: string
  try {
    if (faults.refusal) throw faults.refusal
    const route = Array.from(world.families, ({ routes }) => routes?.[`${request.method} ${path}`]).find(Boolean)
    if (!route) return sendJson(response, 404, refusalJson(new Refusal('NOT_FOUND', '接口不存在')))
    // Only the route's data is altered; the envelope around it stays whole.
    const data = faults.alter(writeJson(route(call)))
    // The data is JSON text already, so it is put in as it stands; writing it again would turn it
    // into a quoted string.
    json = `{"success":true,"code":"OK","message":"","data":${data}}`
  } catch (error) {
    const refusal = asRefusal(error)
    // The refusal's own status goes first, then the table, then 400: FORBIDDEN without a status
    // gives 403, INSUFFICIENT_BALANCE gives 400.
    status = refusal.status ?? STATUS[refusal.code] ?? 400
    json = refusalJson(refusal)
  }
  // Taken now and not in `finish`, so that during a delay another call can't send these pushes
  // ahead of this reply.
  const pushes = world.pushes.take()
  const finish = () => {
    // With a lost reply the work is done and its pushes still go out; just the answer is missing.
    if (!faults.replyIsLost) sendJson(response, status, service.seenFrom(request.headers.host, json))
    service.sendPushes(pushes)
  }
  if (faults.delayMs) setTimeout(finish, faults.delayMs)
  else finish()
}

/** Everything on the two API origins that is not a socket. */
export const answerHttp = async (service: Service, request: IncomingMessage, response: ServerResponse) => {
  response.setHeader('Access-Control-Allow-Origin', '*')
  // Browsers ask this way before a cross-origin call with an Authorization header, and send the
  // call only if the answer allows it.
  if (request.method === 'OPTIONS') {
    response.writeHead(204, {
      'Access-Control-Allow-Methods': 'GET, POST',
      'Access-Control-Allow-Headers': 'Authorization, Content-Type, Accept, Cache-Control, Pragma',
      'Access-Control-Max-Age': '600',
    })
    return response.end()
  }
  const path = decodeURIComponent(new URL(request.url ?? '/', 'http://service').pathname)
  if (path.startsWith('/api/')) return answerApi(service, request, response, path)
  if (path === '/captcha/sms.html') {
    response.setHeader('Content-Type', 'text/html; charset=utf-8')
    return response.end(captchaPage(service.world.use(verification).captcha()))
  }
  if (path === '/steps') {
    response.setHeader('Content-Type', 'text/html; charset=utf-8')
    return response.end(stepsPage(service.world.use(movement).stepsToday(DEMO)))
  }
  if (path.startsWith('/pictures/')) {
    const name = path.slice('/pictures/'.length)
    const upload = service.world.uploads.get(name)
    // Uploads live in memory under names such as "uploads/1001" and are tried before the pictures
    // folder.
    if (upload) return response.setHeader('Content-Type', upload.type).end(upload.bytes)
    if (sendFile(response, PICTURES, [name])) return
  } else if (service.web && sendFile(response, service.web, webNames(path))) return
  // A missing picture ends here too: it isn't looked up in the web folder, where the app's start
  // page would be sent in its place.
  response.writeHead(404).end()
}

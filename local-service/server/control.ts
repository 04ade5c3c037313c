/*
 * Lets a POST to /control/ and a name change the running service, such as its clock, its
 * connections or the faults to come. answerControl turns path and body into a name and data;
 * control finds the switch, runs it and flushes the service before the answer goes out.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { Input, parseJson, refuse, writeJson } from '../kit'
import { asRefusal, readBody, sendJson } from './http'
import type { Service } from './service'

/** The switches that concern the whole service; families bring their own. */
const general = (service: Service): Record<string, (input: Input) => unknown> => ({
  reset: () => service.reset(),

  // The steps build on each other: `at` is set first and `advanceMs` is added to it, so on a
  // frozen clock 12:00 with 60000 gives 12:01. The agenda is started again only after the clock
  // has its final time.
  clock: input => {
    const { world } = service
    if (input.has('frozen')) world.clock.freeze(input.flag('frozen'))
    if (input.has('at')) world.clock.set(input.time('at'))
    if (input.has('advanceMs')) world.clock.set(world.clock.now() + input.integer('advanceMs'))
    world.agenda.start()
    // The set keeps a user with several devices from being synced once for each of them.
    for (const userId of new Set(Array.from(service.devices, device => device.userId))) world.syncHome(userId)
    return { now: world.clock.iso() }
  },

  push: input => {
    const { id } = service.world.users.named(input.fields.user)
    const condition = input.has('condition') ? input.text('condition') : undefined
    service.world.pushes.toUser(id, input.text('name'), input.fields.data, condition)
    return {}
  },

  // Without a user, `close` reaches every device. Its text may be empty, and the switch also
  // answers with the number of devices when given no fields at all.
  connection: input => {
    const userId = input.has('user') ? service.world.users.named(input.fields.user).id : undefined
    if (input.has('refuseTickets')) service.refusesTickets = input.flag('refuseTickets')
    if (input.has('endpointDown')) service.takeDown(input.integer('endpointDown', 0, 2))
    if (input.has('close')) {
      for (const device of service.devices) {
        if (userId === undefined || device.userId === userId) device.close(input.text('close', { min: 0 }))
      }
    }
    return { connections: service.devices.size }
  },

  maintenance: input => {
    // Leaving the message out ends the maintenance; giving one closes every device with that text.
    service.maintenance = input.has('message') ? input.text('message') : undefined
    for (const device of service.devices) if (service.maintenance) device.close(service.maintenance)
    return { message: service.maintenance ?? null }
  },
})

/** Throws a switch; families register theirs as "name" or, for one kind or game, as "name:kind". */
export const control = (service: Service, name: string, data: unknown): unknown => {
  const input = Input.from(data)
  const fault = service.faults.switches[name]
  // `kind` goes before `gameCode`. With neither, the key ends in ":undefined", finds nothing, and
  // the plain name is tried.
  const variant = input.fields.kind ?? input.fields.gameCode
  const ofFamily = Array.from(
    service.world.families,
    ({ switches }) => switches?.[`${name}:${String(variant)}`] ?? switches?.[name],
  ).find(Boolean)
  // The general switches win over those of families, and these win over the faults, so a family
  // that reuses a general name is not reached.
  const run = general(service)[name] ?? ofFamily ?? (fault && ((given: Input) => fault(given, service.world)))
  if (!run) return refuse('NOT_FOUND', `No switch ${name}`)
  const answer = run(input)
  service.flush()
  return answer
}

export const answerControl = async (service: Service, request: IncomingMessage, response: ServerResponse) => {
  const name = /^\/control\/([a-z-]+)$/.exec(request.url ?? '')?.[1]
  // Browsers always name the page's origin on a POST, so no web page gets in.
  if (request.method !== 'POST' || request.headers.origin !== undefined || !name) return response.writeHead(404).end()
  try {
    const body = (await readBody(request)).toString('utf8')
    // An empty body counts as no fields, and a switch that returns nothing answers with an empty
    // object.
    sendJson(response, 200, writeJson(control(service, name, body ? parseJson(body) : {}) ?? {}))
  } catch (error) {
    const { code, message } = asRefusal(error)
    sendJson(response, 400, writeJson({ code, message }))
  }
}

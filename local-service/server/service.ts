import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { families } from '../families'
import { writeJson, World, type Family } from '../kit'
import type { Push } from '../kit/pushes'
import { answerControl, control } from './control'
import { Faults } from './faults'
import { answerHttp } from './http'
import { answerUpgrade, type Device } from './realtime'

export interface ServiceOptions {
  /** API A; the next two ports are API B and the control door. 0 takes any free ones. */
  port?: number
  control?: boolean
  /** Short rounds and waits. */
  fast?: boolean
  /** A folder with the exported web app. */
  web?: string
  /** Where the service's clock starts. */
  now?: number
  /** Further families, such as a test's own answers. They come first. */
  families?: readonly Family[]
}

const HOST = '127.0.0.1'

const listen = (server: Server, port: number) =>
  new Promise<string>((resolve, reject) => {
    server.once('error', reject)
    server.listen(port, HOST, () => resolve(`http://${HOST}:${(server.address() as AddressInfo).port}`))
  })

const logFailure = (answer: (request: IncomingMessage, response: ServerResponse) => Promise<unknown>) => {
  return (request: IncomingMessage, response: ServerResponse) => {
    answer(request, response).catch((error: unknown) => {
      if (!request.destroyed) console.error(error)
      response.destroy()
    })
  }
}

/** A running service: two API origins over one world, and a control door. */
export class Service {
  readonly devices = new Set<Device>()
  readonly faults = new Faults()
  /** The notice that every call and socket gets, while there is one. */
  maintenance: string | undefined
  refusesTickets = false
  private down = 0
  private readonly servers: Server[] = []
  private origins: string[] = []
  private current: World | undefined
  controlUrl: string | undefined

  constructor(private readonly options: ServiceOptions) {}

  get world(): World {
    if (!this.current) throw new Error('The service is not running')
    return this.current
  }

  get web() {
    return this.options.web
  }

  get apiUrls(): readonly string[] {
    return this.origins
  }

  get bootstrapUrls(): readonly string[] {
    return this.origins.map(origin => `${origin}/api/v1/bootstrap`)
  }

  async start() {
    const { port = 0 } = this.options
    for (const endpoint of [1, 2]) {
      const server = createServer(
        logFailure(async (request, response) => {
          if (this.down === endpoint) return request.socket.destroy()
          return answerHttp(this, request, response)
        }),
      )
      server.on('upgrade', (request, socket, head) => {
        if (this.down === endpoint) socket.destroy()
        else answerUpgrade(this, endpoint, request, socket, head)
      })
      this.servers.push(server)
      this.origins.push(await listen(server, port && port + endpoint - 1))
    }
    if (this.options.control) {
      const server = createServer(logFailure((request, response) => answerControl(this, request, response)))
      this.servers.push(server)
      this.controlUrl = await listen(server, port && port + 2)
    }
    this.reset()
  }

  /** Everything as at the start. */
  reset() {
    for (const device of this.devices) device.cut()
    this.current?.stop()
    this.faults.clear()
    this.maintenance = undefined
    this.refusesTickets = false
    this.down = 0
    this.current = new World([...(this.options.families ?? []), ...families], {
      now: this.options.now ?? Date.now(),
      endpoints: {
        apiEndpoints: this.origins,
        wsEndpoints: this.origins.map(origin => `${origin.replace('http', 'ws')}/ws`),
      },
      fast: this.options.fast,
      afterWork: () => this.flush(),
    })
  }

  /** Throws a test switch, as the control door does. */
  control(name: string, data: object = {}) {
    return control(this, name, data)
  }

  /** 1 or 2 takes that endpoint away, 0 brings it back. */
  takeDown(endpoint: number) {
    this.down = endpoint
    for (const device of this.devices) if (device.endpoint === endpoint) device.cut()
  }

  /** Emulators reach the loopback under another name; pictures must come from there too. */
  seenFrom(host: string | undefined, json: string) {
    const origin = `http://${host}`
    if (!host || !/^[\w.:[\]-]+$/.test(host) || origin === this.world.origin) return json
    return json.replaceAll(`${this.world.origin}/`, `${origin}/`)
  }

  flush() {
    this.sendPushes(this.world.pushes.take())
  }

  sendPushes(pushes: readonly Push[]) {
    for (const { to, name, data, condition } of pushes) {
      const id = `push_${this.world.newId()}`
      to.send(writeJson({ id, code: name, type: 'PUSH', success: true, data, condition }))
    }
  }

  async stop() {
    for (const device of this.devices) device.cut()
    this.current?.stop()
    await Promise.all(
      this.servers.map(server => {
        const closed = new Promise(resolve => server.close(resolve))
        server.closeAllConnections()
        return closed
      }),
    )
  }
}

export const startLocalService = async (options: ServiceOptions = {}) => {
  const service = new Service(options)
  await service.start()
  return service
}

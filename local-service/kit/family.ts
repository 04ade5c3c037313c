import type { Input } from './input'
import type { User } from './users'
import type { World } from './world'

/** One open socket of a signed-in user. */
export interface Connection {
  readonly userId: number
  send(json: string): void
  /** The codes of the games whose page this device shows; their pushes go to these devices only. */
  readonly pages: Set<string>
}

export interface Call {
  readonly code: string
  readonly user: User
  readonly input: Input
  readonly connection: Connection
}

/** Checks first, then changes the state, and returns the reply's data. Synchronous, so nothing comes in between. */
export type Handler = (call: Call) => unknown

export interface Command {
  readonly kind: 'plain' | 'journaled' | 'paid' | 'bet'
  readonly handle: Handler
}

const command = (kind: Command['kind']) => (handle: Handler) => ({ kind, handle })

/** Only reads. */
export const read = command('plain')
/** Changes something and carries no request id. */
export const write = command('plain')
/** Carries `requestId`: happens once, however often it is sent. */
export const journaled = command('journaled')
/** Journaled, and checked for the trade password. */
export const paid = command('paid')
/** Happens once for each `orderNo`. */
export const bet = command('bet')

export interface UploadedFile {
  /** The form's name for it. */
  readonly field: string
  readonly bytes: Buffer
}

export interface HttpCall {
  readonly input: Input
  readonly files: readonly UploadedFile[]
  /** "" without one. */
  readonly accessToken: string
  /** Who holds the access token; refuses with UNAUTHORIZED when nobody does. */
  readonly user: () => User
}

export interface Parts<Api> {
  /** By code, or by "<code> <gameCode>" where games share a code. */
  readonly commands?: Record<string, Command>
  /** By method and path: "POST /api/v1/feedback". */
  readonly routes?: Record<string, (call: HttpCall) => unknown>
  /** Test switches by name; "catalogue:<kind>" and "game:<gameCode>" where families share one. */
  readonly switches?: Record<string, (input: Input) => unknown>
  /** Runs at the world's birth, 40 days ago; see `World.history`. */
  readonly seed?: () => void
  /** A device has gone. */
  readonly left?: (connection: Connection) => void
  /** What other families may use, through `world.use(family)`. */
  readonly api?: Api
}

/** A group of commands with its own state. `open` is called once for each world. */
export interface Family<Api = unknown> {
  readonly name: string
  readonly open: (world: World) => Parts<Api>
}

export const family = <Api = undefined>(name: string, open: (world: World) => Parts<Api>): Family<Api> => ({
  name,
  open,
})

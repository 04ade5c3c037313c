/** How a command can be sent. */
export interface CommandChannel {
  /** A command of its own. */
  request(code: string, data: object): Promise<unknown>
  /** Shared with identical reads that are on their way. */
  read(code: string, data: object): Promise<unknown>
  /** Sent once more when the game server is busy. */
  gameRequest(code: string, data: object): Promise<unknown>
  /** As `gameRequest`, but one at a time for each game. */
  gamePage(code: string, data: { gameCode: string; requestReason: string }): Promise<unknown>
  forgetReads(codes: readonly string[]): void
}

type Mode = 'request' | 'read' | 'gameRequest'

/** One row of a command table: what the method takes, what goes over the wire, and who reads the answer. */
export interface Command<Args extends unknown[], Reply> {
  send: (channel: CommandChannel, ...args: Args) => Promise<unknown>
  /** Gets the arguments too, for replies that must answer exactly what was asked. */
  reader?: (reply: unknown, ...args: Args) => Reply
}

// A parameter's default stands in for an absent argument only: null is a value and is sent.
type Data<Args extends unknown[]> = (...args: Args) => object

const noData = () => ({})

const sentBy =
  (mode: Mode) =>
  <Args extends unknown[] = [], Reply = unknown>(
    code: string,
    data: Data<Args> = noData,
    reader?: Command<Args, Reply>['reader'],
  ): Command<Args, Reply> => ({ send: async (channel, ...args) => channel[mode](code, data(...args)), reader })

export const read = sentBy('read')
export const request = sentBy('request')
export const gameRequest = sentBy('gameRequest')

/** Called with true, it doesn't join a read that may be older than what the caller knows. */
export const readOrForced = (code: string): Command<[forced?: boolean], unknown> => ({
  send: (channel, forced = false) => channel[forced ? 'request' : 'read'](code, {}),
})

/** The mode depends on the arguments. */
export const sentAs = <Args extends unknown[]>(
  code: string,
  mode: (...args: Args) => Mode,
  data: Data<Args>,
): Command<Args, unknown> => ({ send: async (channel, ...args) => channel[mode(...args)](code, data(...args)) })

/** What the named reads gave is out of date once this command has succeeded. */
export const outdating = <Args extends unknown[], Reply>(
  codes: readonly string[],
  command: Command<Args, Reply>,
): Command<Args, Reply> => ({
  ...command,
  send: async (channel, ...args) => {
    const reply = await command.send(channel, ...args)
    channel.forgetReads(codes)
    return reply
  },
})

// Any row fits here; its own types come back out of `Methods`.
type CommandTable = Record<string, Command<never, unknown>>

export type Methods<Table extends CommandTable> = {
  [Name in keyof Table]: Table[Name] extends Command<infer Args, infer Reply>
    ? (...args: Args) => Promise<Reply>
    : never
}

/** The methods of a command table on one channel: each sends its row's command and reads the reply. */
export const commandsOf = <Table extends CommandTable>(channel: CommandChannel, table: Table): Methods<Table> => {
  const method =
    ({ send, reader }: Command<unknown[], unknown>) =>
    async (...args: unknown[]) => {
      const reply = await send(channel, ...args)
      return reader ? reader(reply, ...args) : reply
    }
  return Object.fromEntries(
    Object.entries(table).map(([name, row]) => [name, method(row as Command<unknown[], unknown>)]),
  ) as Methods<Table>
}

import type { Command } from '#/core/backend/commands/table'

/** A row of a command table whose reply goes through a reader of its own. */
export const readBy = <Args extends unknown[], Reply>(
  reader: (reply: unknown) => Reply,
  { send }: Command<Args, unknown>,
): Command<Args, Reply> => ({ send, reader: (reply, ..._args) => reader(reply) })

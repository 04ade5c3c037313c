import { isRecord } from '#/core/read/fields'
import { quoteLongIntegers } from './losslessJson'
import { isLifestyleCommand, isVodCommand, isZavCommand, type RealtimeCommand } from './realtimeCommand'
import { decodeBxxzWireCommand, encodeBxxzWireCommand } from './recordsCommand'
import { stringifyLifestyleCommand } from './strictJson'

const isCommand = (value: unknown): value is RealtimeCommand => isRecord(value) && typeof value.code === 'string'

/** The JSON text of an outgoing command, by the writer of its class. */
export const writeCommand = (command: RealtimeCommand): string =>
  isLifestyleCommand(command.code) || isVodCommand(command)
    ? stringifyLifestyleCommand(command)
    : encodeBxxzWireCommand(command)

/**
 * Reads a frame's text by the reader of its class. `pendingTag` gives the game of the request with the command's id,
 * if one is waiting. The text is parsed a second time only when it really holds a long integer.
 */
export const readCommand = (text: string, pendingTag: (id: unknown) => string | undefined): unknown => {
  const command = decodeBxxzWireCommand(text)
  if (!isCommand(command)) return command
  const tag = pendingTag(command.id)
  if (!isLifestyleCommand(command.code) && !isVodCommand(command, tag) && !isZavCommand(command, tag)) return command
  const exact = quoteLongIntegers(text)
  return exact === text ? command : JSON.parse(exact)
}

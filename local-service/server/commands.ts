/*
 * Finds the handler of a command and runs it so that a repeated id gets the first reply again.
 * Plain commands go straight to their handler; the others pass the journal before and after it.
 */
import { Input, Refusal, refuse, writeJson, type Command, type Connection, type World } from '../kit'

const REQUEST_ID = /^mh-[A-Za-z0-9:_-]{0,45}$/
const ORDER_NO = /^[A-Za-z0-9:_-]{1,96}$/

const findCommand = (world: World, code: string, input: Input): Command => {
  const { gameCode } = input.fields
  for (const { commands } of world.families) {
    // Within one family the entry for the game wins over the general one, but an earlier family's
    // general entry still wins over a later family's entry for the game.
    const command = (typeof gameCode === 'string' && commands?.[`${code} ${gameCode}`]) || commands?.[code]
    if (command) return command
  }
  return refuse('COMMAND_NOT_FOUND', '功能暂未开放')
}

/** Carries out a command once for each request id, and returns the reply's data as JSON text. */
export const carryOut = (world: World, connection: Connection, code: string, data: unknown): string => {
  const input = Input.from(data)
  const user = world.users.must(connection.userId)
  const { kind, handle } = findCommand(world, code, input)
  const call = { code, user, input, connection }
  if (kind === 'plain') return writeJson(handle(call))

  const isBet = kind === 'bet'
  const idName = isBet ? 'orderNo' : 'requestId'
  const id = input.fields[idName]
  if (typeof id !== 'string' || !(isBet ? ORDER_NO : REQUEST_ID).test(id)) {
    return refuse('INVALID_ARGUMENT', `参数不正确：${idName}`)
  }
  const conflict = isBet ? 'GAME_ORDER_CONFLICT' : 'DUPLICATE_BUSINESS'
  // This comes before the password check and the handler, so a replayed command neither checks the
  // password nor moves a balance again.
  const first = world.journal.replay(user.id, id, code, input.fields, conflict)
  if (first !== undefined) return first
  try {
    if (kind === 'paid') world.passwords.check(user.id, input)
    const reply = writeJson(handle(call))
    world.journal.accepted(user.id, id, code, input.fields, reply)
    return reply
  } catch (error) {
    // Only a refusal is noted as the outcome; an unexpected error is passed on without a journal
    // entry.
    if (error instanceof Refusal) world.journal.refused(user.id, id, error.code, error.message)
    throw error
  }
}

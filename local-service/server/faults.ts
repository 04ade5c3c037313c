/*
 * Keeps a list of faults ordered for coming calls and hands them out when a matching call arrives.
 * Each kind becomes a switch that adds to the list; take uses up what is due and returns plain
 * instructions, which the caller has to carry out itself.
 */
import { parseJson, Refusal, writeJson, type Input, type World } from '../kit'

const KINDS = ['drop-reply', 'drop-request', 'delay', 'refuse', 'malform'] as const
type Kind = (typeof KINDS)[number]

interface Fault {
  kind: Kind
  /** A command code or an HTTP path. */
  code: string
  userId: number | undefined
  times: number
  input: Input
}

/** The same reply with one field replaced, or removed when no value is given. */
const malform = (data: string, path: string, value: unknown) => {
  // The extra root gives the whole reply a holder too, so an empty path replaces all of it. For
  // "user.name" the holder is data.user and the last step is "name".
  const root = { data: parseJson(data) }
  const steps = path ? ['data', ...path.split('.')] : ['data']
  const last = steps.pop() ?? ''
  const holder = steps.reduce<unknown>((at, step) => (at as Record<string, unknown> | undefined)?.[step], root)
  if (typeof holder !== 'object' || holder === null) throw new Error(`The reply has no ${path}`)
  const fields = holder as Record<string, unknown>
  if (value === undefined) delete fields[last]
  else fields[last] = value
  return writeJson(root.data)
}

/** Faults that tests order for coming commands. */
export class Faults {
  private faults: Fault[] = []

  get switches() {
    return Object.fromEntries(KINDS.map(kind => [kind, (input: Input, world: World) => this.order(kind, input, world)]))
  }

  clear() {
    this.faults = []
  }

  /** Uses up what was ordered for this command. */
  take(code: string, userId: number | undefined) {
    // A fault ordered without a user fits every caller, signed in or not.
    const due = this.faults.filter(fault => fault.code === code && (fault.userId ?? userId) === userId)
    const find = (kind: Kind) => {
      // Takes the oldest order of its kind, so two refusals for one command are used on two calls
      // in turn. An order with times 2 drops to 1, stays, and goes at the second call.
      const fault = due.find(each => each.kind === kind)
      if (fault && --fault.times <= 0) this.faults = this.faults.filter(other => other !== fault)
      return fault?.input
    }
    // Every kind is counted down here, before the command runs. A malform due together with a
    // refuse is therefore used up although no reply is left to alter.
    const refusal = find('refuse')
    const malformed = find('malform')
    return {
      requestIsLost: find('drop-request') !== undefined,
      replyIsLost: find('drop-reply') !== undefined,
      delayMs: find('delay')?.integer('ms') ?? 0,
      refusal:
        refusal &&
        new Refusal(
          refusal.text('errorCode'),
          refusal.has('message') ? refusal.text('message', { min: 0 }) : '操作失败，请稍后重试',
          refusal.fields.data,
          refusal.has('status') ? refusal.integer('status', 200, 599) : undefined,
        ),
      // The path is read only when there is a reply, so a path that doesn't fit it throws then and
      // not when the fault is ordered.
      alter: (data: string) =>
        malformed ? malform(data, malformed.text('path', { min: 0 }), malformed.fields.value) : data,
    }
  }

  private order(kind: Kind, input: Input, world: World) {
    this.faults.push({
      kind,
      code: input.text('code'),
      userId: input.has('user') ? world.users.named(input.fields.user).id : undefined,
      times: input.has('times') ? input.integer('times', 1) : 1,
      input,
    })
    // Counts all orders still waiting, not just this one.
    return { ordered: this.faults.length }
  }
}

/*
 * Turns the untyped fields of a request into checked values. Each reader takes a field's name and
 * either returns a value of the promised type or ends the call through `invalid`, which throws, so
 * handlers can use results without checking again. Types aren't coerced from text: a number sent
 * as a string is refused by the number readers.
 */
import { Dec } from './dec'
import { refuse } from './refusal'
import type { Day } from './time'

/**
 * The largest signed 64-bit integer, 2^63 − 1.
 */
const LARGEST_ID = 9_223_372_036_854_775_807n
/**
 * No sign, no leading zeros and no bare point: "0.5" passes, "00.5", ".5" and "1." don't.
 */
const AMOUNT = /^(0|[1-9]\d{0,19})(\.\d{1,18})?$/
const TIME_FORM = /^\d{4}-\d{2}-\d{2}T.+(Z|[+-]\d{2}:\d{2})$/
const DAY_FORM = /^\d{4}-\d{2}-\d{2}$/

/** What a command or a call brought along. Every reader refuses with INVALID_ARGUMENT what it doesn't accept. */
export class Input {
  constructor(readonly fields: Readonly<Record<string, unknown>>) {}

  static from(value: unknown) {
    // Anything but a plain object, such as null or an array, becomes an input without fields, so
    // required readers refuse it in the usual way.
    return new Input(typeof value === 'object' && value !== null && !Array.isArray(value) ? { ...value } : {})
  }

  /** Neither absent nor null. */
  has(name: string) {
    return this.fields[name] !== undefined && this.fields[name] !== null
  }

  text(name: string, { min = 1, max = 1000 } = {}): string {
    const value = this.fields[name]
    if (typeof value !== 'string') return this.invalid(name)
    // Counts code points, not UTF-16 units: an emoji such as 😀 counts as 1, where `value.length`
    // would say 2.
    const length = Array.from(value).length
    return length < min || length > max ? this.invalid(name) : value
  }

  oneOf<const T extends string | number>(name: string, choices: readonly T[]): T {
    // `??` rather than `||`, so that a matching choice of 0 or "" isn't mistaken for no match.
    return choices.find(choice => choice === this.fields[name]) ?? this.invalid(name)
  }

  flag(name: string): boolean {
    const value = this.fields[name]
    return typeof value === 'boolean' ? value : this.invalid(name)
  }

  integer(name: string, min = 0, max = Number.MAX_SAFE_INTEGER): number {
    const value = this.fields[name]
    return Number.isSafeInteger(value) && Number(value) >= min && Number(value) <= max
      ? Number(value)
      : this.invalid(name)
  }

  /** Ids are bigint throughout, whatever their size. */
  id(name: string): bigint {
    const value = this.version(name)
    return value > 0n ? value : this.invalid(name)
  }

  /**
   * Absent or null gives undefined, but an id that is present and wrong is still refused.
   */
  optionalId(name: string): bigint | undefined {
    return this.has(name) ? this.id(name) : undefined
  }

  version(name: string): bigint {
    const value = this.fields[name]
    // Parsed JSON brings small whole numbers as number and large ones as bigint, so both are
    // taken. Anything else becomes -1n and fails the range below: 7 gives 7n, 1.5 is refused.
    const version = typeof value === 'bigint' ? value : Number.isSafeInteger(value) ? BigInt(Number(value)) : -1n
    return version >= 0n && version <= LARGEST_ID ? version : this.invalid(name)
  }

  /** An amount above zero. */
  amount(name: string): Dec {
    const value = this.fields[name]
    if (typeof value !== 'string' || !AMOUNT.test(value)) return this.invalid(name)
    const amount = Dec.of(value)
    return amount.isZero ? this.invalid(name) : amount
  }

  wholeAmount(name: string): Dec {
    const amount = this.amount(name)
    return amount.isWhole ? amount : this.invalid(name)
  }

  day(name: string): Day {
    const value = this.fields[name]
    // The pattern alone would let month 13 through; `Date.parse` gives NaN for it.
    return typeof value === 'string' && DAY_FORM.test(value) && !Number.isNaN(Date.parse(value))
      ? value
      : this.invalid(name)
  }

  /** A moment with its zone, in milliseconds. */
  time(name: string): number {
    // The zone is required because `Date.parse` would otherwise read the time in the machine's own
    // zone.
    const value = this.fields[name]
    return typeof value === 'string' && TIME_FORM.test(value) && !Number.isNaN(Date.parse(value))
      ? Date.parse(value)
      : this.invalid(name)
  }

  offset() {
    return this.has('offset') ? this.integer('offset', 0, 1_000_000) : 0
  }

  private invalid(name: string): never {
    return refuse('INVALID_ARGUMENT', `参数不正确：${name}`)
  }
}

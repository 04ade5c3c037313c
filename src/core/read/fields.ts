import { decimalUnits } from '#/core/backend/strictDecimals'

/** Makes the error of a reader from the path of the field that broke a rule. */
export type Invalid = (field: string) => Error

export type Read<T> = (value: unknown, invalid: Invalid, field: string) => T

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

export const isWhole = (value: unknown, min = 0, max = Number.MAX_SAFE_INTEGER): value is number =>
  Number.isSafeInteger(value) && (value as number) >= min && (value as number) <= max

export const isAmount = (value: unknown): value is string => {
  if (typeof value !== 'string') return false
  try {
    decimalUnits(value)
    return true
  } catch {
    // The strict reader's own text is for typed input; a reply has its reader's error.
    return false
  }
}

const MAX_ID = (1n << 63n) - 1n

/** An identifier or version as decimal text; bare numbers only while they are exact. */
export const idText = (value: unknown, min: 0 | 1 = 1): string | null => {
  const text = typeof value === 'number' && Number.isSafeInteger(value) ? String(value) : value
  if (typeof text !== 'string' || !/^(0|[1-9]\d{0,18})$/.test(text)) return null
  const id = BigInt(text)
  return id >= BigInt(min) && id <= MAX_ID ? text : null
}

/**
 * Reads one object of a server reply. Every method names a field and its rule, in the order in which the reader fails;
 * nothing is returned that broke a rule.
 */
export class Fields {
  constructor(
    readonly record: Record<string, unknown>,
    private readonly invalid: Invalid,
    private readonly path = '',
  ) {}

  fail(name: string): never {
    throw this.invalid(this.path + name)
  }

  has = (name: string) => this.record[name] !== undefined

  private check<T>(name: string, accepts: (value: unknown) => value is T): T {
    const value = this.record[name]
    return accepts(value) ? value : this.fail(name)
  }

  text = (name: string) => this.check(name, (value): value is string => typeof value === 'string')
  filledText = (name: string) => this.check(name, (v): v is string => typeof v === 'string' && v.trim() !== '')
  boolean = (name: string) => this.check(name, (value): value is boolean => typeof value === 'boolean')
  integer = (name: string, min = 0, max = Number.MAX_SAFE_INTEGER) =>
    this.check(name, (value): value is number => isWhole(value, min, max))
  /** A measure, which may have a fraction; amounts of money are texts. */
  measure = (name: string) =>
    this.check(name, (value): value is number => typeof value === 'number' && Number.isFinite(value) && value >= 0)
  amount = (name: string) => this.check(name, isAmount)
  id = (name: string, min: 0 | 1 = 1) => idText(this.record[name], min) ?? this.fail(name)

  matching = (name: string, pattern: RegExp) =>
    this.check(name, (value): value is string => typeof value === 'string' && pattern.test(value))

  oneOf = <const T>(name: string, values: readonly T[]): T =>
    this.check(name, (value): value is T => values.includes(value as T))

  object = <T>(name: string, read: (fields: Fields) => T): T => {
    const value = this.record[name]
    return isRecord(value) ? read(new Fields(value, this.invalid, `${this.path}${name}.`)) : this.fail(name)
  }

  list = <T>(name: string, read: (fields: Fields, index: number) => T): T[] =>
    this.check(name, Array.isArray).map((row: unknown, index) =>
      isRecord(row)
        ? read(new Fields(row, this.invalid, `${this.path}${name}[${index}].`), index)
        : this.fail(`${name}[${index}]`),
    )

  /** The key must be present; null is a value of its own. */
  nullable = <T>(name: string, read: (name: string) => T): T | null => (this.record[name] === null ? null : read(name))

  /** The key may be absent; null is then as wrong as any other type. */
  optional = <T>(name: string, read: (name: string) => T): T | undefined =>
    this.record[name] === undefined ? undefined : read(name)
}

export const fields = (value: unknown, invalid: Invalid): Fields => {
  if (!isRecord(value)) throw invalid('')
  return new Fields(value, invalid)
}

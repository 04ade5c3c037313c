import { isRecord, isWhole } from '#/core/read/fields'

// The closed features' contracts are long tables of fields; here is what a table can say about one field.

interface Contract {
  error: (field: string) => Error
  /** Fields are named by their whole path, "players[2].lane", and not by their last name alone. */
  paths?: boolean
}

/** Where a value stands in a reply, and how its contract fails there. */
export class Place {
  constructor(
    private readonly contract: Contract,
    readonly name: string,
  ) {}

  of = (field: string) => new Place(this.contract, this.contract.paths && this.name ? `${this.name}.${field}` : field)
  item = (index: number) => new Place(this.contract, this.contract.paths ? `${this.name}[${index}]` : this.name)
  as = (name: string) => new Place(this.contract, name)

  fail(): never {
    throw this.contract.error(this.name)
  }

  /** A rule that ties fields together, reported under the given name. */
  must = (holds: boolean, field: string) => void (holds || this.of(field).fail())
}

type Row = Record<string, unknown>

/** Gives the value once it has passed. A field's rule sees its whole record too. */
export type Rule<T> = (value: unknown, at: Place, row: Row) => T

export const contract =
  (parts: Contract) =>
  <T>(root: string, rule: Rule<T>) =>
  (value: unknown): T =>
    rule(value, new Place(parts, root), {})

export const accept =
  <T>(passes: (value: unknown) => value is T): Rule<T> =>
  (value, at) =>
    passes(value) ? value : at.fail()

export const flag = accept((value): value is boolean => typeof value === 'boolean')
export const whole = (min = 0, max = Number.MAX_SAFE_INTEGER) =>
  accept((value): value is number => isWhole(value, min, max))
export const number = (min = 0, max = Number.MAX_SAFE_INTEGER) =>
  accept((value): value is number => typeof value === 'number' && value >= min && value <= max)
export const text = (min = 1, max = Infinity) =>
  accept((value): value is string => typeof value === 'string' && value.length >= min && value.length <= max)
export const matching = (pattern: RegExp, maxLength = Infinity) =>
  accept((value): value is string => typeof value === 'string' && value.length <= maxLength && pattern.test(value))
export const oneOf = <const T>(...values: readonly T[]) => accept((value): value is T => values.includes(value as T))

/** The key must be present; null is a value of its own. */
export const nullable =
  <T>(rule: Rule<T>): Rule<T | null> =>
  (value, at, row) =>
    value === null ? null : rule(value, at, row)

/** The key may be absent, and is then absent from the result. */
export const optional =
  <T>(rule: Rule<T>): Rule<T | undefined> =>
  (value, at, row) =>
    value === undefined ? undefined : rule(value, at, row)

/** An absent key counts as null. */
export const nullish =
  <T>(rule: Rule<T>): Rule<T | null> =>
  (value, at, row) =>
    value == null ? null : rule(value, at, row)

/** Reported under a name of its own. */
export const named =
  <T>(name: string, rule: Rule<T>): Rule<T> =>
  (value, at, row) =>
    rule(value, at.as(name), row)

export const where =
  <T>(rule: Rule<T>, holds: (value: T) => boolean): Rule<T> =>
  (value, at, row) => {
    const read = rule(value, at, row)
    return holds(read) ? read : at.fail()
  }

export const isUnique = (values: readonly unknown[]) => new Set(values).size === values.length

export const list =
  <T>(rule: Rule<T>, min = 0, max = Infinity): Rule<T[]> =>
  (value, at, row) =>
    Array.isArray(value) && value.length >= min && value.length <= max
      ? value.map((entry: unknown, index) => rule(entry, at.item(index), row))
      : at.fail()

type Table = Record<string, Rule<unknown>>
export type Read<R> = R extends Rule<infer T> ? T : never
type Fields<T extends Table> = { [Name in keyof T]: Read<T[Name]> }

/** Reads the fields of a table in its order, and the rules that tie them together last. Other fields are dropped. */
export const record =
  <T extends Table>(table: T, check?: (read: Fields<T>, at: Place, row: Row) => void): Rule<Fields<T>> =>
  (value, at) => {
    if (!isRecord(value)) return at.fail()
    const read: Row = {}
    for (const [name, rule] of Object.entries(table)) {
      const field = rule(value[name], at.of(name), value)
      if (field !== undefined) read[name] = field
    }
    check?.(read as Fields<T>, at, value)
    return read as Fields<T>
  }

/** One rule for several fields. */
export const each = <const Name extends string, T>(names: readonly Name[], rule: Rule<T>) =>
  Object.fromEntries(names.map(name => [name, rule])) as Record<Name, Rule<T>>

/** Fields that come together or not at all. */
export const together = <const Name extends string, T>(names: readonly Name[], rule: Rule<T>) =>
  each(names, (value, at, row): T | undefined =>
    names.some(name => row[name] !== undefined) ? rule(value, at, row) : undefined,
  )

const SCALE = 1_000_000_000_000_000_000n
const FORM = /^(-?)(\d+)(?:\.(\d{1,18}))?$/

/** An exact decimal amount with up to 18 places. On the wire it is a text without trailing zeros. */
export class Dec {
  private constructor(private readonly units: bigint) {}

  static readonly zero = new Dec(0n)

  static of(value: Dec | string | number | bigint): Dec {
    if (value instanceof Dec) return value
    if (typeof value === 'bigint' || Number.isSafeInteger(value)) return new Dec(BigInt(value) * SCALE)
    const match = FORM.exec(String(value))
    if (!match) throw new Error(`Not a decimal amount: ${value}`)
    const [, sign, whole = '0', fraction = ''] = match
    const units = BigInt(whole) * SCALE + BigInt(fraction.padEnd(18, '0'))
    return new Dec(sign ? -units : units)
  }

  static sum(amounts: Iterable<Dec>): Dec {
    let total = 0n
    for (const amount of amounts) total += amount.units
    return new Dec(total)
  }

  plus(other: Amount) {
    return new Dec(this.units + Dec.of(other).units)
  }

  minus(other: Amount) {
    return new Dec(this.units - Dec.of(other).units)
  }

  times(other: Amount) {
    return new Dec((this.units * Dec.of(other).units) / SCALE)
  }

  /** Cut off after 18 places, so that shares never add up to more than the whole. */
  over(other: Amount) {
    return new Dec((this.units * SCALE) / Dec.of(other).units)
  }

  percent(rate: Amount) {
    return this.times(rate).over(100)
  }

  /** Cuts off the places behind the given number of them. */
  cut(places: number) {
    const step = BigInt('1'.padEnd(19 - places, '0'))
    return new Dec((this.units / step) * step)
  }

  negated() {
    return new Dec(-this.units)
  }

  compare(other: Amount): -1 | 0 | 1 {
    const { units } = Dec.of(other)
    return this.units < units ? -1 : this.units > units ? 1 : 0
  }

  equals(other: Amount) {
    return this.compare(other) === 0
  }

  isBelow(other: Amount) {
    return this.compare(other) < 0
  }

  isAbove(other: Amount) {
    return this.compare(other) > 0
  }

  get isZero() {
    return this.units === 0n
  }

  get isWhole() {
    return this.units % SCALE === 0n
  }

  min(other: Amount) {
    return this.isAbove(other) ? Dec.of(other) : this
  }

  max(other: Amount) {
    return this.isBelow(other) ? Dec.of(other) : this
  }

  /** For scores and shares that need no exactness. */
  toNumber() {
    return Number(this.toString())
  }

  toString() {
    const size = this.units < 0n ? -this.units : this.units
    const fraction = (size % SCALE).toString().padStart(18, '0').replace(/0+$/, '')
    return `${this.units < 0n ? '-' : ''}${size / SCALE}${fraction && `.${fraction}`}`
  }

  toJSON() {
    return this.toString()
  }
}

export type Amount = Dec | string | number | bigint

export const dec = Dec.of

const tenTo = (places: number) => BigInt(`1${'0'.repeat(places)}`)
const POWERS = Array.from({ length: 19 }, (_, places) => tenTo(places))

/** 10 to the given power. The `**` operator is avoided: transpilers turn it into Math.pow. */
export const powerOfTen = (places: number): bigint => POWERS[places] ?? tenTo(places)

const write = (units: bigint, places: number, trimmed: boolean) => {
  const digits = (units < 0n ? -units : units).toString().padStart(places + 1, '0')
  const whole = digits.slice(0, digits.length - places)
  let end = digits.length
  if (trimmed) while (end > whole.length && digits[end - 1] === '0') end--
  const fraction = digits.slice(whole.length, end)
  return `${units < 0n ? '-' : ''}${whole}${fraction && `.${fraction}`}`
}

/** Units of 10^-places as the shortest decimal text. */
export const writeShortest = (units: bigint, places: number) => write(units, places, true)

/** Units of 10^-places with exactly that many decimals. */
export const writeFixed = (units: bigint, places: number) => write(units, places, false)

/** Division toward minus infinity, so a negative amount never looks smaller than it is. */
export const floorDivide = (units: bigint, step: bigint) => (units < 0n ? -((-units + step - 1n) / step) : units / step)

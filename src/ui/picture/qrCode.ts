/** Rows of modules, true where dark. */
type QrMatrix = readonly (readonly boolean[])[]

// Error correction level M for versions 1 to 40: a scratched or photographed poster still scans.
const CORRECTION = [
  10, 16, 26, 18, 24, 16, 18, 22, 22, 26, 30, 22, 22, 24, 24, 28, 28, 26, 26, 26, 26, 28, 28, 28, 28, 28, 28, 28, 28,
  28, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28,
]
const BLOCKS = [
  1, 1, 1, 2, 2, 4, 4, 4, 5, 5, 5, 8, 9, 9, 10, 10, 11, 13, 14, 16, 17, 17, 18, 20, 21, 23, 25, 26, 28, 29, 31, 33, 35,
  37, 38, 40, 43, 45, 47, 49,
]
const LEVEL_M = 0b00
const BYTE_MODE = 0b0100

const sizeOf = (version: number) => 17 + 4 * version

/** Centres of the small alignment squares, on both axes. */
const alignmentsOf = (version: number) => {
  if (version === 1) return []
  const count = Math.floor(version / 7) + 2
  const step = Math.floor((version * 8 + count * 3 + 5) / (count * 4 - 4)) * 2
  return Array.from({ length: count }, (_, at) => (at === 0 ? 6 : sizeOf(version) - 7 - (count - 1 - at) * step))
}

/** Data and correction bytes together. */
const capacityOf = (version: number) => {
  const alignments = alignmentsOf(version).length
  const patterns = alignments ? 25 * alignments ** 2 - 10 * alignments - 55 : 0
  return Math.floor(((16 * version + 128) * version + 64 - patterns - (version >= 7 ? 36 : 0)) / 8)
}

const layoutOf = (version: number) => {
  const blocks = BLOCKS[version - 1] ?? 1
  const correction = CORRECTION[version - 1] ?? 0
  const capacity = capacityOf(version)
  return { blocks, correction, capacity, data: capacity - blocks * correction }
}

const bitsOf = (value: number, length: number) => Array.from({ length }, (_, at) => (value >>> (length - 1 - at)) & 1)

/** Multiplication in the field that the code's correction bytes live in. */
const multiply = (a: number, b: number) => {
  let product = 0
  for (let bit = 7; bit >= 0; bit--) {
    product = (product << 1) ^ ((product >>> 7) * 0x11d)
    product ^= ((b >>> bit) & 1) * a
  }
  return product
}

const generatorOf = (degree: number) => {
  const factors = Array.from({ length: degree }, () => 0)
  factors[degree - 1] = 1
  let root = 1
  for (let step = 0; step < degree; step++) {
    for (let at = 0; at < degree; at++) factors[at] = multiply(factors[at] ?? 0, root) ^ (factors[at + 1] ?? 0)
    root = multiply(root, 2)
  }
  return factors
}

const correctionOf = (data: readonly number[], generator: readonly number[]) => {
  const rest = generator.map(() => 0)
  for (const byte of data) {
    const factor = byte ^ (rest.shift() ?? 0)
    rest.push(0)
    generator.forEach((each, at) => (rest[at] = (rest[at] ?? 0) ^ multiply(each, factor)))
  }
  return rest
}

const dataBytes = (bytes: Uint8Array, version: number) => {
  const { data } = layoutOf(version)
  const bits = [...bitsOf(BYTE_MODE, 4), ...bitsOf(bytes.length, version < 10 ? 8 : 16)]
  for (const byte of bytes) bits.push(...bitsOf(byte, 8))
  bits.push(...bitsOf(0, Math.min(4, data * 8 - bits.length)))
  const words = Array.from({ length: Math.ceil(bits.length / 8) }, (_, at) =>
    bitsOf(0, 8).reduce((word, _zero, bit) => (word << 1) | (bits[at * 8 + bit] ?? 0), 0),
  )
  while (words.length < data) words.push(0xec, 0x11)
  return words.slice(0, data)
}

/** All bytes in the order in which they are drawn: the blocks take turns. */
const codeWords = (bytes: Uint8Array, version: number) => {
  const { blocks, correction, capacity } = layoutOf(version)
  const data = dataBytes(bytes, version)
  const generator = generatorOf(correction)
  const shortLength = Math.floor(capacity / blocks) - correction
  const shortBlocks = blocks - (capacity % blocks)
  let taken = 0
  const parts = Array.from({ length: blocks }, (_, block) => {
    const part = data.slice(taken, (taken += shortLength + (block < shortBlocks ? 0 : 1)))
    return { part, check: correctionOf(part, generator) }
  })
  const inTurn = (lists: number[][]) =>
    Array.from({ length: Math.max(...lists.map(list => list.length)) }, (_, at) =>
      lists.flatMap(list => list[at] ?? []),
    ).flat()
  return [...inTurn(parts.map(({ part }) => part)), ...inTurn(parts.map(({ check }) => check))]
}

/** Appends the check bits that version and format information carry. */
const withCheck = (value: number, polynomial: number, length: number) => {
  const degree = 31 - Math.clz32(polynomial)
  let rest = value << degree
  for (let bit = length - 1; bit >= 0; bit--) if (rest >>> (bit + degree)) rest ^= polynomial << bit
  return (value << degree) | rest
}

const masks: ((x: number, y: number) => boolean)[] = [
  (x, y) => (x + y) % 2 === 0,
  (_x, y) => y % 2 === 0,
  x => x % 3 === 0,
  (x, y) => (x + y) % 3 === 0,
  (x, y) => (Math.floor(x / 3) + Math.floor(y / 2)) % 2 === 0,
  (x, y) => ((x * y) % 2) + ((x * y) % 3) === 0,
  (x, y) => (((x * y) % 2) + ((x * y) % 3)) % 2 === 0,
  (x, y) => (((x + y) % 2) + ((x * y) % 3)) % 2 === 0,
]

type Grid = (boolean | undefined)[][]
type Draw = (x: number, y: number, dark: boolean) => void

const drawerOf =
  (grid: Grid): Draw =>
  (x, y, dark) => {
    const row = grid[y]
    if (row && x >= 0 && x < grid.length) row[x] = dark
  }

const drawFormat = (draw: Draw, size: number, mask: number) => {
  const format = withCheck((LEVEL_M << 3) | mask, 0x537, 5) ^ 0x5412
  for (let bit = 0; bit < 15; bit++) {
    const dark = ((format >>> bit) & 1) === 1
    // Once around the upper left finder, once split between the other two.
    if (bit < 8) {
      draw(8, bit < 6 ? bit : bit + 1, dark)
      draw(size - 1 - bit, 8, dark)
    } else {
      draw(bit === 8 ? 7 : 14 - bit, 8, dark)
      draw(8, size - 15 + bit, dark)
    }
  }
  draw(8, size - 8, true)
}

/** Everything that is the same for each content. */
const drawPatterns = (draw: Draw, version: number) => {
  const size = sizeOf(version)
  for (let at = 0; at < size; at++) {
    draw(6, at, at % 2 === 0)
    draw(at, 6, at % 2 === 0)
  }
  const rings = (x: number, y: number, radius: number, light: readonly number[]) => {
    for (let dy = -radius; dy <= radius; dy++) {
      for (let dx = -radius; dx <= radius; dx++) {
        draw(x + dx, y + dy, !light.includes(Math.max(Math.abs(dx), Math.abs(dy))))
      }
    }
  }
  const alignments = alignmentsOf(version)
  const [first, last] = [alignments[0], alignments.at(-1)]
  for (const y of alignments) {
    for (const x of alignments) {
      const isFinder = (x === first && (y === first || y === last)) || (x === last && y === first)
      if (!isFinder) rings(x, y, 2, [1])
    }
  }
  rings(3, 3, 4, [2, 4])
  rings(size - 4, 3, 4, [2, 4])
  rings(3, size - 4, 4, [2, 4])
  drawFormat(draw, size, 0)
  if (version < 7) return
  const information = withCheck(version, 0x1f25, 6)
  for (let bit = 0; bit < 18; bit++) {
    const dark = ((information >>> bit) & 1) === 1
    const [far, near] = [size - 11 + (bit % 3), Math.floor(bit / 3)]
    draw(far, near, dark)
    draw(near, far, dark)
  }
}

/** The places of the content, in pairs of columns from the right, upwards and downwards in turn. */
const contentPlaces = (grid: Grid) => {
  const size = grid.length
  const places: [x: number, y: number][] = []
  let upwards = true
  for (let right = size - 1; right > 0; right -= 2) {
    if (right === 6) right = 5
    for (let step = 0; step < size; step++) {
      const y = upwards ? size - 1 - step : step
      for (const x of [right, right - 1]) if (grid[y]?.[x] === undefined) places.push([x, y])
    }
    upwards = !upwards
  }
  return places
}

const FINDER_LIKE = /(?=10111010000|00001011101)/g

/** How hard a scanner would find it: long runs, blocks, false finders, and more dark than light. */
const penaltyOf = (matrix: QrMatrix) => {
  const rows = matrix.map(row => row.map(Number).join(''))
  const columns = matrix.map((_, x) => matrix.map(row => Number(row[x])).join(''))
  let penalty = 0
  for (const line of [...rows, ...columns]) {
    for (const run of line.match(/0{5,}|1{5,}/g) ?? []) penalty += run.length - 2
    penalty += 40 * (line.match(FINDER_LIKE)?.length ?? 0)
  }
  for (let y = 1; y < matrix.length; y++) {
    for (let x = 1; x < matrix.length; x++) {
      const dark = matrix[y]?.[x]
      if (matrix[y]?.[x - 1] === dark && matrix[y - 1]?.[x] === dark && matrix[y - 1]?.[x - 1] === dark) penalty += 3
    }
  }
  const share = rows.join('').replaceAll('0', '').length / matrix.length ** 2
  return penalty + 10 * Math.floor(Math.abs(share - 0.5) * 20)
}

/** The QR code of a text. Fails for one that no code can hold: 2,331 bytes are the most. */
export const qrCode = (text: string): QrMatrix => {
  const bytes = new TextEncoder().encode(text)
  const fits = (version: number) => layoutOf(version).data >= bytes.length + (version < 10 ? 2 : 3)
  const version = BLOCKS.findIndex((_, at) => fits(at + 1)) + 1
  if (!version) throw new RangeError('Text too long for a QR code')

  const size = sizeOf(version)
  const patterns: Grid = Array.from({ length: size }, () => Array.from({ length: size }, () => undefined))
  drawPatterns(drawerOf(patterns), version)
  const places = contentPlaces(patterns)
  const bits = codeWords(bytes, version).flatMap(word => bitsOf(word, 8))

  const candidates = masks.map((isTurned, mask) => {
    const grid: Grid = patterns.map(row => [...row])
    const draw = drawerOf(grid)
    places.forEach(([x, y], at) => draw(x, y, (bits[at] === 1) !== isTurned(x, y)))
    drawFormat(draw, size, mask)
    const matrix = grid.map(row => row.map(Boolean))
    return { matrix, penalty: penaltyOf(matrix) }
  })
  return candidates.reduce((best, next) => (next.penalty < best.penalty ? next : best)).matrix
}

/** The dark modules as one path, a module being one unit. */
export const qrPath = (matrix: QrMatrix) =>
  matrix
    .map((row, y) =>
      Array.from(
        row.map(Number).join('').matchAll(/1+/g),
        ({ 0: run, index }) => `M${index} ${y}h${run.length}v1h-${run.length}z`,
      ).join(''),
    )
    .join('')

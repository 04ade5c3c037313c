export interface BenchRow {
  task: string
  ours: string
  /** What `ours` is compared with; none for a plain count. */
  bare?: string
  ratio?: number
  aim?: string
}

const ROUNDS = 21

const timeOf = (work: () => unknown) => {
  const start = performance.now()
  work()
  return performance.now() - start
}

export const median = (times: number[]) => times.sort((a, b) => a - b)[times.length >> 1] ?? NaN

/** Our way beside the bare one, taken in turns so that a busy machine slows both alike. */
export const compare = (task: string, ours: () => unknown, bare: () => unknown, aim?: string): BenchRow => {
  const times = { ours: [] as number[], bare: [] as number[] }
  for (let round = 0; round < ROUNDS; round++) {
    times.ours.push(timeOf(ours))
    times.bare.push(timeOf(bare))
  }
  const [mine, plain] = [median(times.ours), median(times.bare)]
  const shown = (ms: number) => `${ms.toFixed(2)} ms`
  return { task, ours: shown(mine), bare: shown(plain), ratio: Number((mine / plain).toFixed(2)), aim }
}

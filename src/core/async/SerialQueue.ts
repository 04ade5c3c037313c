/** Runs tasks of one key one after the other. A failed task never blocks the next; its caller still gets its failure. */
export class SerialQueue {
  private readonly tails = new Map<string, Promise<unknown>>()

  run<T>(key: string, task: () => Promise<T>): Promise<T> {
    const result = (this.tails.get(key) ?? Promise.resolve()).then(task)
    const tail = result.then(
      () => undefined,
      () => undefined,
    )
    this.tails.set(key, tail)
    void tail.then(() => {
      if (this.tails.get(key) === tail) this.tails.delete(key)
    })
    return result
  }

  /** Settles when everything issued under the key until now is done. */
  settled = (key: string): Promise<unknown> => this.tails.get(key) ?? Promise.resolve()
}

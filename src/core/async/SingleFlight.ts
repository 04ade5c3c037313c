/** One run at a time: callers that come meanwhile share it, or ask for exactly one more after it. */
export class SingleFlight<T> {
  private current: Promise<T> | null = null
  private next: Promise<T> | null = null

  constructor(private readonly task: () => Promise<T>) {}

  get running() {
    return this.current !== null
  }

  /** Joins the run under way, or starts one. */
  run = (): Promise<T> => {
    if (this.current) return this.current
    const run = this.task().finally(() => {
      if (this.current === run) this.current = null
    })
    this.current = run
    return run
  }

  /** What the run under way reads may be older than this call: one more run follows it, however many ask. */
  rerun = (): Promise<T> => {
    if (!this.current) return this.run()
    this.next ??= this.current
      .catch(() => undefined)
      .then(() => {
        this.next = null
        return this.run()
      })
    return this.next
  }
}

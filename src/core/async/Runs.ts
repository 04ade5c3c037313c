export interface Run {
  /** True once a newer run has started, or the owner has gone. */
  readonly stale: boolean
}

/** Tells a run that waited whether it still is the newest: an overtaken answer is dropped. */
export class Runs {
  private newest = 0

  start(): Run {
    const own = ++this.newest
    const isStale = () => own !== this.newest
    return {
      get stale() {
        return isStale()
      },
    }
  }

  /** Makes every run under way stale: the session changed, or the screen is gone. */
  cancel() {
    this.newest++
  }
}

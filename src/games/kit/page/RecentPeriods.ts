/** The last periods that were put in. */
export class RecentPeriods {
  private readonly periods = new Set<string>()

  constructor(private readonly kept = 100) {}

  has = (period: string) => this.periods.has(period)

  add(period: string) {
    this.periods.add(period)
    // A Set iterates in insertion order, so the first entry is the oldest; adding a held period
    // again does not renew it.
    const [oldest] = this.periods
    if (this.periods.size > this.kept && oldest !== undefined) this.periods.delete(oldest)
  }
}

const KEPT = 100

/** The last hundred periods that were put in. */
export class RecentPeriods {
  private readonly periods = new Set<string>()

  has = (period: string) => this.periods.has(period)

  add(period: string) {
    this.periods.add(period)
    const [oldest] = this.periods
    if (this.periods.size > KEPT && oldest !== undefined) this.periods.delete(oldest)
  }
}

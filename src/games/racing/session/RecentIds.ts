const KEPT = 160

/** Remembers the last ids of a kind, so that a long evening in the game does not fill the phone. */
export class RecentIds {
  private readonly ids = new Set<string>()

  has = (id: string) => this.ids.has(id)

  /** False when it was known already. */
  add(id: string): boolean {
    if (this.ids.has(id)) return false
    this.ids.add(id)
    const [oldest] = this.ids
    if (this.ids.size > KEPT && oldest !== undefined) this.ids.delete(oldest)
    return true
  }
}

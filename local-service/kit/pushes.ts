import type { Connection } from './family'

export interface Push {
  to: Connection
  name: string
  data: unknown
  /** The game that a game push concerns. */
  condition?: string
}

/** The devices that are connected, and what waits to go out to them after the reply that caused it. */
export class Pushes {
  readonly connections = new Set<Connection>()
  private waiting: Push[] = []

  toUser(userId: number, name: string, data: unknown, condition?: string) {
    for (const to of this.connections) {
      if (to.userId === userId) this.waiting.push({ to, name, data, condition })
    }
  }

  /** `dataFor` makes each user's own view, as things stand now. */
  toPage(gameCode: string, name: string, dataFor: (userId: number) => unknown) {
    for (const to of this.connections) {
      if (to.pages.has(gameCode)) this.waiting.push({ to, name, data: dataFor(to.userId), condition: gameCode })
    }
  }

  take(): Push[] {
    const taken = this.waiting
    this.waiting = []
    return taken
  }
}

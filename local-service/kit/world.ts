import { Agenda } from './agenda'
import { Clock } from './clock'
import type { Connection, Family, Parts } from './family'
import { Journal } from './journal'
import { Pushes } from './pushes'
import { Sessions } from './sessions'
import { addDays, dayOf, momentOf, type Day } from './time'
import { TradePasswords } from './tradePasswords'
import { Users } from './users'
import { Wallets } from './wallets'

/** Long enough for a month of history. */
const HISTORY_DAYS = 40
const FIRST_LONG_ID = 9_007_199_254_740_993n

/** Best first; API endpoints are bare origins. */
export interface Endpoints {
  apiEndpoints: string[]
  wsEndpoints: string[]
}

export interface WorldOptions {
  now: number
  endpoints: Endpoints
  /** Short rounds and waits, for showing and for journeys. */
  fast?: boolean
  /** Called after due work, so that its pushes go out. */
  afterWork: () => void
}

/** The whole state behind one running service. */
export class World {
  readonly clock = new Clock()
  readonly agenda: Agenda
  readonly users: Users
  readonly wallets: Wallets
  readonly passwords: TradePasswords
  readonly sessions: Sessions
  readonly journal = new Journal()
  readonly pushes = new Pushes()
  readonly fast: boolean
  readonly uploads = new Map<string, { bytes: Buffer; type: string }>()
  private readonly opened = new Map<Family, Parts<unknown>>()
  private readonly timers = new Set<ReturnType<typeof setTimeout>>()
  private lastId = 1000n
  private lastLongId = FIRST_LONG_ID - 1n
  private homeRevision = 0

  constructor(
    families: readonly Family[],
    private readonly options: WorldOptions,
  ) {
    this.fast = options.fast ?? false
    this.clock.set(options.now)
    this.agenda = new Agenda(this.clock, options.afterWork)
    this.users = new Users(this.clock)
    this.wallets = new Wallets(this.clock, this.users, (userId, name, data) => this.push(userId, name, data))
    this.passwords = new TradePasswords(this.clock)
    this.sessions = new Sessions(this.clock)
    this.clock.during(this.birth, () => {
      for (const each of families) this.open(each).seed?.()
    })
    this.agenda.start()
  }

  get endpoints(): Endpoints {
    return this.options.endpoints
  }

  /** The first API endpoint, where pictures and pages come from. */
  get origin() {
    return this.endpoints.apiEndpoints[0] ?? ''
  }

  get families(): Iterable<Parts<unknown>> {
    return this.opened.values()
  }

  /** What another family offers. */
  use<Api>(family: Family<Api>): Api {
    const { api } = this.open(family)
    if (api === undefined) throw new Error(`The family ${family.name} offers nothing to others`)
    return api as Api
  }

  /** A row id. */
  newId() {
    return ++this.lastId
  }

  /** A row id that a double can't hold; two in a row differ only in the last digit. */
  newLongId() {
    return ++this.lastLongId
  }

  /** Seeds the past: does the work so many days before the start, at the clock time "HH:MM" in Beijing. */
  history(daysAgo: number, time: string, work: (day: Day) => void) {
    const day = addDays(dayOf(this.options.now), -daysAgo)
    this.agenda.at(momentOf(day, time), () => work(day))
  }

  /** Such as `picture('products/07.webp')`. */
  picture(path: string) {
    return `${this.origin}/pictures/${path}`
  }

  /** Serves an uploaded picture from now on; returns its address. */
  keepPicture(bytes: Buffer, type: string) {
    const path = `uploads/${this.newId()}`
    this.uploads.set(path, { bytes, type })
    return this.picture(path)
  }

  push(userId: number, name: string, data: unknown) {
    this.pushes.toUser(userId, name, data)
  }

  /** To every device on the game's page; `dataFor` makes each user's own view. */
  pushToPage(gameCode: string, name: string, dataFor: (userId: number) => unknown) {
    this.pushes.toPage(gameCode, name, dataFor)
  }

  /** Tells the user's screens to read their data again after a change that moved no balance. */
  syncHome(userId: number) {
    const { directTotal, indirectTotal } = this.users.teamCounts(userId)
    const rates = { own: '0', direct: '0', indirect: '0', congVein: '0', zeroRun: '0', totalDailyRate: '0' }
    this.push(userId, 'syncHomeSummary', {
      revision: ++this.homeRevision,
      serverTime: this.clock.iso(),
      productionRate: rates,
      mineProductionRate: rates,
      friendCount: directTotal,
      mineFriendCount: { direct: directTotal, indirect: indirectTotal, total: directTotal + indirectTotal },
      card: {
        productCode: 'GEM_MINE',
        price: '0',
        baseDailyRate: '0',
        cycleDays: 0,
        maxActiveCount: 0,
        activatableCount: 0,
      },
    })
  }

  /** Work after so much real time, whatever the service's clock does. Returns a function that calls it off. */
  soon(ms: number, work: () => void) {
    const timer = setTimeout(() => {
      this.timers.delete(timer)
      try {
        work()
      } catch (error) {
        console.error('Timed work failed:', error)
      }
      this.options.afterWork()
    }, ms)
    this.timers.add(timer)
    return () => {
      clearTimeout(timer)
      this.timers.delete(timer)
    }
  }

  left(connection: Connection) {
    this.pushes.connections.delete(connection)
    for (const parts of this.families) parts.left?.(connection)
  }

  stop() {
    this.agenda.stop()
    for (const timer of this.timers) clearTimeout(timer)
  }

  private get birth() {
    return momentOf(addDays(dayOf(this.options.now), -HISTORY_DAYS))
  }

  private open(family: Family): Parts<unknown> {
    const known = this.opened.get(family)
    if (known) return known
    const parts = family.open(this)
    this.opened.set(family, parts)
    return parts
  }
}

/*
 * Runs one car race after another and takes, holds and pays the bets on it. The newest race stands
 * first in a shared list; open, start, settleSoon and end hand it from phase to phase, each
 * leaving one timer for the next, and steer can make the same calls early. A bet is checked in
 * bet, then place books it on the player and in the user's records; finish pays out and feeds the
 * weekly ranking. Public states go to the whole page with one revision, private answers to one
 * user with another.
 */
import {
  bet,
  Dec,
  dec,
  MINUTE,
  parseJson,
  read,
  refuse,
  write,
  type Call,
  type Command,
  type Connection,
  type Input,
  type User,
  type World,
} from '../../../kit'
import { GamePage } from '../page'
import { rankings } from '../ranking'
import { roundNoAt, RoundNumbers } from '../rooms/round'
import { bookGame, readStake, type BetAsset } from '../stakes'
import { shuffled } from './plan'
import { type Phase, Player, Race } from './race'
import { byOption, CARS, checkLimit, checkRules, MODES, raceConfig, readChoice, showChoice, type Stake } from './rules'

const ZAV = { gameCode: 'ZAV' }
const NAME = '赛车'
const BETTING_MS = 30_000
const RACE_MS = 20_000
const RACE_SPREAD_MS = 4000
const SETTLING_MS = 2000
const RESULT_MS = 8000
/** Bets close so long before the start. */
const CLOSED_MS = 3000
/**
 * For a quick service: the race time is fixed here, while the usual pace leaves it open and draws
 * it anew for each race.
 */
const FAST = { bettingMs: 12_000, raceMs: 9000, pauseMs: 6000 }
const WINDOW = 100
const RECENT = 10
/** The game keeps so much of lost candy for the weekly ranking. */
const KEPT_PERCENT = 3

const PHASES = ['waiting', 'betting', 'racing', 'settling', 'over'] as const

/** A player's bets of one mode in one race, as the records list them. */
interface Entry {
  race: Race
  player: Player
  stakes: Stake[]
}

/** Races that follow one another without a pause. All times are real; the app sees them by the service's clock. */
export class RaceGame {
  private readonly page: GamePage
  private readonly numbers: RoundNumbers
  private readonly races: Race[] = []
  /**
   * By user id, oldest first; entries are only appended, so an index can serve as a cursor.
   */
  private readonly entries = new Map<number, Entry[]>()
  /**
   * Order numbers whose status was set by hand; they win over the journal.
   */
  private readonly answers = new Map<string, string>()
  private readonly pace: { bettingMs: number; raceMs: number | undefined; pauseMs: number; holdMs: number }
  private outcome: readonly number[] = []
  private revision = 0
  /**
   * One counter for all users: it grows with each bet and each settlement, so a single user may
   * see it jump.
   */
  private privateRevision = 0
  private cancelNext = () => {}
  private isRunning = false

  constructor(private readonly world: World) {
    this.page = new GamePage(world, 'ZAV')
    this.numbers = new RoundNumbers(world.clock)
    const usual = { bettingMs: BETTING_MS, raceMs: undefined, pauseMs: RESULT_MS }
    this.pace = { ...(world.fast ? FAST : usual), holdMs: 0 }
  }

  get commands(): Record<string, Command> {
    return {
      '004001 ZAV': write(call => {
        // Comes before enter: if this opens the first race, its push is not meant for the
        // newcomer, who gets the state as the reply.
        const race = this.current()
        this.page.enter(call)
        return this.showState(race, call.user)
      }),
      '004004 ZAV': write(({ connection }) => {
        this.left(connection)
        return { ...ZAV, left: true }
      }),
      '004060': bet(call => this.bet(call)),
      '004061': read(({ user, input }) => {
        const race = this.current()
        if (!input.has('roundId')) return this.showState(race, user)
        const asked = this.races.find(({ id }) => id === input.text('roundId'))
        return this.showState(asked ?? refuse('NOT_FOUND', '比赛不存在'), user)
      }),
      '004062': read(call => this.showOrder(call)),
      '004063': read(call => this.showRecords(call)),
      '004064': read(() => this.showRecent()),
      '004065': read(() => this.showTrend()),
    }
  }

  get switches() {
    return { 'game:ZAV': (input: Input) => this.steer(input) }
  }

  left = (connection: Connection) => void this.page.leave(connection)

  /** A race of the past with bets of real users, run and paid in a moment. */
  runPast(bets: readonly { user: User; stakes: Stake[]; asset: BetAsset }[], ranking: readonly number[] | null) {
    const now = this.world.clock.now()
    const race = new Race(roundNoAt(now))
    Object.assign(race, { ranking, startAt: now - RACE_MS, finishAt: now, betCloseAt: now - RACE_MS, nextAt: now })
    this.races.unshift(race)
    for (const { user, stakes, asset } of bets)
      stakes.forEach((stake, at) => this.place(race, user, stake, asset, `past-ZAV-${race.no}-${user.id}-${at}`))
    this.finish(race, now)
  }

  /** Races begin when somebody first looks; those of the last hours were run too. */
  private current(): Race {
    if (!this.isRunning) {
      this.isRunning = true
      const now = this.world.clock.now()
      // A hundred races without bets, one for each past minute, so that the statistics have a full
      // window from the start.
      const earlier = Array.from({ length: WINDOW }, (_, before) => {
        const at = now - (before + 1) * MINUTE
        const race = new Race(roundNoAt(at))
        const times = { betCloseAt: at - RACE_MS, startAt: at - RACE_MS, finishAt: at, nextAt: at, settledAt: at }
        return Object.assign(race, times, { phase: 'SETTLED' as const, ranking: shuffled(CARS) })
      })
      this.races.push(...earlier)
      // Races with seeded bets may already be in the list; sorting mixes both kinds by time. It
      // must come before open, which puts the live race in front.
      this.races.sort((a, b) => b.settledAt - a.settledAt)
      this.open()
    }
    return this.races[0] as Race
  }

  private open() {
    const race = new Race(this.numbers.next())
    race.startAt = Date.now() + this.pace.bettingMs
    // With 30 s of betting the bets close after 27 s. With a steered 4 s they close after 3 s,
    // since the gap is at most a quarter. The phase stays BETTING until the start, so bet compares
    // the time as well.
    race.betCloseAt = race.startAt - Math.min(CLOSED_MS, this.pace.bettingMs / 4)
    this.planEnd(race)
    this.races.unshift(race)
    this.turn(race, 'BETTING')
    this.next(this.pace.bettingMs, () => this.start(race))
    return race
  }

  private planEnd(race: Race) {
    race.finishAt = race.startAt + (this.pace.raceMs ?? RACE_MS + Math.floor(Math.random() * RACE_SPREAD_MS))
  }

  private start(race: Race) {
    const now = Date.now()
    // Called before its time, the race starts now.
    if (race.startAt > now) {
      // The end hangs on the start, so it is planned again below; a closing time already past
      // stays as it was.
      Object.assign(race, { startAt: now, betCloseAt: Math.min(now, race.betCloseAt) })
      this.planEnd(race)
    }
    // Chosen cars take the first places and the others follow at random: an outcome of 7, 2 gives
    // 7, 2 and then the rest. It is used up by one race.
    race.ranking = [...this.outcome, ...shuffled(CARS).filter(id => !this.outcome.includes(id))]
    this.outcome = []
    this.turn(race, 'RACING')
    this.next(race.finishAt - now, () => this.settleSoon(race))
  }

  private settleSoon(race: Race) {
    // Called early, the race ends now instead of as planned, but at least 1 ms after its start. On
    // time, the planned end stays.
    race.finishAt = Math.min(race.finishAt, Math.max(Date.now(), race.startAt + 1))
    const settling = (this.world.fast ? SETTLING_MS / 2 : SETTLING_MS) + this.pace.holdMs
    // The hold delays one race only.
    this.pace.holdMs = 0
    this.turn(race, 'SETTLING')
    this.next(settling, () => this.end(race))
  }

  /** A race without a ranking was called off. */
  private end(race: Race) {
    race.nextAt = Date.now() + this.pace.pauseMs
    // Comes before the push, because it sets the phase and the settlement time that the push
    // shows.
    this.finish(race, this.world.clock.now())
    this.pushState(race)
    this.next(this.pace.pauseMs, () => this.open())
  }

  private next(ms: number, work: () => void) {
    // Steering a phase early leaves its timer behind; without this, that timer would run the step
    // a second time.
    this.cancelNext()
    this.cancelNext = this.world.soon(Math.max(0, ms), work)
  }

  private turn(race: Race, phase: Phase) {
    race.phase = phase
    this.pushState(race)
  }

  private pushState(race: Race) {
    // Counted even when the page drops the push, so the next one shows a gap.
    this.revision++
    this.page.push('updateGameStatus', () => this.showPublic(race))
  }

  private finish(race: Race, at: number) {
    race.settledAt = at
    // Set before the players are told, since each settlement shows the race's phase as its status.
    race.phase = race.ranking ? 'SETTLED' : 'CANCELLED'
    const ranking = this.world.use(rankings).of('ZAV')
    let lost = Dec.zero
    for (const player of race.players.values()) {
      const { user, asset, total } = player
      const { id, payout, refund } = player.settle(race.ranking)
      const back = payout.plus(refund)
      if (!back.isZero) bookGame(this.world, user.id, asset, back, NAME, id)
      // Gold and called-off races do not count for the ranking. The amount lost is stake less
      // payout per player: 100 staked and 30 won adds 70, of which 3 %, 2.1, goes to the pool; a
      // winning player does not lower it.
      if (asset === 'CANDY' && race.ranking) {
        ranking.count(user, total)
        if (total.isAbove(payout)) lost = lost.plus(total.minus(payout))
      }
      this.privateRevision++
      this.tell(user.id, 'gameSettlement', this.showSettlement(race, player))
    }
    if (!lost.isZero) ranking.feed(lost.percent(KEPT_PERCENT).cut(8))
  }

  private tell(userId: number, name: string, data: unknown) {
    if (this.page.has(userId)) this.world.pushes.toUser(userId, name, data, 'ZAV')
  }

  private bet(call: Call) {
    const { user, input } = call
    this.page.require(call)
    const orderNo = input.text('orderNo', { max: 96 })
    const choice = readChoice(call)
    const { asset, amount } = readStake(call)
    const race = this.current()
    // The app names the race it showed, so a bet sent just as races change is refused instead of
    // landing in the next.
    if (input.text('roundId') !== race.id) refuse('GAME_ROUND_CHANGED', '本轮已结束，请重新选择')
    checkRules(call)
    if (race.phase !== 'BETTING' || Date.now() >= race.betCloseAt) refuse('GAME_BET_CLOSED', '本轮已停止投入')
    const held = race.players.get(user.id)
    if (held && held.asset !== asset) refuse('GAME_ASSET_CONFLICT', '本轮只能使用同一种资产')
    // The limit holds for all a player has on this option: 30 there and 20 more are checked as 50.
    checkLimit(amount.plus(held?.on(choice)?.amount ?? '0'))
    const player = this.place(race, user, { ...choice, amount }, asset, orderNo)
    // Built after place, so totals, wallet and private revision already include this bet;
    // currentBetAmount is this order alone.
    const receipt = {
      ...ZAV,
      status: 'ACCEPTED',
      orderNo,
      betId: this.world.newLongId(),
      roundId: race.id,
      ruleVersion: raceConfig.ruleVersion,
      acceptedAt: this.world.clock.now(),
      ...showChoice(choice),
      assetCode: asset,
      privateRevision: this.privateRevision,
      currentBetAmount: amount,
      ...this.showTotals(player),
      wallet: this.showWallet(user.id, asset),
      userId: user.id,
    }
    this.tell(user.id, 'updateGameInfo', receipt)
    return receipt
  }

  /** Takes the money first: a balance that is too small leaves nothing behind. */
  private place(race: Race, user: User, { amount, ...choice }: Stake, asset: BetAsset, orderNo: string): Player {
    bookGame(this.world, user.id, asset, amount.negated(), NAME, orderNo)
    const player = race.players.get(user.id) ?? new Player(user, asset)
    race.players.set(user.id, player)
    player.add(choice, amount)
    const own = this.entries.get(user.id) ?? []
    // One entry for each race and mode: two bets on champion and one on size make two entries, the
    // first with two stakes.
    const entry = own.find(row => row.race === race && row.stakes[0]?.mode === choice.mode)
    if (entry) entry.stakes.push({ ...choice, amount })
    else own.push({ race, player, stakes: [{ ...choice, amount }] })
    this.entries.set(user.id, own)
    this.privateRevision++
    return player
  }

  private showOrder({ user, input }: Call) {
    const orderNo = input.text('orderNo', { max: 96 })
    const known = { ...ZAV, orderNo }
    const told = this.answers.get(orderNo)
    if (told) return { ...known, status: told }
    const entry = this.world.journal.lookup(user.id, orderNo)
    if (!entry) return { ...known, status: 'NOT_FOUND' }
    if (entry.outcome === 'accepted') return { ...known, status: 'ACCEPTED', receipt: parseJson(entry.reply) }
    const { errorCode, message } = entry
    return { ...known, status: 'REJECTED', receipt: { errorCode, message } }
  }

  private showRecords({ user, input }: Call) {
    const mode = input.oneOf('mode', ['all', ...MODES])
    const size = input.integer('pageSize', 1, 50)
    const all = (this.entries.get(user.id) ?? []).map((entry, at) => ({ entry, at }))
    // The cursor is an index in the user's full list. With 45 finished entries and a page of 20,
    // the first page shows 44 down to 25 and gives cursor 25; the next starts at 24. Bets made
    // meanwhile get higher indexes and shift nothing.
    const before = input.has('cursor') ? Number(input.text('cursor')) : all.length
    const rows = all
      .filter(({ entry, at }) => at < before && entry.race.isOver)
      .filter(({ entry }) => mode === 'all' || entry.stakes[0]?.mode === mode)
      .toReversed()
    const shown = rows.slice(0, size)
    const nextCursor = rows.length > size ? String(shown.at(-1)?.at) : null
    return { ...ZAV, mode, entries: shown.map(({ entry }) => this.showEntry(entry)), nextCursor }
  }

  private showEntry({ race, player, stakes }: Entry) {
    const mode = stakes[0]?.mode
    // The settlement covers all of the player's modes, while an entry is about one, so only its
    // own items are summed.
    const items = player.settlement?.items.filter(item => item.mode === mode) ?? []
    const totalBet = Dec.sum(stakes.map(({ amount }) => amount))
    const payoutAmount = Dec.sum(items.map(({ payout }) => payout))
    const refundAmount = Dec.sum(items.map(({ refund }) => refund))
    return {
      mode,
      ...this.showPast(race),
      status: race.phase,
      assetCode: player.asset,
      bets: stakes.map(({ amount, ...choice }) => ({ ...showChoice(choice), betAmount: amount })),
      totalBet,
      payoutAmount,
      refundAmount,
      profitAmount: payoutAmount.plus(refundAmount).minus(totalBet),
    }
  }

  private settled(count: number) {
    // Makes sure the races of the past exist when nobody has opened the game yet. Called-off races
    // are left out below.
    this.current()
    return this.races.filter(({ phase }) => phase === 'SETTLED').slice(0, count)
  }

  private showPast = ({ id, no, settledAt, ranking }: Race) => ({ roundId: id, roundNumber: no, settledAt, ranking })

  private champions(races: readonly Race[]) {
    return CARS.map(runnerId => ({ runnerId, count: races.filter(({ ranking }) => ranking?.[0] === runnerId).length }))
  }

  private showRecent() {
    const sample = this.settled(WINDOW)
    const counts = this.champions(sample).map(({ count }) => count)
    const span = { fromAt: sample.at(-1)?.settledAt ?? null, toAt: sample[0]?.settledAt ?? null }
    const championStats = { sampleSize: sample.length, counts, ...span }
    return { ...ZAV, races: sample.slice(0, RECENT).map(this.showPast), championStats }
  }

  private showTrend() {
    const races = this.settled(WINDOW)
    const entries = races.map(race => {
      const { ranking, ...past } = this.showPast(race)
      const championId = ranking?.[0] ?? 0
      // Car 7 is big and odd, car 5 small and odd. Each race counts once by size and once by
      // parity, so both pairs add up to the sample size.
      return { ...past, championId, size: championId > 5 ? 'big' : 'small', parity: championId % 2 ? 'odd' : 'even' }
    })
    const count = (category: string) =>
      entries.filter(({ size, parity }) => size === category || parity === category).length
    return {
      ...ZAV,
      windowSize: WINDOW,
      newestFirst: true,
      sampleSize: entries.length,
      entries,
      categories: { small: count('small'), big: count('big'), odd: count('odd'), even: count('even') },
      championCounts: this.champions(races),
    }
  }

  private showPublic(race: Race) {
    const { clock } = this.world
    const isCurrent = race === this.races[0]
    const time = (at: number) => (race.settledAt && !isCurrent ? at : clock.showing(at))
    const { phase, ranking } = race
    return {
      ...ZAV,
      serverTime: clock.now(),
      enabled: true,
      ready: true,
      config: raceConfig,
      round: {
        roundId: race.id,
        roundNumber: race.no,
        ruleVersion: raceConfig.ruleVersion,
        revision: this.revision,
        phase,
        betCloseAt: time(race.betCloseAt),
        startAt: time(race.startAt),
        finishAt: time(race.finishAt),
        nextRoundAt: race.nextAt && time(race.nextAt),
        plan: race.plan,
        result:
          phase === 'SETTLED'
            ? { ranking, championId: ranking?.[0], finishedAt: time(race.finishAt), settledAt: race.settledAt }
            : null,
      },
    }
  }

  private showWallet(userId: number, assetCode: BetAsset) {
    const { available, version } = this.world.wallets.of(userId, assetCode)
    return { assetCode, availableBalance: available, walletVersion: String(version) }
  }

  private showTotals(player: Player | undefined) {
    return { totals: byOption(choice => player?.on(choice)?.amount ?? '0'), totalBetAmount: player?.total ?? '0' }
  }

  private showState(race: Race, { id: userId }: User) {
    const player = race.players.get(userId)
    return {
      ...this.showPublic(race),
      me: {
        privateRevision: this.privateRevision,
        bettingAllowed: race.phase === 'BETTING',
        bettingDisabledReason: null,
        lockedAssetCode: player?.asset ?? null,
        ...this.showTotals(player),
        wallet: this.showWallet(userId, player?.asset ?? 'CANDY'),
        wallets: { CANDY: this.showWallet(userId, 'CANDY'), GOLD: this.showWallet(userId, 'GOLD') },
        settlement: player?.settlement ? this.showSettlement(race, player) : null,
      },
    }
  }

  private showSettlement(race: Race, { user, asset, total, settlement }: Player) {
    if (!settlement) return null
    const { id, items, payout, refund } = settlement
    // Stake 100, payout 30 and refund 0 give a profit of -70, and the loss is shown as 70; with a
    // profit of 0 or more it is 0.
    const profit = payout.plus(refund).minus(total)
    return {
      ...ZAV,
      settlementId: id,
      roundId: race.id,
      status: race.phase,
      assetCode: asset,
      privateRevision: this.privateRevision,
      userId: user.id,
      items: items.map(item => ({
        ...showChoice(item),
        betAmount: item.amount,
        multiplier: item.multiplier,
        won: item.won,
        payoutAmount: item.payout,
      })),
      totalBetAmount: total,
      payoutAmount: payout,
      refundAmount: refund,
      profitAmount: profit,
      lossAmount: profit.isBelow(0) ? profit.negated() : dec(0),
      wallet: this.showWallet(user.id, asset),
    }
  }

  private steer(input: Input) {
    const { pace } = this
    const race = this.current()
    // A new pace holds from the next time it is used and leaves running timers alone; phase is
    // handled last, so a call with both applies it at once.
    if (input.has('bettingMs')) pace.bettingMs = input.integer('bettingMs', 1)
    if (input.has('raceMs')) pace.raceMs = input.integer('raceMs', 100)
    if (input.has('pauseMs')) pace.pauseMs = input.integer('pauseMs')
    if (input.has('holdSettlement')) pace.holdMs = input.integer('holdSettlement')
    if (input.has('losePushes')) this.page.lost = input.integer('losePushes')
    if (input.has('outcome')) {
      const leaders = [input.fields.outcome].flat()
      // Filtering the known cars drops strangers and duplicates, and sorting restores the given
      // order: 7, 99, 2, 7 becomes 7, 2.
      this.outcome = CARS.filter(id => leaders.includes(id)).sort((a, b) => leaders.indexOf(a) - leaders.indexOf(b))
    }
    if (input.has('order'))
      this.answers.set(input.text('orderNo'), input.oneOf('order', ['PROCESSING', 'EXPIRED', 'NOT_FOUND']))
    if (input.has('cancel')) this.callOff(race)
    if (input.has('phase')) this.goTo(input.oneOf('phase', PHASES), race)
    const { id, no, phase } = this.current()
    return { roundId: id, roundNo: no, phase }
  }

  private callOff(race: Race) {
    // A race that is over has been paid, so it must not pass through end again.
    if (race.isOver) return
    // Clears a ranking drawn at the start too; finish takes its absence as cancelled.
    race.ranking = null
    this.end(race)
  }

  private goTo(phase: (typeof PHASES)[number], race: Race) {
    if (phase === 'waiting' || phase === 'betting') {
      // Nobody's stake is left in a race that never ends.
      if (race.players.size) this.callOff(race)
      // Replaces the timer that calling off has set, so only one new race opens.
      return void this.open()
    }
    // A finished race cannot go on, so a new one is opened. The steps then follow each other in
    // one call: over takes it from betting through racing and settling to its end, without
    // waiting.
    const running = race.isOver ? this.open() : race
    if (running.phase === 'BETTING') this.start(running)
    if (phase !== 'racing' && running.phase === 'RACING') this.settleSoon(running)
    if (phase === 'over' && running.phase === 'SETTLING') this.end(running)
  }
}

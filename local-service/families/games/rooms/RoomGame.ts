/*
 * Runs the rounds of a game in which players stake on rooms. A round has status 1 while it waits
 * for bettors, 2 while its time runs and 3 once settled; open, startClock, end and finish lead it
 * through these, with a single pending timer in cancelNext. Stakes live in the current round by
 * user, while bets keeps each user's orders for the records. Changes go to open pages as numbered
 * increments or as whole pages. Simulated players take part through the same announcements but
 * have no wallet, and steer lets a switch force any of these steps.
 */
import {
  bet,
  Dec,
  dec,
  MINUTE,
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
import { chance, Crowd, oneOf } from '../crowd'
import { GamePage } from '../page'
import { rankings, type GameCode } from '../ranking'
import { betAssets, betConfig, bookGame, readStake, type BetAsset } from '../stakes'
import { roundNoAt, RoundNumbers, showBet, type Bet, type Outcome, type Round, type Stake } from './round'

/** What tells one game of rooms from another. */
export interface RoomRules {
  gameCode: GameCode
  gameId: number
  /** As the ledger names it. */
  name: string
  rooms: number
  /** How many must have bet before the time begins to run; without it a round runs from its start. */
  bettorsToStart?: number
  bettingMs: number
  /** Between a result and the next round; without one the next round is there at once, and no page shows the old one. */
  pauseMs?: number
  /** The app shows those who only watch. */
  hasSpectators?: boolean
  /** The room of a command, none for what is no room. */
  readRoom(value: unknown): number | undefined
  /** What a result makes of every stake. */
  settle(stakes: readonly Stake[], result: number): ReadonlyMap<Stake, Outcome>
  /** The result as settlements and records tell it. */
  showResult(result: number): object
  showResults(results: readonly Result[]): { result20: unknown; result100: unknown }
  /** Further fields of the page. */
  page?(userId: number, lastResult: number): object
}

/**
 * Lists of these run from the newest to the oldest.
 */
export interface Result {
  periodsNum: string
  result: number
}

/** Steers the coming rounds; from the `game` switch. */
interface Steering {
  /**
   * The two durations stay until they are changed; outcome and holdMs serve one round and are then
   * cleared; skips counts down with each increment.
   */
  bettingMs: number
  pauseMs: number
  outcome?: number
  holdMs: number
  skips: number
}

/**
 * Bets close this long before the end, moves between rooms a little later.
 */
const LAST_BET_MS = 1000
const LAST_SWITCH_MS = 500
const KEPT_RESULTS = 100
/** A simulated player still arrives this long before the end. */
const LAST_ARRIVAL_MS = 3000
const FAST_BETTING_MS = 12_000
/**
 * Counts the stakes of real players too: beyond this number no simulated one joins by itself.
 */
const BETTORS = 18
const SPECTATORS = 6
/** The game keeps so much of lost candy for the weekly ranking. */
const KEPT_PERCENT = 3

/**
 * endsAt stays 0 until startClock sets it; the page then shows 0 as well.
 */
const newRound = (no: string, beganAt: number): Round => ({
  no,
  beganAt,
  status: 1,
  endsAt: 0,
  revision: 1,
  stakes: new Map(),
})

const nameOf = (user: User) => ({ userId: user.id, name: user.nickname })

/** Rounds in which players bet on rooms: the escape game and the arena. All times are real; the pages show them by the service's clock. */
export class RoomGame {
  private results: Result[] = []
  private readonly page: GamePage
  private readonly crowd: Crowd
  private readonly numbers: RoundNumbers
  /**
   * By user, oldest first. The rows point to the live round and stake, so later moves and results
   * show in them.
   */
  private readonly bets = new Map<number, Bet[]>()
  /**
   * Those on the page without a stake in the current round, and simulated onlookers.
   */
  private readonly spectators = new Map<number, User>()
  private readonly steering: Steering
  /**
   * Undefined until somebody first looks; read it through current unless a missing round is
   * acceptable.
   */
  private round: Round | undefined
  /**
   * Cancels the step that is scheduled next, be it the end of betting, a held settlement or the
   * next round.
   */
  private cancelNext = () => {}

  constructor(
    private readonly world: World,
    private readonly rules: RoomRules,
  ) {
    const { gameCode, bettingMs, pauseMs = 0 } = rules
    this.numbers = new RoundNumbers(world.clock)
    this.steering = { bettingMs: world.fast ? FAST_BETTING_MS : bettingMs, pauseMs, holdMs: 0, skips: 0 }
    this.page = new GamePage(world, gameCode)
    this.crowd = new Crowd(
      world,
      () => this.page.userIds.size > 0,
      () => this.bringLife(),
    )
  }

  get commands(): Record<string, Command> {
    const { gameCode } = this.rules
    return {
      [`004001 ${gameCode}`]: write(call => this.enter(call)),
      [`004002 ${gameCode}`]: bet(call => this.bet(call)),
      [`004003 ${gameCode}`]: write(call => this.move(call)),
      [`004004 ${gameCode}`]: write(({ connection }) => {
        this.leave(connection)
        return { gameCode, left: true }
      }),
      [`004015 ${gameCode}`]: read(({ user, input }) => {
        const offset = input.offset()
        // Reverses a copy, so the stored list keeps its order while the reply starts with the
        // newest bet.
        const rows = (this.bets.get(user.id) ?? []).toReversed().slice(offset, offset + input.integer('limit', 1, 100))
        // Makes sure the results exist before they are shown: on the first look it is current that
        // fills them.
        this.current()
        return { myRecord: rows.map(this.showBet), ...this.rules.showResults(this.results) }
      }),
    }
  }

  get switches() {
    return { [`game:${this.rules.gameCode}`]: (input: Input) => this.steer(input) }
  }

  /**
   * An arrow function, so it keeps its object when passed on as a handler.
   */
  left = (connection: Connection) => this.leave(connection)

  /** A round of the past with bets of real users, played and paid in a moment. */
  playPast(players: readonly { user: User; room: number; asset: BetAsset; amount: string }[], result: number) {
    // This round does not become the current one and has no timer: stakes are booked, guests added
    // and the result paid within the call.
    const now = this.world.clock.now()
    const round = newRound(roundNoAt(now), now)
    for (const { user, room, asset, amount } of players) {
      this.place(round, user, room, asset, dec(amount), `past-${this.rules.gameCode}-${round.no}-${user.id}`)
    }
    for (let guest = 0; guest < 6; guest++) this.placeGuest(round, chance(this.rules.rooms), 'CANDY', dec('50'))
    this.finish(round, result, now)
  }

  /** Rounds begin when somebody first looks; those of the last hours had their results too. */
  private current(): Round {
    // From here on, open replaces the round; this method does so just once.
    if (this.round) return this.round
    const now = this.world.clock.now()
    // Random results, one minute apart going back from now, so that the history is full from the
    // start.
    this.results = Array.from({ length: KEPT_RESULTS }, (_, before) => ({
      periodsNum: roundNoAt(now - (before + 1) * MINUTE),
      result: chance(this.rules.rooms),
    }))
    return this.open()
  }

  private open(): Round {
    // A switch can open a round early; the timer of the old one must not fire into the new one.
    this.cancelNext()
    const round = newRound(this.numbers.next(), Date.now())
    // Must be set before the page is pushed: showPage asks current, which without a round would
    // call open again.
    this.round = round
    // A new round has no stakes, so everyone on the page starts as a spectator, including those
    // who bet in the last one.
    for (const id of this.page.userIds) this.spectators.set(id, this.world.users.must(id))
    if (!this.rules.bettorsToStart) this.startClock(round)
    this.pushPage()
    this.crowd.wake()
    return round
  }

  private startClock(round: Round) {
    round.status = 2
    // Takes the duration in force at this moment; a later change of bettingMs does not move a
    // running end.
    round.endsAt = Date.now() + this.steering.bettingMs
    this.cancelNext = this.world.soon(this.steering.bettingMs, () => this.end(round))
  }

  private end(round: Round) {
    // The end may be forced before its timer fires.
    this.cancelNext()
    // Until the result is there, bets are refused as in a round that is over.
    round.endsAt = Date.now()
    // Copied before they are cleared, since settle may run later and must not pass them on to the
    // next round.
    const { holdMs, outcome } = this.steering
    this.steering.holdMs = 0
    this.steering.outcome = undefined
    const settle = () => {
      // The fallback tests for undefined, because 0 is a valid room and so a valid outcome.
      this.finish(round, outcome ?? chance(this.rules.rooms), this.world.clock.now())
      // Without a pause the next round replaces this one before any page is pushed, so the result
      // reaches the players through the settlement alone.
      if (!this.steering.pauseMs) return void this.open()
      this.pushPage()
      this.cancelNext = this.world.soon(this.steering.pauseMs, () => this.open())
    }
    if (holdMs) this.cancelNext = this.world.soon(holdMs, settle)
    else settle()
  }

  /**
   * The order matters: status, result and outcomes are set first because the pushed settlements
   * read them; then the ranking is fed, and wallets are paid last.
   */
  private finish(round: Round, result: number, at: number) {
    const { gameCode, name, settle } = this.rules
    const stakes = Array.from(round.stakes.values())
    const ranking = this.world.use(rankings).of(gameCode)
    round.status = 3
    round.result = result
    round.settledAt = at
    // A stake that the rules leave out of their answer gets no outcome, and is then neither ranked
    // nor paid.
    for (const [stake, outcome] of settle(stakes, result)) stake.outcome = outcome
    this.results.unshift({ periodsNum: round.no, result })
    // Shortens the list to 100 but leaves a shorter one as it is; a plain assignment of 100 would
    // stretch it with holes.
    this.results.length = Math.min(this.results.length, KEPT_RESULTS)
    // The result goes out before the balances that would tell it.
    this.page.push('gameSettlement', userId => this.showSettlement(round, userId))
    let lost = Dec.zero
    for (const { user, asset, total, outcome } of stakes) {
      if (asset !== 'CANDY' || !outcome) continue
      // A roomResult of 0 marks a lost stake. It can still have a payout, so the loss is the
      // difference: 100 staked with 40 returned adds 60. Simulated stakes add to it too.
      if (!outcome.roomResult) lost = lost.plus(total.minus(outcome.payout))
      // The whole stake counts, won or lost; the ranking itself leaves simulated users out.
      ranking.count(user, total)
    }
    // 3 percent of the losses: 500 lost candy feeds 15.
    if (!lost.isZero) ranking.feed(lost.percent(KEPT_PERCENT).cut(8))
    for (const { user, asset, outcome } of stakes) {
      // Payouts of losing stakes are booked as well; only an empty payout is skipped.
      if (user.simulated || !outcome || outcome.payout.isZero) continue
      bookGame(this.world, user.id, asset, outcome.payout, name, `${gameCode}-${round.no}-${user.id}`)
    }
  }

  private enter(call: Call) {
    // Comes first so that a round opened by this call exists before the user joins; the newcomer
    // gets it as the reply.
    const round = this.current()
    const { user } = call
    // A user who comes back with a stake in the round is not shown as a spectator.
    if (this.page.enter(call) && !round.stakes.has(user.id)) this.watch(user, 'ADD')
    this.crowd.wake()
    return this.showPage(user.id)
  }

  private leave(connection: Connection) {
    if (!this.page.leave(connection)) return
    // Those with a stake have left this map already: they go without an announcement, and their
    // stake remains in the round.
    const user = this.spectators.get(connection.userId)
    if (user) this.watch(user, 'REMOVE')
  }

  private watch(user: User, spectatorAction: 'ADD' | 'REMOVE') {
    if (spectatorAction === 'ADD') this.spectators.set(user.id, user)
    else this.spectators.delete(user.id)
    // The map is kept up even where nothing is pushed: open and announce depend on it in every
    // game.
    if (!this.rules.hasSpectators || this.round?.status === 3) return
    this.pushIncrement({ type: 2, spectatorAction, spectator: nameOf(user) })
  }

  /**
   * For a round ending at 20000 with latestMs 1000, a bet at 19000 still passes, one at 19001 gets
   * the closed code, and from 20000 on it is GAME_SETTLING. A waiting round has no end and passes.
   */
  private requireRound(latestMs: number, closedCode: string): Round {
    const round = this.current()
    const now = Date.now()
    if (round.status === 3 || (round.status === 2 && now >= round.endsAt)) refuse('GAME_SETTLING', '本轮正在结算')
    if (round.status === 2 && now > round.endsAt - latestMs) refuse(closedCode, '本轮已停止操作')
    return round
  }

  private requireRoom(input: Input): number {
    // Room 0 passes, since only a missing value leads to the refusal.
    return this.rules.readRoom(input.fields.room) ?? refuse('GAME_ROOM_INVALID', '房间不存在')
  }

  private bet(call: Call) {
    const { user, input } = call
    this.page.require(call)
    const orderNo = input.text('orderNo', { max: 48 })
    const room = this.requireRoom(input)
    const { asset, amount } = readStake(call)
    // Compared with the live round, so a bet meant for the last round cannot land in the next one.
    if (input.text('roundNo') !== this.current().no) refuse('GAME_ROUND_CHANGED', '本轮已结束，请重新选择')
    const round = this.requireRound(LAST_BET_MS, 'GAME_BET_CLOSED')
    // Further bets add to the stake a player holds, which is why asset and room must match;
    // another room needs a move.
    const held = round.stakes.get(user.id)
    if (held && held.asset !== asset) refuse('GAME_ASSET_CONFLICT', '本轮只能使用同一种资产')
    if (held && held.room !== room) refuse('GAME_POSITION_CONFLICT', '本轮已选择其他房间')
    // The money is taken here, so every refusal has to come before this line.
    const stake = this.place(round, user, room, asset, amount, orderNo)
    this.announce(round, stake)
    return {
      orderNo,
      gameCode: this.rules.gameCode,
      periodsNum: round.no,
      assetCode: asset,
      roomId: room,
      currentBetAmount: amount,
      totalBetAmount: stake.total,
    }
  }

  private move(call: Call) {
    this.page.require(call)
    const room = this.requireRoom(call.input)
    const round = this.requireRound(LAST_SWITCH_MS, 'GAME_SWITCH_CLOSED')
    const stake = round.stakes.get(call.user.id) ?? refuse('GAME_NOT_BET', '请先投入再切换')
    if (stake.room === room) refuse('GAME_ALREADY_IN_ROOM', '已在该房间')
    // No money moves. The user's earlier orders share this stake and follow it to the new room.
    stake.room = room
    return this.pushStake(round, stake)
  }

  /** Takes the money first: a balance that is too small leaves nothing behind. */
  private place(round: Round, user: User, room: number, asset: BetAsset, amount: Dec, orderNo: string): Stake {
    bookGame(this.world, user.id, asset, amount.negated(), this.rules.name, orderNo)
    const stake = round.stakes.get(user.id) ?? { user, asset, room, total: Dec.zero }
    // Built before the total grows, so that before holds what was staked ahead of this order: 10
    // and then 5 give rows with 0 and 10.
    const row = { round, stake, orderNo, amount, before: stake.total, createdAt: this.world.clock.now() }
    stake.total = stake.total.plus(amount)
    round.stakes.set(user.id, stake)
    this.bets.set(user.id, [...(this.bets.get(user.id) ?? []), row])
    return stake
  }

  /** Simulated players have no wallet. */
  private placeGuest(round: Round, room: number, asset: BetAsset, amount: Dec): Stake | undefined {
    // Passes over those who already have a stake, as setting a second one would overwrite the
    // first.
    const user = this.crowd.newcomer(id => round.stakes.has(id))
    if (!user) return undefined
    const stake = { user, asset, room, total: amount }
    round.stakes.set(user.id, stake)
    return stake
  }

  private announce(round: Round, stake: Stake) {
    this.pushStake(round, stake)
    // After the stake is announced, the bettor stops being a spectator.
    if (this.spectators.has(stake.user.id)) this.watch(stake.user, 'REMOVE')
    // Simulated bettors count towards the start as well. A round that runs from its opening has
    // status 2 here and is left alone.
    if (round.status === 1 && round.stakes.size >= (this.rules.bettorsToStart ?? 0)) {
      this.startClock(round)
      // The increment carries neither status nor end time, so the start of the clock needs a whole
      // page.
      this.pushPage()
    }
  }

  private bringLife() {
    const round = this.current()
    // With 3000 ms or less to go nobody new arrives; a waiting round has no such limit.
    const hasTime = round.status === 1 || (round.status === 2 && round.endsAt - Date.now() > LAST_ARRIVAL_MS)
    if (!hasTime) return
    // Real spectators are filtered out, so none of them is sent away to make room.
    const watching = Array.from(this.spectators.values()).filter(({ simulated }) => simulated)
    if (this.rules.hasSpectators && chance(4) === 0) {
      // With six or more simulated spectators one leaves, with fewer one comes, which keeps their
      // number near six.
      const leaver = watching.length >= SPECTATORS ? oneOf(watching) : undefined
      const comer = this.crowd.newcomer(id => round.stakes.has(id) || this.spectators.has(id))
      if (leaver) this.watch(leaver, 'REMOVE')
      else if (comer) this.watch(comer, 'ADD')
    } else if (round.stakes.size < BETTORS) {
      this.callGuest(round)
    }
  }

  /**
   * An undefined room or amount falls back to a random one; steer relies on this when the switch
   * names neither.
   */
  private callGuest(
    round: Round,
    room = chance(this.rules.rooms),
    amount = oneOf(['1', '5', '10', '50', '100']) ?? '1',
  ) {
    const stake = this.placeGuest(round, room, chance(4) ? 'CANDY' : 'GOLD', dec(amount))
    if (stake) this.announce(round, stake)
  }

  private steer(input: Input) {
    const { steering } = this
    // Opens a first round if there is none, so the settings below have something to act on.
    const round = this.current()
    if (input.has('bettingMs')) steering.bettingMs = input.integer('bettingMs', 1)
    if (input.has('pauseMs')) steering.pauseMs = input.integer('pauseMs')
    if (input.has('outcome')) steering.outcome = input.integer('outcome', 0, this.rules.rooms - 1)
    if (input.has('holdSettlement')) steering.holdMs = input.integer('holdSettlement')
    // The next increment still raises the revision but is not pushed, so the app sees a gap in the
    // numbers.
    if (input.has('skipRevision')) steering.skips++
    if (input.has('losePushes')) this.page.lost = input.integer('losePushes')
    if (input.has('players')) {
      const players = input.integer('players', 0, 100)
      // None: they stay away until some are called again.
      this.crowd.setFree(players > 0)
      const room = input.has('room') ? Number(input.fields.room) : undefined
      const amount = input.has('amount') ? input.text('amount') : undefined
      // Checked before every guest, because the round object may be settled while guests are still
      // being added.
      for (let player = 0; player < players && round.status !== 3; player++) this.callGuest(round, room, amount)
    }
    // Comes last, so that an outcome, a hold or guests from the same call already apply to the
    // phase change.
    if (input.has('phase')) this.goTo(input.oneOf('phase', ['waiting', 'betting', 'settling', 'over']), round)
    // Asked again because the phase change may have opened another round.
    const { no, status } = this.current()
    return { roundNo: no, status }
  }

  private goTo(phase: 'waiting' | 'betting' | 'settling' | 'over', round: Round) {
    if (phase === 'waiting') return void this.open()
    // Settling and over take the same way; how long the round stays unsettled depends on
    // holdSettlement.
    if (phase !== 'betting') return round.status === 3 ? undefined : this.end(round)
    // From a settled round this goes straight to the next one without waiting for the pause; a
    // round already in betting keeps its end.
    const next = round.status === 3 ? this.open() : round
    if (next.status === 1) {
      this.startClock(next)
      this.pushPage()
    }
  }

  private pushIncrement(change: object) {
    const round = this.current()
    const { gameCode } = this.rules
    // The revision rises by one per change, whether or not it is pushed, so a reader can tell that
    // it missed one.
    const data = { gameCode, periodsNum: round.no, revision: ++round.revision, ...change }
    if (this.steering.skips > 0) this.steering.skips--
    else this.page.push('updateGameInfo', () => data)
    // Returned even when the push is skipped: move answers its caller with it.
    return data
  }

  private pushStake(round: Round, { user, room, asset, total }: Stake) {
    return this.pushIncrement({
      type: 1,
      ...nameOf(user),
      roomId: room,
      betAmount: total,
      assetCode: asset,
      betOptionsInfo: this.showRooms(round),
    })
  }

  private pushPage() {
    this.page.push('updateGameStatus', userId => this.showPage(userId))
  }

  /**
   * Every room gets a key, "0" up to the last, so empty rooms are present too.
   */
  private byRoom<T>(show: (room: number) => T) {
    return Object.fromEntries(Array.from({ length: this.rules.rooms }, (_, room) => [String(room), show(room)]))
  }

  private showRooms(round: Round) {
    const stakes = Array.from(round.stakes.values())
    return this.byRoom(room => {
      const here = stakes.filter(stake => stake.room === room)
      // Counts players, not orders: a player has one stake, however often it was raised.
      return { betAmount: Dec.sum(here.map(({ total }) => total)), betNumber: here.length }
    })
  }

  private showPage(userId: number) {
    const { gameCode, gameId, hasSpectators, page } = this.rules
    const round = this.current()
    // Round times are real, while the app compares them with the service's clock, which may run
    // apart from it.
    const time = (real: number) => this.world.clock.showing(real)
    const stakes = Array.from(round.stakes.values())
    const mine = round.stakes.get(userId)
    return {
      gameCode,
      gameId,
      periodsNum: round.no,
      status: round.status,
      revision: round.revision,
      beginTime: time(round.beganAt),
      endTime: round.status === 1 ? 0 : time(round.endsAt),
      enabled: true,
      config: betConfig,
      ...betAssets,
      betOptionsInfo: this.showRooms(round),
      roomList: this.byRoom(room =>
        stakes.filter(stake => stake.room === room).map(({ user, total }) => ({ ...nameOf(user), betAmount: total })),
      ),
      myBetRoom: mine ? String(mine.room) : null,
      myBetAmount: mine?.total ?? '0',
      myAssetCode: mine?.asset ?? null,
      ...(hasSpectators && { spectatorList: Array.from(this.spectators.values(), nameOf) }),
      ...page?.(userId, this.results[0]?.result ?? 0),
    }
  }

  private showSettlement({ no, stakes, result = 0, settledAt = 0 }: Round, userId: number) {
    const { gameCode, showResult } = this.rules
    const stake = stakes.get(userId)
    const shown = {
      gameCode,
      userId,
      periodsNum: no,
      settledAt: new Date(settledAt).toISOString(),
      ...showResult(result),
    }
    // Those without a settled stake get the public result and a roomResult of 2, with no amounts.
    if (!stake?.outcome) return { ...shown, mySettleInfo: { roomResult: 2 } }
    const { asset, room, total, outcome } = stake
    // A stake of 100 with a payout of 40 gives a profit of -60 and an actual loss of 60; a
    // winner's loss is 0.
    const profit = outcome.payout.minus(total)
    // Matches the stake object itself, which leaves out other rounds; of several orders on it, the
    // latest is named.
    const orderNo = this.bets.get(userId)?.findLast(row => row.stake === stake)?.orderNo
    return {
      ...shown,
      orderNo,
      mySettleInfo: {
        roomResult: outcome.roomResult,
        assetCode: asset,
        roomId: room,
        betAmount: total,
        winAmount: outcome.payout,
        profitAmount: profit,
        actualLoss: profit.isBelow(0) ? profit.negated() : '0',
        immunityRefund: outcome.refund,
      },
    }
  }

  private showBet = (row: Bet) => {
    // Undefined while the round is open, and then no result is shown; the test is not for a falsy
    // value, because room 0 can be the result.
    const { result } = row.round
    return showBet(row, this.rules.gameCode, result === undefined ? {} : this.rules.showResult(result))
  }
}

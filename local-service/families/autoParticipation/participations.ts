/*
 * Keeps each user's participation in a product and carries out its runs on the world's agenda.
 * Starting plans one run. A run takes the price, pays the rewards, records a draw and plans the
 * next, so a running participation has a single job waiting. Pausing, a changed product or too
 * little candy ends the chain by calling that job off. Participations and draws live in two lists
 * in order of creation, and ended participations stay there so that their counts carry on.
 */
import {
  addDays,
  dec,
  isoTime,
  MINUTE,
  momentOf,
  refuse,
  SECOND,
  writeJson,
  type Day,
  type Dec,
  type User,
  type World,
} from '../../kit'
import { promotion } from '../promotion'
import { type AutoProduct, DAILY_LIMIT, isWinning, nextWin, payoutOf } from './catalogue'

type Status = 'NOT_STARTED' | 'RUNNING' | 'STOPPED' | 'INSUFFICIENT_BALANCE' | 'PRODUCT_DISABLED' | 'CONFIG_CHANGED'

interface Participation {
  readonly id: bigint
  readonly user: User
  readonly product: AutoProduct
  status: Status
  /**
   * The product's version at the last start. Running goes on while the two agree.
   */
  acceptedVersion: number
  /**
   * Counts over the whole life of the participation, across pauses and days. It decides which runs
   * win.
   */
  runs: number
  wins: number
  /**
   * The day that runsOfDay belongs to. It moves on with the first run of a new day, so until then
   * both may be out of date.
   */
  day: Day
  runsOfDay: number
  nextRunAt: number | null
  /**
   * Cancels the planned run. Each plan replaces it, so it belongs to the latest job.
   */
  callOff: () => void
}

export interface Draw {
  readonly id: bigint
  /**
   * A live reference, unlike the price and config, which are kept as they were at the run.
   */
  readonly participation: Participation
  readonly sequence: number
  readonly day: Day
  readonly dailyNo: number
  readonly won: boolean
  readonly price: Dec
  readonly candy: Dec
  readonly coupon: Dec
  readonly at: number
  /** The product as it stood, as JSON text. */
  readonly config: string
}

/** Takes part for users, run by run, until something stops it. */
export class Participations {
  private readonly all: Participation[] = []
  private readonly draws: Draw[] = []

  constructor(private readonly world: World) {}

  /** The newest first. */
  productsOf(userId: number) {
    return this.all
      .filter(({ user }) => user.id === userId)
      .map(({ product }) => product)
      .reverse()
  }

  /** The newest first. */
  drawsOf(userId: number, productId?: bigint): readonly Draw[] {
    return this.draws
      .filter(
        ({ participation: { user, product } }) =>
          user.id === userId && (productId === undefined || product.id === productId),
      )
      .reverse()
  }

  start(user: User, product: AutoProduct, version: bigint) {
    // The user agrees to the rules they saw: after a price change from version 1 to 2, a start
    // that names 1 is refused.
    if (BigInt(product.version) !== version) refuse('CONFLICT', '规则已更新，请重新确认')
    if (!product.isEnabled) refuse('INVALID_ARGUMENT', '商品暂未开放')
    const known = this.find(user.id, product)
    // Planning again here would put a second chain of runs beside the first.
    if (known?.status === 'RUNNING') return
    // A restart takes up the old record with its counts. Pausing after the fifteenth run and
    // starting again therefore leads to midnight, not to fifteen more runs.
    const participation = known ?? this.add(user, product)
    participation.status = 'RUNNING'
    participation.acceptedVersion = product.version
    this.plan(participation)
    this.world.syncHome(user.id)
  }

  pause(user: User, product: AutoProduct) {
    const participation = this.find(user.id, product)
    if (participation) this.end(participation, 'STOPPED')
  }

  /** The rules were changed, or the product was closed: nobody goes on without having agreed. */
  productChanged(product: AutoProduct) {
    // Participations that have already ended keep the status that tells why. Opening the product
    // again does not restart them.
    const running = this.all.filter(each => each.product === product && each.status === 'RUNNING')
    for (const each of running) {
      // Being closed comes before a changed version, so a product that was repriced and closed at
      // once gives PRODUCT_DISABLED.
      if (!product.isEnabled) this.end(each, 'PRODUCT_DISABLED')
      else if (each.acceptedVersion !== product.version) this.end(each, 'CONFIG_CHANGED')
    }
  }

  show(product: AutoProduct, userId: number) {
    return {
      id: product.id,
      productCode: product.code,
      zoneName: product.zone,
      name: product.name,
      imageUrl: product.image,
      description: product.description,
      price: product.price,
      priceAssetCode: 'CANDY',
      winInterval: product.winInterval,
      firstWin: product.firstWin,
      rewards: { win: payoutOf(product, true), lose: payoutOf(product, false) },
      enabled: product.isEnabled,
      version: product.version,
      sortOrder: product.sortOrder,
      dailyLimit: DAILY_LIMIT,
      myProgress: this.progress(product, userId),
    }
  }

  private progress(product: AutoProduct, userId: number) {
    const { today } = this.world.clock
    const own = this.find(userId, product)
    // After midnight the stored count may still be yesterday's. With fifteen runs yesterday and
    // none yet today, this gives 0, and 15 remain.
    const todayCount = own?.day === today ? own.runsOfDay : 0
    return {
      status: own?.status ?? 'NOT_STARTED',
      totalCount: own?.runs ?? 0,
      winCount: own?.wins ?? 0,
      todayCount,
      todayRemaining: DAILY_LIMIT - todayCount,
      nextWinningSequence: nextWin(product, own?.runs ?? 0),
      businessDate: today,
      acceptedVersion: own?.acceptedVersion ?? null,
      nextRunAt: own?.nextRunAt ? isoTime(own.nextRunAt) : null,
    }
  }

  private find(userId: number, product: AutoProduct) {
    // Products are compared as objects, so the product must come from the same catalogue as the
    // one that was started.
    return this.all.find(each => each.user.id === userId && each.product === product)
  }

  private add(user: User, product: AutoProduct): Participation {
    const added: Participation = {
      id: this.world.newLongId(),
      user,
      product,
      status: 'NOT_STARTED',
      acceptedVersion: product.version,
      runs: 0,
      wins: 0,
      day: this.world.clock.today,
      runsOfDay: 0,
      nextRunAt: null,
      // Lets end call it without a check even before anything is planned.
      callOff: () => undefined,
    }
    this.all.push(added)
    return added
  }

  /**
   * Every way of stopping goes through here. The job is called off before the status changes, as a
   * run does not look at the status itself.
   */
  private end(participation: Participation, status: Status) {
    participation.callOff()
    participation.status = status
    participation.nextRunAt = null
    this.world.syncHome(participation.user.id)
  }

  /** The next run comes in a minute, or after midnight when the day's runs are used up. */
  private plan(participation: Participation) {
    const { clock, agenda, fast } = this.world
    // The day must match too: fifteen runs on an earlier day do not hold back a restart today.
    const isDayFull = participation.day === clock.today && participation.runsOfDay === DAILY_LIMIT
    const at = isDayFull ? momentOf(addDays(clock.today, 1)) : clock.now() + (fast ? 5 * SECOND : MINUTE)
    participation.nextRunAt = at
    participation.callOff = agenda.at(at, () => this.run(participation))
  }

  private run(participation: Participation) {
    const { clock, wallets } = this.world
    const { user, product } = participation
    // Stands before the counters, so a run that cannot be paid for leaves no trace in them. A
    // balance equal to the price is enough.
    if (wallets.of(user.id, 'CANDY').available.isBelow(product.price)) {
      return this.end(participation, 'INSUFFICIENT_BALANCE')
    }
    // Resets the count before it is raised, so the run at midnight is number 1 of its day, not 16.
    if (participation.day !== clock.today) {
      participation.day = clock.today
      participation.runsOfDay = 0
    }
    participation.runsOfDay++
    const sequence = ++participation.runs
    const won = isWinning(product, sequence)
    if (won) participation.wins++
    // The counters are already raised, since settling reads the run's number from them. Planning
    // follows because it needs the new daily count.
    this.settle(participation, won)
    this.plan(participation)
  }

  private settle(participation: Participation, won: boolean) {
    const { clock, wallets } = this.world
    const { user, product, runs, runsOfDay } = participation
    const { player, parent, grandparent } = payoutOf(product, won)
    // One id for the draw and the business number of all three wallet entries, which ties them
    // together.
    const id = this.world.newLongId()
    const book = (asset: 'CANDY' | 'COUPON', amount: Dec, changeType: string, description: string) =>
      wallets.book(user.id, asset, amount, { changeType, description, sourceType: 'AI', businessNo: `AUTO-${id}` })

    // The price goes out in full before the reward comes in. A lost run at 32.9 costs 32.9 and
    // returns 19.74 candy and 14.805 coupons, so the candy falls by 13.16.
    book('CANDY', product.price.negated(), 'AI_AUTO_JOIN', `AI 购第 ${runs} 次参与`)
    const result = `AI 购第 ${runs} 次${won ? '中奖' : '未中奖'}到账`
    book('CANDY', player.candy, 'AI_AUTO_REWARD', result)
    book('COUPON', player.coupon, 'AI_AUTO_REWARD', result)
    this.world.use(promotion).ranAutomatically(user, {
      name: product.name,
      imageUrl: product.image,
      sequence: BigInt(runs),
      won,
      parent: { CANDY: parent.candy, COUPON: parent.coupon },
      grandparent: { CANDY: grandparent.candy, COUPON: grandparent.coupon },
    })
    // The product is written out as text now, so later changes of price or version do not alter
    // old draws. The next run is not planned yet, so the text still holds the time of this one.
    this.draws.push({
      id,
      participation,
      sequence: runs,
      day: clock.today,
      dailyNo: runsOfDay,
      won,
      price: dec(product.price),
      candy: player.candy,
      coupon: player.coupon,
      at: clock.now(),
      config: writeJson(this.show(product, user.id)),
    })
  }
}

/**
 * The field names are in snake case here, unlike those of the product view, because the reader of
 * draws expects them so.
 */
export const showDraw = (draw: Draw) => ({
  id: draw.id,
  subscription_id: draw.participation.id,
  user_id: draw.participation.user.id,
  product_id: draw.participation.product.id,
  sequence_no: draw.sequence,
  play_date: draw.day,
  daily_no: draw.dailyNo,
  won: draw.won,
  price: draw.price,
  candy_reward: draw.candy,
  coupon_reward: draw.coupon,
  created_at: isoTime(draw.at),
  config_json: draw.config,
})

/*
 * Keeps each user's level, steps of the day and claims in memory, and applies the rules for
 * activating, walking, claiming and upgrading. A user is activated with a code, walks until the
 * steps of the level are reached, claims once a day, and may pay equity for the next level.
 * Rewards and costs go through the world's wallets, and listeners hear of each claim after it has
 * been booked.
 */
import { addDays, dec, refuse, type Day, type Dec, type User, type World } from '../../kit'
import { ActivationCodes } from './activationCodes'
import { MAX_LEVEL, termsOf } from './levels'

export interface Claim {
  date: Day
  at: number
  reward: Dec
  /**
   * Level and steps as they were at the moment of the claim; a later upgrade or walk does not
   * change them.
   */
  level: number
  steps: number
}

interface Walker {
  /** 0 until activated. */
  level: number
  /** The last day with steps, and their number. */
  day: Day
  steps: number
  /** Oldest first. */
  claims: Claim[]
}

/** Who has which level, walks how far, and has claimed what. */
export class Walks {
  readonly codes: ActivationCodes
  private readonly walkers = new Map<number, Walker>()
  private readonly claimListeners: ((user: User, claim: Claim) => void)[] = []

  constructor(private readonly world: World) {
    this.codes = new ActivationCodes(world)
  }

  levelOf(userId: number) {
    return this.of(userId).level
  }

  setLevel(userId: number, level: number) {
    this.of(userId).level = level
  }

  claims(userId: number): readonly Claim[] {
    return this.of(userId).claims
  }

  /** Calls back after every claim, from the first one on. */
  onClaim(listener: (user: User, claim: Claim) => void) {
    this.claimListeners.push(listener)
  }

  /**
   * Searches from the end, since claims are kept oldest first and the day asked for is often a
   * recent one.
   */
  claimOn(userId: number, day: Day) {
    return this.of(userId).claims.findLast(claim => claim.date === day)
  }

  /** A member counts as effective after a claim today or yesterday. */
  isEffective(userId: number) {
    const last = this.of(userId).claims.at(-1)
    // Days are compared as text, which works because year, month and day stand in that order. With
    // today the 10th, a last claim on the 9th still counts and one on the 8th does not.
    return last !== undefined && last.date >= addDays(this.world.clock.today, -1)
  }

  stepsToday(userId: number) {
    const { day, steps } = this.of(userId)
    // Nothing resets the count at midnight; steps kept for another day simply read as 0.
    return day === this.world.clock.today ? steps : 0
  }

  /** A day's count never falls. */
  walk(userId: number, steps: number) {
    // A report of 3000 after one of 5000 leaves 5000. On a new day stepsToday is 0, so the first
    // report stands as it is.
    const most = Math.max(steps, this.stepsToday(userId))
    Object.assign(this.of(userId), { day: this.world.clock.today, steps: most })
  }

  claim(user: User): Claim {
    const { level, claims } = this.of(user.id)
    const { clock, wallets } = this.world
    if (level === 0) refuse('FORBIDDEN', '请先激活人物')
    if (this.claimOn(user.id, clock.today)) refuse('CONFLICT', '今日奖励已领取')
    const steps = this.stepsToday(user.id)
    const { required_steps, daily_reward } = termsOf(level)
    if (steps < required_steps) refuse('INVALID_ARGUMENT', '今日步数尚未达标')
    const claim = { date: clock.today, at: clock.now(), reward: daily_reward, level, steps }
    claims.push(claim)
    wallets.book(user.id, 'EQUITY', daily_reward, {
      changeType: 'MOVEMENT_REWARD',
      description: '运动奖励',
      sourceType: 'MOVEMENT',
    })
    // Runs after the claim is kept and the reward is booked, so a listener that asks Walks already
    // finds the claim.
    for (const listener of this.claimListeners) listener(user, claim)
    return claim
  }

  activate(user: User, codeText: string) {
    const code = this.codes.unused(codeText)
    if (code.personal && code.ownerId !== user.id) refuse('FORBIDDEN', '该激活码仅限持有人本人使用')
    if (this.levelOf(user.id) > 0) refuse('CONFLICT', '人物已激活')
    // Reached only when every check has passed, so a refused activation does not use up the code.
    this.codes.use(code, user.id)
    this.setLevel(user.id, 1)
    this.world.syncHome(user.id)
  }

  /** A claim made earlier that day stays as it was paid. */
  upgrade(user: User, expectedLevel: number) {
    const level = this.levelOf(user.id)
    if (level === 0) refuse('FORBIDDEN', '请先激活人物')
    // The user agreed to the price shown for expectedLevel; if the level has moved since, the
    // price is another one and the upgrade is refused.
    if (level !== expectedLevel) refuse('CONFLICT', '人物等级已变化，请刷新后重试')
    if (level >= MAX_LEVEL) refuse('CONFLICT', '人物已满级')
    // The price stands with the level to be reached, not the present one: from 7 to 8 it is that
    // of level 8, 112.
    const { upgrade_cost: cost } = termsOf(level + 1)
    this.world.wallets.book(user.id, 'EQUITY', cost.negated(), {
      changeType: 'MOVEMENT_UPGRADE',
      description: '人物升级',
      sourceType: 'MOVEMENT',
    })
    // Comes after the booking, so a payment that is refused leaves the level as it was.
    this.setLevel(user.id, level + 1)
    return { level: level + 1, cost }
  }

  home(userId: number) {
    const { clock, wallets } = this.world
    const level = this.levelOf(userId)
    const steps = this.stepsToday(userId)
    const claim = this.claimOn(userId, clock.today)
    // Before activation the terms of level 1 are used, so the user sees 3100 required steps, while
    // the reward is still shown as 0.
    const { required_steps: requiredSteps, daily_reward } = termsOf(Math.max(level, 1))
    return {
      activated: level > 0,
      status: level === 0 ? 'LOCKED' : claim ? 'CLAIMED' : steps >= requiredSteps ? 'CLAIMABLE' : 'WALKING',
      level,
      maxLevel: MAX_LEVEL,
      steps,
      requiredSteps,
      dailyReward: level > 0 ? daily_reward : dec(0),
      businessDate: clock.today,
      wallets: wallets.list(userId),
      nextLevel: level < MAX_LEVEL ? termsOf(level + 1) : null,
      claimed: claim !== undefined,
      claim: claim ? { reward: claim.reward } : null,
      serverTime: clock.iso(),
    }
  }

  /**
   * Makes the walker at the first question, even a mere read, so an unknown user counts as level 0
   * without steps. Callers get the kept object itself, and changes to it last.
   */
  private of(userId: number): Walker {
    const known = this.walkers.get(userId)
    if (known) return known
    const walker = { level: 0, day: '', steps: 0, claims: [] }
    this.walkers.set(userId, walker)
    return walker
  }
}

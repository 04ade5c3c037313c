/*
 * Defines what can be bet on in a race and what it pays. readChoice turns the fields of a command
 * into a mode and an option counted from zero, showChoice turns that back into what the app reads,
 * and settleStake compares a choice with the final ranking. checkLimit and checkRules refuse by
 * throwing, so they belong before anything is booked.
 */
import { Dec, dec, refuse, type Call } from '../../../kit'
import { betAssets, betConfig } from '../stakes'

export const CARS = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10]
const RULE_VERSION = 'zav-10-v3'
const MOST_ON_AN_OPTION = dec(2000)

export const MODES = ['champion', 'size', 'parity', 'top3'] as const
export type Mode = (typeof MODES)[number]

/**
 * The order matters: hasWon computes the winning index, 0 for small or odd and 1 for big or even.
 */
const SIDES = { size: ['small', 'big'], parity: ['odd', 'even'] } as const
const MULTIPLIERS: Record<Mode, string> = { champion: '9.5', size: '1.9', parity: '1.9', top3: '3.1' }

export interface Choice {
  readonly mode: Mode
  /** The place in the lists of the mode. */
  readonly option: number
}

const isSideMode = (mode: Mode): mode is 'size' | 'parity' => mode === 'size' || mode === 'parity'
const optionsOf = (mode: Mode) => (isSideMode(mode) ? 2 : CARS.length)

/** Something for each option of each mode. */
export const byOption = <T>(value: (choice: Choice) => T) =>
  Object.fromEntries(
    MODES.map(mode => [mode, Array.from({ length: optionsOf(mode) }, (_, option) => value({ mode, option }))]),
  )

/**
 * Options count from zero but cars from one, so option 2 is shown as runner 3. Of runnerId and
 * side, one is null.
 */
export const showChoice = ({ mode, option }: Choice) => ({
  mode,
  runnerId: isSideMode(mode) ? null : option + 1,
  side: isSideMode(mode) ? SIDES[mode][option] : null,
})

export const readChoice = ({ input }: Call): Choice => {
  const mode = MODES.find(known => known === input.fields.mode) ?? refuse('GAME_PROTOCOL_INVALID', '玩法不存在')
  // The inverse of showChoice: runner 3 becomes option 2.
  if (!isSideMode(mode)) return { mode, option: input.integer('runnerId', 1, CARS.length) - 1 }
  return { mode, option: SIDES[mode].findIndex(side => side === input.oneOf<string>('side', SIDES[mode])) }
}

const hasWon = ({ mode, option }: Choice, ranking: readonly number[]) => {
  const [champion = 0] = ranking
  if (mode === 'champion') return champion === option + 1
  if (mode === 'top3') return ranking.slice(0, 3).includes(option + 1)
  // Champion 7 gives 1 for size, which is big, and 0 for parity, which is odd. Champion 5 still
  // counts as small.
  return option === (mode === 'size' ? Number(champion > 5) : Number(champion % 2 === 0))
}

export interface Stake extends Choice {
  amount: Dec
}

/** What a stake brings; a race that was called off gives it back. */
export const settleStake = ({ amount, ...choice }: Stake, ranking: readonly number[] | null) => {
  // Stays null for a race without a ranking, which keeps called off apart from lost.
  const won = ranking && hasWon(choice, ranking)
  const multiplier = MULTIPLIERS[choice.mode]
  // The multiplier includes the stake itself: 10 on size pays 19, a profit of 9.
  const payout = won ? amount.times(multiplier).cut(8) : Dec.zero
  return { ...choice, amount, multiplier, won, payout, refund: ranking ? Dec.zero : amount }
}
export type SettledStake = ReturnType<typeof settleStake>

export const checkLimit = (total: Dec) => {
  // Expects the total including the new bet; exactly 2000 is still allowed.
  if (total.isAbove(MOST_ON_AN_OPTION)) refuse('GAME_BET_LIMIT_REACHED', '该选项已达投入上限')
}

export const checkRules = ({ input }: Call) => {
  if (input.text('ruleVersion') !== RULE_VERSION) refuse('CONFLICT', '规则已更新')
}

export const raceConfig = {
  runnerIds: CARS,
  modes: MODES,
  assetCodes: betAssets.allowedAssets,
  betAmounts: betConfig.betAmounts,
  allowCustomBetAmount: false,
  payoutMultipliers: MULTIPLIERS,
  sides: SIDES,
  ruleVersion: RULE_VERSION,
  limits: byOption(() => MOST_ON_AN_OPTION),
}

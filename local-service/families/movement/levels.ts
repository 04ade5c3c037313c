import { dec } from '../../kit'

export const MAX_LEVEL = 50

const makeTerms = (level: number) => ({
  level,
  required_steps: 3000 + 100 * level,
  upgrade_cost: level === 1 ? dec(0) : dec(level * (level - 1) * 2),
  daily_reward: dec(level).times('0.8').plus('0.2'),
})

export const allTerms = Array.from({ length: MAX_LEVEL }, (_, index) => makeTerms(index + 1))

/** What a level from 1 to 50 asks and gives; amounts are equity. */
export const termsOf = (level: number) => allTerms[level - 1] ?? makeTerms(level)

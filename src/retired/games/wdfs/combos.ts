/*
 * Names the card combos of WDFS and tells whether a hand of cards forms a given one.
 */
import type { WdfsCard } from './fieldRules'

export const WDFS_COMBOS = [
  'single',
  'pair',
  'triple',
  'bomb',
  'straight4',
  'straight5',
  'straight6',
  'straight7',
  'straight8',
  'pairs2',
  'pairs3',
  'pairs4',
  'airplane',
] as const
export type WdfsCombo = (typeof WDFS_COMBOS)[number]

/** How many ranks in a row a combo needs, and how many cards of each. */
const shapeOf = (combo: WdfsCombo): [ranks: number, cardsOfEach: number] => {
  switch (combo) {
    case 'single':
      return [1, 1]
    case 'pair':
      return [1, 2]
    case 'triple':
      return [1, 3]
    case 'bomb':
      return [1, 4]
    case 'airplane':
      return [2, 3]
    default:
      // The last digit is the number of ranks: straight5 gives 5 ranks of one card, pairs3 gives 3
      // ranks of two.
      return [Number(combo.slice(-1)), combo.startsWith('pairs') ? 2 : 1]
  }
}

export const formsCombo = (cards: readonly WdfsCard[], combo: WdfsCombo) => {
  const [ranks, cardsOfEach] = shapeOf(combo)
  const sorted = cards.map(({ rank }) => rank).sort((a, b) => a - b)
  const [lowest = 0] = sorted
  // For pairs2, the ranks 4, 4, 5, 5 have offsets 0, 0, 1, 1 from the lowest, which is each index
  // divided by 2 and rounded down. No cards at all pass this test but fail the length check.
  const isRun = sorted.every((rank, index) => rank === lowest + Math.floor(index / cardsOfEach))
  return cards.length === ranks * cardsOfEach && isRun
}

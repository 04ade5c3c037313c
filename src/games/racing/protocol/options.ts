/*
 * Defines what can be bet on for each number of cars and reads choices, amounts per option and
 * finishing orders by those rules. Modes choose either a car or a side, and `isSideMode` decides
 * which; list lengths, allowed fields and list positions follow from that. The functions keep no
 * state and throw through `ensure` when data breaks a rule.
 */
import type { AmountText } from '#/core/backend/walletAmounts'

import { addUp, ensure, isDecimal, type RaceFields, raceFields } from './raceFields'

/** Races have ten cars. Those of earlier days had six; they can still be looked at. */
export type RunnerCount = 6 | 10

export const dfjcModes = ['champion', 'size', 'parity', 'top3'] as const
export type DfjcMode = (typeof dfjcModes)[number]
export type AnyDfjcMode = DfjcMode | 'not-champion'

const sixRunnerModes = ['champion', 'not-champion'] as const

export const modesOf = (count: RunnerCount): readonly AnyDfjcMode[] => (count === 10 ? dfjcModes : sixRunnerModes)

export const dfjcSides = { size: ['small', 'big'], parity: ['odd', 'even'] } as const
export type SideMode = keyof typeof dfjcSides
export type DfjcSide = (typeof dfjcSides)[SideMode][number]

export const isSideMode = (mode: AnyDfjcMode): mode is SideMode => mode === 'size' || mode === 'parity'

/**
 * Side modes have two options; the others have one per car, so `top3` with ten cars has ten.
 */
const optionCount = (mode: AnyDfjcMode, count: RunnerCount) => (isSideMode(mode) ? 2 : count)

/** The amounts of each mode, by option. */
export type OptionAmounts = Record<DfjcMode, AmountText[]> & { 'not-champion'?: AmountText[] }

export const readOptionAmounts = (value: unknown, count: RunnerCount): OptionAmounts => {
  const row = raceFields(value, 'totals')
  // With six cars, `size`, `parity` and `top3` stay empty and `not-champion` is added by the loop.
  const amounts: OptionAmounts = { champion: [], size: [], parity: [], top3: [] }
  for (const mode of modesOf(count)) {
    const list = row.values(mode)
    ensure(list.length === optionCount(mode, count) && list.every(isDecimal), mode)
    amounts[mode] = list
  }
  return amounts
}

/** What one player has put on each option of a round. */
export const readPrivateTotals = (row: RaceFields, count: RunnerCount) => {
  const totals = readOptionAmounts(row.record.totals, count)
  const totalBetAmount = row.decimal('totalBetAmount')
  // Sums by value, not by text: a stake of '10' fits a total of '10.000'. Empty lists add nothing.
  ensure(addUp(Object.values(totals).flat(), totalBetAmount), 'totalBetAmount')
  return { totals, totalBetAmount }
}

export interface DfjcSelection {
  runnerId: number | null
  side: DfjcSide | null
}

/**
 * A choice has a car or a side, not both. The field that does not belong may be missing or null,
 * and comes back as null.
 */
export const readSelection = (row: RaceFields, mode: AnyDfjcMode, count: RunnerCount): DfjcSelection => {
  if (isSideMode(mode)) {
    ensure(row.isAbsent('runnerId'), 'runnerId')
    return { runnerId: null, side: row.oneOf<DfjcSide>('side', dfjcSides[mode]) }
  }
  ensure(row.isAbsent('side'), 'side')
  return { runnerId: row.integer('runnerId', 1, count), side: null }
}

/** The place of a choice in the lists of its mode. */
export const optionIndex = ({ runnerId, side }: DfjcSelection): number =>
  runnerId === null ? Number(side === 'big' || side === 'even') : runnerId - 1

/** Cars in an order, each once. */
export const readRanking = (list: unknown, expected?: RunnerCount): number[] => {
  ensure(Array.isArray(list), 'ranking')
  // Without an expected number, both six and ten are accepted.
  ensure(expected ? list.length === expected : list.length === 6 || list.length === 10, 'runner count')
  const seen = new Set<number>()
  for (const id of list) {
    // The list's own length is the highest car number. As no car may repeat, the list then holds
    // each car from 1 up exactly once.
    ensure(Number.isInteger(id) && id >= 1 && id <= list.length, 'runnerId')
    ensure(!seen.has(id), 'duplicate runner')
    seen.add(id)
  }
  return list
}

/*
 * Turns bet modes, currencies and selections into words and pictures, and checks that a selection
 * fits its mode.
 */
import { type AnyDfjcMode, type DfjcMode, dfjcSides, isSideMode } from './protocol/options'
import { racingArt, racingCarById } from './racingAssets'

export const MODE_LABELS: Record<DfjcMode, string> = {
  champion: '猜冠军',
  size: '猜大小',
  parity: '猜单双',
  top3: '猜前 3 名',
}

export const CURRENCY_LABELS = { CANDY: '糖果', GOLD: '金币' } as const

/** The pictures of each mode's tab: not selected, selected. */
export const modeArt = {
  champion: [racingArt.betWinner, racingArt.betWinnerSelected],
  size: [racingArt.betSize, racingArt.betSizeSelected],
  parity: [racingArt.betParity, racingArt.betParitySelected],
  top3: [racingArt.betTop3, racingArt.betTop3Selected],
} as const

/** A car by its number, or a side. */
export type Selection = number | string

const sideNames = new Map<Selection, string>([
  ['small', '小（1—5）'],
  ['big', '大（6—10）'],
  ['odd', '单号'],
  ['even', '双号'],
])

/**
 * Sides are looked up first. Anything else is read as a car number: 7 gives "7 号" and the car's
 * name, or just "7 号" if no car is found.
 */
export const selectionName = (selection: Selection): string =>
  sideNames.get(selection) ?? `${selection} 号${racingCarById(selection)?.name ?? ''}`

export const validSelection = (mode: AnyDfjcMode | string, selection: unknown): boolean => {
  // No conversion before the integer test, so 3 passes while the string '3' fails.
  if (mode === 'champion' || mode === 'top3')
    return Number.isInteger(selection) && Number(selection) >= 1 && Number(selection) <= 10
  // An unknown mode ends here, before it is used to index `dfjcSides`.
  if (!isSideMode(mode as AnyDfjcMode)) return false
  return (dfjcSides[mode as 'size' | 'parity'] as readonly unknown[]).includes(selection)
}

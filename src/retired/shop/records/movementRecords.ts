/*
 * Defines the rows that the old pages draw and turns a link's filter into a record kind.
 */
import type { DisplayAsset } from '#/ui/amount/displayAsset'

export interface MovementRecord {
  readonly id: string
  /**
   * Tied to the text table, so a kind without a label does not compile.
   */
  readonly kind: keyof typeof RECORD_KIND_TEXTS
  readonly asset: DisplayAsset
  readonly direction: 'in' | 'out'
  readonly amount: string
  readonly detail: string
  readonly date: string
  readonly status: string
}

export interface MovementLevelRow {
  readonly level: number
  readonly steps: string
  readonly cost: string
  readonly reward: string
}

export const RECORD_KIND_TEXTS = {
  claim: '股权领取',
  contribution: '永久投入',
  transfer: '转赠收发',
  dividend: '激励分红',
} as const

/** Older links name the kinds in the plural. */
const FILTER_ALIASES: Record<string, string | undefined> = {
  claims: 'claim',
  contributions: 'contribution',
  transfers: 'transfer',
}

/**
 * 'claims' gives 'claim'; a name without an alias, such as 'dividend', is returned unchanged.
 */
export const recordFilter = (filter = 'all') => FILTER_ALIASES[filter] ?? filter

import { assetToScaledUnits, replaceDailyRateContribution, scaledUnitsToAsset } from '#/core/backend/walletAmounts'
import { isRecord, isWhole } from '#/core/read/fields'
import { parseInstant } from '#/core/time/instant'

import type { CardSummary, FriendCountSummary, ProductionRateSummary } from '../types'

export interface HomeSummary {
  revision: number
  serverTime: string
  productionRate: ProductionRateSummary
  mineProductionRate: ProductionRateSummary
  friendCount: FriendCountSummary
  mineFriendCount: FriendCountSummary
  card: CardSummary
}

const PARTS = ['ownDailyRate', 'directDailyRate', 'indirectDailyRate', 'congVeinDailyRate', 'zeroRunDailyRate'] as const

const hasTexts = (value: unknown, names: readonly string[]) =>
  isRecord(value) && names.every(name => typeof value[name] === 'string')
const hasCounts = (value: unknown, names: readonly string[]) =>
  isRecord(value) && names.every(name => isWhole(value[name]))

const isRate = (value: unknown) => hasTexts(value, [...PARTS, 'totalDailyRate'])
const isFriendCount = (value: unknown) => hasCounts(value, ['direct', 'indirect', 'total'])
const isCard = (value: unknown) =>
  hasTexts(value, ['productCode', 'price', 'baseDailyRate']) &&
  hasCounts(value, ['cycleDays', 'maxActiveCount', 'activatableCount'])

export const readHomeSummary = (data: unknown): HomeSummary | null => {
  const isValid =
    isRecord(data) &&
    isWhole(data.revision) &&
    !Number.isNaN(parseInstant(data.serverTime, '+08:00')) &&
    isRate(data.productionRate) &&
    isRate(data.mineProductionRate) &&
    isFriendCount(data.friendCount) &&
    isFriendCount(data.mineFriendCount) &&
    isCard(data.card)
  return isValid ? (data as unknown as HomeSummary) : null
}

const CATEGORY_RATES = { OWN: 'ownDailyRate', DIRECT: 'directDailyRate', INDIRECT: 'indirectDailyRate' } as const

export const categoryRate = (category: unknown) =>
  typeof category === 'string' && Object.hasOwn(CATEGORY_RATES, category)
    ? CATEGORY_RATES[category as keyof typeof CATEGORY_RATES]
    : null

/** A production rate in which one category has a new value; the total follows. */
export const withCategoryRate = (
  rate: Partial<ProductionRateSummary> | null | undefined,
  field: (typeof CATEGORY_RATES)[keyof typeof CATEGORY_RATES],
  newRate: string,
): ProductionRateSummary => {
  const { ownDailyRate = '0', directDailyRate = '0', indirectDailyRate = '0' } = rate ?? {}
  const { congVeinDailyRate = '0', zeroRunDailyRate = '0' } = rate ?? {}
  const parts = { ownDailyRate, directDailyRate, indirectDailyRate, congVeinDailyRate, zeroRunDailyRate }
  const sum = () => scaledUnitsToAsset(PARTS.reduce((total, part) => total + assetToScaledUnits(parts[part]), 0n))
  const totalDailyRate = replaceDailyRateContribution(rate?.totalDailyRate ?? sum(), parts[field], newRate)
  return { ...rate, ...parts, [field]: newRate, totalDailyRate }
}

/*
 * Reads the money side of a round from an untyped row and lets it through only if the figures
 * agree with each other. Amounts are compared as exact scaled integers, but the texts are handed
 * on as they came. readCloudParticipation builds on readCloudAmounts and adds the checks on the
 * user's entries. Both return undefined for a round without these fields and throw one and the
 * same message for one that is incomplete or contradictory.
 */
import { decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { isWhole } from '#/core/read/fields'
import type { Row } from './values'

/** How far a round is filled, in candy, and the signed-in user's part of it; texts as the server wrote them. */
export interface CloudAmounts {
  readonly unitPrice: AmountText
  readonly targetAmount: AmountText
  readonly joinedAmount: AmountText
  readonly remainingAmount: AmountText
  readonly progressPercent: AmountText
  readonly myAmount: AmountText
  readonly myQuantity: number
}

export interface CloudParticipation extends CloudAmounts {
  readonly myEntryCount: number
  readonly myEntriesTruncated: boolean
  readonly myWon: boolean
}

const AMOUNTS = [
  'unitPrice',
  'targetAmount',
  'joinedAmount',
  'remainingAmount',
  'progressPercent',
  'myAmount',
] as const satisfies (keyof CloudAmounts)[]

/** A round lists at most this many entries of the user. */
const LISTED_ENTRIES = 50
const WHOLE_PERCENT = decimalUnits('100')

/**
 * Typed as never, so it can stand in a conditional without widening the type of the result.
 */
const fail = (): never => {
  throw new Error('云购金额信息尚未同步，请刷新后重试。')
}

/** None of the fields means that the item sells one fixed share to each user; anything between all and none fails. */
export const readCloudAmounts = (row: Row): CloudAmounts | undefined => {
  const { myQuantity } = row
  // A null isn't an absent field: it goes on to the checks below and fails there.
  if (myQuantity === undefined && AMOUNTS.every(name => row[name] === undefined)) return undefined

  const amount = (name: (typeof AMOUNTS)[number]) => {
    const value = row[name]
    return typeof value === 'string' ? value : fail()
  }
  const amounts = {
    unitPrice: amount('unitPrice'),
    targetAmount: amount('targetAmount'),
    joinedAmount: amount('joinedAmount'),
    remainingAmount: amount('remainingAmount'),
    progressPercent: amount('progressPercent'),
    myAmount: amount('myAmount'),
    myQuantity: isWhole(myQuantity) ? myQuantity : fail(),
  }
  const unitPrice = decimalUnits(amounts.unitPrice)
  const target = decimalUnits(amounts.targetAmount)
  const joined = decimalUnits(amounts.joinedAmount)
  const remaining = decimalUnits(amounts.remainingAmount)
  const progress = decimalUnits(amounts.progressPercent)
  const mine = decimalUnits(amounts.myAmount)
  // With a unit price of 2, a target of 100 and 40 joined, 60 must remain, and 3 shares must cost
  // exactly 6. The percentage is only held to 100 and isn't compared with joined and target.
  const addsUp =
    unitPrice > 0n &&
    target > 0n &&
    joined <= target &&
    remaining === target - joined &&
    mine <= joined &&
    progress <= WHOLE_PERCENT &&
    BigInt(amounts.myQuantity) * unitPrice === mine
  return addsUp ? amounts : fail()
}

export const readCloudParticipation = (round: Row): CloudParticipation | undefined => {
  const amounts = readCloudAmounts(round)
  if (!amounts) return undefined
  const { myEntryCount, myEntriesTruncated, myWon } = round
  if (!isWhole(myEntryCount) || typeof myEntriesTruncated !== 'boolean' || typeof myWon !== 'boolean') return fail()
  // 50 entries must come with the truncated flag false and 51 with true. Entries and shares are
  // either both zero or both not.
  const fits =
    myEntriesTruncated === myEntryCount > LISTED_ENTRIES && (myEntryCount === 0) === (amounts.myQuantity === 0)
  return fits ? { ...amounts, myEntryCount, myEntriesTruncated, myWon } : fail()
}

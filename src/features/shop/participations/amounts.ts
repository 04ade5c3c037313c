/*
 * Turns the amounts and day counts of plans and participations into the texts and conditions that
 * the pages show. Amounts arrive as decimal text and are compared and subtracted as bigint units,
 * which avoids the rounding of floating point.
 */
import { decimalText, decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'

import type { BenefitPlan, ParticipationEntry } from '../commerceReaders'

export const isAboveZero = (amount: AmountText) => decimalUnits(amount) > 0n

/**
 * Expects `paid` to be no more than `total`; there is no clamp at zero.
 */
export const remaining = (total: AmountText, paid: AmountText) => decimalText(decimalUnits(total) - decimalUnits(paid))

const both = (candy: AmountText, coupon: AmountText, hasCoupon: boolean) =>
  `${candy} 糖果${hasCoupon ? ` + ${coupon} 购物券` : ''}`

export const paidText = ({ paidCandy, paidCoupon }: ParticipationEntry) =>
  both(paidCandy, paidCoupon, isAboveZero(paidCoupon))

/**
 * Asks the total whether coupons belong to the plan, so a plan with 0 of 5 coupons paid still
 * names them.
 */
export const planPaidText = ({ candyPaid, couponPaid, couponTotal }: BenefitPlan) =>
  both(candyPaid, couponPaid, isAboveZero(couponTotal))

export const planRemainingText = ({ candyTotal, candyPaid, couponTotal, couponPaid }: BenefitPlan) =>
  both(remaining(candyTotal, candyPaid), remaining(couponTotal, couponPaid), isAboveZero(couponTotal))

export const isPaidOut = ({ paidDays, days }: BenefitPlan) => paidDays >= days

export const planResult = ({ result }: BenefitPlan) => (result === 'WIN' ? '成功权益' : '未成功返还')

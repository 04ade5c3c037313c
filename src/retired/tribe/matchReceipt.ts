/*
 * Checks a receipt against the journal entry it should answer and throws RECEIPT_MISMATCH when
 * they disagree. Action and request ID are compared first, then whatever the action calls for.
 * Entries without fireTradeAmountUnit or claimMode skip the extra checks of BUY_FIRE and
 * CLAIM_HIDE.
 */
import { compareTribeAmounts, isAboveZero, previewMarketPurchase } from './amounts'
import type { TribeJournalEntry } from './journal'
import { TribeOperationError } from './operation'
import type { TribeReceipt } from './receipts'

/**
 * Compares by value, so "1.0" equals "1". A missing side never matches, not even another missing
 * one.
 */
const isEqual = (one: string | undefined, other: string | undefined) =>
  one !== undefined && other !== undefined && compareTribeAmounts(one, other) === 0

/** What the receipt gets wrong about the request, as the user's text begins; null when it answers the request. */
const mismatch = ({ payload, fireTradeAmountUnit, claimMode }: TribeJournalEntry, receipt: TribeReceipt) => {
  const { requestId, cardId, listingId, quantity, unitPrice, amount } = payload
  const other = '操作回执与原请求不符，请使用原请求重新核对'
  if (receipt.action !== payload.action || receipt.requestId !== requestId) return other
  // Switching on the receipt's action, already known to equal the request's, narrows the receipt
  // to the fields of that action.
  switch (receipt.action) {
    case 'ACTIVATE':
      return receipt.cardId === cardId ? null : other
    case 'CANCEL':
    case 'BUY':
      if (receipt.listingId !== listingId) return '挂单回执与原请求不符，请使用原请求重新核对'
      if (receipt.action === 'CANCEL') return null
      // The cost is worked out again and must agree to the last unit: 0.00000001 at 0.5 costs
      // 0.00000001, because it is rounded up.
      return isEqual(receipt.quantity, quantity) &&
        isEqual(receipt.unitPrice, unitPrice) &&
        isEqual(receipt.gemAmount, previewMarketPurchase(quantity, unitPrice))
        ? null
        : '成交数量或价格与原请求不符，请使用原请求重新核对'
    case 'LIST':
      return isEqual(receipt.quantity, quantity) && isEqual(receipt.unitPrice, unitPrice)
        ? null
        : '成交数量或价格与原请求不符，请使用原请求重新核对'
    case 'BUY_FIRE': {
      const isPaid = isAboveZero(receipt.assetAmount) && isAboveZero(receipt.gemAmount) && !isAboveZero(receipt.feeGem)
      if (fireTradeAmountUnit && !(isPaid && isEqual(receipt.assetAmount, amount)))
        return '购买回执不符，请使用原请求核对'
      return null
    }
    case 'CLAIM_HIDE': {
      const { claimedHide, claimedWorkshopHide, claimedContributionHide, hasMore } = receipt
      // The whole claim must come from the workshop, with nothing left over. The contribution has
      // to be present and zero; leaving it out fails.
      const isSeparate =
        !hasMore &&
        isAboveZero(claimedHide) &&
        isEqual(claimedWorkshopHide, claimedHide) &&
        isEqual(claimedContributionHide, '0')
      return claimMode && !isSeparate ? '领取回执不符，请使用原请求核对' : null
    }
    // For the remaining actions a matching action and request ID are enough.
    default:
      return null
  }
}

/** Only a receipt that answers the very request proves that it was carried out. */
export const assertMatchingReceipt = (entry: TribeJournalEntry, receipt: TribeReceipt) => {
  const text = mismatch(entry, receipt)
  if (text) throw new TribeOperationError('RECEIPT_MISMATCH', text)
}

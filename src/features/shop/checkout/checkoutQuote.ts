import { decimalText, decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { isAmount, isWhole } from '#/core/read/fields'

import type { ShippingAddress, ShopProduct, SpendableBalances } from '../commerceReaders'
import { paymentCurrency } from '../paymentCurrency'

const MOST_PIECES = 9999

export interface CheckoutGoods {
  readonly product: ShopProduct
  /** A flash sale sells one piece to each user. */
  readonly kind: 'NORMAL' | 'FLASH'
  readonly balances: SpendableBalances
  readonly addresses: readonly ShippingAddress[]
}

export interface CheckoutChoice {
  readonly quantityText: string
  readonly chosenAddressId: string
}

export interface CheckoutQuote {
  readonly payment: (typeof paymentCurrency)[keyof typeof paymentCurrency]
  /** What the typed text says; 0 when it is no number. */
  readonly quantity: number
  readonly maxQuantity: number
  readonly quantityValid: boolean
  readonly deliveryAddress?: ShippingAddress
  /** Exact; absent while the quantity or an amount is not sound. */
  readonly totalText?: AmountText
  readonly balanceShort: boolean
}

/** What the order would cost as it is filled in now. All comparisons run on exact amounts. */
export const checkoutQuote = (
  { product, kind, balances, addresses }: CheckoutGoods,
  { quantityText, chosenAddressId }: CheckoutChoice,
): CheckoutQuote => {
  const payment = paymentCurrency[product.priceAsset]
  const typed = /^\d{1,4}$/.test(quantityText) ? Number(quantityText) : 0
  const quantity = kind === 'FLASH' ? 1 : typed
  const maxQuantity = Math.min(product.stock, kind === 'FLASH' ? 1 : MOST_PIECES)
  const quantityValid = isWhole(quantity, 1, maxQuantity)
  const balance = balances[payment.asset]
  const totalUnits =
    quantityValid && isAmount(product.price) && isAmount(balance)
      ? decimalUnits(product.price) * BigInt(quantity)
      : undefined
  return {
    payment,
    quantity,
    maxQuantity,
    quantityValid,
    deliveryAddress:
      addresses.find(({ id }) => id === chosenAddressId) ??
      addresses.find(({ isDefault }) => isDefault) ??
      addresses[0],
    totalText: totalUnits === undefined ? undefined : decimalText(totalUnits),
    balanceShort: totalUnits !== undefined && decimalUnits(balance) < totalUnits,
  }
}

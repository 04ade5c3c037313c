import type { AmountText } from '#/core/backend/walletAmounts'
import { isRecord } from '#/core/read/fields'

/** One balance of a movement home, "0" without a row; also serves replies that no reader has seen. */
export const movementBalance = (home: { wallets?: unknown }, assetCode: string): AmountText => {
  const rows: unknown[] = Array.isArray(home.wallets) ? home.wallets : []
  const wallet = rows.filter(isRecord).find(row => row.asset_code === assetCode)
  return String(wallet?.available ?? '0')
}

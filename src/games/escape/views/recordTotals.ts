import { decimalText, decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'

import type { RecordAsset, VodRoundRecord } from '../model/records'

export const sumAmounts = (amounts: readonly AmountText[]): AmountText =>
  decimalText(amounts.reduce((sum, amount) => sum + decimalUnits(amount), 0n))

/** Over the records that have been loaded; a gain is unknown while one of its parts is. */
export const totalsOf = (history: readonly VodRoundRecord[], asset: RecordAsset) => {
  const records = history.filter(({ assetCode }) => assetCode === asset)
  const isUnknown = records.some(({ status, payoutAmount }) => status === 'SETTLED' && payoutAmount === null)
  return {
    bet: sumAmounts(records.map(({ bet }) => bet)),
    payout: isUnknown ? null : sumAmounts(records.flatMap(({ payoutAmount }) => payoutAmount ?? [])),
  }
}

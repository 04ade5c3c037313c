import type { AmountText } from '#/core/backend/walletAmounts'
import { beijingDateTime } from '#/core/time/beijing'
import { parseInstant } from '#/core/time/instant'

import { addTransportAmounts } from '../model/amounts'
import type { TransportRecord } from '../model/results'
import type { RecordAsset } from '../model/sides'

export interface RecordTotals {
  stake: AmountText
  /** Null when one of the records doesn't tell: a part of a sum would be a wrong one. */
  payout: AmountText | null
}

export const totalsOf = (history: readonly TransportRecord[], asset: RecordAsset): RecordTotals => {
  const settled = history.filter(({ assetCode, status }) => assetCode === asset && status === 'SETTLED')
  return {
    stake: settled.reduce((sum, { stake }) => addTransportAmounts(sum, stake), '0'),
    payout: settled.reduce<AmountText | null>(
      (sum, { payoutAmount }) =>
        sum === null || payoutAmount === null ? null : addTransportAmounts(sum, payoutAmount),
      '0',
    ),
  }
}

/** Beijing time; a text that is no moment stays as it came. */
export const formatRecordDate = (text: string): string => {
  if (!text.trim()) return '--'
  const at = text.includes('T') ? parseInstant(text, '+08:00') : NaN
  return Number.isNaN(at) ? text : beijingDateTime(at).replaceAll('-', '/')
}

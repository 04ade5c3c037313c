import { decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { codedError } from '#/core/journal/codedError'

import type { BlindBoxZone } from '../protocol'

/** What an opening asks of the server. */
export interface OpenInput {
  zoneId: string
  configVersion: string
  [field: string]: unknown
}

export const cannotAfford = (zone: BlindBoxZone, availableCandy: AmountText) =>
  decimalUnits(availableCandy) < decimalUnits(zone.price)

/** The last look before the user pays: `confirmed` is the zone that they agreed to, `current` the same one now. */
export const validateBlindBoxOpen = (
  current: BlindBoxZone,
  confirmed: BlindBoxZone,
  availableCandy: AmountText,
): OpenInput => {
  const isSameOffer =
    current.id === confirmed.id &&
    current.configVersion === confirmed.configVersion &&
    decimalUnits(current.price) === decimalUnits(confirmed.price)
  if (!isSameOffer) throw codedError('CONFLICT', '盲盒配置已更新，请查看最新价格、奖品和产出后重新确认。')
  if (!current.canOpen || !current.probabilitiesConfigured || current.stock === 0) {
    throw new Error(current.unavailableReason || '当前盲盒暂不可开启，请刷新后查看。')
  }
  if (cannotAfford(confirmed, availableCandy)) throw new Error('可用糖果不足，无法开启当前盲盒。')
  return { zoneId: confirmed.id, configVersion: confirmed.configVersion }
}

import { CODES } from '#/core/backend/commands/codes'
import { idText } from '#/core/read/fields'
import { type LifestyleApi, type PendingOperation, useOpenOperations } from '#/core/session/lifestyle'

import { blindBoxZoneId, readBlindBoxZone } from '../protocol'

export const OPENING_SCOPE = 'blind-box:open'

const assertOpening = ({ code, data, requestId }: PendingOperation) => {
  blindBoxZoneId(data.zoneId)
  const isSound =
    code === CODES.openBlindBox && idText(data.configVersion, 0) !== null && /^[A-Za-z0-9:_-]{1,48}$/.test(requestId)
  if (!isSound) throw new Error('Not an opening')
}

/** What the trade password pays for if the box has not been opened yet; undefined when that can't be read. */
export const openingCost = async (request: LifestyleApi['request'], opening: PendingOperation | undefined) => {
  try {
    const zone = readBlindBoxZone(await request(CODES.blindBoxZone, { id: opening?.data.zoneId }))
    return `核对原盲盒开启订单 · ${zone.name}\n若上次未成交，将支付 ${zone.price} 糖果`
  } catch {
    // The panel then names the operation without its price.
    return undefined
  }
}

/** The opening whose outcome is open. There is one at most, whatever the zone. */
export const usePendingOpen = () => {
  const { pending, ...journal } = useOpenOperations({
    prefix: OPENING_SCOPE,
    scope: OPENING_SCOPE,
    assertSound: assertOpening,
    unreadable: '暂时无法核对上次开盒，请重新加载后再操作。',
  })
  return { ...journal, pending: pending[0] }
}

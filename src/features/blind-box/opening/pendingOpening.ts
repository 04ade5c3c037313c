import { idText } from '#/core/read/fields'
import { type PendingOperation, useOpenOperations } from '#/core/session/lifestyle'

import { blindBoxZoneId } from '../protocol'

export const OPEN_BOX = '250103'
export const OPENING_SCOPE = 'blind-box:open'

const assertOpening = ({ code, data, requestId }: PendingOperation) => {
  blindBoxZoneId(data.zoneId)
  const isSound =
    code === OPEN_BOX && idText(data.configVersion, 0) !== null && /^[A-Za-z0-9:_-]{1,48}$/.test(requestId)
  if (!isSound) throw new Error('Not an opening')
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

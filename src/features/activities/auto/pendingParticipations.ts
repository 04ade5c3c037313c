import { CODES } from '#/core/backend/commands/codes'
import { idText } from '#/core/read/fields'
import { type PendingOperation, useOpenOperations } from '#/core/session/lifestyle'

import { autoId } from './protocol'

const SCOPES = 'ai-auto:'

export const scopeOf = (productId: string) => SCOPES + autoId(productId)

const assertSound = ({ code, scope, data, requestId }: PendingOperation) => {
  const isSound =
    (code === CODES.pauseAutoParticipation ||
      (code === CODES.startAutoParticipation && idText(data.expectedVersion, 0) !== null)) &&
    scope === SCOPES + idText(data.productId) &&
    /^[A-Za-z0-9:_-]{1,48}$/.test(requestId)
  if (!isSound) throw new Error('Not a start or a pause')
}

/** The starts and pauses whose outcome is open: of one product, or of all. */
export const usePendingParticipations = (productId?: string) =>
  useOpenOperations({
    prefix: SCOPES,
    scope: productId === undefined ? undefined : SCOPES + productId,
    assertSound,
    unreadable: '暂时无法核对上次自动参与操作，请重新加载后再操作。',
  })

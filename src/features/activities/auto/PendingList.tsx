/*
 * Turns the pending operations into notices that lead to the product's page, below a notice for a
 * journal that couldn't be read.
 */
import type { PendingOperation } from '#/core/session/lifestyle'
import type { AppPath } from '#/ui/appPaths'
import { PendingNotice } from '#/ui/feedback/PendingNotice'

import { autoDetailPath } from './participation'

export interface PendingListProps {
  /**
   * The scope serves as the React key, so it must be unique in this list: one open operation for
   * each product.
   */
  pending: readonly PendingOperation[]
  pendingError?: string
  onNavigate: (path: AppPath) => void
}

/** Starts and pauses that still need a look; each product's own page settles its own. */
export const PendingList = ({ pending, pendingError, onNavigate }: PendingListProps) => (
  <>
    {pendingError ? <PendingNotice title={pendingError} /> : null}
    {pending.map(({ scope, data }) => (
      <PendingNotice
        key={scope}
        title="有一笔自动参与操作待确认"
        text="请核对原操作后，再修改这款商品的参与状态。"
        checkLabel="前往核对"
        onCheck={() => onNavigate(autoDetailPath(String(data.productId)))}
      />
    ))}
  </>
)

import { OpenPager } from '#/ui/list/Paging'

import type { PromotionPage } from '../protocol'

export interface PaginationProps {
  page: PromotionPage
  busy: boolean
  onPage: (offset: number) => void
}

/** An empty page is the last one, whatever the server says: the next would be itself. */
export const Pagination = ({ page: { offset, limit, hasMore, rows }, busy, onPage }: PaginationProps) => (
  <OpenPager
    offset={offset}
    pageSize={limit}
    hasMore={hasMore && rows.length > 0}
    nextOffset={offset + rows.length}
    busy={busy}
    onChange={onPage}
  />
)

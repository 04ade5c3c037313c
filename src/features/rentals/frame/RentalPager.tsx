/*
 * Shows the pager only once there is a page, a handler and a limit above zero; otherwise it takes
 * up no room, margin included.
 */
import { View } from 'react-native'

import { OffsetPager } from '#/ui/list/Paging'

import type { RentalPage } from '../protocol'

export interface RentalPagerProps {
  page?: RentalPage<unknown>
  onPage?: (offset: number) => void
  loading: boolean
}

export const RentalPager = ({ page, onPage, loading }: RentalPagerProps) =>
  page && onPage && page.limit > 0 ? (
    <View style={{ marginTop: 10 }}>
      <OffsetPager page={page} busy={loading} onChange={onPage} />
    </View>
  ) : null

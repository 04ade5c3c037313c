import { StyleSheet, Text, View } from 'react-native'

import { TextButton } from '#/ui/press/Buttons'
import { glaze, homeTextStyle } from '#/ui/theme'

import { LAST_PROMOTION_OFFSET } from '../filters'
import type { PromotionPage } from '../protocol'

export interface PaginationProps {
  page: PromotionPage
  loading: boolean
  onPage: (offset: number) => void
}

/** Turns the pages of a list that says only whether there is more. */
export const Pagination = ({ page: { offset, limit, hasMore, rows }, loading, onPage }: PaginationProps) => {
  if (offset === 0 && !hasMore) return null
  const next = offset + rows.length
  return (
    <View style={styles.pager}>
      <TextButton
        label="上一页"
        icon="chevron-back"
        disabled={loading || offset === 0}
        onPress={() => onPage(Math.max(0, offset - limit))}
      />
      <Text style={styles.place}>{`第 ${Math.floor(offset / limit) + 1} 页`}</Text>
      <TextButton
        label="下一页"
        icon="chevron-forward"
        disabled={loading || !hasMore || rows.length === 0 || next > LAST_PROMOTION_OFFSET}
        onPress={() => onPage(next)}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  pager: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  place: { ...homeTextStyle, fontSize: 13, lineHeight: 18, color: glaze.plumMuted },
})

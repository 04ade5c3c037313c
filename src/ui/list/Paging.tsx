import { ActivityIndicator, StyleSheet, Text, View } from 'react-native'

import { LAST_OFFSET } from '#/core/read/offsetPage'
import { Alert } from '../feedback/Alert'
import { useTurning } from '../page/PageScroller'
import { TextButton } from '../press/Buttons'
import { glaze, homeTextStyle } from '../theme'

/** For a page without rows after the first: the list has grown shorter since, and is not empty. */
export const PAST_THE_END = '这一页没有内容了，请返回上一页'

interface StepsProps {
  offset: number
  previous: number
  next: number
  /** Where the user is in the list. */
  place: string
  spoken?: string
  busy: boolean
  isLast: boolean
  onChange: (offset: number) => void
}

const Steps = ({ offset, previous, next, place, spoken, busy, isLast, onChange }: StepsProps) => {
  const turnTo = useTurning(offset, onChange)
  return (
    <View style={styles.pager}>
      <TextButton
        label="上一页"
        icon="chevron-back"
        disabled={busy || offset <= 0}
        onPress={() => turnTo(Math.max(0, previous))}
      />
      <View style={styles.place} accessible accessibilityLabel={spoken}>
        {busy ? <ActivityIndicator size="small" color={glaze.action} /> : null}
        <Text style={styles.text}>{place}</Text>
      </View>
      <TextButton
        label="下一页"
        icon="chevron-forward"
        disabled={busy || isLast || next > LAST_OFFSET}
        onPress={() => turnTo(next)}
      />
    </View>
  )
}

export interface OffsetPagerProps {
  /** The page that is shown. */
  page: { offset: number; limit: number; total: number }
  onChange: (offset: number) => void
  busy?: boolean
}

/** Turns the pages of a list that the server gives by offset; a single page needs none. */
export const OffsetPager = ({ page: { offset, limit, total }, onChange, busy = false }: OffsetPagerProps) => {
  const pages = Math.max(1, Math.ceil(total / limit))
  const page = Math.floor(offset / limit) + 1
  if (pages <= 1 && page === 1) return null
  const next = offset + limit
  return (
    <Steps
      offset={offset}
      previous={offset - limit}
      next={next}
      place={`${page} / ${pages}`}
      spoken={`第 ${page} 页，共 ${pages} 页`}
      busy={busy}
      isLast={next >= total}
      onChange={onChange}
    />
  )
}

export interface OpenPagerProps {
  offset: number
  pageSize: number
  hasMore: boolean
  /** Where the next page begins, if not a whole page later. */
  nextOffset?: number
  /** There is more, but it can't be read now. */
  nextDisabled?: boolean
  onChange: (offset: number) => void
  busy?: boolean
}

/** Turns the pages of a list that tells only whether there is more. */
export const OpenPager = ({
  offset,
  pageSize,
  hasMore,
  nextOffset,
  nextDisabled = false,
  onChange,
  busy = false,
}: OpenPagerProps) => {
  if (offset <= 0 && !hasMore) return null
  return (
    <Steps
      offset={offset}
      previous={offset - pageSize}
      next={nextOffset ?? offset + pageSize}
      place={`第 ${Math.floor(offset / pageSize) + 1} 页`}
      busy={busy}
      isLast={!hasMore || nextDisabled}
      onChange={onChange}
    />
  )
}

export interface LoadMoreProps {
  hasMore: boolean
  loading?: boolean
  /** Why the last attempt failed; the button then tries again. */
  error?: string | null
  onPress: () => void
}

/** The foot of a list that grows. */
export const LoadMore = ({ hasMore, loading = false, error, onPress }: LoadMoreProps) => (
  <View style={styles.foot}>
    {error && !loading ? <Alert>{error}</Alert> : null}
    {hasMore ? (
      <TextButton label={loading ? '正在加载' : error ? '重新加载' : '加载更多'} busy={loading} onPress={onPress} />
    ) : (
      <Text style={styles.text}>没有更多了</Text>
    )}
  </View>
)

const styles = StyleSheet.create({
  pager: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  place: { minWidth: 64, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 6 },
  foot: { minHeight: 56, alignItems: 'center', justifyContent: 'center', paddingVertical: 6 },
  text: { ...homeTextStyle, fontSize: 13, lineHeight: 18, color: glaze.plumMuted, textAlign: 'center' },
})

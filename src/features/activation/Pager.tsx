import { StyleSheet, Text, View } from 'react-native'

import { TextButton } from '#/ui/press/Buttons'
import { glaze, homeTextStyle } from '#/ui/theme'

import { CODE_PAGE_SIZE } from './activationCodes'

export interface PagerProps {
  offset: number
  hasMore: boolean
  loading: boolean
  /** No further page can be read now. */
  blocked: boolean
  onChange: (offset: number) => void
}

export const Pager = ({ offset, hasMore, loading, blocked, onChange }: PagerProps) =>
  offset > 0 || hasMore ? (
    <View style={styles.pager}>
      <TextButton
        label="上一页"
        icon="chevron-back"
        disabled={offset === 0 || loading}
        onPress={() => onChange(offset - CODE_PAGE_SIZE)}
      />
      <Text style={styles.place}>{`第 ${offset / CODE_PAGE_SIZE + 1} 页`}</Text>
      <TextButton
        label="下一页"
        icon="chevron-forward"
        disabled={!hasMore || loading || blocked}
        onPress={() => onChange(offset + CODE_PAGE_SIZE)}
      />
    </View>
  ) : null

const styles = StyleSheet.create({
  pager: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8, marginTop: 12 },
  place: { ...homeTextStyle, fontSize: 13, lineHeight: 18, color: glaze.plumMuted },
})

import { StyleSheet, Text, View } from 'react-native'

import { TabBar } from '#/ui/list/TabBar'
import { EmptyState } from '#/ui/state/PageStates'
import { displayDate } from '#/ui/text/displayDate'
import { glaze, homeLabelStyle, homeTextStyle, palette, rowLineStyle } from '#/ui/theme'

import { codeDeliveryLabel } from './activationCodes'
import type { CodeListProps } from './CodesBody'

const directions = [
  { value: 'ALL', label: '全部' },
  { value: 'IN', label: '转入' },
  { value: 'OUT', label: '转出' },
] as const

const emptyTitles = { ALL: '暂无记录', IN: '暂无转入记录', OUT: '暂无转出记录' }

export const RecordsBody = ({ data, selection: { direction }, onSelect }: CodeListProps) => {
  const rows = data?.records?.rows
  return (
    <>
      <TabBar tabs={directions} selected={direction} onSelect={value => onSelect({ direction: value })} />
      {rows?.map(({ id, incoming, quantity, delivery, nickname, userNo, date }) => (
        <View key={id} style={styles.row}>
          <View style={styles.line}>
            <Text style={styles.heading}>{`${incoming ? '转入' : '转出'} ${quantity} 个`}</Text>
            <Text style={styles.note}>{codeDeliveryLabel(delivery)}</Text>
          </View>
          <Text style={styles.person}>{`${nickname || '用户'} · ${userNo}`}</Text>
          <Text style={styles.note}>{displayDate(date)}</Text>
        </View>
      ))}
      {rows?.length === 0 ? <EmptyState title={emptyTitles[direction]} /> : null}
    </>
  )
}

const styles = StyleSheet.create({
  row: { gap: 3, paddingVertical: 12, ...rowLineStyle },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  heading: { ...homeLabelStyle, fontSize: 15, lineHeight: 21, color: palette.ink },
  person: { ...homeTextStyle, fontSize: 14, lineHeight: 20, color: glaze.plum },
  note: { ...homeTextStyle, flexShrink: 1, fontSize: 13, lineHeight: 18, color: glaze.plumMuted },
})

/*
 * Draws movement records as rows with a title, a signed amount, a detail and a state, or an empty
 * state when there are none. With `byDate` the date moves from the last line up to the title. The
 * rows come back as a bare list keyed by record id, so ids must be unique within it.
 */
import { StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { AssetText } from '#/ui/amount/AssetText'
import { EmptyState } from '#/ui/state/PageStates'
import { displayDate } from '#/ui/text/displayDate'
import { glaze, homeLabelStyle, homeTextStyle, palette, rowLineStyle } from '#/ui/theme'

import { type MovementRecord, RECORD_KIND_TEXTS } from './movementRecords'

export interface RecordListProps {
  records: readonly MovementRecord[]
  emptyText?: string
  /** All records are of one kind, so each is named by its date. */
  byDate?: boolean
}

/**
 * Pending goes before the direction; every other status counts as settled.
 */
const stateText = ({ status, direction }: MovementRecord) =>
  status === 'pending' ? '待到账' : direction === 'out' ? '已完成' : '已入账'

export const RecordList = ({ records, emptyText = '暂无此类记录', byDate = false }: RecordListProps) =>
  records.length === 0 ? (
    <EmptyState title={emptyText} />
  ) : (
    records.map(record => {
      // The sign is added from `direction`, so `amount` has to come without one: '5' going out
      // shows as −5.
      const { id, kind, asset, direction, amount, detail, date } = record
      return (
        <View key={id} style={styles.record}>
          <View style={styles.line}>
            <Text style={styles.title}>{byDate ? displayDate(date) : RECORD_KIND_TEXTS[kind]}</Text>
            <AssetAmount asset={asset} value={`${direction === 'in' ? '+' : '−'}${amount}`} size={18} />
          </View>
          {byDate && kind === 'contribution' ? null : <AssetText style={styles.note}>{detail}</AssetText>}
          <View style={styles.line}>
            <Text style={styles.note}>{byDate ? '' : displayDate(date)}</Text>
            <Text style={styles.note}>{stateText(record)}</Text>
          </View>
        </View>
      )
    })
  )

/**
 * `line` pushes its two children apart, which is why a row by date still draws an empty note: it
 * keeps the state text on the right.
 */
const styles = StyleSheet.create({
  record: { gap: 2, paddingVertical: 12, ...rowLineStyle },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  title: { ...homeLabelStyle, fontSize: 15, lineHeight: 22, color: palette.ink },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 19, color: glaze.plumMuted },
})

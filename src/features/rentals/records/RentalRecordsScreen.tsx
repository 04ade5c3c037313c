import { useState } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { formatCandyAmount } from '#/core/backend/walletAmounts'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import { Glyph } from '#/ui/icons/Glyph'
import { DetailRow } from '#/ui/list/DetailRow'
import { Press } from '#/ui/press/Press'
import { displayDate } from '#/ui/text/displayDate'
import { glaze, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import { Feedback, type LoadState } from '../frame/Feedback'
import { RentalPageFrame } from '../frame/RentalPageFrame'
import { RentalPager } from '../frame/RentalPager'
import type { RentalPage, RentalRecord } from '../protocol'

const RentalRecordRow = ({ record }: { record: RentalRecord }) => {
  const [isOpen, setIsOpen] = useState(false)
  return (
    <View style={styles.record}>
      <Press
        label={`${record.product_name}，领取 ${formatCandyAmount(record.amount)} 糖果，查看明细`}
        onPress={() => setIsOpen(!isOpen)}
        expanded={isOpen}
        style={styles.summary}
      >
        <View style={styles.line}>
          <Text numberOfLines={2} style={styles.name}>
            {record.product_name}
          </Text>
          <AssetAmount
            asset="candy"
            value={`+${record.amount}`}
            size={18}
            style={styles.amount}
            textStyle={styles.credit}
          />
        </View>
        <View style={styles.line}>
          <Text style={styles.note}>{`${record.claim_date} · 第 ${record.day_no} 期`}</Text>
          <Glyph name={isOpen ? 'chevron-up' : 'chevron-down'} size={16} color={glaze.plumMuted} />
        </View>
      </Press>
      {isOpen ? (
        <>
          <DetailRow lined label="项目" value={record.project_name} />
          <DetailRow lined label="收益所属日" value={record.earning_date} />
          <DetailRow lined label="领取时间" value={displayDate(record.claimed_at)} />
          <DetailRow lined asset="candy" label="入账后余额" value={record.balance_after} />
          <DetailRow lined label="租赁编号" value={record.lease_no} />
        </>
      ) : null}
    </View>
  )
}

export interface RentalRecordsScreenProps extends LoadState {
  page?: RentalPage<RentalRecord>
  onPage: (offset: number) => void
  onBack: () => void
}

export const RentalRecordsScreen = ({ page, onPage, onBack, ...load }: RentalRecordsScreenProps) => (
  <RentalPageFrame title="领取记录" onBack={onBack}>
    <Feedback {...load} hasData={page !== undefined} empty={page?.rows.length ? undefined : '暂无领取记录'} />
    {page?.rows.map(record => (
      <RentalRecordRow key={record.id} record={record} />
    ))}
    <RentalPager page={page} onPage={onPage} loading={load.loading} />
  </RentalPageFrame>
)

const styles = StyleSheet.create({
  record: { borderBottomWidth: 1, borderBottomColor: glaze.lilacLine },
  summary: { gap: 4, paddingVertical: 12 },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  name: { ...homeTitleStyle, flexShrink: 1, fontSize: 15, lineHeight: 22, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 12, lineHeight: 18, color: glaze.plumMuted },
  amount: { flexShrink: 0, maxWidth: '60%' },
  credit: { fontSize: 16, color: '#318377' },
})

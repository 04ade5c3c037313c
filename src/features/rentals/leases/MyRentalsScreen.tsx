import { StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { Glyph } from '#/ui/icons/Glyph'
import { TabBar } from '#/ui/list/TabBar'
import { TextButton } from '#/ui/press/Buttons'
import { Press } from '#/ui/press/Press'
import { glaze, homeLabelStyle, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import { Feedback, type LoadState } from '../frame/Feedback'
import { Phone } from '../frame/Phone'
import { RentalPageFrame } from '../frame/RentalPageFrame'
import { RentalPager } from '../frame/RentalPager'
import { rentalClaimAction, type RentalLease, type RentalPage } from '../protocol'

const tabs = [
  { value: '', label: '全部' },
  { value: 'ACTIVE', label: '运行中' },
  { value: 'COMPLETED', label: '已到期' },
] as const

/** Empty for all leases. */
export type LeaseFilter = (typeof tabs)[number]['value']

export const statusOf = ({ statusText }: RentalLease) => statusText || '状态待更新'

/** Only a running lease has days left. */
export const remainingText = ({ status, remainingDays }: RentalLease) =>
  status === 'ACTIVE' ? `剩余 ${remainingDays} 天` : undefined

const LeaseCard = ({ lease, onPress }: { lease: RentalLease; onPress: () => void }) => {
  const isClaimable = lease.claimStatus === 'CLAIMABLE'
  const claimText = rentalClaimAction(lease)
  return (
    <Press label={`查看${lease.product_name}，${lease.statusText}，${claimText}`} onPress={onPress} style={styles.card}>
      <Phone uri={lease.image_url} name={lease.product_name} style={styles.picture} />
      <View style={styles.words}>
        <Text numberOfLines={2} style={styles.name}>
          {lease.product_name}
        </Text>
        <Text numberOfLines={2} style={styles.note}>
          {lease.project_name}
        </Text>
        <Text style={[styles.note, styles.status]}>
          {[statusOf(lease), remainingText(lease)].filter(Boolean).join(' · ')}
        </Text>
        <View style={styles.foot}>
          <View style={styles.claimable}>
            <Text style={styles.note}>{lease.status === 'COMPLETED' && isClaimable ? '最后一次可领' : '今日可领'}</Text>
            <AssetAmount asset="candy" value={lease.claimableAmount} size={24} textStyle={styles.amount} />
          </View>
          <View style={styles.claim}>
            <Text style={[styles.claimText, isClaimable && styles.claimableText]}>{claimText}</Text>
            <Glyph name="chevron-forward" size={14} color={isClaimable ? '#6754BD' : '#8A7A9D'} />
          </View>
        </View>
      </View>
    </Press>
  )
}

export interface MyRentalsScreenProps extends LoadState {
  page?: RentalPage<RentalLease>
  filter: LeaseFilter
  onFilter: (filter: LeaseFilter) => void
  onPage: (offset: number) => void
  onOpenLease: (id: string) => void
  onRecords: () => void
  onBack: () => void
}

export const MyRentalsScreen = ({
  page,
  filter,
  onFilter,
  onPage,
  onOpenLease,
  onRecords,
  onBack,
  ...load
}: MyRentalsScreenProps) => (
  <RentalPageFrame title="历史租机" onBack={onBack} action={<TextButton light label="领取记录" onPress={onRecords} />}>
    <TabBar tabs={tabs} selected={filter} onSelect={onFilter} />
    <Feedback {...load} hasData={page !== undefined} empty={page?.rows.length ? undefined : '暂无对应的租机记录'} />
    {page?.rows.map(lease => (
      <LeaseCard key={lease.id} lease={lease} onPress={() => onOpenLease(lease.id)} />
    ))}
    <RentalPager page={page} onPage={onPage} loading={load.loading} />
  </RentalPageFrame>
)

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    gap: 14,
    paddingVertical: 14,
    borderBottomWidth: 1,
    borderBottomColor: glaze.lilacLine,
  },
  picture: { backgroundColor: glaze.lilacPale },
  words: { flex: 1, minWidth: 0, gap: 2 },
  name: { ...homeTitleStyle, fontSize: 16, lineHeight: 23, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 12, lineHeight: 18, color: glaze.plumMuted },
  status: { marginBottom: 6 },
  foot: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'flex-end',
    justifyContent: 'space-between',
    columnGap: 8,
    marginTop: 'auto',
    paddingTop: 6,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: '#D9CCEC',
  },
  claimable: { flexShrink: 1, minWidth: 0 },
  amount: { fontSize: 23, lineHeight: 30, color: glaze.plum },
  claim: { flexDirection: 'row', alignItems: 'center', gap: 2, paddingBottom: 2 },
  claimText: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  claimableText: { ...homeLabelStyle, color: '#6754BD' },
})

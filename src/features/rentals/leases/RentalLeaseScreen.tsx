import { useState } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { Alert } from '#/ui/feedback/Alert'
import { DetailRow } from '#/ui/list/DetailRow'
import { TextButton } from '#/ui/press/Buttons'
import { DisclosureTitle } from '#/ui/press/Disclosure'
import { GoldButton } from '#/ui/press/GoldButton'
import { glaze, homeLabelStyle, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import { Feedback, type LoadState } from '../frame/Feedback'
import { Phone } from '../frame/Phone'
import { RentalPageFrame } from '../frame/RentalPageFrame'
import { RentalRules } from '../frame/RentalRules'
import { rentalClaimAction, type RentalLease } from '../protocol'
import type { LeaseClaimState } from './LeaseClaim'
import { remainingText, statusOf } from './MyRentalsScreen'

const Identity = ({ lease }: { lease: RentalLease }) => {
  const remaining = remainingText(lease)
  return (
    <View style={styles.identity}>
      <Phone uri={lease.image_url} name={lease.product_name} />
      <View style={styles.words}>
        <Text style={styles.name}>{lease.product_name}</Text>
        <Text style={styles.note}>{lease.project_name}</Text>
        <Text style={styles.note}>{statusOf(lease)}</Text>
        {remaining ? <Text style={styles.note}>{remaining}</Text> : null}
      </View>
    </View>
  )
}

interface ClaimPanelProps extends LeaseClaimState {
  lease: RentalLease
  loading: boolean
  onClaim: () => void
}

const ClaimPanel = ({ lease, loading, onClaim, isBusy, isUncertain, message, receipt }: ClaimPanelProps) => {
  const { claimStatus, claimableDate, claimableAmount, firstClaimDate, businessDate, status } = lease
  const isClaimable = claimStatus === 'CLAIMABLE'
  return (
    <View style={styles.claim}>
      <Text style={styles.claimLabel}>{isClaimable ? `${claimableDate ?? ''} 收益`.trim() : '今日可领取'}</Text>
      <AssetAmount
        selectable
        asset="candy"
        value={claimableAmount}
        size={32}
        style={styles.whole}
        textStyle={styles.amount}
      />
      {claimStatus === 'NOT_STARTED' ? <Text style={styles.note}>{firstClaimDate} 起每日领取</Text> : null}
      {isClaimable ? <Text style={styles.note}>请于 {businessDate} 当日领取，逾期失效</Text> : null}
      {isClaimable && status === 'COMPLETED' ? <Text style={styles.last}>最后一次领取</Text> : null}
      {receipt ? <Alert style={styles.receipt}>{receipt}</Alert> : null}
      {message ? <Alert>{message}</Alert> : null}
      <View style={styles.button}>
        <GoldButton
          compact
          flat
          label={isUncertain ? '确认上次领取结果' : rentalClaimAction(lease)}
          busy={isBusy}
          disabled={!isUncertain && (!isClaimable || loading)}
          onPress={onClaim}
        />
      </View>
    </View>
  )
}

const Details = ({ lease }: { lease: RentalLease }) => {
  const [isOpen, setIsOpen] = useState(false)
  return (
    <>
      <DetailRow lined label="已领取" value={`${lease.claimedDays} / ${lease.duration_days} 期`} />
      <DetailRow lined asset="candy" accent label="累计入账" value={lease.claimedAmount} />
      {/[1-9]/.test(lease.expiredAmount) ? (
        <DetailRow lined asset="candy" label="漏领失效" value={lease.expiredAmount} />
      ) : null}
      <DisclosureTitle title="租赁资料" expanded={isOpen} onPress={() => setIsOpen(!isOpen)} />
      {isOpen ? (
        <>
          <DetailRow lined label="租赁编号" value={lease.lease_no} />
          <DetailRow lined label="项目收益日" value={`${lease.start_date}\n至 ${lease.end_date}`} />
          <DetailRow lined asset="candy" label="实付租金" value={lease.price} />
          <DetailRow lined asset="candy" label="每日基准收益" value={lease.daily_reward} />
          <DetailRow lined asset="candy" label="预计总领取（含本金）" value={lease.total_reward} />
          <DetailRow lined label="最后可领取日期" value={lease.lastClaimDate} />
        </>
      ) : null}
    </>
  )
}

export interface RentalLeaseScreenProps extends LoadState {
  lease?: RentalLease
  claim: LeaseClaimState
  onClaim: () => void
  onRecords: () => void
  onBack: () => void
}

export const RentalLeaseScreen = ({ lease, claim, onClaim, onRecords, onBack, ...load }: RentalLeaseScreenProps) => {
  const [showsRules, setShowsRules] = useState(false)
  return (
    <RentalPageFrame
      title="历史租机详情"
      onBack={onBack}
      action={<TextButton light label="领取记录" onPress={onRecords} />}
    >
      <Feedback {...load} hasData={lease !== undefined} />
      {lease ? (
        <>
          <Identity lease={lease} />
          <ClaimPanel {...claim} lease={lease} loading={load.loading} onClaim={onClaim} />
          <Details lease={lease} />
          <View style={styles.rules}>
            <TextButton label="租机规则" onPress={() => setShowsRules(true)} />
          </View>
        </>
      ) : null}
      <RentalRules visible={showsRules} onClose={() => setShowsRules(false)} />
    </RentalPageFrame>
  )
}

const styles = StyleSheet.create({
  identity: { flexDirection: 'row', alignItems: 'center', gap: 14, paddingVertical: 6 },
  words: { flex: 1, minWidth: 0, gap: 4 },
  name: { ...homeTitleStyle, fontSize: 19, lineHeight: 27, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  claim: {
    alignItems: 'center',
    gap: 6,
    marginVertical: 12,
    padding: 16,
    borderRadius: 16,
    backgroundColor: glaze.lilacPale,
  },
  claimLabel: { ...homeLabelStyle, fontSize: 14, lineHeight: 21, color: glaze.plum },
  amount: { fontSize: 40, lineHeight: 48, color: glaze.plum },
  whole: { maxWidth: '100%' },
  last: { ...homeLabelStyle, fontSize: 13, lineHeight: 20, color: '#94612C' },
  receipt: { ...homeTextStyle, fontSize: 14, lineHeight: 22, textAlign: 'center', color: '#277666' },
  button: { alignSelf: 'stretch', marginTop: 6 },
  rules: { alignItems: 'center' },
})

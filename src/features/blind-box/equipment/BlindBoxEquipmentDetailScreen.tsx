/*
 * Shows one piece of equipment: its picture and state, what it has paid and still owes, the plan
 * of its payouts and the purchase behind it. The screen keeps the props that it needs itself and
 * hands the rest on to EquipmentPage as `frame`. The details appear whenever there is equipment,
 * even beside an error or during a reload, so data from an earlier read stays in view. It reads
 * nothing from the service and adds up no amounts; they are shown as they came.
 */
import { StyleSheet, Text, View } from 'react-native'

import { DetailRow } from '#/ui/list/DetailRow'
import { TextButton } from '#/ui/press/Buttons'
import { ReadFeedback } from '#/ui/state/ReadFeedback'
import { displayDate } from '#/ui/text/displayDate'
import { glaze, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import { BoxImage } from '../BoxImage'
import type { BlindBoxEquipment } from '../protocol'
import { EquipmentPage, type EquipmentPageProps, Fact, SectionHeading } from './EquipmentPage'
import { EquipmentProgress, paidText, statusLabel } from './EquipmentProgress'

/**
 * The zone and the quality go to BoxImage with the address, so that a missing or failed picture
 * gives way to the app's own for the same piece. The row of the next payout disappears when there
 * is no such date.
 */
const Detail = ({ equipment, onRecords }: { equipment: BlindBoxEquipment; onRecords: () => void }) => (
  <>
    <BoxImage uri={equipment.imageUrl} zoneId={equipment.zoneId} quality={equipment.quality} style={styles.picture} />
    <Text style={styles.name}>{equipment.name}</Text>
    <Text style={styles.state}>
      {statusLabel(equipment)} · {paidText(equipment)}
    </Text>
    <EquipmentProgress equipment={equipment} />
    <View style={styles.balance}>
      <DetailRow asset="candy" label="累计到账" value={equipment.paidAmount} />
      <DetailRow asset="candy" label="尚未到账" value={equipment.remainingAmount} />
    </View>

    <SectionHeading title="产出计划">
      <TextButton label="到账记录" onPress={onRecords} />
    </SectionHeading>
    <DetailRow asset="candy" label="20 期总产出（含成本）" value={equipment.totalReward} />
    <DetailRow asset="candy" label="每日基准" value={equipment.dailyReward} />
    <DetailRow asset="candy" label="最后一期" value={equipment.lastDayReward} />
    <Fact label="首次应发" value={equipment.firstRewardDate} />
    <Fact label="最后应发" value={equipment.lastRewardDate} />
    {equipment.nextRewardDate ? <Fact label="下期应发" value={equipment.nextRewardDate} /> : null}
    <Text style={styles.note}>零点起自动到账，延迟份额会补齐。</Text>

    <SectionHeading title="开盒信息" />
    <DetailRow asset="candy" label="开盒支付" value={equipment.price} />
    <Fact label="专区" value={equipment.zoneName} />
    <Fact label="时间" value={displayDate(equipment.createdAt)} />
    <Fact selectable label="编号" value={equipment.orderNo} />
  </>
)

/**
 * The title and the content are set by this screen and it has no action, so a caller is kept from
 * passing any of them.
 */
export interface BlindBoxEquipmentDetailScreenProps extends Omit<EquipmentPageProps, 'title' | 'action' | 'children'> {
  /**
   * Absent until a read has brought it. It can stand beside `error` when a later read failed.
   */
  equipment?: BlindBoxEquipment
  error?: string
  onRetry: () => void
  onRecords: () => void
}

/**
 * `loading` stays inside `frame` because the page around needs it as well as the feedback.
 */
export const BlindBoxEquipmentDetailScreen = ({
  equipment,
  error,
  onRetry,
  onRecords,
  ...frame
}: BlindBoxEquipmentDetailScreenProps) => (
  <EquipmentPage {...frame} title="装备详情">
    <ReadFeedback loading={frame.loading} error={error} onRetry={onRetry} hasData={equipment !== undefined} />
    {equipment ? <Detail equipment={equipment} onRecords={onRecords} /> : null}
  </EquipmentPage>
)

/**
 * The picture needs a height here: BoxImage lays its content absolutely over the frame, which
 * would otherwise collapse to nothing.
 */
const styles = StyleSheet.create({
  picture: { width: '100%', height: 156 },
  name: { ...homeTitleStyle, marginTop: 10, fontSize: 21, lineHeight: 30, color: glaze.plum, textAlign: 'center' },
  state: {
    ...homeTextStyle,
    marginTop: 2,
    marginBottom: 10,
    fontSize: 14,
    lineHeight: 21,
    color: glaze.plumMuted,
    textAlign: 'center',
  },
  balance: {
    marginTop: 14,
    paddingVertical: 6,
    borderTopWidth: 1,
    borderBottomWidth: 1,
    borderColor: glaze.lilacLine,
  },
  note: { ...homeTextStyle, marginTop: 2, fontSize: 12, lineHeight: 18, color: glaze.plumMuted },
})

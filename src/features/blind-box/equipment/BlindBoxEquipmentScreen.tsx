/*
 * Lists the user's equipment page by page, with tabs that narrow it by status. The screen holds no
 * state: a tab, a page step or a press on a row goes out through a callback, and the caller
 * answers with a new `status` or `page`. Feedback, rows and page foot are independent, so rows
 * that are already there stay in view during a reload or beside an error. The foot waits for a
 * page and gets the text for an empty list that suits the selected tab.
 */
import { StyleSheet, Text, View } from 'react-native'

import { DetailRow } from '#/ui/list/DetailRow'
import { TabBar } from '#/ui/list/TabBar'
import { HeaderAction } from '#/ui/press/HeaderAction'
import { Press } from '#/ui/press/Press'
import { ReadFeedback } from '#/ui/state/ReadFeedback'
import { formatOwnText } from '#/ui/text/ownText'
import { glaze, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import { BoxImage } from '../BoxImage'
import type { BlindBoxEquipment, BlindBoxPage } from '../protocol'
import { EquipmentPage, type EquipmentPageProps, PageFoot } from './EquipmentPage'
import { EquipmentProgress, paidText, statusLabel } from './EquipmentProgress'

/**
 * `as const` keeps the exact values, from which StatusFilter is made. A new tab therefore also
 * needs its text in `emptyTexts`, or looking that up no longer type-checks.
 */
const tabs = [
  { value: '', label: '全部' },
  { value: 'ACTIVE', label: '产出中' },
  { value: 'COMPLETED', label: '已完成' },
] as const

/** Empty for all equipment. */
export type StatusFilter = (typeof tabs)[number]['value']

const emptyTexts = { '': '暂无装备', ACTIVE: '暂无产出中的装备', COMPLETED: '暂无已完成的装备' }

/**
 * The whole row is one button, and a screen reader speaks the button's label and value in place of
 * the texts inside. That is why the status, the periods and the amount paid are gathered in the
 * value once more.
 */
const EquipmentRow = ({ equipment, onPress }: { equipment: BlindBoxEquipment; onPress: () => void }) => (
  <Press
    label={`查看${equipment.name}装备详情`}
    accessibilityValue={{
      text: formatOwnText(`${statusLabel(equipment)}，${paidText(equipment)}，累计到账 ${equipment.paidAmount} 糖果`),
    }}
    onPress={onPress}
    style={styles.row}
    pressedStyle={styles.pressed}
  >
    <BoxImage uri={equipment.imageUrl} zoneId={equipment.zoneId} quality={equipment.quality} style={styles.picture} />
    <View style={styles.words}>
      <View style={styles.heading}>
        <Text style={styles.name}>{equipment.name}</Text>
        <Text style={[styles.status, equipment.status === 'COMPLETED' && styles.completed]}>
          {statusLabel(equipment)}
        </Text>
      </View>
      <Text style={styles.note}>{paidText(equipment)}</Text>
      <EquipmentProgress equipment={equipment} />
      <DetailRow asset="candy" label="累计到账" value={equipment.paidAmount} />
      {equipment.nextRewardDate ? <Text style={styles.note}>下期应发 · {equipment.nextRewardDate}</Text> : null}
    </View>
  </Press>
)

export interface BlindBoxEquipmentScreenProps extends Omit<EquipmentPageProps, 'title' | 'action' | 'children'> {
  /**
   * Absent until the first read succeeds, which is different from a page without rows: only the
   * latter shows the text for an empty list.
   */
  page?: BlindBoxPage<BlindBoxEquipment>
  status: StatusFilter
  /**
   * The caller must go back to offset 0 along with the new status, since the old offset belongs to
   * another list.
   */
  onStatus: (status: StatusFilter) => void
  error?: string
  onRetry: () => void
  /**
   * Takes the offset of the first row and not a page number: with pages of 50 the second page is
   * 50.
   */
  onPage: (offset: number) => void
  onDetail: (id: string) => void
  onRecords: () => void
}

export const BlindBoxEquipmentScreen = ({
  page,
  status,
  onStatus,
  error,
  onRetry,
  onPage,
  onDetail,
  onRecords,
  ...frame
}: BlindBoxEquipmentScreenProps) => (
  <EquipmentPage
    {...frame}
    title="我的装备"
    action={<HeaderAction label="到账记录" spoken="到账记录" icon="receipt-outline" onPress={onRecords} />}
  >
    <TabBar tabs={tabs} selected={status} onSelect={onStatus} />
    <ReadFeedback loading={frame.loading} error={error} onRetry={onRetry} hasData={page !== undefined} />
    {page?.rows.map(equipment => (
      <EquipmentRow key={equipment.id} equipment={equipment} onPress={() => onDetail(equipment.id)} />
    ))}
    {page ? <PageFoot page={page} empty={emptyTexts[status]} loading={frame.loading} onPage={onPage} /> : null}
  </EquipmentPage>
)

/**
 * `minWidth: 0` lets the words shrink beside the fixed picture, and the name gives way before the
 * status does. `completed` comes after `status` in the row's style list, so its muted colour
 * replaces the green.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 12,
    borderBottomWidth: 1,
    borderBottomColor: glaze.lilacLine,
  },
  pressed: { opacity: 0.7 },
  picture: { width: 64, height: 76 },
  words: { flex: 1, minWidth: 0, gap: 4 },
  heading: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', gap: 8 },
  name: { ...homeTitleStyle, flexShrink: 1, fontSize: 16, lineHeight: 23, color: glaze.plum },
  status: { ...homeTextStyle, fontSize: 13, lineHeight: 19, color: '#287D5B' },
  completed: { color: glaze.plumMuted },
  note: { ...homeTextStyle, fontSize: 12, lineHeight: 18, color: glaze.plumMuted },
})

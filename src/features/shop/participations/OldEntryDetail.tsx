import { StyleSheet, Text, View } from 'react-native'

import { DetailRow } from '#/ui/list/DetailRow'
import { SecondaryButton } from '#/ui/press/Buttons'
import { Disclosure } from '#/ui/press/Disclosure'
import { GoldButton } from '#/ui/press/GoldButton'
import { ProgressBar } from '#/ui/state/ProgressBar'
import { displayDate } from '#/ui/text/displayDate'
import { glaze, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import { Section } from '#/ui/account/Section'
import { ProductLine } from '../ProductLine'
import { isAboveZero, paidText } from './amounts'
import type { EntryDetailProps } from './cloud/CloudEntryDetail'
import { ENTRY_STATUS_TEXTS } from './entryStatus'

/** A group purchase of earlier times. */
export const OldEntryDetail = ({ entry, onNavigate }: EntryDetailProps) => {
  const { status, roundNo, product, joined, capacity, createdAt, price, paidCandy, paidCoupon } = entry
  const { orderId, planId } = entry
  const openPlan = () => onNavigate(`/plan?id=${planId}`)
  return (
    <>
      <Section>
        <View style={styles.heading}>
          <Text style={styles.title}>{ENTRY_STATUS_TEXTS[status]}</Text>
          <Text style={styles.note}>{`第 ${roundNo} 期`}</Text>
        </View>
        <ProductLine product={product} selectable />
        <View style={styles.line} />
        {status === 'waiting' ? (
          <>
            <DetailRow label="当前人数" value={`${joined} / ${capacity} 人`} />
            <ProgressBar label="本期参与人数" value={joined} max={capacity} />
          </>
        ) : null}
        <DetailRow accent oneLine label="实际支付" value={paidText(entry)} />
        {status === 'refunding' ? (
          <Text style={styles.note}>本期已关闭，正按原支付资产逐笔退款。已到账金额可使用，其余退款仍在处理中。</Text>
        ) : null}
        {status === 'cancelled' ? <DetailRow accent oneLine label="已退回" value={paidText(entry)} /> : null}
        <DetailRow label="参与时间" value={displayDate(createdAt)} />
        {isAboveZero(paidCoupon) ? (
          <Disclosure title="支付明细">
            <DetailRow label="参与金额" value={price} asset="candy" />
            <DetailRow label="糖果支付" value={paidCandy} asset="candy" />
            <DetailRow label="购物券支付" value={paidCoupon} asset="coupon" />
          </Disclosure>
        ) : null}
      </Section>
      {orderId ? <GoldButton flat label="查看获奖订单" onPress={() => onNavigate(`/order?id=${orderId}`)} /> : null}
      {!planId ? null : orderId ? (
        <SecondaryButton label="查看历史权益" onPress={openPlan} />
      ) : (
        <GoldButton flat label="查看历史权益" onPress={openPlan} />
      )}
    </>
  )
}

const styles = StyleSheet.create({
  heading: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', gap: 12, marginBottom: 12 },
  title: { ...homeTitleStyle, fontSize: 24, lineHeight: 32, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  line: { height: StyleSheet.hairlineWidth, marginVertical: 12, backgroundColor: '#DCD0EE' },
})

/*
 * Shows one cloud participation: the state of its round above, the purchase itself below, and a
 * button to the prize order when there is one. Two states run side by side: `status` is that of
 * this purchase, while `shownStatus` also counts a win by another purchase of the same user.
 * Title, outcome and order button follow the second, the rows about this purchase the first.
 * Progress text and percentage come from `cloudProgress`, and navigation is left to the caller.
 */
import { StyleSheet, Text, View } from 'react-native'

import type { AppPath } from '#/ui/appPaths'
import { DetailRow } from '#/ui/list/DetailRow'
import { GoldButton } from '#/ui/press/GoldButton'
import { ProgressBar } from '#/ui/state/ProgressBar'
import { displayDate } from '#/ui/text/displayDate'
import { glaze, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import { Section } from '#/ui/account/Section'
import type { AccountEntry } from '../entryRecord'
import { ProductLine } from '../../ProductLine'
import { isFull, progressPercent, progressText, shownStatus } from './cloudProgress'
import { CLOUD_ENTRY_STATUS_TEXTS } from '../entryStatus'

export interface EntryDetailProps {
  entry: AccountEntry
  onNavigate: (path: AppPath) => void
}

/**
 * Switches on the shown status, so a lost purchase reads as won when the user holds the winning
 * share elsewhere. A win without `orderId` asks for a refresh, matching the order button, which is
 * missing in that case too. A waiting entry gets null and no paragraph.
 */
const outcomeText = (entry: AccountEntry) => {
  switch (shownStatus(entry)) {
    case 'won':
      return entry.orderId ? '本期获得商品，可查看获奖订单。' : '获奖订单同步中，请稍后刷新查看。'
    case 'lost':
      return '本期未获得商品，参与糖果不返还。'
    case 'refunding':
      return '本期已停止参与，正在按每笔实付原额退款。已到账金额可使用，其余退款仍在处理中。'
    case 'cancelled':
      return '本期已取消，参与金额已原路退回。'
    default:
      return null
  }
}

export const CloudEntryDetail = ({ entry, onNavigate }: EntryDetailProps) => {
  const { status, roundNo, product, paidCandy, quantity, cloudAmounts, createdAt, orderId } = entry
  // With `status` lost and `myWon` true this is `won`: the title and the button speak of the win,
  // while the row 本笔结果 still says that this purchase did not hold the winning share.
  const shown = shownStatus(entry)
  const progress = progressText(entry)
  // The bar is tied to the text: a drawn round of 10 of 10 would give 100 percent, but
  // `progressText` is null there, so no bar appears. The reverse also happens: a cancelled round
  // that counts 9 of 8 has a text but no percentage, since its counts can't be right.
  const percent = progress === null ? null : progressPercent(entry)
  const outcome = outcomeText(entry)
  return (
    <>
      <Section style={styles.result}>
        <View style={styles.heading}>
          <Text style={styles.title}>
            {status === 'waiting' && isFull(entry) ? '等待开奖' : CLOUD_ENTRY_STATUS_TEXTS[shown]}
          </Text>
          <Text style={styles.note}>{`第 ${roundNo} 期`}</Text>
        </View>
        {progress ? <Text style={styles.text}>{progress}</Text> : null}
        {percent === null ? null : <ProgressBar label="本期筹集进度" value={percent} max={100} />}
        {outcome ? <Text style={styles.text}>{outcome}</Text> : null}
      </Section>
      <Section>
        <ProductLine product={product} selectable />
        <View style={styles.line} />
        <DetailRow accent label="实际支付" value={paidCandy} asset="candy" />
        {quantity === undefined ? null : <DetailRow label="本次购买" value={`${quantity} 份`} />}
        {cloudAmounts ? (
          <DetailRow label="本期累计投入" value={`${cloudAmounts.myAmount} 糖果 · ${cloudAmounts.myQuantity} 份`} />
        ) : null}
        {cloudAmounts && (status === 'won' || status === 'lost') ? (
          <DetailRow label="本笔结果" value={status === 'won' ? '含中奖份额' : '未含中奖份额'} />
        ) : null}
        {status === 'cancelled' ? <DetailRow accent label="已退回" value={paidCandy} asset="candy" /> : null}
        <DetailRow label="参与时间" value={displayDate(createdAt)} />
      </Section>
      {shown === 'won' && orderId ? (
        <GoldButton flat label="查看获奖订单" onPress={() => onNavigate(`/order?id=${orderId}`)} />
      ) : null}
    </>
  )
}

const styles = StyleSheet.create({
  result: { gap: 10 },
  heading: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', gap: 12 },
  title: { ...homeTitleStyle, fontSize: 24, lineHeight: 32, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  text: { ...homeTextStyle, fontSize: 14, lineHeight: 22, color: palette.ink },
  line: { height: StyleSheet.hairlineWidth, marginVertical: 12, backgroundColor: '#DCD0EE' },
})

import { StyleSheet, Text, View } from 'react-native'

import { formatCandyAmount } from '#/core/backend/walletAmounts'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import { Badge } from '#/ui/text/Badge'
import { displayDate } from '#/ui/text/displayDate'
import { glaze, homeLabelStyle, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import type { AutoDraw } from '../protocol'

/** One run: what it took and what it brought. */
export const DrawRow = ({ draw }: { draw: AutoDraw }) => (
  <View style={styles.card}>
    <Text numberOfLines={2} style={styles.name}>
      {draw.snapshot?.name ?? 'AI 购商品'}
    </Text>
    <View style={styles.line}>
      <Text style={styles.note}>{`第 ${draw.sequenceNo} 次`}</Text>
      <Text style={styles.note}>{displayDate(draw.createdAt)}</Text>
    </View>
    <View style={styles.outcome}>
      <Badge tone={draw.won ? 'gold' : 'quiet'}>{draw.won ? '已中奖' : '未中奖'}</Badge>
    </View>
    <View style={[styles.line, styles.amounts]}>
      <Text style={styles.note}>本次消耗</Text>
      <View style={styles.paid}>
        <Text style={styles.note}>糖果</Text>
        <AssetAmount selectable asset="candy" value={draw.price} size={18} textStyle={styles.figures} />
      </View>
    </View>
    <View style={styles.line}>
      <Text style={styles.note}>实际到账</Text>
      <View style={styles.arrived}>
        <Text selectable style={styles.figures}>{`糖果 ${formatCandyAmount(draw.candyReward)}`}</Text>
        <Text selectable style={styles.figures}>{`购物券 ${draw.couponReward}`}</Text>
      </View>
    </View>
  </View>
)

const styles = StyleSheet.create({
  card: { gap: 6, paddingHorizontal: 14, paddingVertical: 12, borderRadius: 16, backgroundColor: palette.white },
  name: { ...homeTitleStyle, fontSize: 15, lineHeight: 22, color: palette.ink },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
  outcome: { alignItems: 'flex-start' },
  amounts: { paddingTop: 8, borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: '#DCD0EE' },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  paid: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  arrived: { flexShrink: 1, alignItems: 'flex-end' },
  figures: { ...homeLabelStyle, fontSize: 14, lineHeight: 20, color: glaze.plum, textAlign: 'right' },
})

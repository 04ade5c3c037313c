/*
 * Lays out a label with an amount of candy or coupons beside it, and stacks two such rows under a
 * title for a reward.
 */
import { StyleSheet, Text, View } from 'react-native'

import type { AmountText } from '#/core/backend/walletAmounts'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import { glaze, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import type { Reward } from './protocol'

export interface MoneyRowProps {
  label: string
  /**
   * May be missing; it then reaches AssetAmount as undefined, and the row keeps its label.
   */
  value?: AmountText
  /**
   * Candy when left out, so a coupon row has to say so, as the second row of Rewards does.
   */
  asset?: 'candy' | 'coupon'
}

export const MoneyRow = ({ label, value, asset = 'candy' }: MoneyRowProps) => (
  <View style={styles.row}>
    <Text style={styles.label}>{label}</Text>
    <AssetAmount selectable asset={asset} value={value} size={20} style={styles.amount} textStyle={styles.figures} />
  </View>
)

export const Rewards = ({ label, reward }: { label: string; reward: Reward }) => (
  <View>
    <Text style={styles.title}>{label}</Text>
    <MoneyRow label="糖果到账" value={reward.candy} />
    <MoneyRow label="购物券到账" value={reward.coupon} asset="coupon" />
  </View>
)

/**
 * The row may wrap and the amount may shrink, so a long figure moves below its label instead of
 * running off the edge.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 32,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: 16,
  },
  label: { ...homeTextStyle, fontSize: 14, lineHeight: 21, color: glaze.plumMuted },
  amount: { flexShrink: 1 },
  figures: { fontSize: 15, lineHeight: 22, color: palette.ink },
  title: { ...homeTitleStyle, fontSize: 14, lineHeight: 21, color: glaze.plum },
})

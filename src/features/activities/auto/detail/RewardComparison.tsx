import { StyleSheet, Text, View } from 'react-native'

import { formatCandyAmount } from '#/core/backend/walletAmounts'
import { FitText } from '#/ui/text/FitText'
import { glaze, homeLabelStyle, homeNumberStyle, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import type { AutoProduct } from '../protocol'

/** What arrives for the user after a win and after a loss. */
export const RewardComparison = ({ product: { price, rewards } }: { product: AutoProduct }) => (
  <View style={styles.whole}>
    <View style={styles.table}>
      <View style={[styles.row, styles.head]}>
        {['参与结果', '糖果到账', '购物券到账'].map(title => (
          <Text key={title} style={[styles.cell, styles.title]}>
            {title}
          </Text>
        ))}
      </View>
      {[
        { label: '中奖', reward: rewards.win.player, won: true },
        { label: '未中奖', reward: rewards.lose.player, won: false },
      ].map(({ label, reward, won }) => (
        <View key={label} style={[styles.row, won && styles.won]}>
          <Text style={[styles.cell, styles.label]}>{label}</Text>
          {[formatCandyAmount(reward.candy), reward.coupon].map((amount, place) => (
            <FitText key={place} selectable style={[styles.cell, styles.amount]}>
              {amount}
            </FitText>
          ))}
        </View>
      ))}
    </View>
    <Text style={styles.note}>
      {`每次消耗 ${formatCandyAmount(price)} 糖果；表内为实际到账总额，包含按规则返还的部分，并非额外收益。`}
    </Text>
  </View>
)

const styles = StyleSheet.create({
  whole: { gap: 8 },
  table: { borderRadius: 12, overflow: 'hidden', borderWidth: 1, borderColor: glaze.lilacLine },
  row: { minHeight: 42, flexDirection: 'row', alignItems: 'center', backgroundColor: palette.white },
  head: { minHeight: 34, backgroundColor: glaze.lilacPale },
  won: { backgroundColor: '#FFF9E2' },
  cell: { flex: 1, minWidth: 0, paddingHorizontal: 8, paddingVertical: 5, textAlign: 'center' },
  title: { ...homeLabelStyle, fontSize: 12, lineHeight: 18, color: glaze.plumMuted },
  label: { ...homeTitleStyle, fontSize: 14, lineHeight: 20, color: glaze.plum },
  amount: { ...homeNumberStyle, fontSize: 14, lineHeight: 20, color: palette.ink },
  note: { ...homeTextStyle, fontSize: 12, lineHeight: 18, color: glaze.plumMuted },
})

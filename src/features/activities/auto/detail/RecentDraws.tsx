import { StyleSheet, Text, View } from 'react-native'

import { decimalUnits } from '#/core/backend/strictDecimals'
import { formatCandyAmount } from '#/core/backend/walletAmounts'
import { Alert } from '#/ui/feedback/Alert'
import { Panel } from '#/ui/page/Panel'
import { TextButton } from '#/ui/press/Buttons'
import { displayDate } from '#/ui/text/displayDate'
import { glaze, homeLabelStyle, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import type { AutoDraw, AutoPage } from '../protocol'

const SHOWN = 3

const arrivals = ({ candyReward, couponReward }: AutoDraw) => {
  const lines = [
    decimalUnits(candyReward) > 0n && `糖果到账 ${formatCandyAmount(candyReward)}`,
    decimalUnits(couponReward) > 0n && `购物券到账 ${couponReward}`,
  ].filter(line => line !== false)
  return lines.length > 0 ? lines : ['本次无资产到账']
}

const DrawArrival = ({ draw }: { draw: AutoDraw }) => (
  <View style={styles.arrival}>
    {arrivals(draw).map(line => (
      <Text key={line} selectable style={styles.amount}>
        {line}
      </Text>
    ))}
  </View>
)

export interface RecentDrawsProps {
  page?: AutoPage<AutoDraw>
  error?: string
  onRetry: () => void
  onAll: () => void
}

export const RecentDraws = ({ page, error, onRetry, onAll }: RecentDrawsProps) => (
  <Panel
    title="最近结果"
    accessory={
      <View style={styles.all}>
        <TextButton label="查看全部结果" onPress={onAll} />
      </View>
    }
  >
    {error ? (
      <>
        <Alert>{error}</Alert>
        <TextButton label="重新读取结果" onPress={onRetry} />
      </>
    ) : page ? (
      page.rows.slice(0, SHOWN).map(draw => (
        <View key={draw.id} style={styles.draw}>
          <View style={styles.words}>
            <Text style={[styles.result, draw.won && styles.won]}>
              {`第 ${draw.sequenceNo} 次 · ${draw.won ? '中奖' : '未中奖'}`}
            </Text>
            <Text style={styles.note}>{displayDate(draw.createdAt)}</Text>
          </View>
          <DrawArrival draw={draw} />
        </View>
      ))
    ) : (
      <Text style={styles.note}>正在读取结果…</Text>
    )}
    {!error && page?.rows.length === 0 ? (
      <Text style={styles.note}>暂无已完成结果，参与完成后将在这里显示。</Text>
    ) : null}
  </Panel>
)

const styles = StyleSheet.create({
  all: { marginVertical: -9, marginRight: -12 },
  draw: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    columnGap: 12,
    paddingTop: 10,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: '#DCD0EE',
  },
  words: { flexShrink: 1 },
  result: { ...homeTitleStyle, fontSize: 14, lineHeight: 21, color: palette.ink },
  won: { color: '#925020' },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  arrival: { flexGrow: 1, alignItems: 'flex-end' },
  amount: { ...homeLabelStyle, fontSize: 13, lineHeight: 20, color: glaze.plum, textAlign: 'right' },
})

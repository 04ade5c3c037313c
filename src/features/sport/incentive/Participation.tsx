/*
 * Draws two cards of the incentive tab from the same IncentiveData: the user's share in the
 * running period, and what earlier periods have brought. Neither keeps state or computes an
 * amount; the figures come from the dividend state and the wording of the statuses from the
 * labels. Both line up their numbers with Figure, parted by thin dividers, and both tighten their
 * layout when compact is set.
 */
import type { ReactNode } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { decimalFixed } from '#/core/backend/strictDecimals'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import type { ShownAmount } from '#/ui/amount/displayAsset'
import { Badge } from '#/ui/text/Badge'
import { FitText } from '#/ui/text/FitText'
import {
  glaze,
  homeLabelStyle,
  homeNumberStyle,
  homeTextStyle,
  homeTitleStyle,
  lifestylePanelStyle,
  palette,
} from '#/ui/theme'

import type { IncentiveData } from './dividend/dividend'
import { participationText, yesterdayStatusText } from './dividend/labels'

/**
 * One labelled amount. asset tells AssetAmount which of the two units the value is in, so candy
 * and equity must not be swapped between figures that look alike.
 */
interface FigureProps {
  label: string
  asset: 'candy' | 'equity'
  value: ShownAmount
  note?: string
  children?: ReactNode
}

/**
 * Two or three of these share a row, so the growth of text with the system's font setting is
 * capped at 1.3: a label of 12 may reach 15.6. A missing or empty note takes up no line.
 */
const Figure = ({ label, asset, value, note }: FigureProps) => (
  <View style={styles.figure}>
    <FitText maxFontSizeMultiplier={1.3} style={styles.label}>
      {label}
    </FitText>
    <AssetAmount asset={asset} value={value} size={18} maxFontSizeMultiplier={1.3} textStyle={styles.small} />
    {note ? (
      <FitText maxFontSizeMultiplier={1.3} style={styles.note}>
        {note}
      </FitText>
    ) : null}
  </View>
)

/**
 * Shared by both cards. compact reduces padding and gap in each; in ParticipationCard it also
 * brings the estimated reward down from 26 to 22 and its asset size from 28 to 24.
 */
interface Props {
  data: IncentiveData
  compact: boolean
}

/** The user's part in the period that the next midnight settles. */
export const ParticipationCard = ({ data, compact }: Props) => {
  // The estimated reward and the eligible equity can be null, and totalContributedEquity can be
  // absent. They are handed on as they are, since a zero put in here would read as a real amount.
  const { today, totalContributedEquity } = data
  return (
    <View style={[styles.card, compact && styles.compactCard]}>
      <View style={styles.head}>
        <Text role="heading" accessibilityRole="header" style={styles.title}>
          我的本期参与
        </Text>
        <Badge tone={today.eligible ? 'green' : 'lilac'}>{participationText(today)}</Badge>
      </View>
      <View style={styles.estimate}>
        <Text style={styles.estimateLabel}>本期预计分红</Text>
        <AssetAmount
          asset="candy"
          value={decimalFixed(today.estimatedReward)}
          size={compact ? 24 : 28}
          style={styles.estimateAmount}
          textStyle={[styles.large, compact && styles.compactLarge]}
        />
      </View>
      <View style={styles.columns}>
        <Figure label="有效份额" asset="equity" value={today.myEligibleEquity} />
        <View style={styles.divider} />
        <Figure label="全服总投入" asset="equity" value={totalContributedEquity} />
      </View>
    </View>
  )
}

/** What came of it so far. */
export const HistoryStrip = ({ data, compact }: Props) => (
  <View style={[styles.card, styles.columns, compact && styles.compactCard]}>
    <Figure
      label="昨日分红"
      asset="candy"
      value={data.yesterday.rewardAmount}
      note={yesterdayStatusText(data.yesterday)}
    />
    <View style={styles.divider} />
    <Figure label="我的总分红" asset="candy" value={data.totalDividend} />
    <View style={styles.divider} />
    <Figure label="累计永久投入" asset="equity" value={data.myEquity} />
  </View>
)

/**
 * Later entries of a style array win. HistoryStrip lists card, columns and compactCard, so its gap
 * is 8 from columns, or 4 when compact, and not the 6 of card. The divider has no height of its
 * own and needs alignSelf to stretch, because columns aligns its children to the top.
 */
const styles = StyleSheet.create({
  card: { ...lifestylePanelStyle, paddingHorizontal: 14, paddingVertical: 10, gap: 6 },
  compactCard: { paddingHorizontal: 12, paddingVertical: 8, gap: 4 },
  // Large text takes a line for each.
  head: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: 12,
  },
  title: { ...homeTitleStyle, fontSize: 16, lineHeight: 22, color: glaze.plum },
  estimate: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  estimateLabel: { ...homeLabelStyle, fontSize: 14, lineHeight: 20, color: glaze.plumMuted },
  estimateAmount: { flexShrink: 1 },
  large: { ...homeNumberStyle, fontSize: 26, lineHeight: 34, color: palette.ink },
  compactLarge: { fontSize: 22, lineHeight: 28 },
  columns: { flexDirection: 'row', alignItems: 'flex-start', gap: 8 },
  divider: { width: StyleSheet.hairlineWidth, alignSelf: 'stretch', backgroundColor: '#D5C8EA' },
  figure: { flex: 1, minWidth: 0, gap: 1 },
  label: { ...homeTextStyle, fontSize: 12, lineHeight: 17, color: glaze.plumMuted },
  small: { ...homeNumberStyle, fontSize: 15, lineHeight: 21, color: palette.ink },
  note: { ...homeTextStyle, fontSize: 11, lineHeight: 16, color: glaze.plumMuted },
})

/*
 * Renders benefit plans as pressable cards, or a single empty state when the array holds none. The
 * texts on a card come from the helpers in `./amounts`, and the same helpers feed the spoken
 * value, so what is seen and what is read aloud stay in step. Pressing a card hands a `/plan` path
 * with the plan's id to `onNavigate`. The component keeps no state and returns the cards without a
 * wrapper, so the layout around them belongs to the caller.
 */
import { StyleSheet, Text, View } from 'react-native'

import type { AppPath } from '#/ui/appPaths'
import { Glyph } from '#/ui/icons/Glyph'
import { DetailRow } from '#/ui/list/DetailRow'
import { Press } from '#/ui/press/Press'
import { EmptyState } from '#/ui/state/PageStates'
import { formatOwnText } from '#/ui/text/ownText'
import { glaze, homeLabelStyle, homeTextStyle, homeTitleStyle, palette, rowLineStyle } from '#/ui/theme'

import type { BenefitPlan } from '../commerceReaders'
import { isPaidOut, planPaidText, planRemainingText, planResult } from './amounts'

export interface PlanListProps {
  plans: readonly BenefitPlan[]
  onNavigate: (path: AppPath) => void
}

/**
 * Goes by days and not by amounts: 30 of 30 days reads 已发完, 29 of 30 still 自动发放中.
 */
const payoutText = (plan: BenefitPlan) => (isPaidOut(plan) ? '已发完' : '自动发放中')

/**
 * Joins the texts of the card into one sentence for `accessibilityValue`. The product name is left
 * to the label, and the day count is not spoken.
 */
const spokenPlan = (plan: BenefitPlan) =>
  formatOwnText(
    `${planResult(plan)}，${payoutText(plan)}，累计已到账 ${planPaidText(plan)}，待到账 ${planRemainingText(plan)}`,
  )

export const PlanList = ({ plans, onNavigate }: PlanListProps) =>
  plans.length === 0 ? (
    <EmptyState title="暂无返还计划" />
  ) : (
    plans.map(plan => (
      <Press
        key={plan.id}
        label={`查看${plan.productName}权益`}
        accessibilityValue={{ text: spokenPlan(plan) }}
        onPress={() => onNavigate(`/plan?id=${plan.id}`)}
        style={styles.card}
      >
        <View style={styles.line}>
          <Text style={styles.note}>{planResult(plan)}</Text>
          <Text style={styles.status}>{payoutText(plan)}</Text>
        </View>
        <Text style={styles.name}>{plan.productName}</Text>
        <DetailRow oneLine label="累计已到账" value={planPaidText(plan)} />
        <DetailRow accent oneLine label="待到账" value={planRemainingText(plan)} />
        <View style={styles.line}>
          <Text style={styles.note}>{`${plan.paidDays} / ${plan.days} 天`}</Text>
          <Glyph name="chevron-forward" size={16} color="#A99BC4" />
        </View>
      </Press>
    ))
  )

const styles = StyleSheet.create({
  card: { paddingVertical: 14, ...rowLineStyle },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  name: { ...homeTitleStyle, marginVertical: 4, fontSize: 16, lineHeight: 23, color: palette.ink },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 19, color: glaze.plumMuted },
  status: { ...homeLabelStyle, fontSize: 13, lineHeight: 19, color: palette.violet },
})

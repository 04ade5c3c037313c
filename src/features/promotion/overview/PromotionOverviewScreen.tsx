/*
 * Draws the user's promotion standing from a single `PromotionOverview` that the parent has
 * loaded. The data is split between the membership card, the team panel and the income panel, and
 * presses travel back up through the callbacks. The state kept here is the chosen income period
 * and whether the rules are open. Without data, `Feedback` stands for loading and failure, and the
 * empty panel appears when neither applies.
 */
import { type ReactNode, useState } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { Glyph } from '#/ui/icons/Glyph'
import { SkyPage } from '#/ui/page/SkyPage'
import { IconButton, TextButton } from '#/ui/press/Buttons'
import { Press } from '#/ui/press/Press'
import { EmptyState } from '#/ui/state/PageStates'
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

import type { PromotionSource } from '../filters'
import { Amounts, spokenAmounts } from '../frame/Amounts'
import { Feedback } from '../frame/Feedback'
import { Tabs } from '../frame/Tabs'
import { usePull } from '../frame/usePull'
import { promotionPeriodOptions, promotionSourceOptions } from '../labels'
import type { PromotionIncome, PromotionOverview } from '../protocol'
import { MetalMembershipCard } from '../tier/MetalMembershipCard'
import { MemberRules } from './MemberRules'

export interface PromotionOverviewScreenProps {
  /**
   * Undefined until a reply has been read. It may stand next to `loading` or `error`: the panels
   * stay on screen as long as data is there.
   */
  data?: PromotionOverview
  loading: boolean
  error?: string
  onRefresh: () => void
  onBack: () => void
  /**
   * 1 opens the direct friends, 2 the friends they invited.
   */
  onTeam: (depth: 1 | 2) => void
  /** Opens the income from one source, or from all. */
  onIncome: (source?: PromotionSource) => void
}

/**
 * `head` picks the link style used in a panel's heading; otherwise the text looks like an ordinary
 * label. The chevron is the same in both.
 */
const Onward = ({ children, head = false }: { children: ReactNode; head?: boolean }) => (
  <View style={styles.onward}>
    <Text style={head ? styles.link : styles.label}>{children}</Text>
    <Glyph name="chevron-forward" size={14} color={glaze.action} />
  </View>
)

/**
 * The unit is a nested `Text`, so it flows on the same line as the number. `largeCount` comes
 * after `count` in the style list and so overrides its size, line height and colour.
 */
const People = ({ count, large = false }: { count: number; large?: boolean }) => (
  <FitText style={[styles.count, large && styles.largeCount]}>
    {count}
    <Text style={styles.unit}> 人</Text>
  </FitText>
)

/**
 * The total is the server's own number and not the sum of the two levels below it, since it covers
 * every generation. With 3 direct and 5 indirect friends it can well be 12.
 */
const TeamPanel = ({ counts, onTeam }: { counts: PromotionOverview['teamCounts']; onTeam: (depth: 1 | 2) => void }) => {
  // `as const` keeps `depth` as the literals 1 and 2. Widened to `number`, it would no longer fit
  // `onTeam`.
  const levels = [
    { depth: 1, label: '直推好友', total: counts.directTotal, effective: counts.directEffective },
    { depth: 2, label: '间推好友', total: counts.indirectTotal, effective: counts.indirectEffective },
  ] as const
  // The total row is one accessible element with a full sentence as its label, so a screen reader
  // doesn't read caption, note and number as separate pieces. Each level is a button of its own
  // and speaks both its total and its effective count.
  return (
    <View style={styles.panel}>
      <View style={styles.total} accessible accessibilityLabel={`团队总人数 ${counts.teamTotal} 人，包含全部下级`}>
        <View>
          <Text style={styles.label}>团队总人数</Text>
          <Text style={styles.note}>包含全部下级</Text>
        </View>
        <People large count={counts.teamTotal} />
      </View>
      <View style={styles.levels}>
        {levels.map(({ depth, label, total, effective }) => (
          <Press
            key={depth}
            label={`查看${label}，共${total}人，有效${effective}人`}
            onPress={() => onTeam(depth)}
            style={[styles.level, depth === 2 && styles.secondLevel]}
          >
            <Onward>{label}</Onward>
            <People count={total} />
            <Text style={styles.note}>{`有效 ${effective} 人`}</Text>
          </Press>
        ))}
      </View>
    </View>
  )
}

interface IncomePanelProps {
  income: PromotionIncome
  /**
   * Taken from the screen's props, so that the two signatures can't drift apart.
   */
  onIncome: PromotionOverviewScreenProps['onIncome']
}

/**
 * All periods arrive in the same reply, so changing the tab picks another block and sends no
 * request. The heading's button calls `onIncome` without a source, which means all of them; each
 * row below passes its own source.
 */
const IncomePanel = ({ income, onIncome }: IncomePanelProps) => {
  // Lives as long as the panel is mounted: a refresh that keeps the data keeps the tab, while
  // losing the data brings it back to today.
  const [period, setPeriod] = useState<keyof PromotionIncome>('today')
  // `assets` is the sum shown under the tabs, and `bySource` feeds the rows. Both come from the
  // same block, so they speak of the same period.
  const { assets, bySource } = income[period]
  // An option with an empty value stands for no single source and is skipped, as `bySource` has no
  // entry for it. The amounts of a row are drawn without asset labels, so `spokenAmounts` supplies
  // them to a screen reader as the button's value.
  return (
    <View style={styles.panel}>
      <View style={styles.heading}>
        <Text accessibilityRole="header" style={styles.title}>
          推广收益
        </Text>
        <Press label="收益明细" onPress={() => onIncome()} style={styles.details}>
          <Onward head>收益明细</Onward>
        </Press>
      </View>
      <Tabs options={promotionPeriodOptions} value={period} onChange={setPeriod} />
      <View style={styles.sum}>
        <Amounts values={assets} />
      </View>
      {promotionSourceOptions.map(({ value, label }) =>
        value ? (
          <Press
            key={value}
            label={`查看${label}推广收益明细`}
            accessibilityValue={{ text: spokenAmounts(bySource[value]) }}
            onPress={() => onIncome(value)}
            style={styles.source}
          >
            <Onward>{`${label}推广`}</Onward>
            <Amounts compact labels={false} values={bySource[value]} />
          </Press>
        ) : null,
      )}
    </View>
  )
}

/** Where the user stands: the tier, the team, and what it has earned. */
export const PromotionOverviewScreen = ({
  data,
  loading,
  error,
  onRefresh,
  onBack,
  onTeam,
  onIncome,
}: PromotionOverviewScreenProps) => {
  // The button that sets this is disabled until there is data, so the dialog can't be opened
  // before the tiers are known. The dialog itself is always rendered, which is why it needs the
  // empty list as a fallback.
  const [showsRules, setShowsRules] = useState(false)
  // Turns `loading` and `onRefresh` into the props that the page takes by spreading.
  const pull = usePull(loading, onRefresh)
  // The order of the cases matters: data wins over loading and error, so a failed refresh doesn't
  // wipe the panels. The empty panel is the last resort, for a finished read that brought neither
  // data nor an error.
  return (
    <SkyPage
      title="团队详情"
      {...pull}
      action={
        <View style={styles.actions}>
          <TextButton light label="规则" disabled={!data} onPress={() => setShowsRules(true)} />
          <IconButton icon="arrow-back" label="返回" onPress={onBack} />
        </View>
      }
    >
      <Feedback framed loading={loading} error={error} onRefresh={onRefresh} hasData={!!data} />
      {data ? (
        <>
          <MetalMembershipCard member={data.member} upgradeProgress={data.upgradeProgress} />
          <TeamPanel counts={data.teamCounts} onTeam={onTeam} />
          <IncomePanel income={data.income} onIncome={onIncome} />
          <Text style={styles.date}>{`统计日期：${data.businessDate} · 按实际到账日统计`}</Text>
        </>
      ) : loading || error ? null : (
        <View style={styles.panel}>
          <EmptyState title="暂无推广资料" />
        </View>
      )}
      <MemberRules visible={showsRules} tiers={data?.tiers ?? []} onClose={() => setShowsRules(false)} />
    </SkyPage>
  )
}

/**
 * Colour alone draws nothing. Each style that spreads this also sets the width of one edge, top or
 * left, and just that edge becomes visible.
 */
const line = { borderColor: glaze.lilacLine } as const

/**
 * Theme styles are spread first, so the sizes and colours written after them win. Moving a spread
 * to the end would undo them.
 */
const styles = StyleSheet.create({
  actions: { flexDirection: 'row', alignItems: 'center' },
  panel: { ...lifestylePanelStyle, paddingHorizontal: 16, paddingVertical: 12 },
  total: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12, paddingBottom: 10 },
  levels: { flexDirection: 'row', borderTopWidth: 1, ...line, paddingTop: 10 },
  level: { flex: 1, minWidth: 0, gap: 1 },
  secondLevel: { borderLeftWidth: 1, ...line, paddingLeft: 16 },
  label: { ...homeLabelStyle, fontSize: 14, lineHeight: 20, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 12, lineHeight: 18, color: glaze.plumMuted },
  count: { ...homeNumberStyle, fontSize: 22, lineHeight: 30, color: palette.ink },
  largeCount: { fontSize: 28, lineHeight: 38, color: glaze.plum },
  unit: { ...homeTextStyle, fontSize: 13, color: glaze.plumMuted },
  heading: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { ...homeTitleStyle, fontSize: 17, lineHeight: 24, color: palette.ink },
  details: { minHeight: 44, justifyContent: 'center' },
  link: { ...homeLabelStyle, fontSize: 13, lineHeight: 18, color: glaze.action },
  onward: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  sum: { paddingTop: 6, paddingBottom: 12 },
  source: { gap: 4, paddingVertical: 10, borderTopWidth: 1, ...line },
  date: { ...homeTextStyle, fontSize: 12, lineHeight: 18, textAlign: 'center', color: glaze.plum, paddingVertical: 4 },
})

import { StyleSheet, Text, View } from 'react-native'

import { alertProps } from '#/ui/feedback/Alert'
import { EmptyState } from '#/ui/state/PageStates'
import { FitText } from '#/ui/text/FitText'
import { glaze, homeNumberStyle, homeTextStyle, homeTitleStyle, lifestylePanelStyle, palette } from '#/ui/theme'

import type { PromotionScope } from '../filters'
import { Feedback } from '../frame/Feedback'
import { IncomePeriods } from '../frame/IncomePeriods'
import { Tabs } from '../frame/Tabs'
import { TeamFrame } from '../frame/TeamFrame'
import { IncomeBody, type IncomeBodyProps } from '../income/IncomeBody'
import type { PromotionFriendDetail } from '../protocol'
import { FriendIdentity } from '../team/FriendIdentity'

export type FriendScope = Exclude<PromotionScope, 'ALL'>

const scopeOptions = [
  { value: 'SELF', label: '好友本人' },
  { value: 'TEAM', label: '好友下级' },
] as const

const Counts = ({ counts }: { counts: PromotionFriendDetail['teamCounts'] }) => (
  <View style={styles.counts}>
    {[
      { label: '团队总人数', count: counts.teamTotal, caption: '全部下级' },
      { label: '直推好友', count: counts.directTotal, caption: `有效 ${counts.directEffective} 人` },
      { label: '间推好友', count: counts.indirectTotal, caption: `有效 ${counts.indirectEffective} 人` },
    ].map(({ label, count, caption }, place) => (
      <View key={label} style={[styles.column, place > 0 && styles.nextColumn]}>
        <Text style={styles.note}>{label}</Text>
        <FitText style={styles.count}>
          {count}
          <Text style={styles.note}> 人</Text>
        </FitText>
        <Text style={styles.note}>{caption}</Text>
      </View>
    ))}
  </View>
)

export interface PromotionFriendScreenProps extends Omit<IncomeBodyProps, 'compact' | 'hideSourceUser'> {
  data?: PromotionFriendDetail
  detailLoading: boolean
  detailError?: string
  /** Nobody of the user's team, or no longer. */
  unavailable: boolean
  scope: FriendScope
  onScope: (scope: FriendScope) => void
  onTeam: () => void
  onBack: () => void
}

/** One member of the team: who it is, and what the member and those below have brought the user. */
export const PromotionFriendScreen = ({
  data,
  detailLoading,
  detailError,
  unavailable,
  scope,
  onScope,
  onTeam,
  onBack,
  ...rewards
}: PromotionFriendScreenProps) => {
  const { loading, onRefresh } = rewards
  return (
    <TeamFrame title="好友详情" loading={detailLoading || loading} onRefresh={onRefresh} onBack={onBack}>
      {unavailable ? (
        <View {...alertProps} style={styles.panel}>
          <EmptyState title="好友不存在或不在你的好友列表中。" action={{ label: '返回我的团队', onPress: onTeam }} />
        </View>
      ) : (
        <>
          <Feedback framed loading={detailLoading} error={detailError} onRefresh={onRefresh} hasData={!!data} />
          {data ? (
            <>
              <View style={styles.panel}>
                <FriendIdentity detail friend={data.friend} />
                <Counts counts={data.teamCounts} />
              </View>
              <View style={styles.panel}>
                <View style={styles.heading}>
                  <Text accessibilityRole="header" style={styles.title}>
                    贡献给我
                  </Text>
                  <Text style={styles.note}>已到账收益</Text>
                </View>
                <Tabs options={scopeOptions} value={scope} onChange={onScope} />
                <View style={styles.income}>
                  <IncomePeriods data={scope === 'SELF' ? data.income.self : data.income.team} />
                </View>
              </View>
              <View style={styles.panel}>
                <Text accessibilityRole="header" style={styles.title}>
                  贡献明细
                </Text>
                <IncomeBody {...rewards} compact hideSourceUser={scope === 'SELF'} />
              </View>
            </>
          ) : null}
        </>
      )}
    </TeamFrame>
  )
}

const styles = StyleSheet.create({
  panel: { ...lifestylePanelStyle, paddingHorizontal: 16, paddingVertical: 14 },
  counts: { flexDirection: 'row', marginTop: 12, paddingTop: 12, borderTopWidth: 1, borderTopColor: glaze.lilacLine },
  column: { flex: 1, minWidth: 0, gap: 1 },
  nextColumn: { borderLeftWidth: 1, borderLeftColor: glaze.lilacLine, paddingLeft: 12 },
  count: { ...homeNumberStyle, fontSize: 19, lineHeight: 26, color: palette.ink },
  note: { ...homeTextStyle, fontSize: 12, lineHeight: 18, color: glaze.plumMuted },
  heading: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between' },
  title: { ...homeTitleStyle, fontSize: 17, lineHeight: 24, color: palette.ink },
  income: { borderTopWidth: 1, borderTopColor: glaze.lilacLine },
})

/*
 * Draws one level of the team as a searchable, filterable list of cards with a pager. Depth,
 * keyword, effectiveness and page belong to the parent and are changed through callbacks, which
 * leads to a new `page`. The contribution period is kept here, because every row already carries
 * the amounts for each choice. `Feedback`, the cards, the empty panel and the pager each follow
 * from whether there is a page and what it holds.
 */
import { useState } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { SearchField } from '#/ui/form/SearchField'
import { PAST_THE_END } from '#/ui/list/Paging'
import { Press } from '#/ui/press/Press'
import { EmptyState } from '#/ui/state/PageStates'
import { FitText } from '#/ui/text/FitText'
import { glaze, homeLabelStyle, homeNumberStyle, homeTextStyle, lifestylePanelStyle } from '#/ui/theme'

import { Amounts, spokenAmounts } from '../frame/Amounts'
import { Feedback } from '../frame/Feedback'
import { Tabs } from '../frame/Tabs'
import { TeamFrame } from '../frame/TeamFrame'
import type { PromotionFriend, PromotionTeamPage } from '../protocol'
import { effectiveText, FriendIdentity } from './FriendIdentity'
import { Pagination } from './Pagination'

/**
 * Text instead of booleans, since the tabs work with text values and need a third choice. The
 * parent turns 'true' and 'false' into booleans for the request.
 */
export type EffectiveFilter = 'all' | 'true' | 'false'

/**
 * Depth is a number outside and text inside the tabs, so it is converted on the way in and again
 * in `onChange`.
 */
const depthOptions = [
  { value: '1', label: '直推好友' },
  { value: '2', label: '间推好友' },
] as const
const effectiveOptions = [
  { value: 'all', label: '全部' },
  { value: 'true', label: '有效' },
  { value: 'false', label: '无效' },
] as const
/**
 * A choice of two from the three periods in the data; yesterday isn't offered in this list.
 */
const contributionOptions = [
  { value: 'today', label: '今日' },
  { value: 'cumulative', label: '累计' },
] as const

export interface PromotionTeamScreenProps {
  /**
   * Undefined until a first page has been read. Counts and pager are left out until then.
   */
  page?: PromotionTeamPage
  loading: boolean
  error?: string
  depth: 1 | 2
  /** As typed. */
  keyword: string
  effective: EffectiveFilter
  onDepth: (depth: 1 | 2) => void
  onKeyword: (keyword: string) => void
  onEffective: (effective: EffectiveFilter) => void
  /**
   * Takes the offset of a row, not a page number: from offset 20 with 20 rows received, the next
   * page is asked for with 40.
   */
  onPage: (offset: number) => void
  onFriend: (id: string) => void
  onRefresh: () => void
  onBack: () => void
}

interface FriendCardProps {
  friend: PromotionFriend
  /**
   * Also the key into `friend.contribution`, so it must be a period that the reader supplies.
   */
  period: 'today' | 'cumulative'
  onPress: () => void
}

/**
 * The whole card is a single button. Its label names the friend and the action, and its value adds
 * the status and the amounts, which are drawn without their asset names.
 */
const FriendCard = ({ friend, period, onPress }: FriendCardProps) => {
  const { assets } = friend.contribution[period]
  return (
    <Press
      label={`查看${friend.nickname}的贡献详情`}
      accessibilityValue={{ text: `${effectiveText(friend)}，${spokenAmounts(assets)}` }}
      onPress={onPress}
      style={styles.panel}
    >
      <FriendIdentity friend={friend} />
      <View style={styles.contribution}>
        <Amounts compact labels={false} values={assets} />
      </View>
    </Press>
  )
}

/** The members of one level of the team, and what each has brought the user. */
export const PromotionTeamScreen = ({
  page,
  loading,
  error,
  depth,
  keyword,
  effective,
  onDepth,
  onEffective,
  onKeyword,
  onPage,
  onFriend,
  onRefresh,
  onBack,
}: PromotionTeamScreenProps) => {
  // One choice for all cards. It lives in the screen and not in a card, so it survives turning
  // pages and changing filters.
  const [period, setPeriod] = useState<'today' | 'cumulative'>('today')
  // Decides both the caption and the wording of an empty list. Depth doesn't count as a filter: an
  // unfiltered list of indirect friends still gets the plain texts.
  const isFiltered = keyword !== '' || effective !== 'all'
  // An empty page is explained in a fixed order: an offset above 0 means the end was passed, even
  // under a filter, then comes the filter, then a team with no friends. The test for 0 rows is
  // false while there is no page, so nothing is called empty before it has been read. The filtered
  // caption shows a dash until then. During loading the page stays, and the pager is told it is
  // busy.
  return (
    <TeamFrame title="我的团队" loading={loading} onRefresh={onRefresh} onBack={onBack}>
      <View style={styles.panel}>
        <Tabs
          options={depthOptions}
          value={depth === 2 ? '2' : '1'}
          onChange={value => onDepth(value === '2' ? 2 : 1)}
        />
        <View style={styles.search}>
          <SearchField
            label="搜索好友昵称或用户号"
            placeholder="搜索昵称 / 用户号"
            maxLength={64}
            value={keyword}
            onChangeText={onKeyword}
            clearLabel="清除搜索"
            onClear={() => onKeyword('')}
          />
        </View>
        <View style={styles.filters}>
          <Tabs small options={effectiveOptions} value={effective} onChange={onEffective} />
          {page ? (
            <FitText minimumFontScale={0.6} style={styles.counts}>
              {'共 '}
              <Text style={styles.number}>{page.counts.total}</Text>
              {' 人 · 有效 '}
              <Text style={styles.number}>{page.counts.effective}</Text>
            </FitText>
          ) : null}
        </View>
      </View>
      <View style={styles.heading}>
        <Text style={styles.caption}>{isFiltered ? `筛选结果 ${page?.total ?? '—'} 人` : '贡献给我的收益'}</Text>
        <Tabs small onSky options={contributionOptions} value={period} onChange={setPeriod} />
      </View>
      <Feedback framed loading={loading} error={error} onRefresh={onRefresh} hasData={!!page} />
      {page?.rows.map(friend => (
        <FriendCard key={friend.id} friend={friend} period={period} onPress={() => onFriend(friend.id)} />
      ))}
      {page?.rows.length === 0 ? (
        <View style={styles.panel}>
          <EmptyState title={page.offset > 0 ? PAST_THE_END : isFiltered ? '暂无符合条件的好友' : '暂无好友'} />
        </View>
      ) : null}
      {page ? <Pagination page={page} busy={loading} onPage={onPage} /> : null}
    </TeamFrame>
  )
}

/**
 * The panel style serves the filter box, each card and the empty state alike. The caption can
 * shrink, which leaves the period tabs their room on the same row.
 */
const styles = StyleSheet.create({
  panel: { ...lifestylePanelStyle, paddingHorizontal: 14, paddingVertical: 12 },
  search: { marginVertical: 6 },
  // With large text the counts get a line of their own.
  filters: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: 8,
  },
  counts: { ...homeTextStyle, fontSize: 13, lineHeight: 19, color: glaze.plumMuted },
  number: { ...homeNumberStyle, color: glaze.plum },
  heading: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', paddingHorizontal: 4 },
  caption: { ...homeLabelStyle, flexShrink: 1, fontSize: 14, lineHeight: 20, color: glaze.plum },
  contribution: { marginTop: 10, paddingTop: 10, borderTopWidth: 1, borderTopColor: glaze.lilacLine },
})

/*
 * Shows two read-only dialogs about dividends: the rules in words, and the figures for today,
 * yesterday and the assets as a whole. Both draw what they show from props and leave opening and
 * closing to their parent through visible and onClose. The rules lead on to the figures through
 * onViewSettlement. Most amounts appear as the data holds them; the estimate, the share, the
 * statuses and the times first pass through formatting helpers.
 */
import { type ReactNode } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { decimalFixed } from '#/core/backend/strictDecimals'
import { RulesDialog } from '#/ui/dialog/RulesDialog'
import { RuleText } from '#/ui/dialog/RuleText'
import { DetailRow } from '#/ui/list/DetailRow'
import { TextButton } from '#/ui/press/Buttons'
import { Disclosure } from '#/ui/press/Disclosure'
import { displayDate } from '#/ui/text/displayDate'
import { glaze, homeTitleStyle } from '#/ui/theme'

import type { IncentiveData } from './dividend/dividend'
import { shareText, todayStatusText, yesterdayStatusText } from './dividend/labels'

const Heading = ({ children }: { children: ReactNode }) => (
  <Text role="heading" accessibilityRole="header" style={styles.heading}>
    {children}
  </Text>
)

interface GuideProps {
  /**
   * The screen keeps both dialogs mounted and flips this flag, so state inside them could outlive
   * a closing unless it is tied to the flag.
   */
  visible: boolean
  onClose: () => void
}

/**
 * One flag chooses both the entry condition and the settlement text, so the two agree: with it a
 * contribution before the cutoff is enough, without it the day's equity must have been claimed as
 * well. The times and release amounts are written out in the texts, so a change to the real rules
 * has to be repeated here by hand.
 */
export const DividendRules = ({
  everyoneShares,
  onViewSettlement,
  ...dialog
}: GuideProps & {
  /** Whoever has contributed takes part, walked or not. */
  everyoneShares: boolean
  /**
   * Needs no onClose before it: the screen keeps a single dialog value, so opening the settlement
   * hides the rules.
   */
  onViewSettlement: () => void
}) => (
  <RulesDialog title="分红规则" {...dialog}>
    <View style={styles.link}>
      <TextButton label="查看本期分红明细" onPress={onViewSettlement} />
    </View>
    <RuleText
      title="参与条件"
      text={
        everyoneShares
          ? '结算截止前有永久投入份额即可参与分红，无需领取当日运动股权，也不要求当日步数达标。全服投入总股权包含本人投入，不含钱包中的可用股权。'
          : '对应日已领取运动股权，且结算截止前有永久投入份额，两项均满足才参与分红。'
      }
    />
    <RuleText
      title="永久投入，不可撤回"
      text="投入后扣减可用股权，不能取回、转赠或再用于升级。未领取运动奖励也可投入，累计份额不会清零。"
    />
    <RuleText
      title="结算与到账"
      text={
        everyoneShares
          ? '次日 00:00 确定份额，01:00 起自动发放，无需领取。截止后的投入不改变该期分红，历史分红保留原结算结果。'
          : '次日 00:00 确定资格与份额，01:00 起自动发放，无需领取。截止后的投入或领取不改变该期分红。'
      }
    />
    {/* Mounted anew with each opening, so that it begins collapsed. */}
    {dialog.visible ? (
      <Disclosure title="查看分配规则" openTitle="收起分配规则">
        <RuleText text="个人分红按本人有效份额占有效总份额的比例分配。首次有效释放 1,000 糖果，此后每次增加 100 糖果；无人有效参与时不推进，余额不足时分配剩余糖果，耗尽后停止。待到账的分红可在记录中核对。" />
      </Disclosure>
    ) : null}
  </RulesDialog>
)

/**
 * Today's part holds forecasts, so its reward goes through decimalFixed, while yesterday's earned
 * and credited amounts are shown unchanged. The row 实际到账 appears only once credited is true; until
 * then 发放时间 is the one payment time given for yesterday.
 */
export const SettlementDetails = ({ data, ...dialog }: GuideProps & { data: IncentiveData }) => {
  const { today, yesterday } = data
  return (
    <RulesDialog title="分红明细" {...dialog}>
      <Heading>今日参与 · {today.activityDate}</Heading>
      <DetailRow
        lined
        asset="candy"
        label="预计分红"
        value={decimalFixed(today.estimatedReward)}
        note={todayStatusText(today)}
      />
      <DetailRow lined asset="candy" label="本期即将释放" value={today.plannedAmount} />
      <DetailRow lined label="我的有效占比" value={shareText(today.shareRatio)} />
      <DetailRow lined asset="equity" label="我的有效份额" value={today.myEligibleEquity} />
      <DetailRow lined asset="equity" label="有效总份额" value={today.totalEligibleEquity} />
      <DetailRow lined label="结算截止" value={displayDate(today.cutoffAt)} />
      <DetailRow lined label="预计发放" value={displayDate(today.payoutAt)} />
      <Heading>昨日参与 · {yesterday.activityDate}</Heading>
      <DetailRow
        lined
        asset="candy"
        label="昨日应得分红"
        value={yesterday.rewardAmount}
        note={yesterdayStatusText(yesterday)}
      />
      <DetailRow lined asset="candy" label="已到账金额" value={yesterday.creditedAmount} />
      <DetailRow lined asset="equity" label="该期永久投入" value={yesterday.myContributedEquity} />
      <DetailRow lined asset="equity" label="有效结算份额" value={yesterday.myEligibleEquity} />
      <DetailRow lined label="发放时间" value={displayDate(yesterday.payoutAt)} />
      {yesterday.credited ? <DetailRow lined label="实际到账" value={displayDate(yesterday.creditedAt)} /> : null}
      <Heading>资产汇总</Heading>
      <DetailRow lined asset="candy" label="奖池剩余" value={data.remainingCandy} />
      <DetailRow lined asset="candy" label="奖池总值" value={data.poolTotal} />
      <DetailRow lined asset="candy" label="我的总分红" value={data.totalDividend} />
      <DetailRow lined asset="equity" label="可投入股权" value={data.availableEquity} />
      <DetailRow lined asset="equity" label="累计永久投入" value={data.myEquity} />
    </RulesDialog>
  )
}

const styles = StyleSheet.create({
  link: { alignItems: 'flex-start', marginLeft: -12, marginTop: -12 },
  heading: { ...homeTitleStyle, marginTop: 12, marginBottom: 4, fontSize: 16, lineHeight: 24, color: glaze.plum },
})

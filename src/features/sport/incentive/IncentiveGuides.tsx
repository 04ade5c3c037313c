import { type ReactNode, useState } from 'react'
import { Pressable, StyleSheet, Text, View } from 'react-native'

import { decimalFixed } from '#/core/backend/strictDecimals'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import { AssetText } from '#/ui/amount/AssetText'
import { RulesDialog } from '#/ui/dialog/RulesDialog'
import { TextButton } from '#/ui/press/Buttons'
import { displayDate } from '#/ui/text/displayDate'
import {
  glaze,
  homeTextStyle,
  homeTitleStyle,
  palette,
  secondaryActionLabelStyle,
  secondaryActionPressedStyle,
  secondaryActionStyle,
} from '#/ui/theme'

import type { IncentiveData } from './dividend/dividend'
import { shareText, todayStatusText, yesterdayStatusText } from './dividend/labels'

const Heading = ({ children }: { children: ReactNode }) => (
  <Text role="heading" accessibilityRole="header" style={styles.heading}>
    {children}
  </Text>
)

const Paragraph = ({ children }: { children: string }) => <Text style={styles.text}>{children}</Text>

const AllocationRules = () => {
  const [isExpanded, setExpanded] = useState(false)
  return (
    <>
      <View style={styles.link}>
        <Pressable
          accessibilityRole="button"
          aria-expanded={isExpanded}
          onPress={() => setExpanded(!isExpanded)}
          style={({ pressed }) => [secondaryActionStyle, pressed && secondaryActionPressedStyle]}
        >
          <Text style={secondaryActionLabelStyle}>{isExpanded ? '收起分配规则' : '查看分配规则'}</Text>
        </Pressable>
      </View>
      {isExpanded ? (
        <AssetText style={styles.text}>
          个人分红按本人有效份额占有效总份额的比例分配。首次有效释放 1,000 糖果，此后每次增加 100
          糖果；无人有效参与时不推进，余额不足时分配剩余糖果，耗尽后停止。待到账的分红可在记录中核对。
        </AssetText>
      ) : null}
    </>
  )
}

interface GuideProps {
  visible: boolean
  onClose: () => void
}

export const DividendRules = ({
  everyoneShares,
  onViewSettlement,
  ...dialog
}: GuideProps & {
  /** Whoever has contributed takes part, walked or not. */
  everyoneShares: boolean
  onViewSettlement: () => void
}) => (
  <RulesDialog title="分红规则" {...dialog}>
    <View style={styles.link}>
      <TextButton label="查看本期分红明细" onPress={onViewSettlement} />
    </View>
    <Heading>参与条件</Heading>
    <Paragraph>
      {everyoneShares
        ? '结算截止前有永久投入份额即可参与分红，无需领取当日运动股权，也不要求当日步数达标。全服投入总股权包含本人投入，不含钱包中的可用股权。'
        : '对应日已领取运动股权，且结算截止前有永久投入份额，两项均满足才参与分红。'}
    </Paragraph>
    <Heading>永久投入，不可撤回</Heading>
    <Paragraph>投入后扣减可用股权，不能取回、转赠或再用于升级。未领取运动奖励也可投入，累计份额不会清零。</Paragraph>
    <Heading>结算与到账</Heading>
    <Paragraph>
      {everyoneShares
        ? '次日 00:00 确定份额，01:00 起自动发放，无需领取。截止后的投入不改变该期分红，历史分红保留原结算结果。'
        : '次日 00:00 确定资格与份额，01:00 起自动发放，无需领取。截止后的投入或领取不改变该期分红。'}
    </Paragraph>
    {/* Mounted anew with each opening, so that it begins collapsed. */}
    {dialog.visible ? <AllocationRules /> : null}
  </RulesDialog>
)

const Row = ({ label, note, children }: { label: string; note?: string; children: ReactNode }) => (
  <View style={styles.row}>
    <Text style={styles.label}>{label}</Text>
    <View style={styles.value}>
      {children}
      {note ? <Text style={styles.note}>{note}</Text> : null}
    </View>
  </View>
)

interface AmountRowProps {
  label: string
  value: string | null | undefined
  note?: string
}

const Amount = ({ asset, value }: { asset: 'candy' | 'equity'; value: AmountRowProps['value'] }) => (
  <AssetAmount asset={asset} value={value} size={18} selectable textStyle={styles.amount} />
)

const CandyRow = ({ label, value, note }: AmountRowProps) => (
  <Row label={label} note={note}>
    <Amount asset="candy" value={value} />
  </Row>
)

const EquityRow = ({ label, value }: AmountRowProps) => (
  <Row label={label}>
    <Amount asset="equity" value={value} />
  </Row>
)

const TextRow = ({ label, value }: { label: string; value: string }) => (
  <Row label={label}>
    <Text selectable style={styles.amount}>
      {value}
    </Text>
  </Row>
)

export const SettlementDetails = ({ data, ...dialog }: GuideProps & { data: IncentiveData }) => {
  const { today, yesterday } = data
  return (
    <RulesDialog title="分红明细" {...dialog}>
      <Heading>今日参与 · {today.activityDate}</Heading>
      <CandyRow label="预计分红" value={decimalFixed(today.estimatedReward)} note={todayStatusText(today)} />
      <CandyRow label="本期即将释放" value={today.plannedAmount} />
      <TextRow label="我的有效占比" value={shareText(today.shareRatio)} />
      <EquityRow label="我的有效份额" value={today.myEligibleEquity} />
      <EquityRow label="有效总份额" value={today.totalEligibleEquity} />
      <TextRow label="结算截止" value={displayDate(today.cutoffAt)} />
      <TextRow label="预计发放" value={displayDate(today.payoutAt)} />
      <Heading>昨日参与 · {yesterday.activityDate}</Heading>
      <CandyRow label="昨日应得分红" value={yesterday.rewardAmount} note={yesterdayStatusText(yesterday)} />
      <CandyRow label="已到账金额" value={yesterday.creditedAmount} />
      <EquityRow label="该期永久投入" value={yesterday.myContributedEquity} />
      <EquityRow label="有效结算份额" value={yesterday.myEligibleEquity} />
      <TextRow label="发放时间" value={displayDate(yesterday.payoutAt)} />
      {yesterday.credited ? <TextRow label="实际到账" value={displayDate(yesterday.creditedAt)} /> : null}
      <Heading>资产汇总</Heading>
      <CandyRow label="奖池剩余" value={data.remainingCandy} />
      <CandyRow label="奖池总值" value={data.poolTotal} />
      <CandyRow label="我的总分红" value={data.totalDividend} />
      <EquityRow label="可投入股权" value={data.availableEquity} />
      <EquityRow label="累计永久投入" value={data.myEquity} />
    </RulesDialog>
  )
}

const styles = StyleSheet.create({
  link: { alignItems: 'flex-start', marginLeft: -12, marginVertical: -6 },
  heading: { ...homeTitleStyle, marginTop: 12, marginBottom: 4, fontSize: 16, lineHeight: 24, color: glaze.plum },
  text: { ...homeTextStyle, fontSize: 14, lineHeight: 23, color: glaze.indigo },
  row: {
    minHeight: 38,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 16,
    paddingVertical: 6,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: glaze.lilacLine,
  },
  label: { ...homeTextStyle, fontSize: 14, lineHeight: 21, color: glaze.plumMuted },
  value: { flexShrink: 1, alignItems: 'flex-end' },
  amount: { ...homeTitleStyle, fontSize: 15, lineHeight: 21, fontVariant: ['tabular-nums'], color: palette.ink },
  note: { ...homeTextStyle, fontSize: 12, lineHeight: 17, color: glaze.plumMuted },
})

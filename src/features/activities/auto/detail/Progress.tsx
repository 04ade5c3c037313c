import { StyleSheet, Text, View } from 'react-native'

import { AssetText } from '#/ui/amount/AssetText'
import { DetailRow } from '#/ui/list/DetailRow'
import { Panel } from '#/ui/page/Panel'
import { Disclosure } from '#/ui/press/Disclosure'
import { ProgressBar } from '#/ui/state/ProgressBar'
import { Badge } from '#/ui/text/Badge'
import { glaze, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import { isRunning, nextParticipation, stateText } from '../participation'
import { type AutoProduct, DAILY_LIMIT, type Reward } from '../protocol'

const badgeOf = (product: AutoProduct) => {
  if (isRunning(product)) return '已开启'
  return product.myProgress.status === 'NOT_STARTED' ? '尚未开启' : '已暂停'
}

const EVIDENT = new Set(['RUNNING', 'NOT_STARTED', 'STOPPED'])

/** How the participation stands today. */
export const StatePanel = ({ product }: { product: AutoProduct }) => {
  const { status, todayCount, todayRemaining, businessDate } = product.myProgress
  const running = isRunning(product)
  const { title, description } = stateText(product)
  return (
    <Panel title="自动参与" accessory={<Badge tone={running ? 'green' : 'quiet'}>{badgeOf(product)}</Badge>}>
      <DetailRow
        accent
        label="今日进度"
        value={`${todayCount}/${DAILY_LIMIT} 次${todayRemaining === 0 ? '，已完成' : ''}`}
      />
      <ProgressBar label="今日自动参与次数" value={todayCount} max={DAILY_LIMIT} />
      <DetailRow accent label="下次参与" value={nextParticipation(product)} />
      {EVIDENT.has(status) ? null : <Text style={styles.state}>{title}</Text>}
      <Text style={styles.note}>{running ? '离线期间也会继续参与，可随时暂停。' : description}</Text>
      <Text style={styles.note}>{`统计日 ${businessDate} · 北京时间`}</Text>
    </Panel>
  )
}

const PromotionRewards = ({ product: { rewards } }: { product: AutoProduct }) => (
  <View style={styles.rewards}>
    <Text style={styles.note}>以下奖励发给本次绑定的推荐人，不计入你的到账金额。</Text>
    <Rewards label="中奖 · 直接推荐人" reward={rewards.win.parent} />
    <Rewards label="中奖 · 间接推荐人" reward={rewards.win.grandparent} />
    <Rewards label="未中奖 · 直接推荐人" reward={rewards.lose.parent} />
    <Rewards label="未中奖 · 间接推荐人" reward={rewards.lose.grandparent} />
  </View>
)

const Rewards = ({ label, reward }: { label: string; reward: Reward }) => (
  <View>
    <Text style={styles.state}>{label}</Text>
    <DetailRow asset="candy" label="糖果到账" value={reward.candy} />
    <DetailRow asset="coupon" label="购物券到账" value={reward.coupon} />
  </View>
)

/** Hundredths of a percent, since the counts may be longer than a number. */
const percentOf = (count: bigint, node: bigint) => (count >= node ? 100 : Number((count * 10_000n) / node) / 100)

/** By which of the user's runs the next win comes, and by which rules. */
export const WinPanel = ({ product }: { product: AutoProduct }) => {
  const { totalCount, winCount, nextWinningSequence } = product.myProgress
  const total = BigInt(totalCount)
  const next = BigInt(nextWinningSequence)
  return (
    <Panel title="次数规则与进度">
      <DetailRow accent label="累计参与" value={`${totalCount} 次`} />
      <DetailRow accent label="下次中奖节点" value={`累计第 ${nextWinningSequence} 次`} />
      <ProgressBar
        label="累计参与至下次中奖节点"
        value={percentOf(total, next)}
        max={100}
        text={`累计 ${totalCount} 次，下次节点 ${nextWinningSequence} 次`}
      />
      <Text style={styles.state}>
        {next > total ? `距该节点还需参与 ${next - total} 次` : '中奖节点待更新，请刷新进度。'}
      </Text>
      <Text style={styles.text}>
        {`${product.firstWin ? '首次必中，之后' : '首次不保证中奖，'}每 ${product.winInterval} 次再中一次。暂停、恢复均保留累计次数。`}
      </Text>
      <Disclosure title="展开完整规则" openTitle="收起完整规则">
        <View style={styles.rules}>
          {product.description.trim() ? <AssetText style={styles.text}>{product.description}</AssetText> : null}
          <Text style={styles.text}>
            {`每位用户对每款商品分别计数，每天最多参与 ${DAILY_LIMIT} 次，北京时间次日 00:00 后继续。停用期间错过的日期不补扣，也不累加次数。目前已中奖 ${winCount} 次。`}
          </Text>
          <Text style={styles.text}>
            糖果不足时不消耗次数，补足后需手动恢复。规则变更会暂停参与，确认新规则后才继续。购物券不能抵扣参与费，也不产生实物订单或分期。
          </Text>
        </View>
        <Disclosure title="查看推广奖励" openTitle="收起推广奖励">
          <PromotionRewards product={product} />
        </Disclosure>
      </Disclosure>
    </Panel>
  )
}

const styles = StyleSheet.create({
  state: { ...homeTitleStyle, fontSize: 14, lineHeight: 21, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  text: { ...homeTextStyle, fontSize: 14, lineHeight: 22, color: palette.ink },
  rules: { gap: 8 },
  rewards: { gap: 12 },
})

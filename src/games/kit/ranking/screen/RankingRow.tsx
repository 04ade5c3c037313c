import type { ComponentType, ReactNode } from 'react'
import { type ImageRequireSource, StyleSheet, View } from 'react-native'

import { Picture } from '#/ui/picture/Picture'

import { formatAmount } from '../../gameAssets'
import type { GameRankingRow } from '../rankingRows'
import { type RewardPresentation, rankingCandyAmount, rankingNickname } from '../rankingTexts'
import { RankingAvatar } from './RankingAvatar'
import { rankingPictures, topRankPictures } from './rankingPictures'
import { RankingText } from './RankingText'
import { RewardColumn } from './RewardColumn'

export type GameAssetIcon = ComponentType<{ assetCode: string; size: number }>

interface PlateProps {
  background: ImageRequireSource
  rank: ReactNode
  avatar: ReactNode
  reward: ReactNode
  label?: string
  children: ReactNode
}

const Plate = ({ background, rank, avatar, reward, label, children }: PlateProps) => (
  <View style={styles.plate} accessibilityLabel={label}>
    <Picture source={background} contentFit="fill" style={StyleSheet.absoluteFill} aria-hidden accessible={false} />
    <View style={styles.rank}>{rank}</View>
    {avatar}
    <View style={styles.player}>{children}</View>
    {reward}
  </View>
)

const Rank = ({ rankNo }: { rankNo: number }) => {
  const medal = topRankPictures.get(rankNo)?.medal
  const label = `第${rankNo}名`
  return medal ? (
    <Picture source={medal} contentFit="contain" style={styles.medal} accessible accessibilityLabel={label} />
  ) : (
    <RankingText
      accessibilityLabel={label}
      adjustsFontSizeToFit
      minimumFontScale={0.4}
      style={styles.number}
      box={styles.numberBox}
    >
      {rankNo}
    </RankingText>
  )
}

interface RankingRowProps {
  entry: GameRankingRow
  assetIcon: GameAssetIcon
  showRate: boolean
  /** Stands in place of every reward while the week has none to show. */
  rewardState?: string
  /** Makes it the user's own row under the list. */
  selfReward?: RewardPresentation
}

export const RankingRow = ({ entry, assetIcon: AssetIcon, showRate, rewardState, selfReward }: RankingRowProps) => {
  const { rankNo, userId, name, avatarUri, amount, isMe, rewardAmount, ratePercent } = entry
  const { selfRow, normalRow } = rankingPictures
  return (
    <Plate
      background={selfReward ? selfRow : (topRankPictures.get(rankNo)?.row ?? normalRow)}
      rank={<Rank rankNo={rankNo} />}
      avatar={<RankingAvatar key={`${userId}:${avatarUri}`} uri={avatarUri} name={name} size={146} />}
      reward={
        <RewardColumn
          rate={showRate ? ratePercent : undefined}
          reward={selfReward?.amount ?? rewardState ?? rankingCandyAmount(rewardAmount)}
          label={selfReward?.label}
        />
      }
      label={selfReward ? '我的排名' : undefined}
    >
      <RankingText numberOfLines={1} style={styles.name}>
        {rankingNickname(name) + (isMe || selfReward ? '（我）' : '')}
      </RankingText>
      <View style={styles.score} accessible accessibilityLabel={`累计投入 ${amount}`}>
        <AssetIcon assetCode="CANDY" size={44} />
        <RankingText adjustsFontSizeToFit minimumFontScale={0.65} style={styles.name} box={styles.fill}>
          {formatAmount(amount)}
        </RankingText>
      </View>
    </Plate>
  )
}

interface UnrankedRowProps {
  /** Nothing is known yet. */
  waiting: boolean
  note: string
  reward?: RewardPresentation
}

export const UnrankedRow = ({ waiting, note, reward }: UnrankedRowProps) => (
  <Plate
    background={rankingPictures.selfRow}
    label="我的排名"
    avatar={<RankingAvatar name="我" size={146} />}
    reward={<RewardColumn reward={reward?.amount ?? '—'} label={reward?.label} />}
    rank={
      waiting ? (
        <RankingText style={styles.number}>—</RankingText>
      ) : (
        <Picture source={rankingPictures.unranked} style={styles.unranked} accessible accessibilityLabel="未上榜" />
      )
    }
  >
    <RankingText style={styles.name}>我的排名</RankingText>
    <RankingText numberOfLines={1} style={styles.note}>
      {note}
    </RankingText>
  </Plate>
)

const styles = StyleSheet.create({
  plate: { height: 193, flexDirection: 'row', alignItems: 'center', paddingRight: 24 },
  rank: { width: 171, alignItems: 'center', justifyContent: 'center' },
  medal: { width: 128, height: 96 },
  number: { fontSize: 70, lineHeight: 84, textAlign: 'center' },
  numberBox: { width: 150 },
  unranked: { width: 137, height: 50 },
  player: { flex: 1, minWidth: 0, gap: 8, marginLeft: 22, marginRight: 14 },
  score: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  fill: { flex: 1, minWidth: 0 },
  name: { fontSize: 41, lineHeight: 52 },
  note: { fontSize: 34, lineHeight: 46, color: '#E9E2FF' },
})

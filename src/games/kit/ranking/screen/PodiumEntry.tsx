import { StyleSheet, View } from 'react-native'

import { Picture } from '#/ui/picture/Picture'
import { FitText } from '#/ui/text/FitText'

import { formatAmount } from '../../gameAssets'
import type { GameRankingRow } from '../rankingRows'
import { rankingNickname } from '../rankingTexts'
import { RankingAvatar } from './RankingAvatar'
import { rankingPictures, topRankPictures } from './rankingPictures'
import type { GameAssetIcon } from './RankingRow'
import { RankingText, rankingStyles } from './RankingText'

export type PodiumPlace = 1 | 2 | 3

const WIDTH = 280
const AVATAR = 171
const LARGEST = 36

/** Under its light each; the winner a step higher. */
const places = {
  1: { left: 396, avatarTop: 0, medal: { top: 190, width: 166, height: 112 } },
  2: { left: 73, avatarTop: 40, medal: { top: 229, width: 142, height: 100 } },
  3: { left: 759, avatarTop: 40, medal: { top: 229, width: 142, height: 100 } },
} as const

export const podiumFontSize = (text: string) => Math.min(LARGEST, 142 / Math.max(1, 0.65 * text.length))

interface Props {
  place: PodiumPlace
  /** None while nobody has won the place. */
  entry?: GameRankingRow
  assetIcon: GameAssetIcon
}

/** One of the first three in the light of the hall. */
export const PodiumEntry = ({ place, entry, assetIcon: AssetIcon }: Props) => {
  const { left, avatarTop, medal } = places[place]
  const name = entry ? rankingNickname(entry.name) : '待上榜'
  const amount = entry ? formatAmount(entry.amount) : '—'
  return (
    <View style={[styles.place, { left }]}>
      <View style={[styles.avatar, { top: avatarTop }]}>
        <RankingAvatar
          key={`${entry?.userId}:${entry?.avatarUri}`}
          uri={entry?.avatarUri}
          name={entry?.name ?? '—'}
          size={AVATAR}
        />
      </View>
      <Picture
        source={topRankPictures.get(place)?.medal}
        accessible
        accessibilityLabel={`第${place}名`}
        style={[styles.medal, medal, { left: (WIDTH - medal.width) / 2 }]}
      />
      <RankingText numberOfLines={1} style={styles.name} box={styles.nameBox}>
        {name}
      </RankingText>
      <View style={styles.amount} accessible accessibilityLabel={`${name}累计投入 ${entry?.amount ?? '暂无'}`}>
        <Picture source={rankingPictures.valuePanel} contentFit="fill" style={StyleSheet.absoluteFill} />
        {entry ? <AssetIcon assetCode="CANDY" size={36} /> : null}
        <FitText minimumFontScale={0.65} style={[rankingStyles.text, { fontSize: podiumFontSize(amount) }]}>
          {amount}
        </FitText>
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  place: { position: 'absolute', top: 282, width: WIDTH, height: 450 },
  avatar: { position: 'absolute', left: (WIDTH - AVATAR) / 2 },
  medal: { position: 'absolute' },
  nameBox: { position: 'absolute', top: 326, left: 15, width: 250 },
  name: { fontSize: 42, lineHeight: 54, textAlign: 'center' },
  amount: {
    position: 'absolute',
    top: 390,
    left: 32,
    width: 216,
    height: 52,
    paddingHorizontal: 14,
    gap: 8,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
  },
})

import { StyleSheet, View } from 'react-native'

import { Picture } from '#/ui/picture/Picture'
import { FitText } from '#/ui/text/FitText'

import { rankingPictures } from './rankingPictures'
import { rankingStyles } from './RankingText'

const LARGEST = 33
const ROOM = 180

/** Chinese characters take a whole place each, all others some two thirds. */
const widthOf = (text: string) =>
  Array.from(text).reduce((width, character) => width + (character.charCodeAt(0) > 127 ? 1 : 0.65), 0)

export const rewardFontSize = (text: string) => Math.min(LARGEST, ROOM / Math.max(1, widthOf(text)))

interface Props {
  reward: string
  /** The rank's share of the pool, in percent. */
  rate?: string
  /** What the reward is, under it. */
  label?: string
}

export const RewardColumn = ({ reward, rate, label }: Props) => (
  <View style={styles.column}>
    {rate ? <FitText style={[rankingStyles.text, styles.note]}>{`比例 ${rate}%`}</FitText> : null}
    <View style={styles.value}>
      <Picture source={rankingPictures.valuePanel} contentFit="fill" style={StyleSheet.absoluteFill} />
      <FitText
        accessibilityLabel={reward}
        style={[rankingStyles.text, styles.amount, { fontSize: rewardFontSize(reward) }]}
      >
        {reward}
      </FitText>
    </View>
    {label ? <FitText style={[rankingStyles.text, styles.note]}>{label}</FitText> : null}
  </View>
)

const styles = StyleSheet.create({
  column: { width: 216, alignItems: 'center', gap: 6 },
  value: { width: 216, height: 48, paddingHorizontal: 14, alignItems: 'center', justifyContent: 'center' },
  amount: { color: '#FFE27A', lineHeight: 44, textAlign: 'center' },
  note: { fontSize: 27, lineHeight: 34, color: '#F0EAFF', textAlign: 'center', maxWidth: 210 },
})

import { StyleSheet, Text, View } from 'react-native'

import type { AmountText } from '#/core/backend/walletAmounts'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import { glaze, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import { BoxImage } from '../BoxImage'
import { type BlindBoxPrize, type BlindBoxZone, formatBlindBoxAmount } from '../protocol'

interface Tone {
  ink: string
  tint: string
  rim: string
}

const bronze: Tone = { ink: '#855432', tint: '#F6E9DC', rim: '#DEC4AC' }
/** By quality, from 1. */
const tones: readonly Tone[] = [
  bronze,
  { ink: '#576575', tint: '#EDF0F5', rim: '#CCD5DF' },
  { ink: '#89651E', tint: '#FFF2CE', rim: '#EBD59F' },
  { ink: '#37748D', tint: '#E4F6FA', rim: '#B5DFE9' },
  { ink: '#79519E', tint: '#F0E5FA', rim: '#D7BDEB' },
]

const LONGEST_BESIDE = 9

interface RewardProps {
  label: string
  note?: string
  value: AmountText
  iconSize: number
  stacked: boolean
}

const Reward = ({ label, note, value, iconSize, stacked }: RewardProps) => (
  <View style={[styles.reward, stacked && styles.stacked]}>
    <Text style={styles.label}>
      {label}
      {note ? <Text style={styles.note}>{note}</Text> : null}
    </Text>
    <AssetAmount
      selectable
      asset="candy"
      value={value}
      size={iconSize}
      minimumFontScale={0.6}
      style={[styles.amount, stacked && styles.stackedAmount]}
      textStyle={styles.number}
    />
  </View>
)

export const PrizeRow = ({ prize, zone }: { prize: BlindBoxPrize; zone: BlindBoxZone }) => {
  const { ink, tint, rim } = tones[prize.quality - 1] ?? bronze
  const { totalReward, dailyReward } = prize
  const stacked = [totalReward, dailyReward].some(amount => formatBlindBoxAmount(amount).length > LONGEST_BESIDE)
  return (
    <View style={styles.row}>
      <View style={[styles.tray, { backgroundColor: tint, borderColor: rim }]}>
        <BoxImage
          uri={prize.imageUrl}
          fallbackUri={zone.imageUrl}
          zoneId={zone.id}
          quality={prize.quality}
          style={styles.picture}
        />
      </View>
      <View style={styles.words}>
        <View style={[styles.tag, { backgroundColor: tint }]}>
          <Text style={[styles.name, { color: ink }]}>{prize.name}</Text>
        </View>
        <Reward
          label={`${zone.durationDays} 期总产出`}
          note="（含成本）"
          value={totalReward}
          iconSize={15}
          stacked={stacked}
        />
        <Reward label="每日基准" value={dailyReward} iconSize={14} stacked={stacked} />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 10 },
  tray: { width: 76, height: 76, alignItems: 'center', justifyContent: 'center', borderRadius: 16, borderWidth: 1 },
  picture: { width: 60, height: 56 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  tag: {
    maxWidth: '100%',
    alignSelf: 'flex-start',
    marginBottom: 2,
    paddingHorizontal: 10,
    paddingVertical: 2,
    borderRadius: 10,
  },
  name: { ...homeTitleStyle, fontSize: 14, lineHeight: 20 },
  // With large letters the amount takes a line of its own.
  reward: {
    minHeight: 22,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignContent: 'center',
    alignItems: 'center',
    columnGap: 8,
  },
  stacked: { flexDirection: 'column', alignItems: 'flex-start' },
  label: { ...homeTextStyle, flexShrink: 1, fontSize: 13, lineHeight: 19, color: glaze.plumMuted },
  note: { fontSize: 11 },
  amount: { flexShrink: 0, maxWidth: '100%', marginLeft: 'auto' },
  stackedAmount: { marginLeft: 0 },
  number: { fontSize: 15, color: palette.ink },
})

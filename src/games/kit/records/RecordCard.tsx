/*
 * Lays out one round as a card: period and outcome on top, the time below, then a line for the
 * stake and one for the payout. The card formats amounts for the round's asset and passes finished
 * text to the lines, so a line can show a waiting notice in place of an amount.
 */
import { StyleSheet, View } from 'react-native'

import { type AmountText, formatGameAssetAmount, formatGameCurrency } from '#/core/backend/walletAmounts'

import { vodAssetNames } from '../gameAssets'
import { ReadableText } from '../widgets/ReadableText'
import { VodAssetIcon } from '../widgets/VodAssetIcon'
import { ink } from './ink'

/**
 * Limited to the assets that have a name, because the spoken label of a line looks the name up.
 */
type RecordAsset = keyof typeof vodAssetNames

export interface RecordCardProps {
  period: string
  outcome: string
  /** The colour of the outcome. */
  color: string
  time: string
  assetCode: RecordAsset
  /**
   * Goes before `payout`: until it is true the card says that settlement is pending, even if a
   * payout is given. Once settled, a null payout reads as still to be synchronised.
   */
  isSettled: boolean
  stake: AmountText
  /** Null while it is not known. */
  payout: AmountText | null
}

/**
 * Read out as one element. The label adds the asset's name, which sighted users get from the icon.
 */
const RecordLine = ({ assetCode, label, value }: { assetCode: RecordAsset; label: string; value: string }) => (
  <View accessible accessibilityLabel={`${label}，${value}${vodAssetNames[assetCode]}`} style={styles.line}>
    <ReadableText size={30} style={styles.label}>
      {label}
    </ReadableText>
    <VodAssetIcon assetCode={assetCode} size={36} />
    <ReadableText size={34} fits style={styles.value}>
      {value}
    </ReadableText>
  </View>
)

/** One round of the user's. */
export const RecordCard = (record: RecordCardProps) => {
  const { period, outcome, color, time, assetCode, isSettled, stake, payout } = record
  const shown = (amount: AmountText) => formatGameCurrency(amount, assetCode, formatGameAssetAmount)
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <ReadableText size={34} style={styles.value}>
          {period} 期
        </ReadableText>
        <ReadableText size={32} style={{ color }}>
          {outcome}
        </ReadableText>
      </View>
      <ReadableText size={26} style={styles.time}>
        {time}
      </ReadableText>
      <View style={styles.lines}>
        <RecordLine assetCode={assetCode} label="投入" value={shown(stake)} />
        <RecordLine
          assetCode={assetCode}
          label="获得"
          value={!isSettled ? '待结算' : payout === null ? '待同步' : shown(payout)}
        />
      </View>
    </View>
  )
}

/**
 * Each amount line starts from a width of 380, so two with their gap of 24 need 784; in a narrower
 * card the second wraps below the first, and growing lets each fill its row.
 */
const styles = StyleSheet.create({
  card: {
    gap: 4,
    paddingHorizontal: 28,
    paddingVertical: 12,
    borderRadius: 24,
    borderWidth: 3,
    borderColor: '#E8D3B0',
    backgroundColor: '#FFFDF7',
  },
  head: { minHeight: 38, flexDirection: 'row', gap: 24, justifyContent: 'space-between', alignItems: 'center' },
  time: { color: ink.muted, fontWeight: '400', lineHeight: 30 },
  lines: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 24 },
  line: {
    flexGrow: 1,
    flexBasis: 380,
    minHeight: 38,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
  },
  label: { minWidth: 66, color: ink.muted },
  value: { flexShrink: 1, color: ink.text },
})

/*
 * Shows the stake and payout totals of one asset in a box over a stretched picture. Both amounts
 * take the same path through one formatter, which also covers totals that aren't known yet. The
 * box is a single element for screen readers only when the caller gives it a label.
 */
import { type ImageRequireSource, StyleSheet, View } from 'react-native'

import { type AmountText, formatGameAssetAmount, formatGameCurrency } from '#/core/backend/walletAmounts'
import { Picture } from '#/ui/picture/Picture'

import type { vodAssetNames } from '../gameAssets'
import { SceneText } from '../widgets/SceneText'
import { VodAssetIcon } from '../widgets/VodAssetIcon'
import { ink } from './ink'

interface SummaryMetricProps {
  assetCode: keyof typeof vodAssetNames
  title: string
  iconSize: number
  /** Speaks for the whole box; without one its texts are read one by one. */
  label?: string
  picture: ImageRequireSource
  /** Null while they are not known. */
  stake: AmountText | null
  payout: AmountText | null
}

/** What the user has staked and got back of one asset. */
export const SummaryMetric = ({ assetCode, title, iconSize, label, picture, stake, payout }: SummaryMetricProps) => {
  // Null becomes a dash, so an unknown total can't be taken for zero, which is formatted as an
  // amount.
  const shown = (amount: AmountText | null) =>
    amount === null ? '—' : formatGameCurrency(amount, assetCode, formatGameAssetAmount)
  // The picture comes first and fills the box absolutely, so it lies beneath the texts and takes
  // no room from them.
  return (
    <View accessible={label !== undefined} accessibilityLabel={label} style={styles.metric}>
      <Picture source={picture} contentFit="fill" style={StyleSheet.absoluteFill} />
      <View style={styles.head}>
        <VodAssetIcon assetCode={assetCode} size={iconSize} />
        <SceneText size={29} fits style={styles.title}>
          {title}
        </SceneText>
      </View>
      <SceneText size={32} fits style={styles.text}>
        投入 {shown(stake)}
      </SceneText>
      <SceneText size={32} fits style={styles.text}>
        获得 {shown(payout)}
      </SceneText>
    </View>
  )
}

/**
 * `flex: 1` with no minimum width lets boxes side by side share their row evenly, however long
 * their texts are.
 */
const styles = StyleSheet.create({
  metric: { flex: 1, minWidth: 0, justifyContent: 'center', gap: 3, paddingHorizontal: 28 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  title: { color: ink.muted },
  text: { color: ink.text },
})

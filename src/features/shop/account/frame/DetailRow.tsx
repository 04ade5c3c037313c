/*
 * Shows a label and its value on one line, both ends apart. With an asset the value is drawn by
 * AssetAmount, otherwise by AssetText as right-aligned words; both can be selected, so a user can
 * copy the value by hand.
 */
import { StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { AssetText } from '#/ui/amount/AssetText'
import type { DisplayAsset } from '#/ui/amount/displayAsset'
import { glaze, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

export interface DetailRowProps {
  label: string
  /**
   * Already formatted text, even for an amount; nothing is computed or rounded here.
   */
  value: string
  accent?: boolean
  /** The value is an amount of it. */
  asset?: DisplayAsset
}

/** One fact of a record: what it is at the left, how it stands at the right. */
export const DetailRow = ({ label, value, accent = false, asset }: DetailRowProps) => (
  <View style={styles.row}>
    <Text style={styles.label}>{label}</Text>
    {asset ? (
      <AssetAmount
        selectable
        asset={asset}
        value={value}
        size={18}
        style={styles.amount}
        textStyle={[styles.value, accent && styles.accent]}
      />
    ) : (
      <AssetText selectable style={[styles.value, styles.words, accent && styles.accent]}>
        {value}
      </AssetText>
    )}
  </View>
)

/**
 * The label never shrinks, so a long value gives way instead. In the component accent comes after
 * value in the style list, and so its size 15 wins over 14.
 */
const styles = StyleSheet.create({
  row: { minHeight: 36, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 16 },
  label: { ...homeTextStyle, flexShrink: 0, fontSize: 14, lineHeight: 21, color: glaze.plumMuted },
  amount: { flexShrink: 1 },
  value: { ...homeTextStyle, fontSize: 14, lineHeight: 21, color: palette.ink },
  words: { flex: 1, textAlign: 'right' },
  accent: { ...homeTitleStyle, fontSize: 15, color: glaze.plum },
})

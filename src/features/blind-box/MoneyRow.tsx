/*
 * Shows amounts of candy, either alone or in a row behind a label.
 */
import { StyleSheet, Text, View } from 'react-native'

import type { AmountText } from '#/core/backend/walletAmounts'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import { glaze, homeTextStyle } from '#/ui/theme'

/**
 * `large` raises the size from 19 to 26 and the text to 23. Otherwise `textStyle` is false, which
 * React Native ignores in styles.
 */
export const Amount = ({ value, large = false }: { value?: AmountText; large?: boolean }) => (
  <AssetAmount
    selectable
    asset="candy"
    value={value}
    size={large ? 26 : 19}
    style={styles.amount}
    textStyle={large && styles.large}
  />
)

/** An amount of candy and what it is. */
export const MoneyRow = ({ label, value }: { label: string; value?: AmountText }) => (
  <View style={styles.row}>
    <Text style={styles.label}>{label}</Text>
    <Amount value={value} />
  </View>
)

/**
 * The row may wrap, so an amount that does not fit beside its label moves below it.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 32,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: 12,
  },
  label: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  amount: { flexShrink: 1 },
  large: { fontSize: 23 },
})

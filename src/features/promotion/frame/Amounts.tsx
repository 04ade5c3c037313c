import { StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { shownAmount } from '#/ui/amount/displayAsset'
import { glaze, homeTextStyle } from '#/ui/theme'

import { type PromotionAsset, promotionAssets } from '../filters'
import { promotionAssetLabels, promotionDisplayAssets } from '../labels'
import type { PromotionAssetAmounts } from '../protocol'

/** Each asset's own ink on the pale panels. */
const inks: Record<PromotionAsset, string> = { EQUITY: '#6947A2', CANDY: '#A35A39', COUPON: '#496F96' }

/** Longer ones don't fit beside two others. */
const LONGEST_IN_COLUMN = 10

/** For a button around the amounts, which is heard in their place. */
export const spokenAmounts = (values: PromotionAssetAmounts) =>
  promotionAssets
    .map(asset => `${promotionAssetLabels[asset]} ${shownAmount(promotionDisplayAssets[asset], values[asset])}`)
    .join('，')

export interface AmountsProps {
  values?: PromotionAssetAmounts
  compact?: boolean
  /** Left out in buttons, where the columns below each other explain themselves. */
  labels?: boolean
  /** Always one below the other. */
  rows?: boolean
}

/** The three assets that promotion pays, in columns, or below each other when one is long. */
export const Amounts = ({ values, compact = false, labels = true, rows = false }: AmountsProps) => {
  const stacked =
    rows || (values !== undefined && promotionAssets.some(asset => values[asset].length > LONGEST_IN_COLUMN))
  return (
    <View style={stacked ? styles.stack : styles.columns}>
      {promotionAssets.map(asset => (
        <View key={asset} style={stacked ? styles.line : [styles.column, compact && styles.compactColumn]}>
          {labels || stacked ? (
            <Text style={[styles.label, compact && styles.compactLabel]}>{promotionAssetLabels[asset]}</Text>
          ) : null}
          <AssetAmount
            asset={promotionDisplayAssets[asset]}
            value={values?.[asset]}
            size={compact ? 18 : 21}
            selectable={labels}
            style={stacked && styles.end}
            textStyle={[styles.amount, compact && styles.compactAmount, { color: inks[asset] }]}
          />
        </View>
      ))}
    </View>
  )
}

const styles = StyleSheet.create({
  columns: { flexDirection: 'row', gap: 8 },
  column: { flex: 1, minWidth: 0, gap: 4 },
  compactColumn: { gap: 1 },
  stack: { gap: 6 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  end: { flex: 1, justifyContent: 'flex-end' },
  label: { ...homeTextStyle, fontSize: 13, lineHeight: 18, color: glaze.plumMuted },
  compactLabel: { fontSize: 12, lineHeight: 17 },
  amount: { fontSize: 18, lineHeight: 26 },
  compactAmount: { fontSize: 14, lineHeight: 20 },
})

import { StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '../amount/AssetAmount'
import { AssetText } from '../amount/AssetText'
import type { DisplayAsset } from '../amount/displayAsset'
import { glaze, homeTextStyle, homeTitleStyle, palette, rowLineStyle } from '../theme'

export interface DetailRowProps {
  label: string
  /** A dash stands for none. */
  value: string | null | undefined
  /** The value is an amount of it. */
  asset?: DisplayAsset
  accent?: boolean
  /** The value is a text of amounts, which shrink rather than break. */
  oneLine?: boolean
  /** Below the value. */
  note?: string
  /** A line below the row, for lists that stand close together. */
  lined?: boolean
}

/** One fact: what it is at the left, how it stands at the right. */
export const DetailRow = ({ label, value, asset, accent = false, oneLine, note, lined = false }: DetailRowProps) => (
  <View style={[styles.row, lined && styles.lined]}>
    <Text style={styles.label}>{label}</Text>
    <View style={styles.end}>
      {asset ? (
        <AssetAmount
          selectable
          asset={asset}
          value={value}
          size={18}
          style={styles.amount}
          textStyle={[styles.figures, accent && styles.accent]}
        />
      ) : (
        <AssetText selectable adjustsFontSizeToFit={oneLine} style={[styles.value, accent && styles.accent]}>
          {value ?? '—'}
        </AssetText>
      )}
      {note ? <Text style={styles.note}>{note}</Text> : null}
    </View>
  </View>
)

const styles = StyleSheet.create({
  row: { minHeight: 34, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 16 },
  lined: { ...rowLineStyle, minHeight: 42, paddingVertical: 6 },
  label: { ...homeTextStyle, flexShrink: 0, maxWidth: '60%', fontSize: 14, lineHeight: 21, color: glaze.plumMuted },
  end: { flex: 1, minWidth: 0, alignItems: 'flex-end' },
  amount: { maxWidth: '100%' },
  value: { ...homeTextStyle, fontSize: 14, lineHeight: 21, textAlign: 'right', color: palette.ink },
  figures: { fontSize: 15, lineHeight: 21 },
  accent: { ...homeTitleStyle, fontSize: 15, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 12, lineHeight: 17, textAlign: 'right', color: glaze.plumMuted },
})

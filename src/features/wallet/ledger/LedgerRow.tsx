/*
 * Draws one ledger entry: description, counterparty and time on one side, the signed amount with
 * its asset icon on the other. The length of the signed text decides the layout: short amounts sit
 * beside the words in a box of computed width, longer ones move below and take the full width. The
 * amount component picks the font size and passes it back through renderValue, so the figures
 * shrink while the icon keeps its size.
 */
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native'

import { formatCandyAmount } from '#/core/backend/walletAmounts'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import { VireZivaAmount } from '#/ui/amount/VireZivaAmount'
import { displayDate } from '#/ui/text/displayDate'
import { glaze, homeLabelStyle, homeNumberStyle, homeTextStyle, palette, rowLineStyle } from '#/ui/theme'

import { TransferParty } from './TransferParty'
import { ledgerAssets, ledgerDescription, type WalletLedgerRow } from './walletLedger'

const AMOUNT_SIZE = 16
const ICON_SIZE = 18
/** The icon and the gap behind it. */
const BESIDE_FIGURES = 24
/** A longer amount takes a line of its own. */
const LONGEST_BESIDE_TEXT = 15

/**
 * Estimates nine points per character plus the icon, kept between 70 and 160 scaled points. At
 * font scale 1, six characters give 9 * 6 + 24 = 78, two give 42 and are raised to 70, and fifteen
 * give 159, just under the cap.
 */
const boxWidth = (text: string, fontScale: number) =>
  Math.min(160 * fontScale, Math.max(70, 9 * text.length * fontScale + BESIDE_FIGURES))

export const LedgerRow = ({ row }: { row: WalletLedgerRow }) => {
  const { fontScale } = useWindowDimensions()
  const out = row.direction === 'OUT'
  const amount = row.assetCode === 'CANDY' ? formatCandyAmount(row.amount) : row.amount
  // The sign follows from the direction, since the amount itself is held without one; the minus is
  // the typographic U+2212, not a hyphen.
  const signed = `${out ? '\u2212' : '+'}${amount}`
  // Counts the sign and any separators too: 15 characters still fit beside the words, 16 stack.
  const stacks = signed.length > LONGEST_BESIDE_TEXT
  const asset = ledgerAssets.find(({ code }) => code === row.assetCode)?.asset ?? 'candy'
  return (
    <View style={[styles.row, stacks && styles.stacked]}>
      <View style={[styles.words, stacks && styles.wide]}>
        <Text style={styles.description}>{ledgerDescription(row.description)}</Text>
        <TransferParty user={out ? row.receiver : row.sender} out={out} />
        <Text style={styles.time}>{displayDate(row.occurredAt)}</Text>
      </View>
      <VireZivaAmount
        value={signed}
        style={styles.amount}
        fitPadding={BESIDE_FIGURES}
        containerStyle={stacks ? styles.wide : [styles.beside, { width: boxWidth(signed, fontScale) }]}
        renderValue={fontSize => (
          <AssetAmount
            asset={asset}
            value={signed}
            size={ICON_SIZE}
            selectable
            numberOfLines={1}
            style={styles.end}
            textStyle={[styles.amount, out && styles.expense, { fontSize }]}
          />
        )}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 12,
    ...rowLineStyle,
  },
  stacked: { flexDirection: 'column', alignItems: 'stretch', gap: 6 },
  words: { flex: 1, minWidth: 0, gap: 3 },
  wide: { flexGrow: 0, flexShrink: 0, flexBasis: 'auto', width: '100%' },
  description: { ...homeLabelStyle, fontSize: 15, lineHeight: 21, color: palette.ink },
  time: { ...homeTextStyle, fontSize: 12, lineHeight: 17, color: glaze.plumMuted },
  beside: { flexGrow: 0, flexShrink: 0, maxWidth: '47%' },
  end: { justifyContent: 'flex-end' },
  amount: { ...homeNumberStyle, fontSize: AMOUNT_SIZE, color: palette.ink, textAlign: 'right' },
  expense: { color: glaze.danger },
})

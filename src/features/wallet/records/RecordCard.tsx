/*
 * Draws one record as a card: heading and signed amount on top, the other party of a transfer
 * below, then a line with detail or date beside the status. It takes the texts as recordRows
 * prepared them and formats nothing but the date.
 */
import { StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { AssetText } from '#/ui/amount/AssetText'
import { displayDate } from '#/ui/text/displayDate'
import { glaze, homeLabelStyle, homeNumberStyle, homeTextStyle, palette, rowLineStyle } from '#/ui/theme'

import { TransferParty } from '../ledger/TransferParty'
import type { MovementRecord } from './recordRows'

export const RecordCard = ({ record }: { record: MovementRecord }) => {
  // Kinds other than transfers leave `party` and `outgoing` unset, hence the defaults. The amount
  // may be null, and its colour depends on a leading U+2212, the same sign recordRows writes; an
  // ordinary hyphen would not turn it red.
  const { heading, asset, amount, detail, date, status, party = null, outgoing = false } = record
  // The date takes the place of a missing detail, as with transfers. When both are there, as with
  // a credited dividend, the date gets a line of its own. With neither, an empty text still fills
  // the left side, so the status stays on the right.
  return (
    <View style={styles.card}>
      <View style={[styles.line, styles.head]}>
        <Text style={styles.heading}>{heading}</Text>
        <AssetAmount
          selectable
          asset={asset}
          value={amount}
          size={20}
          style={styles.end}
          textStyle={[styles.amount, amount?.startsWith('\u2212') && styles.expense]}
        />
      </View>
      <TransferParty user={party} out={outgoing} />
      <View style={styles.line}>
        {detail ? (
          <AssetText iconSize={15} style={[styles.note, styles.detail]}>
            {detail}
          </AssetText>
        ) : (
          <Text style={[styles.note, styles.detail]}>{date ? displayDate(date) : ''}</Text>
        )}
        <Text style={styles.note}>{status}</Text>
      </View>
      {detail && date ? <Text style={styles.note}>{displayDate(date)}</Text> : null}
    </View>
  )
}

const styles = StyleSheet.create({
  card: { gap: 4, paddingVertical: 12, ...rowLineStyle },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  // An amount without room beside the heading takes a line of its own.
  head: { flexWrap: 'wrap', rowGap: 2 },
  heading: { ...homeLabelStyle, flexShrink: 1, fontSize: 15, lineHeight: 21, color: palette.ink },
  end: { marginLeft: 'auto', maxWidth: '100%' },
  amount: { ...homeNumberStyle, fontSize: 16, lineHeight: 22, color: palette.ink },
  expense: { color: glaze.danger },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 18, color: glaze.plumMuted },
  detail: { flexShrink: 1 },
})

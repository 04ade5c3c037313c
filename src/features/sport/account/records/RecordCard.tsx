/*
 * Draws one movement record as a card, from top to bottom: heading and amount, the other party of
 * a transfer, then a detail or the date beside the status. The length of the amount as shown picks
 * between two layouts for the top. The card keeps no state, so the same record gives the same
 * layout.
 */
import { StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { AssetText } from '#/ui/amount/AssetText'
import { shownAmount } from '#/ui/amount/displayAsset'
import { displayDate } from '#/ui/text/displayDate'
import { glaze, homeLabelStyle, homeNumberStyle, homeTextStyle, palette, rowLineStyle } from '#/ui/theme'

import { TransferParty } from '../ledger/TransferParty'
import type { MovementRecord } from './movementRecords'

/** A longer amount takes a line of its own. */
const LONGEST_BESIDE_HEADING = 15

export const RecordCard = ({ record }: { record: MovementRecord }) => {
  const { heading, asset, amount, detail, date, status, party = null, outgoing = false } = record
  // Measures the text that the user sees, not the raw value. 15 characters stay beside the heading
  // and 16 stack below it; an amount without shown text counts as length 0 and stays on the line.
  const stacks = (shownAmount(asset, amount) ?? '').length > LONGEST_BESIDE_HEADING
  // The expense colour needs the real minus sign U+2212 at the start; an amount written with a
  // plain hyphen keeps the ink colour. A record with both detail and date gets the date on a last
  // line of its own, since the detail has taken its place.
  return (
    <View style={styles.card}>
      <View style={stacks ? styles.stacked : styles.line}>
        <Text style={styles.heading}>{heading}</Text>
        <AssetAmount
          selectable
          asset={asset}
          value={amount}
          size={20}
          style={!stacks && styles.end}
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
  stacked: { gap: 2 },
  heading: { ...homeLabelStyle, flexShrink: 0, fontSize: 15, lineHeight: 21, color: palette.ink },
  end: { flexShrink: 1, justifyContent: 'flex-end' },
  amount: { ...homeNumberStyle, fontSize: 16, lineHeight: 22, color: palette.ink },
  expense: { color: glaze.danger },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 18, color: glaze.plumMuted },
  detail: { flexShrink: 1 },
})

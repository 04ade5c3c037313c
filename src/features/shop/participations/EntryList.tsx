import { StyleSheet, Text, View } from 'react-native'

import { AssetText } from '#/ui/amount/AssetText'
import type { AppPath } from '#/ui/appPaths'
import { Glyph } from '#/ui/icons/Glyph'
import { Press } from '#/ui/press/Press'
import { EmptyState } from '#/ui/state/PageStates'
import { displayDate } from '#/ui/text/displayDate'
import { formatOwnText } from '#/ui/text/ownText'
import { glaze, homeLabelStyle, homeTextStyle, palette, rowLineStyle } from '#/ui/theme'

import type { ParticipationEntry } from '../commerceReaders'
import { ProductLine } from '../ProductLine'
import { paidText } from './amounts'
import { listedStatus } from './entryStatus'

export interface EntryListProps {
  entries: readonly ParticipationEntry[]
  emptyText?: string
  /** Says of each what kind of purchase it was. */
  showsKind?: boolean
  onNavigate: (path: AppPath) => void
}

export const EntryList = ({
  entries,
  emptyText = '暂无参与记录，前往商城选择活动。',
  showsKind = false,
  onNavigate,
}: EntryListProps) =>
  entries.length === 0 ? (
    <EmptyState title={emptyText} />
  ) : (
    entries.map(entry => {
      const { id, kind, product, roundNo, createdAt } = entry
      const kindText = showsKind ? `${kind === 'AI' ? 'Ai 购' : '糖果云购'} · ` : ''
      const round = `${kindText}第 ${roundNo} 期`
      const status = listedStatus(entry)
      const paid = `实付 ${paidText(entry)}`
      return (
        <Press
          key={id}
          label={`查看${product.name}参与记录`}
          accessibilityValue={{ text: formatOwnText(`${round}，${status}，${paid}`) }}
          onPress={() => onNavigate(`/entry?id=${id}`)}
          style={styles.row}
        >
          <ProductLine product={product}>
            <View style={styles.line}>
              <Text style={styles.note}>{round}</Text>
              <Text style={styles.status}>{status}</Text>
            </View>
            <Text style={styles.note}>{displayDate(createdAt)}</Text>
            <View style={styles.line}>
              <AssetText adjustsFontSizeToFit iconSize={16} style={styles.paid}>
                {paid}
              </AssetText>
              <Glyph name="chevron-forward" size={16} color="#A99BC4" />
            </View>
          </ProductLine>
        </Press>
      )
    })
  )

const styles = StyleSheet.create({
  row: { paddingVertical: 14, ...rowLineStyle },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between', columnGap: 8 },
  note: { ...homeTextStyle, fontSize: 12, lineHeight: 18, color: glaze.plumMuted },
  status: { ...homeLabelStyle, fontSize: 13, lineHeight: 18, color: palette.violet },
  paid: { ...homeTextStyle, flex: 1, fontSize: 13, lineHeight: 20, color: palette.ink },
})

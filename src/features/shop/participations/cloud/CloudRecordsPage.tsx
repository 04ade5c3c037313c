/*
 * Lists the user's cloud participations as cards that lead to `/entry`. `useEntrySource` supplies
 * the request, the session and the known pictures; `readEntries` loads the pages with them and
 * keeps the cloud rows; `CloudPage` frames the result and handles refresh and loading. Reading a
 * list also remembers the round of each cloud row, which lets the detail page go straight to that
 * round. The list is polled, so a round that fills up or is drawn changes its badge while the page
 * is open.
 */
import { StyleSheet, Text, View } from 'react-native'

import { useAccountList } from '#/core/commerce/accountRead'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import type { AppPath } from '#/ui/appPaths'
import { Glyph } from '#/ui/icons/Glyph'
import { Press } from '#/ui/press/Press'
import { EmptyState } from '#/ui/state/PageStates'
import { Badge, type BadgeTone } from '#/ui/text/Badge'
import { displayDate } from '#/ui/text/displayDate'
import { formatOwnText } from '#/ui/text/ownText'
import { glaze, homeLabelStyle, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import type { EntryStatus, ParticipationEntry } from '../../commerceReaders'
import { ProductLine } from '../../ProductLine'
import { isFull } from './cloudProgress'
import { CloudPage } from './CloudPage'
import { LOADED_ROWS_ONLY, readEntries, useEntrySource } from '../entrySource'
import { CLOUD_ENTRY_STATUS_TEXTS } from '../entryStatus'

export interface CloudRecordsPageProps {
  filter?: string
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

export const CloudRecordsPage = ({ filter, onNavigate, onBack }: CloudRecordsPageProps) => {
  // Taken once for the page and used by each read, so pictures found by one poll are at hand for
  // the next.
  const source = useEntrySource()
  // `pages` is the number of pages to load, so loading more asks for a longer list and not for a
  // separate part. Rows of other kinds are dropped after loading while the total still counts
  // them; an empty list may therefore have earlier cloud rows behind it, which is what
  // `LOADED_ROWS_ONLY` tells the user.
  const read = useAccountList(pages => readEntries(source, pages, 'CLOUD'), ['cloud-records', '', filter], {
    pollMs: 15_000,
  })
  return (
    <CloudPage
      live
      title="糖果云购记录"
      read={read}
      onNavigate={onNavigate}
      moreNote={LOADED_ROWS_ONLY}
      onBack={onBack}
    >
      {({ entries }) =>
        entries.length === 0 ? (
          <EmptyState title="暂无糖果云购参与记录。" />
        ) : (
          entries.map(entry => (
            <CloudCard key={entry.id} entry={entry} onOpen={() => onNavigate(`/entry?id=${entry.id}`)} />
          ))
        )
      }
    </CloudPage>
  )
}

/**
 * Typed as a full record, so a status added to `EntryStatus` fails the type check until it has a
 * tone.
 */
const badgeTones: Record<EntryStatus, BadgeTone> = {
  waiting: 'lilac',
  refunding: 'lilac',
  won: 'gold',
  lost: 'quiet',
  cancelled: 'green',
}

/**
 * A full round is still `waiting` until it is drawn: at 10 of 10 the card says 等待开奖, at 9 of 10
 * the usual waiting text. Unlike the detail page, this goes by the purchase's own status and
 * ignores `myWon`.
 */
const statusOf = (entry: ParticipationEntry) =>
  entry.status === 'waiting' && isFull(entry) ? '等待开奖' : CLOUD_ENTRY_STATUS_TEXTS[entry.status]

const CloudCard = ({ entry, onOpen }: { entry: ParticipationEntry; onOpen: () => void }) => {
  const { product, roundNo, quantity, paidCandy, createdAt } = entry
  const round = `第 ${roundNo} 期`
  // Used for both the badge and the spoken value, so they can't differ. The tone is looked up from
  // `entry.status`, so a full round changes its words but keeps the waiting colour.
  const status = statusOf(entry)
  return (
    <Press
      label={`查看${product.name}参与记录`}
      accessibilityValue={{ text: formatOwnText(`${round}，${status}，实付 ${paidCandy} 糖果`) }}
      onPress={onOpen}
      style={styles.card}
    >
      <View style={styles.line}>
        <Text style={styles.round}>{round}</Text>
        <Badge tone={badgeTones[entry.status]}>{status}</Badge>
      </View>
      <ProductLine product={product}>
        <View style={styles.paid}>
          <Text style={styles.note}>{quantity === undefined ? '实付' : `本次 ${quantity} 份 · 实付`}</Text>
          <AssetAmount asset="candy" value={paidCandy} size={18} style={styles.amount} />
        </View>
      </ProductLine>
      <View style={[styles.line, styles.foot]}>
        <Text style={styles.note}>{displayDate(createdAt)}</Text>
        <View style={styles.link}>
          <Text style={styles.linkText}>查看详情</Text>
          <Glyph name="chevron-forward" size={14} color={palette.violet} />
        </View>
      </View>
    </Press>
  )
}

/**
 * `card` has no bottom padding because `foot` brings its own below the hairline.
 */
const styles = StyleSheet.create({
  card: { gap: 10, paddingHorizontal: 14, paddingTop: 12, borderRadius: 16, backgroundColor: palette.white },
  line: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: 12,
  },
  round: { ...homeTitleStyle, fontSize: 15, lineHeight: 22, color: glaze.plum },
  // Large text takes a line for each.
  paid: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6 },
  amount: { maxWidth: '100%' },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  foot: { paddingVertical: 11, borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: '#DCD0EE' },
  link: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  linkText: { ...homeLabelStyle, fontSize: 13, lineHeight: 20, color: palette.violet },
})

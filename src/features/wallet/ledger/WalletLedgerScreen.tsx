/*
 * Renders the ledger page from props alone: asset tabs, direction tabs and a list of rows with
 * feedback above and paging below. Either row of tabs reports a complete filter, its own new value
 * joined with the other's current one. The list separates four situations: rows, a first load, a
 * confirmed empty ledger and a failed read, which may still have earlier rows to show. It keeps no
 * ledger state itself, so each press goes up through a callback and returns as new props.
 */
import { ActivityIndicator, FlatList, Pressable, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { Alert } from '#/ui/feedback/Alert'
import { TabBar } from '#/ui/list/TabBar'
import { PageFrame } from '#/ui/page/PageFrame'
import { PullRefresh } from '#/ui/page/PullRefresh'
import { IconButton, SecondaryButton } from '#/ui/press/Buttons'
import { EmptyState, LoadingState } from '#/ui/state/PageStates'
import { ReadFeedback } from '#/ui/state/ReadFeedback'
import { glaze, homeLabelStyle, lifestylePanelStyle, palette } from '#/ui/theme'

import { LedgerRow } from './LedgerRow'
import { ledgerAssets, type LedgerDirection, type WalletLedgerFilter } from './walletLedger'
import type { WalletLedgerState } from './WalletLedgerController'

/**
 * The order here is the order of the tabs, and the labels also go into the title of the empty
 * state.
 */
const directions: readonly { value: LedgerDirection; label: string }[] = [
  { value: 'IN', label: '增加' },
  { value: 'OUT', label: '减少' },
]

export interface WalletLedgerScreenProps extends WalletLedgerState {
  /**
   * True only for a pull or a retry by the user, unlike loading, which also covers automatic
   * reloads.
   */
  refreshing: boolean
  /**
   * Takes both parts of the filter, because the controller compares and replaces them together.
   */
  onFilterChange: (filter: WalletLedgerFilter) => void
  onRefresh: () => void
  onMore: () => void
  onBack: () => void
}

/**
 * The pressable is larger than the visible face inside it: its padding belongs to the touch
 * target, while only the face takes the selected look.
 */
const DirectionTabs = ({
  selected,
  onSelect,
}: {
  selected: LedgerDirection
  onSelect: (value: LedgerDirection) => void
}) => (
  <View style={styles.directions} role="tablist">
    {directions.map(({ value, label }) => (
      <Pressable
        key={value}
        accessibilityRole="tab"
        accessibilityLabel={label}
        aria-selected={value === selected}
        onPress={() => onSelect(value)}
        style={styles.direction}
      >
        <View style={[styles.directionFace, value === selected && styles.selectedDirection]}>
          <Text style={[styles.directionLabel, value === selected && styles.selectedLabel]}>{label}</Text>
        </View>
      </Pressable>
    ))}
  </View>
)

export const WalletLedgerScreen = (props: WalletLedgerScreenProps) => {
  const { assetCode, direction, rows, currencyOptions, loading, error, onFilterChange, onRefresh } = props
  const insets = useSafeAreaInsets()
  // The server's name wins over the built-in one. No options are held before the first page of a
  // filter has been read, so the built-in name stands in until then.
  const nameOf = (code: string, ownName: string) =>
    currencyOptions?.find(option => option.code === code)?.name ?? ownName
  const tabs = ledgerAssets.map(({ code, name }) => ({ value: code, label: nameOf(code, name) }))
  // Looked up in the tabs rather than in ledgerAssets, so the empty state uses the same name as
  // the tab above it.
  const assetName = tabs.find(({ value }) => value === assetCode)?.label
  const directionName = directions.find(({ value }) => value === direction)?.label

  // The empty list shows nothing during a pull, which has its own spinner, and a loading state
  // during other loads. It claims that there are no records only when currencyOptions is present
  // and there is no error, that is, after a page has really been read. With an error the header
  // speaks instead; if rows remain, its text first says that they are the last known ones. The key
  // built from asset and direction remounts the list, which resets the scroll position.
  return (
    <PageFrame title="收支记录" action={<IconButton icon="arrow-back" label="返回" onPress={props.onBack} />}>
      <View style={styles.panel}>
        <TabBar tabs={tabs} selected={assetCode} onSelect={code => onFilterChange({ assetCode: code, direction })} />
        <DirectionTabs selected={direction} onSelect={value => onFilterChange({ assetCode, direction: value })} />
        <FlatList
          // Another filter is another list, seen from its top.
          key={`${assetCode}:${direction}`}
          data={rows}
          keyExtractor={({ id }) => id}
          renderItem={({ item }) => <LedgerRow row={item} />}
          refreshControl={<PullRefresh refreshing={props.refreshing} onRefresh={onRefresh} />}
          showsVerticalScrollIndicator={false}
          style={styles.list}
          contentContainerStyle={{ paddingBottom: insets.bottom + 24 }}
          ListHeaderComponent={
            error ? (
              <ReadFeedback
                hasData={rows.length > 0}
                loading={loading}
                error={rows.length > 0 ? `显示上次记录。${error}` : error}
                onRetry={onRefresh}
              />
            ) : null
          }
          ListEmptyComponent={
            props.refreshing ? null : loading ? (
              <LoadingState label="正在读取记录…" />
            ) : currencyOptions && !error ? (
              <EmptyState title={`暂无${assetName}${directionName}记录`} />
            ) : null
          }
          ListFooterComponent={<Foot {...props} />}
        />
      </View>
    </PageFrame>
  )
}

/**
 * The spinner takes the button's place while a page is loading, so a second press is not possible
 * then. After a failed page hasMore is still true, so the button returns under the alert with the
 * retry label, and pressing it asks for the same offset again. With no further page and no error
 * only the padding remains.
 */
const Foot = ({ moreError, loadingMore, hasMore, loading, onMore }: WalletLedgerScreenProps) => (
  <View style={styles.notice}>
    {moreError ? <Alert>{moreError}</Alert> : null}
    {loadingMore ? (
      <ActivityIndicator accessibilityLabel="正在读取更多记录" color={glaze.action} style={styles.waiting} />
    ) : hasMore ? (
      <SecondaryButton label={moreError ? '重新加载更多' : '加载更多'} disabled={loading} onPress={onMore} />
    ) : null}
  </View>
)

/**
 * In panel the zero bottom radii must stay behind the spread, since later keys win. The flex of
 * panel and list belong together: they give the FlatList a bounded height, which it needs in order
 * to scroll its own content.
 */
const styles = StyleSheet.create({
  panel: {
    ...lifestylePanelStyle,
    flex: 1,
    width: '92%',
    maxWidth: 440,
    alignSelf: 'center',
    marginTop: 12,
    paddingTop: 8,
    paddingHorizontal: 16,
    borderBottomLeftRadius: 0,
    borderBottomRightRadius: 0,
  },
  directions: { flexDirection: 'row', marginVertical: 4, borderRadius: 14, backgroundColor: glaze.lilacPale },
  direction: { flex: 1, minHeight: 44, padding: 4 },
  directionFace: { flex: 1, borderRadius: 10, alignItems: 'center', justifyContent: 'center' },
  selectedDirection: { backgroundColor: palette.white, boxShadow: '0 1px 4px rgba(91, 63, 168, 0.18)' },
  directionLabel: { ...homeLabelStyle, fontSize: 14, lineHeight: 20, color: glaze.plumMuted },
  selectedLabel: { color: glaze.plum },
  list: { flex: 1 },
  notice: { alignItems: 'center', gap: 8, paddingTop: 12 },
  waiting: { minHeight: 44 },
})

import type { ReactNode } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import type { AccountRead } from '#/core/commerce/accountRead'

import type { AppPath } from '../appPaths'
import { PendingCommerce } from '../commerce/PendingCommerce'
import { TextButton } from '../press/Buttons'
import { ErrorState, LoadingState } from '../state/PageStates'
import { ReadFeedback } from '../state/ReadFeedback'
import { glaze, homeTextStyle } from '../theme'

/** Shop operations with an open outcome, at the foot of every account page. */
export const AccountFoot = ({ onNavigate }: { onNavigate: (path: AppPath) => void }) => (
  <View style={styles.pending}>
    <PendingCommerce card onNavigate={onNavigate} />
  </View>
)

export interface AccountBodyProps<T> {
  read: AccountRead<T>
  onNavigate: (path: AppPath) => void
  /** Stands above the button for more rows. */
  moreNote?: string
  /** For a page that can't be pulled to refresh. */
  offersRefresh?: boolean
  children: (data: T) => ReactNode
}

/** What a page has read, once it is here, and how the read is going. */
export const AccountBody = <T,>({ read, onNavigate, moreNote, offersRefresh, children }: AccountBodyProps<T>) => {
  const { data, loading, busy, error, loadMore } = read
  const hasData = data !== undefined
  const refresh = () => void read.refresh()
  return (
    <>
      <ReadFeedback hasData loading={false} error={hasData ? error : undefined} onRetry={refresh} />
      {loading ? <LoadingState label="正在加载…" /> : null}
      {!loading && !hasData && error ? <ErrorState message={error} retryLabel="重试加载" onRetry={refresh} /> : null}
      {hasData ? children(data) : null}
      <AccountFoot onNavigate={onNavigate} />
      {loadMore ? (
        <View style={styles.more}>
          {moreNote ? <Text style={styles.note}>{moreNote}</Text> : null}
          <TextButton label={busy ? '正在加载…' : '加载更多'} busy={busy} onPress={loadMore} />
        </View>
      ) : null}
      {offersRefresh && hasData ? <TextButton label="刷新记录" icon="refresh-outline" onPress={refresh} /> : null}
    </>
  )
}

const styles = StyleSheet.create({
  pending: { marginTop: 8 },
  more: { alignItems: 'center', paddingTop: 4 },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, textAlign: 'center', color: glaze.plumMuted },
})

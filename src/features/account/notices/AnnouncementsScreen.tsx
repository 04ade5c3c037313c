/*
 * Lists the platform's announcements with pull to refresh, paging and a way into the detail page.
 * The outer component remounts the list for a new session epoch; the inner one keeps a NoticeList
 * and draws from its snapshot. While the page is in front and connected, the effect starts a
 * refresh, and its cleanup cancels what is under way. Refresh and load-more presses take the same
 * fork: ask the server when connected, otherwise put up the offline message. An error fills the
 * body when the list is empty and goes to its foot when there are notices to keep.
 */
import { router } from 'expo-router'
import { StatusBar } from 'expo-status-bar'
import { useEffect, useState, useSyncExternalStore } from 'react'
import { FlatList, Pressable, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { noticeDate } from '#/core/notices'
import { useSessionValue } from '#/core/session/useAppSession'
import { useInFront } from '#/platform/useInFront'
import { AppIcon, icons } from '#/ui/icons/AppIcon'
import { PullRefresh } from '#/ui/page/PullRefresh'
import { TextButton } from '#/ui/press/Buttons'
import { EmptyState, ErrorState, LoadingState } from '#/ui/state/PageStates'
import { glaze, homeTextStyle, homeTitleStyle, lifestylePanelStyle, palette } from '#/ui/theme'
import { LoadMoreButton } from '../frame/LoadMoreButton'
import { Header, Page } from '../frame/Page'
import { openPrototypeScreen } from '../screenKeys'
import { NoticeList } from './NoticeList'
import type { Notice } from './protocol'

/** Nothing of one sign-in is shown in the next. */
export const AnnouncementsScreen = () => {
  const epoch = useSessionValue(session => session.sessionEpoch)
  // The key discards the NoticeList with its notices and offset, since useState would otherwise
  // keep them through a change of session.
  return <Announcements key={epoch} />
}

const Announcements = () => {
  const insets = useSafeAreaInsets()
  const connected = useSessionValue(session => session.connectionState) === 'ready'
  const getNotices = useSessionValue(session => session.getNotices)
  const [list] = useState(() => new NoticeList(getNotices))
  const { notices, hasMore, refreshing, loadingMore, error } = useSyncExternalStore(
    list.subscribe,
    list.getSnapshot,
    list.getSnapshot,
  )
  const inFront = useInFront()
  // goOffline clears the loading flags as well, which lets a pull made without a connection come
  // to rest.
  const refresh = () => (connected ? void list.refresh() : list.goOffline())
  const loadMore = () => (connected ? void list.loadMore() : list.goOffline())

  useEffect(() => {
    // Behind another page, or with the app in the background, nothing is loaded; coming back
    // starts over from the first page.
    if (!inFront) return
    // No cleanup is needed on this path, as it starts no load. When a connection is lost, the
    // previous effect's cleanup has already cancelled the running load, so a late reply cannot
    // overwrite the offline state.
    if (!connected) return list.goOffline()
    void list.refresh()
    // Leaves the loading flags as they stand; the next run in front sets them again, by goOffline
    // or refresh.
    return list.cancel
  }, [list, inFront, connected])

  return (
    <Page background="#F7F5FC">
      <StatusBar style="dark" />
      <Header title="平台公告" />
      <FlatList
        data={notices}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => <NoticeCard notice={item} />}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.list, { paddingBottom: insets.bottom + 20 }]}
        refreshControl={<PullRefresh refreshing={refreshing && notices.length > 0} onRefresh={refresh} />}
        ListEmptyComponent={
          refreshing ? (
            <LoadingState label="正在加载公告" />
          ) : error ? (
            <ErrorState message={error} retryLabel="重新加载" onRetry={refresh} />
          ) : (
            <EmptyState title="暂无平台公告" />
          )
        }
        ListFooterComponent={
          notices.length > 0 ? (
            <View style={styles.foot}>
              {error ? (
                <>
                  <Text accessibilityLiveRegion="polite" style={styles.error}>
                    {error}
                  </Text>
                  <TextButton label="刷新公告" icon="refresh-outline" onPress={refresh} />
                </>
              ) : null}
              <LoadMoreButton hasMore={hasMore} loading={loadingMore} onPress={loadMore} />
            </View>
          ) : null
        }
      />
    </Page>
  )
}

/**
 * The badge shows the read state as last loaded: opening the card changes nothing here, and the
 * refresh on return brings the server's answer.
 */
const NoticeCard = ({ notice: { id, title, summary, publishedAt, unread } }: { notice: Notice }) => (
  <Pressable
    accessibilityRole="button"
    accessibilityHint="打开公告详情"
    onPress={() => openPrototypeScreen(router, 'announcement-detail', { id })}
    style={({ pressed }) => [styles.card, pressed && styles.pressed]}
  >
    <View style={styles.line}>
      <Text style={styles.date}>{noticeDate(publishedAt)}</Text>
      {unread ? (
        <Text accessibilityLabel="未读" style={styles.badge}>
          未读
        </Text>
      ) : null}
    </View>
    <View style={styles.line}>
      <Text numberOfLines={2} style={styles.title}>
        {title}
      </Text>
      <AppIcon name={icons.chevron} size={20} color="#A99BC4" />
    </View>
    {summary ? (
      <Text numberOfLines={2} style={styles.summary}>
        {summary}
      </Text>
    ) : null}
  </Pressable>
)

const styles = StyleSheet.create({
  list: { flexGrow: 1, gap: 12, paddingHorizontal: 16, paddingTop: 4 },
  card: { ...lifestylePanelStyle, backgroundColor: palette.white, gap: 6, paddingHorizontal: 16, paddingVertical: 14 },
  pressed: { opacity: 0.72, transform: [{ scale: 0.99 }] },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 10 },
  date: { ...homeTextStyle, fontSize: 13, lineHeight: 18, color: glaze.plumMuted },
  badge: {
    ...homeTextStyle,
    fontSize: 10,
    lineHeight: 16,
    paddingHorizontal: 7,
    borderRadius: 8,
    overflow: 'hidden',
    color: palette.white,
    backgroundColor: '#292929',
  },
  title: { ...homeTitleStyle, flex: 1, minWidth: 0, fontSize: 16, lineHeight: 24, color: palette.ink },
  summary: { ...homeTextStyle, fontSize: 14, lineHeight: 21, color: glaze.plumMuted },
  foot: { alignItems: 'center', gap: 2 },
  error: { ...homeTextStyle, fontSize: 13, lineHeight: 20, textAlign: 'center', color: glaze.danger },
})

/*
 * Shows one announcement, chosen by the id in the route. The outer component turns the id and the
 * session's epoch into a key, and the inner one owns a NoticeReader, loads through it while the
 * page is in front, and draws its snapshot. A held notice takes precedence over loading and error,
 * so a reload or a lost connection does not blank text that is already on screen.
 */
import { useLocalSearchParams } from 'expo-router'
import { StatusBar } from 'expo-status-bar'
import { useEffect, useState, useSyncExternalStore } from 'react'
import { ScrollView, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { noticeDate, noticeId } from '#/core/notices'
import { useSessionValue } from '#/core/session/useAppSession'
import { useInFront } from '#/platform/useInFront'
import { ErrorState, LoadingState } from '#/ui/state/PageStates'
import { glaze, homeTextStyle, homeTitleStyle, lifestylePanelStyle, palette } from '#/ui/theme'
import { Header, Page } from '../frame/Page'
import { NoticeReader } from './NoticeReader'

export const AnnouncementDetailScreen = () => {
  const { id } = useLocalSearchParams()
  // A parameter that is repeated in the route arrives as an array, of which the first is taken;
  // noticeId may answer null, which the reader reports as invalid.
  const notice = noticeId(Array.isArray(id) ? id[0] : id)
  const epoch = useSessionValue(session => session.sessionEpoch)
  // A new epoch or id mounts the inner component afresh, which is what replaces its reader.
  return <AnnouncementDetail key={`${epoch}:${notice}`} id={notice} />
}

const AnnouncementDetail = ({ id }: { id: string | null }) => {
  const insets = useSafeAreaInsets()
  const connected = useSessionValue(session => session.connectionState) === 'ready'
  const getNoticeDetail = useSessionValue(session => session.getNoticeDetail)
  // Made once per mount, so a later getNoticeDetail or id would not reach it; the key above covers
  // a change of id.
  const [reader] = useState(() => new NoticeReader(getNoticeDetail, id))
  const { notice, loading, error } = useSyncExternalStore(reader.subscribe, reader.getSnapshot, reader.getSnapshot)
  const inFront = useInFront()

  useEffect(() => {
    if (!inFront) return
    void reader.load(connected)
    return reader.cancel
  }, [reader, inFront, connected])

  const date = noticeDate(notice?.publishedAt)
  return (
    <Page background="#F7F5FC">
      <StatusBar style="dark" />
      <Header title="公告详情" />
      {notice ? (
        <ScrollView
          showsVerticalScrollIndicator={false}
          contentContainerStyle={[styles.body, { paddingBottom: insets.bottom + 24 }]}
        >
          <View style={styles.panel}>
            <Text accessibilityRole="header" style={styles.title}>
              {notice.title}
            </Text>
            {date ? <Text style={styles.date}>{date}</Text> : null}
            <View style={styles.rule} />
            <Text selectable style={styles.content}>
              {notice.content}
            </Text>
          </View>
        </ScrollView>
      ) : loading ? (
        <LoadingState label="正在加载公告" />
      ) : (
        <ErrorState
          message={error ?? '公告暂时无法加载'}
          retryLabel="重新加载"
          onRetry={() => void reader.load(connected)}
        />
      )}
    </Page>
  )
}

const styles = StyleSheet.create({
  body: { paddingHorizontal: 16, paddingTop: 4 },
  panel: { ...lifestylePanelStyle, backgroundColor: palette.white, paddingHorizontal: 18, paddingVertical: 20 },
  title: { ...homeTitleStyle, fontSize: 20, lineHeight: 30, color: palette.ink },
  date: { ...homeTextStyle, marginTop: 6, fontSize: 13, lineHeight: 18, color: glaze.plumMuted },
  rule: { height: 1, marginVertical: 16, backgroundColor: glaze.lilacLine },
  content: { ...homeTextStyle, fontSize: 16, lineHeight: 27, color: '#33323D' },
})

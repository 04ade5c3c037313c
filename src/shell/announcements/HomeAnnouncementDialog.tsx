import { useEffect, useState, useSyncExternalStore } from 'react'
import { StyleSheet, Text, View } from 'react-native'
import { noticeDate } from '#/core/notices'
import { useSessionValue } from '#/core/session/useAppSession'
import { useInFront } from '#/platform/useInFront'
import { DialogCard } from '#/ui/dialog/DialogCard'
import { Alert } from '#/ui/feedback/Alert'
import { GoldButton } from '#/ui/press/GoldButton'
import { homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'
import { AnnouncementsController } from './AnnouncementsController'
import type { PopupNotice } from './notices'

interface ModalProps {
  visible: boolean
  notice?: PopupNotice
  busy?: boolean
  error?: string
  onAcknowledge: () => void
  onClose: () => void
}

export const HomeAnnouncementModal = ({ visible, notice, busy, error, onAcknowledge, onClose }: ModalProps) => {
  const date = noticeDate(notice?.publishedAt)
  return (
    <DialogCard
      visible={visible}
      title="平台公告"
      closeLabel="关闭公告"
      glazed
      contentKey={String(notice?.id)}
      busy={busy}
      onClose={onClose}
      footer={
        <View style={styles.footer}>
          {error ? <Alert>{error}</Alert> : null}
          <GoldButton
            compact
            flat
            busy={busy}
            label={busy ? '正在确认…' : error ? '重试确认' : '我知道了'}
            onPress={onAcknowledge}
          />
        </View>
      }
    >
      <View style={styles.body}>
        <Text accessibilityRole="header" accessibilityLiveRegion="polite" style={styles.title}>
          {notice?.title}
        </Text>
        {date ? <Text style={styles.date}>{date}</Text> : null}
        <Text selectable style={styles.content}>
          {notice?.content}
        </Text>
      </View>
    </DialogCard>
  )
}

let putAside = { scope: '', ids: new Set<string>() }

/** Survives the visits to other tabs, but no new session. */
const putAsideIn = (scope: string) => {
  if (putAside.scope !== scope) putAside = { scope, ids: new Set() }
  return putAside.ids
}

/** Unread notices over the sport tab, one at a time; a new user or session starts afresh. */
export const HomeAnnouncementDialog = ({ viewerKey }: { viewerKey: string }) => {
  const epoch = useSessionValue(session => session.sessionEpoch)
  const scope = `${viewerKey}:${epoch}`
  return <Announcements key={scope} scope={scope} />
}

const Announcements = ({ scope }: { scope: string }) => {
  const getHomePopupNotices = useSessionValue(session => session.getHomePopupNotices)
  const getNoticeDetail = useSessionValue(session => session.getNoticeDetail)
  const connected = useSessionValue(session => session.connectionState) === 'ready'
  const inFront = useInFront() && connected
  const [controller] = useState(
    () => new AnnouncementsController({ getHomePopupNotices, getNoticeDetail }, putAsideIn(scope)),
  )
  const { queue, busy, error } = useSyncExternalStore(
    controller.subscribe,
    controller.getSnapshot,
    controller.getSnapshot,
  )

  useEffect(() => {
    if (!inFront) return
    void controller.load()
    return controller.cancelLoad
  }, [controller, inFront])
  useEffect(() => controller.dispose, [controller])

  return (
    <HomeAnnouncementModal
      visible={inFront && queue.length > 0}
      notice={queue[0]}
      busy={busy}
      error={error}
      onAcknowledge={controller.acknowledge}
      onClose={controller.dismiss}
    />
  )
}

const styles = StyleSheet.create({
  body: { gap: 8 },
  title: { ...homeTitleStyle, fontSize: 18, lineHeight: 26, color: palette.ink },
  date: { ...homeTextStyle, fontSize: 13, lineHeight: 18, color: palette.inkMuted },
  content: { ...homeTextStyle, fontSize: 15, lineHeight: 24, color: '#33323D' },
  footer: { gap: 8 },
})

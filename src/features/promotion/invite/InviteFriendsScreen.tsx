import { setStringAsync } from 'expo-clipboard'
import { useEffect, useRef, useState } from 'react'
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import type Svg from 'react-native-svg'

import { DialogCard } from '#/ui/dialog/DialogCard'
import { Alert } from '#/ui/feedback/Alert'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { Glyph } from '#/ui/icons/Glyph'
import { SecondaryButton, TextButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { LoadingState } from '#/ui/state/PageStates'
import { glaze, homeTextStyle } from '#/ui/theme'

import { InvitePoster, POSTER_ASPECT, type PosterPicture } from './InvitePoster'
import { PosterError, saveInvitePoster } from './saveInvitePoster'

const MESSAGE_MS = 3500
/** What stands around the poster from the top of the screen to its foot. */
const SURROUNDINGS = 238
const WIDEST = 320
const NARROWEST = 208
const UNMEASURED = 280

export interface InviteFriendsScreenProps {
  inviteCode: string
  inviteUrl: string
  loading: boolean
  error?: string
  onRefresh: () => void
  onBack: () => void
}

export const InviteFriendsScreen = ({
  inviteCode,
  inviteUrl,
  loading,
  error,
  onRefresh,
  onBack,
}: InviteFriendsScreenProps) => {
  const { showToast } = useAppFeedback()
  const insets = useSafeAreaInsets()
  const { height } = useWindowDimensions()
  const [room, setRoom] = useState(UNMEASURED)
  const [arrived, setArrived] = useState<readonly PosterPicture[]>([])
  const [isCopying, setCopying] = useState(false)
  const [isSaving, setSaving] = useState(false)
  const poster = useRef<Svg>(null)
  const screen = useRef({ isOpen: true, isSaving: false })

  useEffect(() => {
    const { current } = screen
    current.isOpen = true
    return () => {
      current.isOpen = false
    }
  }, [])

  const canShare = inviteCode !== '' && inviteUrl !== ''
  const isComplete = arrived.includes('sky') && arrived.includes('character')
  const fitting = (height - insets.top - insets.bottom - SURROUNDINGS) / POSTER_ASPECT
  const say = (message: string) => {
    if (screen.current.isOpen) showToast(message, MESSAGE_MS)
  }

  const copy = async (text: string, success: string) => {
    setCopying(true)
    const copied = await setStringAsync(text).catch(() => false)
    say(copied ? success : '复制失败，请重试')
    setCopying(false)
  }

  const save = async () => {
    // A second tap comes before the button is drawn busy.
    if (!poster.current || !canShare || screen.current.isSaving) return
    screen.current.isSaving = true
    setSaving(true)
    const message = await saveInvitePoster(poster.current).catch((failure: unknown) =>
      failure instanceof PosterError ? failure.message : '海报保存失败，请重试',
    )
    say(message)
    screen.current.isSaving = false
    setSaving(false)
  }

  return (
    <DialogCard
      visible
      title="分享海报"
      onClose={onBack}
      footer={
        <View style={styles.footer}>
          {canShare ? <Text style={styles.note}>分享海报给好友，扫码即可打开邀请链接。</Text> : null}
          <View style={styles.choices}>
            <View style={styles.choice}>
              <SecondaryButton
                label="复制链接"
                spoken="复制分享链接"
                disabled={!canShare || isCopying}
                onPress={() => void copy(inviteUrl, '分享链接已复制')}
              />
            </View>
            <View style={styles.choice}>
              <GoldButton
                compact
                flat
                label={isSaving ? '保存中…' : '保存海报'}
                busy={isSaving}
                disabled={!canShare || !isComplete}
                onPress={() => void save()}
              />
            </View>
          </View>
        </View>
      }
    >
      <View style={styles.body} onLayout={event => setRoom(event.nativeEvent.layout.width)}>
        {loading && !canShare ? <LoadingState label="正在生成邀请海报…" /> : null}
        {error ? (
          <View style={styles.problem}>
            <Alert>{error}</Alert>
            <TextButton label="重新加载" onPress={onRefresh} />
          </View>
        ) : null}
        {!loading && !error && !canShare ? (
          <View style={styles.problem}>
            <Glyph name="link-outline" size={32} color={glaze.lilac} />
            <Text style={styles.note}>邀请链接暂不可用，请稍后重试。</Text>
            <TextButton label="重新加载" onPress={onRefresh} />
          </View>
        ) : null}
        {canShare ? (
          <>
            <InvitePoster
              ref={poster}
              inviteCode={inviteCode}
              inviteUrl={inviteUrl}
              width={Math.min(WIDEST, room, Math.max(NARROWEST, fitting))}
              onPicture={name => setArrived(names => [...names, name])}
            />
            <TextButton
              icon="copy-outline"
              label={isCopying ? '复制中…' : '复制邀请码'}
              disabled={isCopying}
              onPress={() => void copy(inviteCode, '邀请码已复制')}
            />
          </>
        ) : null}
      </View>
    </DialogCard>
  )
}

const styles = StyleSheet.create({
  body: { alignItems: 'center', gap: 6 },
  problem: { alignItems: 'center', gap: 4, paddingVertical: 12 },
  footer: { gap: 10 },
  choices: { flexDirection: 'row', gap: 12 },
  choice: { flex: 1 },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 19, textAlign: 'center', color: glaze.plumMuted },
})

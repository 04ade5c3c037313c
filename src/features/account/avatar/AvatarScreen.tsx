import { useEffect, useState, useSyncExternalStore } from 'react'
import { StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { useSessionValue } from '#/core/session/useAppSession'
import { squarePicker } from '#/platform/photos/squarePicker'
import { ConfirmDialog } from '#/ui/dialog/ConfirmDialog'
import { DialogCard } from '#/ui/dialog/DialogCard'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { Avatar } from '#/ui/picture/Avatar'
import { GoldButton } from '#/ui/press/GoldButton'
import { glaze, homeTextStyle, lifestylePanelStyle } from '#/ui/theme'
import { AccountServicePage } from '../frame/AccountServicePage'
import { AvatarUpload } from './AvatarUpload'

const labels = { idle: '从相册选择', picking: '正在打开相册…', uploading: '正在上传头像…' }

export const AvatarScreen = () => {
  const insets = useSafeAreaInsets()
  const { showToast } = useAppFeedback()
  const uploadAvatar = useSessionValue(session => session.uploadAvatar)
  const avatarUrl = useSessionValue(session => session.user?.avatarUrl)
  const [upload] = useState(() => new AvatarUpload({ picker: squarePicker, uploadAvatar, showToast }))
  const { phase, refusal } = useSyncExternalStore(upload.subscribe, upload.getSnapshot, upload.getSnapshot)
  useEffect(() => upload.open(), [upload])

  return (
    <AccountServicePage title="修改头像">
      <View style={styles.body}>
        <View style={styles.panel}>
          <Avatar uri={avatarUrl} size={224} label="当前头像" style={styles.picture} />
          <Text style={styles.hint}>JPG / PNG，不超过 5MB</Text>
        </View>
      </View>
      <View style={[styles.foot, { paddingBottom: Math.max(insets.bottom, 14) }]}>
        <GoldButton flat label={labels[phase]} busy={phase !== 'idle'} onPress={() => void upload.choose()} />
      </View>
      <DialogCard
        visible={refusal === 'refused'}
        title="需要相册权限"
        onClose={upload.closeRefusal}
        footer={<GoldButton flat label="知道了" onPress={upload.closeRefusal} />}
      >
        <Text style={styles.message}>允许访问相册后，才能选择新的头像。</Text>
      </DialogCard>
      <ConfirmDialog
        visible={refusal === 'blocked'}
        title="无法访问相册"
        message="请在系统设置中允许沐禾访问照片。"
        confirmLabel="前往设置"
        onConfirm={upload.openSettings}
        onCancel={upload.closeRefusal}
      />
    </AccountServicePage>
  )
}

const styles = StyleSheet.create({
  body: { flex: 1, justifyContent: 'center', paddingHorizontal: 20 },
  panel: { ...lifestylePanelStyle, alignSelf: 'center', alignItems: 'center', gap: 14, padding: 20 },
  picture: { borderRadius: 20 },
  hint: { ...homeTextStyle, fontSize: 13, lineHeight: 18, color: glaze.plumMuted },
  foot: { paddingHorizontal: 20, paddingTop: 12 },
  message: { ...homeTextStyle, fontSize: 15, lineHeight: 24, color: glaze.indigo },
})

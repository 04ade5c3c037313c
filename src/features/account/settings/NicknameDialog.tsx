/*
 * Shows the dialog for changing the account's nickname. A NicknameEditor holds the text and the
 * state of saving, while the dialog draws its snapshot and hands it the services of the session
 * and the page at each press. While a save is unconfirmed the field is locked and the button reads
 * the server's name instead of saving.
 */
import { useState, useSyncExternalStore } from 'react'

import { NotSentError } from '#/core/backend/errors'
import { NEEDS_CONNECTION } from '#/core/session/life/guarded'
import { useLifestyleApi } from '#/core/session/lifestyle'
import { useSessionValue } from '#/core/session/useAppSession'
import { DialogCard } from '#/ui/dialog/DialogCard'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { TextField } from '#/ui/form/TextField'
import { GoldButton } from '#/ui/press/GoldButton'

import { NicknameEditor, type NicknameServices } from './NicknameEditor'

/**
 * Twice the 32 characters named in the hint, so typing can go past that; the text is validated
 * when it is saved.
 */
const MOST_CHARACTERS = 64

/** Saves and reads the account's nickname. */
const useNickname = (): Pick<NicknameServices, 'onSave' | 'onRefresh'> => {
  const { ready } = useLifestyleApi()
  const updateNickname = useSessionValue(session => session.updateNickname)
  const refreshUserProfile = useSessionValue(session => session.refreshUserProfile)
  return {
    onSave: async nickname => {
      // The session would look an unsent name up, fail at that too, and call it unconfirmed.
      if (!ready) throw new NotSentError(NEEDS_CONNECTION)
      await updateNickname(nickname)
    },
    onRefresh: async () => (await refreshUserProfile(true)).user.nickname ?? '',
  }
}

export interface NicknameDialogProps {
  nickname: string
  onClose: () => void
}

/** Mounted anew for each opening, so that it begins with the account's present name. */
export const NicknameDialog = ({ nickname, onClose }: NicknameDialogProps) => {
  const { showToast } = useAppFeedback()
  // Later changes of the nickname prop do not reach the editor, so a refresh of the profile cannot
  // overwrite what is being typed.
  const [editor] = useState(() => new NicknameEditor(nickname))
  const { text, error, busy, unconfirmed } = useSyncExternalStore(editor.subscribe, editor.getSnapshot)
  // Built anew in each render, so that a press uses the present connection state and callbacks.
  const services = { ...useNickname(), onClose, showToast }
  return (
    <DialogCard
      visible
      title="修改昵称"
      closeLabel="关闭昵称编辑"
      busy={busy}
      onClose={onClose}
      footer={
        <GoldButton
          flat
          label={unconfirmed ? '读取最新昵称' : '保存昵称'}
          busy={busy}
          onPress={() => void (unconfirmed ? editor.read(services) : editor.save(services))}
        />
      }
    >
      <TextField
        label="账号昵称"
        placeholder="填写昵称"
        maxLength={MOST_CHARACTERS}
        value={text}
        editable={!busy && !unconfirmed}
        autoCorrect={false}
        autoCapitalize="none"
        error={error}
        hint="1～32 个字符；大玩家名称同步更新"
        onChangeText={editor.type}
      />
    </DialogCard>
  )
}

import { useState } from 'react'

import { BackendError, displayMessage } from '#/core/backend/errors'
import { useSessionValue } from '#/core/session/useAppSession'
import { AccountServicePage } from '#/features/account/frame/AccountServicePage'
import { TextField } from '#/ui/form/TextField'
import { GoldButton } from '#/ui/press/GoldButton'
import { useActs } from '../frame/Acts'
import { Card } from '../frame/Card'
import { FormBody } from '../frame/FormPage'

const LONGEST = 32

/** The text's own check fails with a plain error whose message is for the user. */
const refusalOf = (failure: unknown) =>
  failure instanceof Error && !(failure instanceof BackendError) ? failure.message : displayMessage(failure)

export const NicknameScreen = () => {
  const current = useSessionValue(session => session.user?.nickname) ?? ''
  const updateNickname = useSessionValue(session => session.updateNickname)
  const [text, setText] = useState<string>()
  const [error, setError] = useState<string | null>(null)
  const { acts, run, isRunning } = useActs()
  const saving = isRunning('save')

  const shown = text ?? current
  const nickname = shown.trim()
  const length = [...nickname].length
  const canSave = length >= 1 && length <= LONGEST && nickname !== current && !saving

  const save = () => {
    if (!canSave) return
    setError(null)
    void run('save', async () => {
      try {
        await updateNickname(nickname)
      } catch (failure) {
        setError(refusalOf(failure))
        return
      }
      acts.leave()
      return '昵称已保存'
    })
  }

  return (
    <AccountServicePage title="修改昵称">
      <FormBody>
        <Card>
          <TextField
            label="新昵称"
            value={shown}
            autoCorrect={false}
            returnKeyType="done"
            error={error}
            hint={`支持中文、英文、数字和 emoji，最多32个字符（当前${length}个）`}
            onChangeText={next => {
              setText(next)
              setError(null)
            }}
            onSubmitEditing={save}
          />
          <GoldButton flat label={saving ? '正在保存…' : '保存昵称'} busy={saving} disabled={!canSave} onPress={save} />
        </Card>
      </FormBody>
    </AccountServicePage>
  )
}

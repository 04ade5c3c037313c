import { useState } from 'react'

import { TextField } from '#/ui/form/TextField'
import { Glyph } from '#/ui/icons/Glyph'
import { GoldButton } from '#/ui/press/GoldButton'
import { ErrorState, LoadingState } from '#/ui/state/PageStates'
import { useActs } from '../frame/Acts'
import { FormPage } from '../frame/FormPage'
import { reading } from '../frame/reading'
import { useSync } from '../frame/useLookUp'
import { useRetiredSession } from '../operations'

const contacts = [
  { key: 'wx', label: '微信号', placeholder: '请输入微信号', icon: 'wechat', color: '#10B640' },
  { key: 'qq', label: 'QQ号', placeholder: '请输入QQ号', icon: 'qqchat', color: '#202020' },
] as const

export const SocialScreen = () => {
  const { getSocialInfo, saveSocialInfo } = useRetiredSession()
  // Nothing can be saved over contacts that were never read.
  const [typed, setTyped] = useState<{ wx: string; qq: string } | null>(null)
  const { run, isRunning } = useActs()
  const saving = isRunning('save')
  const { lost, error, retry } = useSync(async () => {
    const { text } = reading(await getSocialInfo())
    setTyped(held => held ?? { wx: text('wx'), qq: text('qq') })
  })

  const save = ({ wx, qq }: { wx: string; qq: string }) =>
    void run('save', async () => {
      await saveSocialInfo(wx.trim() || null, qq.trim() || null)
      return '社交信息已保存'
    })

  const problem = lost ? '连接暂不可用，请重试' : error
  return (
    <FormPage title="社交信息">
      {typed ? (
        <>
          {contacts.map(({ key, icon, color, ...field }) => (
            <TextField
              key={key}
              {...field}
              value={typed[key]}
              trailing={<Glyph name={icon} color={color} />}
              onChangeText={text => setTyped({ ...typed, [key]: text })}
            />
          ))}
          <GoldButton flat label={saving ? '保存中…' : '保存'} busy={saving} onPress={() => save(typed)} />
        </>
      ) : problem ? (
        <ErrorState message={problem} retryLabel="重新加载" onRetry={retry} />
      ) : (
        <LoadingState />
      )}
    </FormPage>
  )
}

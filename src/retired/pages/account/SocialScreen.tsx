import { useEffect, useState } from 'react'

import { TextField } from '#/ui/form/TextField'
import { Glyph } from '#/ui/icons/Glyph'
import { GoldButton } from '#/ui/press/GoldButton'
import { useActs } from '../frame/Acts'
import { FormPage } from '../frame/FormPage'
import { reading } from '../frame/reading'
import { useRetiredSession } from '../operations'

const contacts = [
  { key: 'wx', label: '微信号', placeholder: '请输入微信号', icon: 'wechat', color: '#10B640' },
  { key: 'qq', label: 'QQ号', placeholder: '请输入QQ号', icon: 'qqchat', color: '#202020' },
] as const

export const SocialScreen = () => {
  const { getSocialInfo, saveSocialInfo } = useRetiredSession()
  const [typed, setTyped] = useState({ wx: '', qq: '' })
  const { run, isRunning } = useActs()
  const [saving, loading] = [isRunning('save'), isRunning('load')]

  useEffect(
    () =>
      void run('load', async () => {
        const { text } = reading(await getSocialInfo())
        setTyped({ wx: text('wx'), qq: text('qq') })
      }),
    [run, getSocialInfo],
  )

  const save = () =>
    void run('save', async () => {
      await saveSocialInfo(typed.wx.trim() || null, typed.qq.trim() || null)
      return '社交信息已保存'
    })

  return (
    <FormPage title="社交信息">
      {contacts.map(({ key, icon, color, ...field }) => (
        <TextField
          key={key}
          {...field}
          value={typed[key]}
          // What was typed before the saved contacts came would be lost.
          editable={!loading}
          trailing={<Glyph name={icon} color={color} />}
          onChangeText={text => setTyped({ ...typed, [key]: text })}
        />
      ))}
      <GoldButton flat label={saving ? '保存中…' : '保存'} busy={saving} disabled={loading} onPress={save} />
    </FormPage>
  )
}

import { useState } from 'react'

import { TextField } from '#/ui/form/TextField'
import { GoldButton } from '#/ui/press/GoldButton'
import { Card, Words } from '../frame/Card'
import { FormPage } from '../frame/FormPage'
import { type Reading, reading } from '../frame/reading'
import { useRetiredSession } from '../operations'
import { PersonLine } from './PersonLine'
import { useLookUp } from '../frame/useLookUp'

const readManager = ({ text, count }: Reading) => {
  const level = count('managerLevel') === 1 ? '一级店长' : '二级店长'
  const group = text('qqGroup')
  return {
    id: text('userId'),
    name: text('displayName') || text('userNo'),
    avatarUrl: text('avatarUrl'),
    notes: [
      `${text('province') || '--'} ${text('city')} · ${level}`,
      `微信：${text('wechat') || '未设置'} · QQ：${text('qq') || '未设置'}`,
      ...(group ? [`QQ群：${group}`] : []),
    ],
  }
}

export const ManagerScreen = () => {
  const { searchStoreManagers } = useRetiredSession()
  const [query, setQuery] = useState('')
  const { busy, found, error, lookUp, forget } = useLookUp(async (keyword: string) =>
    reading(await searchStoreManagers(keyword)).rows('items', readManager),
  )
  const keyword = query.trim()
  const search = () => {
    if (keyword) void lookUp(keyword)
  }
  return (
    <FormPage light title="店长查询" background="#303030">
      <Card>
        <TextField
          label="店长账号信息"
          placeholder="请输入店长ID、微信号或QQ号"
          autoCapitalize="none"
          autoCorrect={false}
          returnKeyType="search"
          value={query}
          error={error}
          onSubmitEditing={search}
          onChangeText={text => {
            setQuery(text)
            forget()
          }}
        />
        <GoldButton flat label={busy ? '查询中…' : '查询店长'} busy={busy} disabled={!keyword} onPress={search} />
        {found?.map(({ id, ...manager }) => (
          <PersonLine key={id} {...manager} />
        ))}
        {found?.length === 0 ? (
          <Words accessibilityLiveRegion="polite">未查询到匹配的店长，请核对输入内容</Words>
        ) : null}
      </Card>
    </FormPage>
  )
}

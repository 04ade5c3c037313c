import { useState } from 'react'
import { Keyboard } from 'react-native'

import { BackendError } from '#/core/backend/errors'
import { formatDisplayDate } from '#/features/account/frame/displayFormats'
import { DialogCard } from '#/ui/dialog/DialogCard'
import { TextField } from '#/ui/form/TextField'
import { IconButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { EmptyState } from '#/ui/state/PageStates'
import { Card, Line, Words } from '../frame/Card'
import { useConnection } from '../frame/useConnection'
import { StarStoneIcon } from '../gems/AssetPicture'
import { useRetiredSession } from '../operations'
import { PersonLine } from './PersonLine'
import { type Friend, readFoundFriends } from './protocol'
import { useLookUp } from '../frame/useLookUp'

/** Mounted anew for each search. */
export const FriendSearch = ({ onClose }: { onClose: () => void }) => {
  const { searchFriendByUserNo } = useRetiredSession()
  const { ready } = useConnection()
  const [userNo, setUserNo] = useState('')
  const { busy, found, error, lookUp, forget, refuse } = useLookUp(async (asked: string) => {
    try {
      return readFoundFriends(await searchFriendByUserNo(asked))
    } catch (failure) {
      if (failure instanceof BackendError && failure.code === 'NOT_FOUND') return []
      throw failure
    }
  })

  const change = (text: string) => {
    setUserNo(text.replace(/[^0-9]/g, '').slice(0, 7))
    forget()
  }

  const search = () => {
    if (userNo.length < 7) return refuse('请输入完整的7位好友ID')
    if (!ready) return refuse('网络连接恢复后可搜索好友')
    Keyboard.dismiss()
    void lookUp(userNo)
  }

  return (
    <DialogCard
      visible
      title="搜索好友"
      onClose={onClose}
      footer={
        <GoldButton
          flat
          label={busy ? '搜索中…' : found || error ? '重新搜索' : '搜索好友'}
          busy={busy}
          disabled={userNo.length < 7}
          onPress={search}
        />
      }
    >
      <TextField
        label="好友ID"
        placeholder="请输入7位好友ID"
        hint="输入7位好友ID，可搜索好友1队或2队好友，包含待激活好友。"
        keyboardType="number-pad"
        returnKeyType="search"
        autoFocus
        selectTextOnFocus
        value={userNo}
        error={error}
        onSubmitEditing={search}
        onChangeText={change}
        trailing={userNo ? <IconButton icon="close-circle" label="清空好友ID" onPress={() => change('')} /> : null}
      />
      {found?.map(friend => (
        <FoundFriend key={friend.userNo} {...friend} />
      ))}
      {found?.length === 0 ? (
        <EmptyState title="未找到该好友" note="请确认好友ID无误。这里只能搜索你好友1队或2队中的好友。" />
      ) : null}
    </DialogCard>
  )
}

const FoundFriend = ({ nickname, avatarUrl, userNo, team, dailyRate, gems, registeredAt }: Friend) => (
  <Card style={{ paddingHorizontal: 0 }}>
    <Words as="title">搜索结果</Words>
    <PersonLine
      name={nickname}
      avatarUrl={avatarUrl}
      notes={[`ID：${userNo}`, `加入时间：${formatDisplayDate(registeredAt)}`]}
    >
      <Words as="tag">{team}</Words>
    </PersonLine>
    <Line>
      <Words>当前每日贡献</Words>
      <Words as="amount">{dailyRate}</Words>
    </Line>
    <Line>
      <Words>累计为我挖</Words>
      <Line>
        <StarStoneIcon />
        <Words as="amount">{gems}</Words>
      </Line>
    </Line>
  </Card>
)

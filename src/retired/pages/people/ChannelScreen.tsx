import { useState } from 'react'
import { StyleSheet, View } from 'react-native'

import { errorCode } from '#/core/journal/codedError'
import { Picture } from '#/ui/picture/Picture'

import { GoldButton } from '#/ui/press/GoldButton'
import { ErrorState, LoadingState } from '#/ui/state/PageStates'
import { palette } from '#/ui/theme'
import { formatAsset } from '../formats'
import { useActs } from '../frame/Acts'
import { Card, Line, Words } from '../frame/Card'
import { FormPage } from '../frame/FormPage'
import { type Reading, reading } from '../frame/reading'
import type { RetiredSession } from '../../session/retiredSession'
import { useRetiredSession } from '../operations'
import { useSync } from '../frame/useLookUp'

const conditions = [
  { key: 'directValid', label: '直邀有效人数', unit: '人' },
  { key: 'indirectValid', label: '间邀有效人数', unit: '人' },
  { key: 'promotionGem', label: '推广宝石收入', unit: '' },
] as const

const pictures = {
  gift: require('@assets/images/account-reference/channel-gift.png') as number,
  met: require('@assets/images/account-reference/status-complete.png') as number,
  open: require('@assets/images/account-reference/status-pending.png') as number,
}

const readRequirement = ({ text, flag }: Reading) => ({
  current: formatAsset(text('current')),
  required: formatAsset(text('required')),
  met: flag('met'),
})

const readChannel = (reply: unknown) => {
  const { flag, record } = reading(reply)
  return {
    isChannel: flag('isChannel'),
    requirements: conditions.map(condition => ({ ...condition, ...record(condition.key, readRequirement) })),
  }
}

type Channel = ReturnType<typeof readChannel>

const states = {
  channel: {
    label: '已成为渠道用户',
    badge: '已通过',
    note: '渠道身份已生效。',
    action: '已成为渠道',
    isGood: true,
  },
  submitted: {
    label: '渠道申请已提交',
    badge: '已提交',
    note: '申请已提交，请等待后台审批。',
    action: '申请已提交',
    isGood: true,
  },
  eligible: {
    label: '已满足申请条件',
    badge: '可申请',
    note: '三项条件均已达标，可以提交渠道申请。',
    action: '提交渠道申请',
    isGood: true,
  },
  short: {
    label: '尚未满足申请条件',
    badge: '未达标',
    note: '继续完成下方条件即可申请。',
    action: '暂未达到申请条件',
    isGood: false,
  },
}

const stateOf = ({ isChannel, requirements }: Channel, submitted: boolean): keyof typeof states => {
  if (isChannel) return 'channel'
  if (submitted) return 'submitted'
  return requirements.every(({ met }) => met) ? 'eligible' : 'short'
}

/** Sends the application; where the answer is lost, the channel itself tells whether it arrived. */
const apply = async (
  { getChannelInfo, submitChannelApplication }: RetiredSession,
  onRead: (channel: Channel) => void,
): Promise<Channel> => {
  try {
    return readChannel(await submitChannelApplication())
  } catch (failure) {
    if (errorCode(failure) !== 'NETWORK_ERROR') throw failure
    const channel = await getChannelInfo().then(readChannel, () => Promise.reject(failure))
    onRead(channel)
    if (!channel.isChannel) throw failure
    return channel
  }
}

export const ChannelScreen = () => {
  const session = useRetiredSession()
  const [channel, setChannel] = useState<Channel | null>(null)
  const [submitted, setSubmitted] = useState(false)
  const { run, isRunning } = useActs()
  const { lost, busy, error, retry } = useSync(async () => setChannel(readChannel(await session.getChannelInfo())))
  const submitting = isRunning('submit')

  const submit = () =>
    void run('submit', async () => {
      const answer = await apply(session, setChannel)
      setChannel(answer)
      setSubmitted(!answer.isChannel)
      return answer.isChannel ? '渠道身份已生效' : '渠道申请已提交'
    })

  const problem = lost ? '当前网络连接不可用，请重新连接后加载渠道信息。' : error
  return (
    <FormPage title="渠道申请">
      <Card style={styles.heading}>
        <Words as="title" style={styles.headline}>
          申请渠道商基础条件
        </Words>
        <Picture source={pictures.gift} style={styles.gift} contentFit="contain" aria-hidden />
      </Card>
      {channel ? (
        <ChannelState channel={channel} state={stateOf(channel, submitted)} submitting={submitting} onSubmit={submit} />
      ) : problem ? (
        <ErrorState message={problem} retryLabel="重新加载" onRetry={retry} />
      ) : (
        <LoadingState label="正在加载渠道信息" />
      )}
      {channel && problem && !busy ? <Words>刷新失败，当前展示的是上一次成功获取的数据。</Words> : null}
    </FormPage>
  )
}

interface ChannelStateProps {
  channel: Channel
  state: keyof typeof states
  submitting: boolean
  onSubmit: () => void
}

const ChannelState = ({ channel, state, submitting, onSubmit }: ChannelStateProps) => {
  const { label, badge, note, action, isGood } = states[state]
  return (
    <>
      <Card>
        <Words>当前状态</Words>
        <Line>
          <Words as="title">{label}</Words>
          <Words as="tag" style={isGood && styles.good}>
            {badge}
          </Words>
        </Line>
        <Words>{note}</Words>
      </Card>
      <Words as="title">申请条件</Words>
      {channel.requirements.map(({ key, label: condition, unit, current, required, met }) => (
        <Card key={key}>
          <Line>
            <View style={styles.words}>
              <Words as="text">{condition}</Words>
              <Words>{`当前 ${current}${unit} · 要求 ${required}${unit}`}</Words>
            </View>
            <Picture source={met ? pictures.met : pictures.open} style={styles.mark} contentFit="contain" aria-hidden />
            <Words as="tag" style={met && styles.good}>
              {met ? '已达标' : '未达标'}
            </Words>
          </Line>
        </Card>
      ))}
      <GoldButton
        flat
        label={submitting ? '正在提交申请…' : action}
        busy={submitting}
        disabled={state !== 'eligible'}
        onPress={onSubmit}
      />
      {state === 'short' ? <Words>三项条件全部达标后即可提交申请，具体门槛以当前页面数据为准。</Words> : null}
    </>
  )
}

const styles = StyleSheet.create({
  heading: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', backgroundColor: '#383A70' },
  headline: { fontSize: 19, lineHeight: 27, color: palette.white },
  gift: { width: 96, height: 84 },
  words: { flex: 1, minWidth: 0 },
  mark: { width: 26, height: 26 },
  good: { color: palette.success },
})

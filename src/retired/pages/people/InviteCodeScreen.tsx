import { setStringAsync } from 'expo-clipboard'
import { router } from 'expo-router'
import { Pressable, StyleSheet } from 'react-native'

import { isWhole } from '#/core/read/fields'
import { useSessionValue } from '#/core/session/useAppSession'
import { openPrototypeScreen } from '#/features/account/screenKeys'
import { SecondaryButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { palette, secondaryActionPressedStyle } from '#/ui/theme'
import { useActs } from '../frame/Acts'
import { Card, Line, Words } from '../frame/Card'
import { FormPage } from '../frame/FormPage'

const rules = [
  ['好友数据', '直接好友和二级好友数量来自服务端初始化资料；点击人数可查看对应的沐禾队伍。'],
  ['邀请说明', '将上方邀请码分享给好友。好友可在“我的邀请人”中绑定，邀请关系以服务端绑定结果为准。'],
] as const

export const InviteCodeScreen = () => {
  const user = useSessionValue(session => session.user)
  const referral = useSessionValue(session => session.referral)
  const friendCount = useSessionValue(session => session.friendCount)
  const { run } = useActs()
  const code = user?.inviteCode ?? user?.userNo

  const counted = (known: unknown, counts = 0) => (isWhole(known) ? known : counts)
  const teams = [
    { team: '1', label: '直接好友', count: counted(referral?.directCount, friendCount?.direct) },
    { team: '2', label: '二级好友', count: counted(referral?.indirectCount, friendCount?.indirect) },
  ]

  const copy = () =>
    void run('copy', async () => {
      if (!code) return '邀请码暂未生成'
      return (await setStringAsync(code).catch(() => false)) ? '邀请码已复制' : '复制失败，请稍后重试'
    })

  return (
    <FormPage title="我的邀请码">
      <Card>
        <Line>
          <Words as="amount" selectable style={styles.code}>
            {code ?? '--'}
          </Words>
          <SecondaryButton label="复制" spoken="复制邀请码" onPress={copy} />
        </Line>
      </Card>
      <Line>
        {teams.map(({ team, label, count }) => (
          <Pressable
            key={team}
            accessibilityRole="button"
            accessibilityHint={`打开我的好友好友${team}队`}
            onPress={() => openPrototypeScreen(router, 'friends', { team })}
            style={({ pressed }) => [styles.team, pressed && secondaryActionPressedStyle]}
          >
            <Words as="amount" style={styles.code}>
              {count}
            </Words>
            <Words>{label}</Words>
          </Pressable>
        ))}
      </Line>
      <SecondaryButton label="激励收益" onPress={() => openPrototypeScreen(router, 'income')} />
      <Card>
        {rules.map(([title, text]) => [
          <Words as="title" key={title}>
            {title}
          </Words>,
          <Words key={text}>{text}</Words>,
        ])}
      </Card>
      <GoldButton flat label="邀请好友" onPress={() => openPrototypeScreen(router, 'share-poster')} />
    </FormPage>
  )
}

const styles = StyleSheet.create({
  code: { fontSize: 24, lineHeight: 32 },
  team: { flex: 1, alignItems: 'center', gap: 2, padding: 14, borderRadius: 16, backgroundColor: palette.white },
})

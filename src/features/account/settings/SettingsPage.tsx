import { type ReactNode, useState } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { text } from '#/core/commerce/values'
import { useTradePassword } from '#/core/session/tradePassword'
import { useSessionValue } from '#/core/session/useAppSession'
import { AccountPage } from '#/ui/account/AccountPage'
import { ActionDialog } from '#/ui/account/ActionDialog'
import { Section } from '#/ui/account/Section'
import { openOutcome, useAccountActions } from '#/ui/account/useAccountActions'
import type { AppPath } from '#/ui/appPaths'
import { Glyph, type GlyphName } from '#/ui/icons/Glyph'
import { Avatar } from '#/ui/picture/Avatar'
import { SecondaryButton } from '#/ui/press/Buttons'
import { Press } from '#/ui/press/Press'
import { glaze, homeLabelStyle, homeTextStyle, homeTitleStyle, palette, rowLineStyle } from '#/ui/theme'

import { NicknameDialog } from './NicknameDialog'

const maskedPhone = (phone?: string) => (phone ? `•••• ${phone.slice(-4)}` : '未提供')

export interface SettingsPageProps {
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

export const SettingsPage = ({ onNavigate, onBack }: SettingsPageProps) => {
  const user = useSessionValue(session => session.user)
  const logout = useSessionValue(session => session.logout)
  const { actions, state, goBack } = useAccountActions({
    unconfirmed: openOutcome(() => onNavigate('/records?kind=transfer')),
    onBack,
  })
  const tradePassword = useTradePassword()
  const [renaming, setRenaming] = useState(false)
  const { busy } = state
  const signOut = () =>
    actions.showDialog({
      title: '退出登录',
      message: '退出当前账号？下次使用需要重新登录。',
      label: '确认退出',
      action: logout,
    })
  return (
    <>
      <AccountPage title="账户设置" sky onBack={goBack} backDisabled={busy}>
        <Group title="账户资料">
          <SettingsRow
            title="头像"
            label="更换头像"
            disabled={busy}
            onPress={() => onNavigate('/prototype/avatar')}
            value={
              <>
                <Avatar uri={user?.avatarUrl} size={48} label="当前头像" />
                <Text style={styles.value}>更换头像</Text>
              </>
            }
          />
          <SettingsRow
            title="昵称"
            label="修改昵称"
            disabled={busy}
            onPress={() => setRenaming(true)}
            value={user?.nickname || '待同步'}
          />
          <SettingsRow title="用户编号" value={user?.userNo || '待同步'} />
          <SettingsRow last title="手机号" value={maskedPhone(text(user?.phone))} />
        </Group>
        <Group title="账户安全">
          <SettingsRow
            last
            icon="lock-closed-outline"
            title="交易密码"
            disabled={busy || !tradePassword}
            onPress={() => tradePassword?.openSettings()}
          />
        </Group>
        <Group title="协议与隐私">
          <SettingsRow title="用户协议" onPress={() => onNavigate('/user-agreement')} />
          <SettingsRow last title="隐私政策" onPress={() => onNavigate('/privacy-policy')} />
        </Group>
        <SecondaryButton danger label="退出登录" busy={busy} onPress={signOut} />
      </AccountPage>
      {renaming ? <NicknameDialog nickname={user?.nickname ?? ''} onClose={() => setRenaming(false)} /> : null}
      <ActionDialog actions={actions} state={state} />
    </>
  )
}

const Group = ({ title, children }: { title: string; children: ReactNode }) => (
  <View style={styles.group}>
    <Text accessibilityRole="header" style={styles.heading}>
      {title}
    </Text>
    <Section style={styles.rows}>{children}</Section>
  </View>
)

interface SettingsRowProps {
  title: string
  /** Spoken in place of the title. */
  label?: string
  icon?: GlyphName
  value?: ReactNode
  disabled?: boolean
  /** Without it the row only tells something, which can be selected. */
  onPress?: () => void
  last?: boolean
}

const SettingsRow = ({ title, label = title, icon, value, disabled = false, onPress, last }: SettingsRowProps) => {
  const content = (
    <>
      {icon ? <Glyph name={icon} size={20} color={glaze.action} /> : null}
      <Text style={styles.title}>{title}</Text>
      <View style={styles.end}>
        {typeof value === 'string' ? (
          <Text selectable={!onPress} numberOfLines={2} style={styles.value}>
            {value}
          </Text>
        ) : (
          value
        )}
      </View>
      {onPress ? <Glyph name="chevron-forward" size={16} color="#A99BC4" /> : null}
    </>
  )
  const look = [styles.row, last && styles.last]
  if (!onPress) return <View style={look}>{content}</View>
  return (
    <Press label={label} onPress={onPress} disabled={disabled} style={look}>
      {content}
    </Press>
  )
}

const styles = StyleSheet.create({
  group: { gap: 6, marginBottom: 6 },
  heading: { ...homeTitleStyle, paddingHorizontal: 4, fontSize: 14, lineHeight: 20, color: glaze.plum },
  rows: { paddingVertical: 0 },
  row: {
    minHeight: 54,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingVertical: 8,
    ...rowLineStyle,
  },
  last: { borderBottomWidth: 0 },
  title: { ...homeLabelStyle, fontSize: 15, lineHeight: 22, color: palette.ink },
  end: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: 8 },
  value: { ...homeTextStyle, flexShrink: 1, fontSize: 14, lineHeight: 20, textAlign: 'right', color: glaze.plumMuted },
})

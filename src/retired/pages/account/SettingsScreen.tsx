import { router } from 'expo-router'
import { type ReactNode, useEffect } from 'react'

import { BackendError, displayMessage } from '#/core/backend/errors'
import { failureOutcome } from '#/core/backend/failureOutcome'
import { useSessionValue } from '#/core/session/useAppSession'
import { readCurrentVersionLabel } from '#/features/account/frame/appVersion'
import { openPrototypeScreen } from '#/features/account/screenKeys'
import { haptics } from '#/platform/haptics'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { ListRow } from '#/ui/list/ListRow'
import { Avatar } from '#/ui/picture/Avatar'
import { SecondaryButton } from '#/ui/press/Buttons'
import { useAppUpdateCheck } from '#/updater/useAppUpdateCheck'
import { structuredReason } from '../cards/pickupGuard'
import { useActs } from '../frame/Acts'
import { Card, Words } from '../frame/Card'
import { FormPage } from '../frame/FormPage'
import { useConnection } from '../frame/useConnection'
import { type Question, useQuestion } from '../frame/useQuestion'

interface Setting {
  title: string
  value?: ReactNode
  onPress?: () => void
  disabled?: boolean
  danger?: boolean
}

const Settings = ({ settings }: { settings: readonly Setting[] }) => (
  <Card style={{ paddingVertical: 4 }}>
    {settings.map(({ value, ...row }, at) => (
      <ListRow
        key={row.title}
        {...row}
        last={at === settings.length - 1}
        trailing={typeof value === 'string' ? <Words>{value}</Words> : value}
      />
    ))}
  </Card>
)

const maskedPhone = (phone: unknown) =>
  typeof phone === 'string' && phone ? `${phone.slice(0, 3)}****${phone.slice(-4)}` : '--'

export const SettingsScreen = () => {
  const user = useSessionValue(session => session.user)
  const refreshUserProfile = useSessionValue(session => session.refreshUserProfile)
  const cancelAccount = useSessionValue(session => session.cancelAccount)
  const logout = useSessionValue(session => session.logout)
  const { checkForUpdates, checking } = useAppUpdateCheck()
  const { showToast } = useAppFeedback()
  const { ready } = useConnection()
  const { run, isRunning } = useActs()
  const { ask, dialog } = useQuestion()
  const leaving = isRunning('leave')

  useEffect(() => {
    if (ready) refreshUserProfile().catch((failure: unknown) => showToast(displayMessage(failure)))
  }, [ready, refreshUserProfile, showToast])

  const refusalOf = (failure: unknown): Question => {
    const hasListings = failure instanceof BackendError && failure.code === 'CONFLICT'
    if (!hasListings || structuredReason(failure) !== 'OPEN_MARKET_LISTINGS') {
      const title = failureOutcome(failure) === 'open' ? '注销结果尚未确认' : '无法注销账号'
      return { title, message: displayMessage(failure) }
    }
    return {
      title: '无法注销账号',
      message: '请先撤回全部活动挂单后再注销账号。',
      cancelLabel: '暂不注销',
      confirmLabel: '查看我的挂单',
      onConfirm: () => router.push('/tribe/market?view=my-listings'),
    }
  }

  const deleteAccount = () =>
    void run('leave', async () => {
      try {
        await cancelAccount()
        router.replace('/login')
      } catch (failure) {
        ask(refusalOf(failure))
      }
    })

  const askTwice = () => {
    if (!ready) return showToast('请连接网络后再注销账号')
    haptics.warning()
    ask({
      title: '注销当前账号？',
      message: '注销后账号将立即停用，当前手机号不能再次登录或重新注册。是否继续？',
      confirmLabel: '继续注销',
      danger: true,
      onConfirm: () =>
        ask({
          title: '请再次确认',
          message: '注销成功后将立即退出登录，账号无法恢复，当前手机号也无法重新注册。',
          cancelLabel: '暂不注销',
          confirmLabel: '确认注销',
          danger: true,
          onConfirm: deleteAccount,
        }),
    })
  }

  const signOut = () =>
    void run('leave', async () => {
      await logout()
      router.replace('/login')
    })

  return (
    <FormPage title="设置">
      <Settings
        settings={[
          {
            title: '头像',
            value: <Avatar uri={user?.avatarUrl} size={40} />,
            onPress: () => openPrototypeScreen(router, 'avatar'),
          },
          {
            title: '昵称',
            value: user?.nickname ?? '未设置',
            onPress: () => openPrototypeScreen(router, 'nickname'),
          },
          { title: '手机号', value: maskedPhone(user?.phone) },
        ]}
      />
      <Settings
        settings={[
          { title: '账号安全中心' },
          { title: '用户协议', onPress: () => router.push('/user-agreement') },
          { title: '隐私政策', onPress: () => router.push('/privacy-policy') },
          {
            title: '版本',
            value: checking ? '正在检查更新' : readCurrentVersionLabel(),
            disabled: checking,
            onPress: () => {
              haptics.select()
              void checkForUpdates()
            },
          },
          {
            title: '注销账号',
            danger: true,
            value: ready ? undefined : '需联网',
            disabled: !ready || leaving,
            onPress: askTwice,
          },
        ]}
      />
      <SecondaryButton danger label="退出登录" busy={leaving} onPress={signOut} />
      {dialog}
    </FormPage>
  )
}

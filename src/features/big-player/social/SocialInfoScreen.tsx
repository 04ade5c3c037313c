import { useEffect, useRef, useState, useSyncExternalStore } from 'react'
import { Keyboard, StyleSheet, Text, type TextInput, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { CODES } from '#/core/backend/commands/codes'
import { Alert } from '#/ui/feedback/Alert'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { PendingNotice } from '#/ui/feedback/PendingNotice'
import { TextField, type TextFieldProps } from '#/ui/form/TextField'
import { LifestylePage } from '#/ui/page/LifestylePage'
import { IconButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { ReadFeedback } from '#/ui/state/ReadFeedback'
import { glaze, homeTextStyle } from '#/ui/theme'

import { type BigPlayerContacts, QQ_LENGTH, WECHAT_LENGTH } from '../contacts'
import { openOperationText } from '../operations'
import type { BigPlayerProfile } from '../protocol'
import type { BigPlayerFeedback } from '../useBigPlayerPage'
import { type ContactField, ContactsForm, type Outcome } from './ContactsForm'

const SAVED = '社交信息已保存'

const contactFields: Record<ContactField, TextFieldProps> = {
  wechat: { label: '微信', maxLength: WECHAT_LENGTH, placeholder: '填写微信号', returnKeyType: 'next' },
  qq: {
    label: 'QQ',
    maxLength: QQ_LENGTH,
    placeholder: '填写 QQ 号',
    keyboardType: 'numeric',
    returnKeyType: 'done',
  },
}

export interface SocialInfoScreenProps extends BigPlayerFeedback {
  profile?: BigPlayerProfile
  onBack: () => void
  onSaveProfile: (contacts: BigPlayerContacts) => Promise<void>
}

/** The contacts that other users see on the big-player seats. */
export const SocialInfoScreen = ({
  profile,
  loading,
  error,
  onRetry,
  onBack,
  onSaveProfile,
  pending,
  checkingPending,
  pendingError,
  onRetryPending,
}: SocialInfoScreenProps) => {
  const insets = useSafeAreaInsets()
  const { showToast } = useAppFeedback()
  const [form] = useState(() => new ContactsForm())
  const state = useSyncExternalStore(form.subscribe, form.getSnapshot)
  const { isRunning, isSeeded } = state
  const wechatInput = useRef<TextInput>(null)
  const qqInput = useRef<TextInput>(null)

  useEffect(() => form.leave, [form])
  useEffect(() => {
    if (profile) form.seed(profile)
  }, [form, profile])

  const isLocked = isRunning || checkingPending || pending !== undefined || pendingError !== ''
  const report = (outcome: Outcome, doneText: string) => {
    if (outcome === 'done') showToast(doneText)
    if (outcome === 'failed') onRetry()
  }

  const save = async () => {
    const contacts = form.validate()
    if (typeof contacts === 'string') return (contacts === 'qq' ? qqInput : wechatInput).current?.focus()
    Keyboard.dismiss()
    report(await form.save(contacts, onSaveProfile), SAVED)
  }

  const field = (name: ContactField): TextFieldProps => ({
    ...contactFields[name],
    value: state[name],
    onChangeText: text => form.edit({ [name]: text }),
    editable: !isLocked,
    accessibilityLabel: `${contactFields[name].label}（选填）`,
    trailing: <Text style={styles.optional}>选填</Text>,
    autoCapitalize: 'none',
    autoCorrect: false,
  })

  const message = state.isUncertain && !pending ? '' : state.message
  return (
    <LifestylePage
      title="社交信息"
      bottomInset={insets.bottom + 8}
      action={
        <IconButton
          icon="arrow-back"
          label="返回我的页面"
          disabled={isRunning}
          onPress={() => {
            Keyboard.dismiss()
            onBack()
          }}
        />
      }
    >
      <View style={styles.body}>
        <ReadFeedback
          loading={loading || isRunning}
          error={error}
          onRetry={onRetry}
          hasData={profile !== undefined}
          waiting="正在读取社交信息…"
        />
        {pending || pendingError ? (
          <PendingNotice
            title={pendingError ? '上次操作暂时无法核对' : '上次操作结果待确认'}
            text={pendingError || (pending && `${openOperationText(pending)}核对完成后，可继续保存社交信息。`)}
            busy={isRunning}
            checkDisabled={checkingPending || pendingError !== ''}
            onCheck={
              pending &&
              (async () =>
                report(
                  await form.check(pending, onRetryPending),
                  pending.code === CODES.saveSeatContact ? SAVED : '原操作已确认',
                ))
            }
            reloadDisabled={isRunning || checkingPending}
            onReload={pendingError ? onRetry : undefined}
          />
        ) : null}
        {isSeeded ? (
          <>
            <Text style={styles.note}>这些资料会向其他登录用户公开。</Text>
            <TextField
              {...field('wechat')}
              ref={wechatInput}
              submitBehavior="submit"
              onSubmitEditing={() => qqInput.current?.focus()}
            />
            <TextField {...field('qq')} ref={qqInput} />
            <Text style={styles.note}>微信、QQ 留空保存即可清除。</Text>
            {message ? <Alert>{message}</Alert> : null}
            <GoldButton
              flat
              label="保存社交信息"
              busy={isRunning}
              disabled={isLocked || !profile || !!error || loading}
              onPress={() => void save()}
            />
          </>
        ) : null}
      </View>
    </LifestylePage>
  )
}

const styles = StyleSheet.create({
  body: { gap: 14 },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  optional: { ...homeTextStyle, fontSize: 12, lineHeight: 18, color: glaze.plumMuted },
})

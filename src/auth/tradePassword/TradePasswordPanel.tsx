/*
 * Draws the trade-password window for confirming a payment, for the menu, and for setting,
 * changing or resetting the password. The exported panel builds one controller, subscribes to its
 * snapshots and passes state and controller down to the notes, fields and buttons. Those parts
 * hold no state of their own: edits and presses go to the controller and come back as the next
 * snapshot. Until a status has been read, the card offers a spinner or a retry button in place of
 * notes and fields.
 */
import { useEffect, useState, useSyncExternalStore } from 'react'
import {
  ActivityIndicator,
  Keyboard,
  KeyboardAvoidingView,
  Modal,
  ScrollView,
  StyleSheet,
  Text,
  View,
} from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { lockEnd } from '#/core/session/tradePasswordProtocol'
import { beijingClock } from '#/core/time/beijing'
import { appState } from '#/platform/appState'
import { deviceClock } from '#/platform/clock'
import { SkyBackground } from '#/ui/backdrop/SkyBackground'
import { Alert } from '#/ui/feedback/Alert'
import { ToastLayer } from '#/ui/feedback/ToastLayer'
import { TextField } from '#/ui/form/TextField'
import { Glyph } from '#/ui/icons/Glyph'
import { IconButton, SecondaryButton, TextButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { PressPause } from '#/ui/press/PressPause'
import {
  glaze,
  homeDisplayStyle,
  homeTextStyle,
  homeTitleStyle,
  lifestylePanelStyle,
  palette,
  spacing,
} from '#/ui/theme'

import { useLoginCaptcha } from '../captcha/useLoginCaptcha'
import { PanelController, type PanelServices } from './PanelController'
import { canSubmit, isLocked, needsConfirmation, type PanelMode, type PanelState } from './panelState'
import { PasswordInput } from './PasswordInput'

/**
 * Serves as both the visible title and the window's accessibility label. The Record type makes a
 * new mode without a title fail to compile.
 */
const TITLES: Record<PanelMode, string> = {
  pay: '确认交易密码',
  menu: '交易密码',
  setup: '设置交易密码',
  change: '修改交易密码',
  reset: '短信重置密码',
}

/**
 * The menu has no submit button, so it is excluded here; Actions returns early for it, which lets
 * the compiler accept the lookup by mode.
 */
const SUBMIT_LABELS: Record<Exclude<PanelMode, 'menu'>, string> = {
  pay: '确认本次操作',
  setup: '保存交易密码',
  change: '保存交易密码',
  reset: '重置交易密码',
}

/**
 * Pads the time parts to two digits but leaves month and day as they are: month 3, day 7, hour 9,
 * minute 5, second 0 ends in "3/7 09:05:00".
 */
const lockEndText = (lockedUntil: string) => {
  const { year, month, day, ...time } = beijingClock(lockEnd(lockedUntil))
  const clock = [time.hour, time.minute, time.second].map(part => String(part).padStart(2, '0')).join(':')
  return `${year}/${month}/${day} ${clock}`
}

interface PartProps {
  state: PanelState
  controller: PanelController
}

/**
 * A lock takes precedence over the count of attempts, and the count shows only for a configured
 * password below 5: 4 left prints the line, 5 left prints nothing. The 5 and the 15 minutes are
 * literals here, not read from the status, so they have to be kept in step with the real limits by
 * hand.
 */
const StatusNotes = ({ state: { status, mode } }: Pick<PartProps, 'state'>) => (
  <>
    {mode === 'menu' && (
      <View style={styles.configured}>
        <Glyph name="shield-checkmark" size={30} color={palette.violet} />
        <View style={styles.fill}>
          <Text role="heading" accessibilityRole="header" style={styles.heading}>
            已设置交易密码
          </Text>
          <Text style={styles.text}>主动付款时验证，保护你的资产。</Text>
        </View>
      </View>
    )}
    {status?.lockedUntil ? (
      <Alert style={styles.alert}>
        {`交易密码已锁定至 ${lockEndText(status.lockedUntil)}（北京时间）。可通过短信重置。`}
      </Alert>
    ) : status?.configured && status.remainingAttempts < 5 ? (
      <Text style={styles.text}>还可输入 {status.remainingAttempts} 次，连续输错 5 次将锁定 15 分钟。</Text>
    ) : null}
    {mode === 'setup' && <Text style={styles.text}>先设置 6 位数字交易密码，用于主动付款验证。</Text>}
    {mode === 'reset' && <Text style={styles.text}>验证码将发送到本账号绑定手机，请使用重置短信中的验证码。</Text>}
  </>
)

/**
 * Non-digits are dropped before the cut to 8, so "12a4" is stored as "124". The upper bound
 * matches canSubmit, which takes 4 to 8 digits for a reset.
 */
const SmsCodeField = ({ state, controller }: PartProps) => {
  // Above zero it both disables the button and becomes its label; at zero the button asks for a
  // code again.
  const { resendSeconds } = state
  return (
    <TextField
      label="重置短信验证码"
      value={state.smsCode}
      onChangeText={text => controller.edit({ smsCode: text.replace(/\D/g, '').slice(0, 8) })}
      editable={!state.busy}
      keyboardType="number-pad"
      maxLength={8}
      placeholder="4～8 位验证码"
      autoComplete="off"
      autoCorrect={false}
      trailing={
        <TextButton
          label={resendSeconds > 0 ? `${resendSeconds} 秒后重发` : '获取验证码'}
          disabled={state.busy || resendSeconds > 0}
          onPress={controller.sendSms}
        />
      }
    />
  )
}

const PasswordFields = ({ state, controller }: PartProps) => {
  const { mode, busy, currentPassword, password, confirmation } = state
  const locked = isLocked(state)
  // A lock closes the inputs except in reset mode, because the reset is the way out of a lock.
  // Locked in pay mode gives true; locked in reset mode gives false unless a request is running.
  const isClosed = busy || (locked && mode !== 'reset')
  return (
    <>
      {mode === 'reset' && <SmsCodeField state={state} controller={controller} />}
      {mode === 'change' && (
        <PasswordInput
          label="原交易密码"
          value={currentPassword}
          disabled={busy || locked}
          onChange={value => controller.edit({ currentPassword: value })}
        />
      )}
      <PasswordInput
        label={mode === 'pay' ? '交易密码' : '新交易密码'}
        value={password}
        disabled={isClosed}
        onChange={value => controller.edit({ password: value })}
      />
      {needsConfirmation(state) && (
        <PasswordInput
          label="再次输入新密码"
          value={confirmation}
          disabled={isClosed}
          onChange={value => controller.edit({ confirmation: value })}
        />
      )}
    </>
  )
}

/**
 * Picks the buttons in a fixed order: no status first, then the menu, then the modes that submit.
 * The later branches rely on the earlier returns for a non-null status and a mode other than menu.
 */
const Actions = ({ state, controller, hasPayment }: PartProps & { hasPayment: boolean }) => {
  const { status, mode, loading, busy } = state
  // While loading, the panel already shows its spinner, so nothing is added. A missing status with
  // no load under way leaves reading it again as the one action.
  if (!status) return loading ? null : <SecondaryButton label="重新读取状态" onPress={controller.reload} />
  // Shared by the menu and the forms. It ignores the lock and stops only for a running request,
  // since a locked user needs this path most.
  const reset = (
    <TextButton label="忘记密码 · 短信重置" disabled={busy} onPress={() => controller.changeMode('reset')} />
  )
  if (mode === 'menu') {
    return (
      <>
        <GoldButton
          compact
          label="修改交易密码"
          disabled={busy || isLocked(state)}
          onPress={() => controller.changeMode('change')}
        />
        {reset}
      </>
    )
  }
  // The promise is dropped on purpose: progress, errors and notices reach the screen through the
  // controller's state, not through a result here.
  const submit = () => {
    Keyboard.dismiss()
    void controller.submit()
  }
  // The way back appears only when a password is already configured. During a first setup there is
  // no configured password to return to, so closing the window is the remaining exit.
  return (
    <>
      <GoldButton
        compact
        label={busy ? '正在处理…' : SUBMIT_LABELS[mode]}
        disabled={!canSubmit(state)}
        onPress={submit}
      />
      {status.configured && mode !== 'reset' && reset}
      {status.configured && needsConfirmation(state) && (
        <TextButton
          label={hasPayment ? '返回本次付款' : '返回密码设置'}
          disabled={busy}
          onPress={controller.returnHome}
        />
      )}
    </>
  )
}

/**
 * The presence of onPay is what makes this a payment: it changes the close label and the text of
 * the return button. An empty or missing summary leaves out the heading and its dividing line.
 */
export interface TradePasswordPanelProps {
  services: PanelServices
  summary?: string
  onPay?: (tradePassword: string) => Promise<void>
  onClose: () => void
}

/** A window of its own, so that it also covers a dialog that asked for the payment. */
export const TradePasswordPanel = ({ services, summary, onPay, onClose }: TradePasswordPanelProps) => {
  // Used as a minimum below: a top inset of 47 pads the header by 47, while a device reporting 0
  // still gets 16. The bottom works the same way with 24.
  const insets = useSafeAreaInsets()
  const { captcha, modal } = useLoginCaptcha()
  // The initializer runs on the first render only, so services, onPay and onClose passed later
  // never reach this controller. The provider keys the panel by confirmation id, which gives
  // another confirmation a fresh controller.
  const [controller] = useState(
    () => new PanelController({ services, captcha, onPay, onClose, appState, clock: deviceClock }),
  )
  // The methods are passed without their object, so subscribe and getSnapshot must stay bound to
  // the controller.
  const state = useSyncExternalStore(controller.subscribe, controller.getSnapshot, controller.getSnapshot)
  // Whatever open returns becomes the effect's cleanup, run on unmount, so it must stay a function
  // or undefined.
  useEffect(() => controller.open(), [controller])
  const { status, mode, loading, busy, error, notice } = state

  // A native modal lies above the app's root view, so the toast layer, the press pause and the
  // captcha dialog are mounted inside it; mounted at the root they would be covered. Android's
  // back button arrives through onRequestClose. The scroll view's "handled" setting lets a button
  // take its tap while the keyboard is open, instead of the first tap merely closing the keyboard.
  return (
    <Modal
      visible
      animationType="fade"
      statusBarTranslucent
      navigationBarTranslucent
      aria-label={TITLES[mode]}
      onRequestClose={controller.close}
    >
      <KeyboardAvoidingView behavior="padding" style={styles.fill} accessibilityViewIsModal>
        <SkyBackground />
        <View style={[styles.header, { paddingTop: Math.max(insets.top, 16) }]}>
          <Text role="heading" accessibilityRole="header" style={styles.title}>
            {TITLES[mode]}
          </Text>
          <IconButton
            icon="close"
            label={onPay ? '取消交易验证' : '关闭交易密码设置'}
            color={palette.white}
            disabled={busy}
            onPress={controller.close}
          />
        </View>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[styles.body, { paddingBottom: Math.max(insets.bottom, 24) }]}
        >
          <View style={styles.card}>
            {summary ? (
              <>
                <Text style={styles.summary}>{summary}</Text>
                <View style={styles.rule} />
              </>
            ) : null}
            {!status && loading ? (
              <ActivityIndicator accessibilityLabel="读取交易密码状态" color={palette.violet} style={styles.spinner} />
            ) : null}
            {status ? <StatusNotes state={state} /> : null}
            {status && mode !== 'menu' ? <PasswordFields state={state} controller={controller} /> : null}
            {error ? <Alert style={styles.alert}>{error}</Alert> : null}
            {notice ? (
              <Text accessibilityLiveRegion="polite" aria-live="polite" style={styles.text}>
                {notice}
              </Text>
            ) : null}
            <View style={styles.actions}>
              <Actions state={state} controller={controller} hasPayment={onPay !== undefined} />
            </View>
          </View>
        </ScrollView>
      </KeyboardAvoidingView>
      <PressPause />
      <ToastLayer />
      {modal}
    </Modal>
  )
}

/**
 * Header and body share the width limit of 480 and the centring, so on a wider screen the title
 * stays in line with the card. Change both together.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  header: {
    width: '100%',
    maxWidth: 480,
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingLeft: 20,
    paddingRight: 8,
    paddingBottom: spacing.sm,
  },
  title: { ...homeDisplayStyle, flexShrink: 1, fontSize: 26, lineHeight: 36, color: palette.white },
  body: { width: '100%', maxWidth: 480, alignSelf: 'center', paddingHorizontal: spacing.lg, paddingTop: spacing.sm },
  card: { ...lifestylePanelStyle, padding: 20, gap: spacing.lg },
  summary: { ...homeTitleStyle, fontSize: 18, lineHeight: 28, textAlign: 'center', color: palette.ink },
  rule: { height: 1, backgroundColor: glaze.lilacLine },
  actions: { gap: spacing.xs },
  spinner: { marginVertical: spacing.xl },
  configured: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  heading: { ...homeTitleStyle, fontSize: 17, lineHeight: 25, color: palette.ink },
  text: { ...homeTextStyle, fontSize: 14, lineHeight: 21, color: glaze.plumMuted },
  alert: { textAlign: 'left' },
})

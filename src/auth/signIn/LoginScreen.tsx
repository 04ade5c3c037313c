/*
 * Draws the login form from the state it is given and reports each action through callbacks; of
 * its own it keeps only which field is focused and whether the layout is compact. `Field` gives
 * the three inputs the same label, border and notes, and the code field carries `SendCodeButton`
 * at its end. `ConsentRow` picks its text component by the room there is, so that enlarged letters
 * do not push the links out of reach. Checks of the input are left to the caller, whose error
 * texts are shown under the fields.
 */
import { type ReactNode, type Ref, type RefObject, useState } from 'react'
import {
  KeyboardAvoidingView,
  Pressable,
  ScrollView,
  StyleSheet,
  Text,
  TextInput,
  type TextInputProps,
  useWindowDimensions,
  View,
} from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { SkyBackground } from '#/ui/backdrop/SkyBackground'
import { Glyph } from '#/ui/icons/Glyph'
import { Picture } from '#/ui/picture/Picture'
import { GoldButton } from '#/ui/press/GoldButton'
import { FitText } from '#/ui/text/FitText'
import {
  glaze,
  homeDisplayStyle,
  homeLabelStyle,
  homeTextStyle,
  homeTitleStyle,
  lifestylePanelStyle,
  palette,
  spacing,
} from '#/ui/theme'

import type { SignInState } from './SignInController'

/**
 * Below this height of the layout the band, the title, the card and the button take their compact
 * form.
 */
const COMPACT_HEIGHT = 650
/**
 * Caps the form's width and also enters the sum in `ConsentRow`; the two must agree or the line is
 * judged by the wrong room.
 */
const CONTENT_WIDTH = 440
/**
 * The box and the gap are used by the styles and by the width sum alike, so change them here and
 * not in the styles.
 */
const BOX_SIZE = 20
const BOX_GAP = 10
/** The consent line's characters, all as wide as high, and one to spare: small letters grow faster than the scale. */
const CONSENT_LETTERS = 20
const CONSENT_SIZE = 14
/**
 * Both the limit given to `FitText` and the factor in the wrapping test. With two different values
 * a line could be kept whole although it does not fit.
 */
const SMALLEST_CONSENT = 0.8
/**
 * Widens the 20-point box to a touch area of 36 by 36: 12 + 20 + 4 across and 8 + 20 + 8 down. The
 * right side gets just 4 because the text starts 10 points away.
 */
const CHECKBOX_REACH = { left: 12, top: 8, bottom: 8, right: 4 }
const lion = require('@assets/sport-home/character-active-cutout.webp')

/**
 * Extends the controller's state so that the route can spread a snapshot straight into the props.
 */
interface LoginScreenProps extends SignInState {
  /**
   * Governs the button alone. The keyboard's done key calls `onSubmit` regardless, so the handler
   * has to check the form itself.
   */
  canSubmit: boolean
  onPhoneChange: (text: string) => void
  onCodeChange: (text: string) => void
  onInviteCodeChange: (text: string) => void
  onSendCode: () => void
  onSubmit: () => void
  onConsentChange: (consent: boolean) => void
  onOpenAgreement: () => void
  onOpenPrivacy: () => void
  /**
   * The refs belong to the caller, which moves the focus too; here the phone field uses the code
   * field's ref to pass the cursor on.
   */
  phoneInputRef: RefObject<TextInput | null>
  codeInputRef: RefObject<TextInput | null>
  inviteInputRef: RefObject<TextInput | null>
}

interface FieldProps extends TextInputProps {
  ref?: Ref<TextInput>
  label: string
  /**
   * What a screen reader says in place of the visible label; the label is used when this is left
   * out.
   */
  spoken?: string
  prefix?: string
  trailing?: ReactNode
  /**
   * Null and an empty string both mean no error: no red border, no note and no invalid mark.
   */
  error?: string | null
  /**
   * Standing help that is not announced, unlike `error` and `notice`, which go through the live
   * `Note`.
   */
  hint?: string
  notice?: string | null
}

/**
 * Takes no space without a text. The polite live region lets a screen reader finish its sentence
 * before it reads a new note.
 */
const Note = ({ text, wrong = false }: { text?: string | null; wrong?: boolean }) =>
  text ? (
    <Text accessibilityLiveRegion="polite" aria-live="polite" style={[styles.note, wrong && styles.wrongNote]}>
      {text}
    </Text>
  ) : null

/**
 * The caller's input props are spread first, so the fixed ones after them win; an `onFocus` or
 * `onBlur` passed in would be replaced by the handlers that track the focus. In the row's style
 * list the error colour comes after the focus colour and therefore shows even while the user is
 * typing.
 */
const Field = ({ ref, label, spoken = label, prefix, trailing, error, hint, notice, ...input }: FieldProps) => {
  const [focused, setFocused] = useState(false)
  return (
    <View>
      <Text style={styles.label}>{label}</Text>
      <View style={[styles.row, focused && styles.focusedRow, !!error && styles.wrongRow]}>
        {prefix ? <Text style={styles.prefix}>{prefix}</Text> : null}
        <TextInput
          {...input}
          ref={ref}
          accessibilityLabel={spoken}
          aria-invalid={!!error}
          autoCapitalize="none"
          autoCorrect={false}
          placeholderTextColor={glaze.placeholder}
          selectionColor={palette.violet}
          onFocus={() => setFocused(true)}
          onBlur={() => setFocused(false)}
          style={styles.input}
        />
        {trailing}
      </View>
      {hint ? <Text style={styles.note}>{hint}</Text> : null}
      <Note text={error} wrong />
      <Note text={notice} />
    </View>
  )
}

type SendProgress = Pick<SignInState, 'verifying' | 'sendingCode' | 'submitting' | 'countdown'>

/**
 * The order decides which state is named: a running verification hides the sending state, and both
 * hide the countdown. With neither running, a countdown of 42 gives "42s 后重发" and 0 gives the
 * normal label.
 */
const sendLabel = ({ verifying, sendingCode, countdown }: SendProgress) => {
  if (verifying) return '验证中…'
  if (sendingCode) return '发送中'
  return countdown > 0 ? `${countdown}s 后重发` : '获取验证码'
}

const SendCodeButton = ({ onPress, ...progress }: SendProgress & { onPress: () => void }) => {
  const label = sendLabel(progress)
  // Busy means work is under way. A countdown or a running login closes the button too, but is not
  // announced as busy.
  const busy = progress.verifying || progress.sendingCode
  const disabled = busy || progress.submitting || progress.countdown > 0
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityState={{ disabled, busy }}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.send, disabled && styles.sendClosed, pressed && styles.pressed]}
    >
      <Text style={[styles.sendLabel, disabled && styles.sendLabelClosed]}>{label}</Text>
    </Pressable>
  )
}

/**
 * Only the box toggles the consent. The words beside it do not, so a tap that just misses a link
 * changes nothing.
 */
const ConsentRow = ({
  consent,
  onConsentChange,
  onOpenAgreement,
  onOpenPrivacy,
}: Pick<LoginScreenProps, 'consent' | 'onConsentChange' | 'onOpenAgreement' | 'onOpenPrivacy'>) => {
  const { width, fontScale } = useWindowDimensions()
  // What is left for the text after the side paddings, the box and the gap. A window 800 wide
  // counts as 440, which leaves 410 less both paddings. The smallest line needs 20 × 14 × 0.8 =
  // 224 points at font scale 1 and 336 at scale 1.5.
  const room = Math.min(width, CONTENT_WIDTH) - 2 * spacing.xl - BOX_SIZE - BOX_GAP
  // Where the smallest allowed letters are too wide for one line it wraps, so that both links stay in reach.
  const Line = CONSENT_LETTERS * CONSENT_SIZE * SMALLEST_CONSENT * fontScale > room ? Text : FitText
  return (
    <View style={styles.consent}>
      <Pressable
        accessibilityRole="checkbox"
        accessibilityLabel="同意用户协议和隐私政策"
        accessibilityState={{ checked: consent }}
        aria-checked={consent}
        hitSlop={CHECKBOX_REACH}
        onPress={() => onConsentChange(!consent)}
        style={[styles.box, consent && styles.tickedBox]}
      >
        {consent ? <Glyph name="checkmark" size={14} color={palette.white} /> : null}
      </Pressable>
      <Line minimumFontScale={SMALLEST_CONSENT} style={styles.consentText}>
        我已阅读并同意
        <Text accessibilityRole="link" onPress={onOpenAgreement} style={styles.link}>
          《用户协议》
        </Text>
        <Text accessibilityRole="link" onPress={onOpenPrivacy} style={styles.link}>
          《隐私政策》
        </Text>
      </Line>
    </View>
  )
}

/**
 * The values named here are used directly, while the rest stays in `props`, which is also spread
 * into `ConsentRow`.
 */
export const LoginScreen = ({
  phone,
  code,
  inviteCode,
  canSubmit,
  countdown,
  sendingCode,
  verifying,
  submitting,
  phoneInputRef,
  codeInputRef,
  inviteInputRef,
  ...props
}: LoginScreenProps) => {
  const insets = useSafeAreaInsets()
  // Measured from the actual layout rather than the window, so it follows the space the form
  // really gets. A height of 0 does not count as compact.
  const [compact, setCompact] = useState(false)

  // Handled taps persist, so a button works at the first tap while the keyboard is open instead of
  // merely closing it. The phone field submits without blurring, which lets the focus move to the
  // code without the keyboard closing in between. It has no `maxLength`, because a pasted number
  // with a country code and separators is longer than 11 characters and would be cut before the
  // controller sees it.
  return (
    <KeyboardAvoidingView
      behavior="padding"
      style={styles.page}
      onLayout={({ nativeEvent: { layout } }) => setCompact(layout.height > 0 && layout.height < COMPACT_HEIGHT)}
    >
      <SkyBackground />
      <ScrollView
        keyboardDismissMode="on-drag"
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.content, { paddingTop: Math.max(insets.top, compact ? 8 : 16) }]}
      >
        <View style={[styles.band, !!props.message && styles.lowBand, compact && styles.compactBand]}>
          <View>
            <Text role="heading" accessibilityRole="header" style={[styles.title, compact && styles.compactTitle]}>
              沐禾
            </Text>
            <View style={styles.underline} />
          </View>
          <Picture
            source={lion}
            contentFit="contain"
            contentPosition="bottom"
            style={styles.lion}
            aria-hidden
            accessible={false}
          />
        </View>

        <View style={[styles.card, compact && styles.compactCard, { paddingBottom: Math.max(insets.bottom, 24) }]}>
          <View>
            <Text role="heading" accessibilityRole="header" style={styles.heading}>
              手机号登录
            </Text>
            <Text style={styles.line}>未注册的手机号将自动创建账户</Text>
          </View>
          {props.message ? (
            <Text accessibilityLiveRegion="polite" aria-live="polite" style={styles.message}>
              {props.message}
            </Text>
          ) : null}

          <Field
            ref={phoneInputRef}
            label="手机号"
            prefix="+86"
            error={props.phoneError}
            value={phone}
            onChangeText={props.onPhoneChange}
            returnKeyType="next"
            submitBehavior="submit"
            onSubmitEditing={() => codeInputRef.current?.focus()}
            placeholder="请输入手机号"
            keyboardType="phone-pad"
            autoComplete="tel-national"
          />
          <Field
            ref={codeInputRef}
            label="验证码"
            spoken="短信验证码"
            error={props.codeError}
            value={code}
            onChangeText={props.onCodeChange}
            placeholder="请输入验证码"
            keyboardType="number-pad"
            maxLength={8}
            autoComplete="sms-otp"
            returnKeyType="done"
            onSubmitEditing={props.onSubmit}
            trailing={
              <SendCodeButton {...{ verifying, sendingCode, submitting, countdown }} onPress={props.onSendCode} />
            }
          />
          <Field
            ref={inviteInputRef}
            label="邀请码（新用户必填）"
            spoken="邀请码，新用户必填，已有账号可留空"
            hint="已有账号可留空，登录不会更换邀请人。"
            error={props.inviteError}
            notice={props.inviteNotice}
            value={inviteCode}
            onChangeText={props.onInviteCodeChange}
            placeholder="填写推荐人的邀请码"
            autoComplete="off"
            returnKeyType="done"
            onSubmitEditing={props.onSubmit}
          />

          <ConsentRow {...props} />
          <GoldButton
            label={submitting ? '登录中' : '登录'}
            busy={submitting}
            disabled={!canSubmit}
            compact={compact}
            onPress={props.onSubmit}
          />
        </View>
      </ScrollView>
    </KeyboardAvoidingView>
  )
}

/**
 * Later entries in a style list win: the band is 196 high, 152 with a message, and 104 when
 * compact, with or without one. The input's `minWidth: 0` lets it shrink beside the send button,
 * whose own minimum width keeps the row steadier as the label changes from text to countdown.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { flexGrow: 1, width: '100%', maxWidth: CONTENT_WIDTH, alignSelf: 'center' },
  band: { height: 196, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', paddingLeft: 28 },
  lowBand: { height: 152 },
  compactBand: { height: 104 },
  title: { ...homeDisplayStyle, fontSize: 52, lineHeight: 66, color: palette.white },
  compactTitle: { fontSize: 36, lineHeight: 46 },
  underline: { width: 56, height: 6, borderRadius: 3, marginLeft: 2, backgroundColor: glaze.swoosh },
  lion: { height: '100%', aspectRatio: 944 / 888, marginRight: 12 },
  card: {
    ...lifestylePanelStyle,
    flexGrow: 1,
    borderTopLeftRadius: 28,
    borderTopRightRadius: 28,
    borderBottomLeftRadius: 0,
    borderBottomRightRadius: 0,
    paddingHorizontal: spacing.xl,
    paddingTop: spacing.xl,
    gap: 20,
  },
  compactCard: { paddingTop: spacing.lg, gap: spacing.md },
  heading: { ...homeTitleStyle, fontSize: 22, lineHeight: 30, color: palette.ink },
  line: { ...homeTextStyle, fontSize: 14, lineHeight: 20, color: glaze.plumMuted, marginTop: 2 },
  message: {
    ...homeTextStyle,
    fontSize: 14,
    lineHeight: 20,
    color: glaze.danger,
    backgroundColor: '#FDECEE',
    borderRadius: 10,
    paddingHorizontal: 12,
    paddingVertical: 8,
  },
  label: { ...homeLabelStyle, fontSize: 14, lineHeight: 20, color: glaze.plum },
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    borderBottomWidth: 1.5,
    borderBottomColor: '#D5C8EA',
  },
  focusedRow: { borderBottomColor: palette.violet },
  wrongRow: { borderBottomColor: palette.coral },
  prefix: { ...homeLabelStyle, fontSize: 17, color: palette.ink },
  input: {
    ...homeTextStyle,
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    paddingVertical: 8,
    paddingHorizontal: 0,
    fontSize: 17,
    color: palette.ink,
    // A width alone does not silence a browser's own focus ring.
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  note: { ...homeTextStyle, marginTop: 6, fontSize: 13, lineHeight: 18, color: glaze.plumMuted },
  wrongNote: { color: glaze.danger },
  send: {
    minHeight: 36,
    minWidth: 104,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: spacing.md,
    borderRadius: 18,
    backgroundColor: '#E9E1FB',
  },
  sendClosed: { backgroundColor: 'transparent' },
  sendLabel: { ...homeLabelStyle, fontSize: 14, lineHeight: 20, color: '#4A34B5' },
  sendLabelClosed: { color: glaze.plumMuted },
  pressed: { opacity: 0.6 },
  consent: { flexDirection: 'row', alignItems: 'center', gap: BOX_GAP },
  box: {
    width: BOX_SIZE,
    height: BOX_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 6,
    borderWidth: 1.5,
    borderColor: glaze.lilac,
    backgroundColor: palette.white,
  },
  tickedBox: { borderColor: palette.violet, backgroundColor: palette.violet },
  consentText: { ...homeTextStyle, flexShrink: 1, fontSize: CONSENT_SIZE, lineHeight: 22, color: glaze.plumMuted },
  link: { ...homeLabelStyle, color: '#4A34B5' },
})

/*
 * Connects the login form to its controller. One `SignInController` gets the session, the captcha,
 * the invite look-up and the device effects; its snapshot flows down into `LoginScreen`, and the
 * user's actions flow back as its methods. The route's focus decides when the controller is
 * entered and left, and the controller's focus events move the cursor between the inputs.
 */
import { router, useFocusEffect } from 'expo-router'
import { StatusBar } from 'expo-status-bar'
import { useCallback, useEffect, useRef, useState, useSyncExternalStore } from 'react'
import { Keyboard, type TextInput } from 'react-native'

import { useAppSession } from '#/core/session/useAppSession'
import { getOpenInstallInviteCode } from '#/platform/attribution/installAttribution'
import { deviceClock } from '#/platform/clock'
import { haptics } from '#/platform/haptics'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'

import { useLoginCaptcha } from '../captcha/useLoginCaptcha'
import { LoginScreen } from './LoginScreen'
import { canSubmit, SignInController } from './SignInController'

export const LoginRoute = () => {
  const session = useAppSession()
  const { showToast } = useAppFeedback()
  const { captcha, modal } = useLoginCaptcha()
  const phoneInput = useRef<TextInput>(null)
  const codeInput = useRef<TextInput>(null)
  const inviteInput = useRef<TextInput>(null)

  // The initializer runs once per mount, so typed text survives renders. The controller keeps the
  // session, captcha and toast function of the first render.
  const [controller] = useState(() => {
    const effects = {
      toast: showToast,
      dismissKeyboard: Keyboard.dismiss,
      haptic: (kind: 'select' | 'press' | 'success') => haptics[kind](),
    }
    return new SignInController(session, captcha, getOpenInstallInviteCode, effects, deviceClock)
  })
  const state = useSyncExternalStore(controller.subscribe, controller.getSnapshot, controller.getSnapshot)
  // The focus effect runs again whenever its function changes, so it must be the same one.
  useFocusEffect(useCallback(() => controller.enter(), [controller]))
  // The refs are read when an event arrives, not when the effect runs, so an input mounted later
  // is still found. The returned unsubscribe function is the cleanup.
  useEffect(() => {
    const inputs = { phone: phoneInput, code: codeInput, invite: inviteInput }
    return controller.focus.subscribe(field => inputs[field].current?.focus())
  }, [controller])

  // A message of the controller wins; the session's own message shows only while the controller
  // has none.
  return (
    <>
      <StatusBar style="dark" />
      <LoginScreen
        {...state}
        message={state.message ?? session.loginMessage}
        canSubmit={canSubmit(state)}
        onPhoneChange={controller.changePhone}
        onCodeChange={controller.changeCode}
        onInviteCodeChange={controller.changeInviteCode}
        onConsentChange={controller.changeConsent}
        onSendCode={controller.sendCode}
        onSubmit={controller.submit}
        onOpenAgreement={() => router.push('/user-agreement')}
        onOpenPrivacy={() => router.push('/privacy-policy')}
        phoneInputRef={phoneInput}
        codeInputRef={codeInput}
        inviteInputRef={inviteInput}
      />
      {modal}
    </>
  )
}

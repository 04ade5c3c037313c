import { Emitter } from '#/core/async/Emitter'
import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { BackendError, displayMessage } from '#/core/backend/errors'
import { beginStartupStage } from '#/core/backend/startupLog'
import { isRecord } from '#/core/read/fields'
import type { SessionOperations } from '#/core/session/AppSession'
import type { Clock } from '#/platform/clock'

import { CaptchaCancelledError, CaptchaConfigChangedError, CaptchaError } from '../captcha/errors'
import type { CaptchaVerifier } from '../captcha/LoginCaptcha'
import { ResendCountdown } from '../ResendCountdown'

export type SignInField = 'phone' | 'code' | 'invite'

export interface SignInState {
  phone: string
  code: string
  inviteCode: string
  consent: boolean
  phoneError: string | null
  codeError: string | null
  inviteError: string | null
  inviteNotice: string | null
  message: string | null
  /** Seconds until another code may be asked for. */
  countdown: number
  sendingCode: boolean
  verifying: boolean
  submitting: boolean
}

/** What the form does besides showing its state. */
export interface SignInEffects {
  toast(message: string): void
  dismissKeyboard(): void
  haptic(kind: 'select' | 'press' | 'success'): void
}

export type SignInSession = Pick<SessionOperations, 'getSmsCaptchaConfig' | 'requestSms' | 'login'>

const PHONE = /^1[3-9]\d{9}$/
const PHONE_LENGTH = 11
const CODE = /^\d{4,8}$/

const digits = (text: string) => text.replace(/\D/g, '')

/** A number that is pasted or filled in may bring the country's code along. */
const phoneDigits = (text: string) => digits(text).replace(/^(00)?86(?=1)/, '')

const failureText = (failure: unknown) => (failure instanceof CaptchaError ? failure.message : displayMessage(failure))

const asksForNewConfig = (failure: unknown) =>
  failure instanceof CaptchaConfigChangedError ||
  (failure instanceof BackendError && failure.code === 'CAPTCHA_REQUIRED')

const concernsInviteCode = (failure: unknown, text: string) => {
  const data = failure instanceof BackendError && isRecord(failure.data) ? failure.data : {}
  return data.field === 'inviteCode' || data.reason === 'REQUIRED_FOR_REGISTRATION' || /邀请|推荐/.test(text)
}

export const canSubmit = ({ phone, code, consent, sendingCode, submitting }: SignInState) =>
  PHONE.test(phone) && CODE.test(code) && consent && !submitting && !sendingCode

export class SignInController extends Store<SignInState> {
  /** Names the input that the user should go on with. */
  readonly focus = new Emitter<[SignInField]>()
  private readonly visits = new Runs()
  /** The user's present stay on the screen; what was begun in an earlier one changes nothing. */
  private visit = this.visits.start()
  private readonly countdown: ResendCountdown
  private inviteTouched = false
  private attributionDone = false

  constructor(
    private readonly session: SignInSession,
    private readonly captcha: CaptchaVerifier,
    private readonly getInviteCode: () => Promise<string | null>,
    private readonly effects: SignInEffects,
    clock: Clock,
  ) {
    super({
      phone: '',
      code: '',
      inviteCode: '',
      consent: false,
      phoneError: null,
      codeError: null,
      inviteError: null,
      inviteNotice: null,
      message: null,
      countdown: 0,
      sendingCode: false,
      verifying: false,
      submitting: false,
    })
    this.countdown = new ResendCountdown(clock, countdown => this.set({ countdown }))
  }

  /** The screen came into view; returns what to do when it leaves. */
  enter = () => {
    this.visit = this.visits.start()
    this.countdown.resume()
    return () => {
      this.countdown.stop()
      this.visits.cancel()
      this.captcha.cancel()
    }
  }

  // What is being sent can't be changed; a field closed for that would lose the keyboard and take no focus.
  changePhone = (text: string) => {
    const { phone: held, sendingCode, submitting } = this.state
    const phone = phoneDigits(text)
    // A digit too many is not taken: it would push out another.
    const isFull = held.length === PHONE_LENGTH && phone.length > PHONE_LENGTH
    if (sendingCode || submitting || isFull) return
    this.set({ phone: phone.slice(0, PHONE_LENGTH), phoneError: null, message: null })
  }
  changeCode = (text: string) => {
    if (!this.state.submitting) this.set({ code: digits(text), codeError: null, message: null })
  }
  changeInviteCode = (inviteCode: string) => {
    if (this.state.submitting) return
    this.inviteTouched = true
    this.set({ inviteCode, inviteError: null, inviteNotice: null, message: null })
  }
  changeConsent = (consent: boolean) => {
    this.effects.haptic('select')
    this.set({ consent })
  }

  sendCode = async () => {
    const hasPhone = this.checkPhone()
    const { phone, consent, countdown, sendingCode, submitting } = this.state
    if (sendingCode || countdown > 0 || submitting || !hasPhone) return
    if (!consent) return this.set({ codeError: '请先阅读并同意用户协议和隐私政策，再进行安全验证' })

    const { visit } = this
    this.set({ sendingCode: true, codeError: null })
    this.effects.haptic('press')
    try {
      const config = await this.session.getSmsCaptchaConfig()
      if (visit.stale) return
      let proof: string | undefined
      if (config.enabled) {
        this.effects.dismissKeyboard()
        this.set({ verifying: true })
        proof = await this.captcha.verify(config)
        if (visit.stale) return
        this.set({ verifying: false })
      }
      await this.session.requestSms(phone, proof)
      if (visit.stale) return
      this.countdown.start()
      this.focus.emit('code')
      this.effects.toast('验证码已发送，请留意短信')
    } catch (failure) {
      if (visit.stale) return
      const shown = await this.afterConfigCheck(failure)
      if (!visit.stale && !(shown instanceof CaptchaCancelledError)) this.set({ codeError: failureText(shown) })
    } finally {
      this.set({ sendingCode: false, verifying: false })
    }
  }

  submit = async () => {
    if (this.state.submitting || this.state.sendingCode || !this.checkPhone()) return
    const { phone, code, consent } = this.state
    if (!CODE.test(code)) {
      this.set({ codeError: '请输入 4～8 位数字验证码' })
      return this.focus.emit('code')
    }
    if (!consent) return this.effects.toast('请先阅读并同意相关协议')

    const { visit } = this
    this.effects.dismissKeyboard()
    this.set({ submitting: true, codeError: null, inviteError: null, message: null })
    try {
      if (!this.attributionDone) {
        const found = await this.findInviteCode()
        if (visit.stale) return
        this.attributionDone = true
        if (found && !this.inviteTouched) {
          // The user sees who invited them, and confirms it with a second press.
          return this.set({
            inviteCode: found,
            inviteNotice: '已读取邀请链接中的邀请码，请确认或修改后再次点击登录。',
          })
        }
      }
      await this.session.login(phone, code, this.state.inviteCode.trim() || null)
      this.effects.haptic('success')
    } catch (failure) {
      if (visit.stale) return
      const text = displayMessage(failure)
      if (!concernsInviteCode(failure, text)) return this.set({ message: text })
      this.set({ inviteError: text })
      this.focus.emit('invite')
    } finally {
      this.set({ submitting: false })
    }
  }

  private checkPhone() {
    const isValid = PHONE.test(this.state.phone)
    this.set({ phoneError: isValid ? null : '请输入 11 位中国大陆手机号' })
    if (!isValid) this.focus.emit('phone')
    return isValid
  }

  /** Where the configuration is out of date, reads it once more: when that fails too, its failure tells more. */
  private async afterConfigCheck(failure: unknown) {
    if (!asksForNewConfig(failure)) return failure
    try {
      await this.session.getSmsCaptchaConfig()
      return failure
    } catch (configFailure) {
      return configFailure
    }
  }

  private async findInviteCode() {
    const endStage = beginStartupStage('openinstall')
    const found = await this.getInviteCode()
    endStage('success', { inviteCodeAvailable: found !== null })
    return found
  }
}

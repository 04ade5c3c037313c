import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import type { SmsCaptchaConfig } from '#/core/backend/captcha'
import { CODES } from '#/core/backend/commands/codes'
import { BackendError } from '#/core/backend/errors'
import { errorCode, failureText } from '#/core/journal/codedError'
import {
  lockEnd,
  readTradePasswordSms,
  readTradePasswordStatus,
  tradePasswordError,
  type TradePasswordStatus,
} from '#/core/session/tradePasswordProtocol'
import type { AppLifecycle } from '#/platform/appState'
import type { Clock, Timer } from '#/platform/clock'

import { CaptchaCancelledError } from '../captcha/errors'
import type { CaptchaVerifier } from '../captcha/LoginCaptcha'
import { ResendCountdown } from '../ResendCountdown'
import { emptyFields, needsConfirmation, type PanelFields, type PanelMode, type PanelState } from './panelState'

const AFTER_LOCK_MS = 250
const STILL_LOCKED_MS = 5000
const LONGEST_DELAY_MS = 2_147_483_647
const UNCERTAIN_CODES = ['TIMEOUT', 'REQUEST_TIMEOUT', 'NETWORK_ERROR', 'RESULT_UNKNOWN']
const UNCERTAIN = '结果尚未确认，请勿重复提交。可使用新密码继续付款，或重新获取短信验证码重置。'

/** What the panel may ask of the session that it was opened in. */
export interface PanelServices {
  request(code: string, data: Record<string, unknown>): Promise<unknown>
  captchaConfig(): Promise<SmsCaptchaConfig>
  deviceId(): Promise<string>
}

export interface PanelOptions {
  services: PanelServices
  captcha: CaptchaVerifier
  clock: Clock
  appState: AppLifecycle
  /** Only with a payment: completes when it is settled, fails when the password was refused. */
  onPay?: (tradePassword: string) => Promise<void>
  onClose: () => void
}

const problemOf = (failure: unknown) => failureText(failure, '暂时无法完成，请稍后重试。')

const isUncertain = (failure: unknown) => UNCERTAIN_CODES.includes(errorCode(failure))

const readSavedStatus = (reply: unknown) => {
  try {
    const status = readTradePasswordStatus(reply)
    if (status.configured) return status
  } catch {
    // The server accepted the command, so an unreadable reply leaves its outcome open.
  }
  throw new BackendError(UNCERTAIN, 'RESULT_UNKNOWN')
}

export class PanelController extends Store<PanelState> {
  private readonly statusReads = new Runs()
  private readonly smsRequests = new Runs()
  private isOpen = false
  private inFlight = false
  private lockTimer: Timer | null = null
  private readonly countdown: ResendCountdown

  constructor(private readonly options: PanelOptions) {
    super({
      ...emptyFields,
      status: null,
      mode: options.onPay ? 'pay' : 'menu',
      loading: true,
      busy: false,
      error: '',
      notice: '',
      resendSeconds: 0,
    })
    this.countdown = new ResendCountdown(options.clock, seconds => this.set({ resendSeconds: seconds }))
  }

  /** Returns the function that ends everything: no late outcome changes a panel that has gone. */
  open = () => {
    const { appState, clock } = this.options
    this.isOpen = true
    const unsubscribe = appState.subscribe(state => (state === 'active' ? this.comeBack() : this.leaveForeground()))
    this.refresh()
    return () => {
      this.isOpen = false
      unsubscribe()
      this.statusReads.cancel()
      this.smsRequests.cancel()
      clock.clear(this.lockTimer)
      this.countdown.stop()
    }
  }

  /** The user leaves the panel, unless something is under way. */
  close = () => {
    if (!this.inFlight) this.options.onClose()
  }

  edit = (fields: Partial<PanelFields>) => this.set(fields)

  changeMode = (mode: PanelMode) => this.set({ ...emptyFields, error: '', notice: '', mode })

  /** Back from setting a password to what the panel was opened for. */
  returnHome = () => this.changeMode(this.homeMode)

  reload = () => {
    this.set({ error: '' })
    this.refresh()
  }

  submit = async () => {
    if (this.inFlight) return
    const { mode, password, confirmation, currentPassword, smsCode } = this.state
    if (needsConfirmation(this.state) && password !== confirmation) {
      return this.set({ error: '两次输入的新密码不一致' })
    }
    this.begin()
    // Nothing typed here outlives its one use.
    this.set(emptyFields)
    try {
      if (mode === 'pay') return await this.options.onPay?.(password)
      const reply = await (mode === 'reset'
        ? this.options.services.request(CODES.resetTradePassword, { tradePassword: password, smsCode })
        : this.options.services.request(CODES.setTradePassword, {
            tradePassword: password,
            ...(mode === 'change' && { oldTradePassword: currentPassword }),
          }))
      const status = readSavedStatus(reply)
      if (this.isOpen) await this.passwordSaved(status)
    } catch (failure) {
      if (!this.isOpen) return
      this.showPasswordError(failure)
      if (mode !== 'pay' && isUncertain(failure)) {
        this.set({ error: UNCERTAIN })
        this.refreshQuietly()
      }
    } finally {
      this.end()
    }
  }

  sendSms = async () => {
    if (this.inFlight || this.state.resendSeconds > 0) return
    const { services, captcha } = this.options
    const run = this.smsRequests.start()
    this.begin()
    try {
      const config = await services.captchaConfig()
      if (run.stale) return
      const captchaVerifyParam = config.enabled ? await captcha.verify(config) : undefined
      if (run.stale) return
      const deviceId = await services.deviceId()
      if (run.stale) return
      const reply = await services.request(CODES.sendTradePasswordSms, {
        deviceId,
        ...(captchaVerifyParam && { captchaVerifyParam }),
      })
      const { expiresInSeconds } = readTradePasswordSms(reply)
      if (run.stale) return
      this.countdown.start()
      this.set({ notice: `验证码已发送至本账号绑定手机，${expiresInSeconds} 秒内有效。` })
    } catch (failure) {
      if (!run.stale && !(failure instanceof CaptchaCancelledError)) this.set({ error: problemOf(failure) })
    } finally {
      this.end()
    }
  }

  private get homeMode(): PanelMode {
    return this.options.onPay ? 'pay' : 'menu'
  }

  private begin() {
    this.inFlight = true
    this.set({ busy: true, error: '', notice: '' })
  }

  private end() {
    this.inFlight = false
    this.set({ busy: false })
  }

  private async readStatus() {
    const run = this.statusReads.start()
    this.set({ loading: true })
    try {
      const status = readTradePasswordStatus(await this.options.services.request(CODES.tradePasswordStatus, {}))
      if (run.stale) return
      // The first status decides what the panel offers.
      if (!this.state.status) this.set({ mode: status.configured ? this.homeMode : 'setup' })
      this.setStatus(status)
    } catch (failure) {
      if (!run.stale) throw failure
    } finally {
      if (!run.stale) this.set({ loading: false })
    }
  }

  private refresh = () => void this.readStatus().catch(failure => this.set({ error: problemOf(failure) }))

  /** For reads that follow a failure already on the screen. */
  private refreshQuietly = () => void this.readStatus().catch(() => undefined)

  private setStatus(status: TradePasswordStatus) {
    const { clock } = this.options
    const { lockedUntil } = status
    if (lockedUntil !== (this.state.status?.lockedUntil ?? null)) {
      clock.clear(this.lockTimer)
      if (lockedUntil !== null) {
        this.awaitUnlock(Math.max(0, lockEnd(lockedUntil) - clock.now()) + AFTER_LOCK_MS, this.refresh)
      }
    }
    this.set({ status })
  }

  /** Asks until the server has lifted the lock: its clock may be behind the phone's, or it may be out of reach. */
  private awaitUnlock(delayMs: number, read: () => void) {
    const ask = () => {
      this.awaitUnlock(STILL_LOCKED_MS, this.refreshQuietly)
      read()
    }
    this.lockTimer = this.options.clock.setTimeout(ask, Math.min(delayMs, LONGEST_DELAY_MS))
  }

  private async passwordSaved(status: TradePasswordStatus) {
    this.setStatus(status)
    this.set({
      mode: this.homeMode,
      notice: this.options.onPay ? '交易密码已更新，请输入当前密码继续本次操作。' : '交易密码已更新',
    })
    await this.readStatus().catch(() => this.set({ notice: '交易密码已更新，状态暂时无法刷新。' }))
  }

  private showPasswordError(failure: unknown) {
    const refusal = tradePasswordError(failure)
    this.set({ error: refusal?.message ?? problemOf(failure) })
    if (!refusal) return
    const { reason, message: _message, ...known } = refusal
    const isUnset = reason === 'TRADE_PASSWORD_NOT_SET'
    if (this.state.status) this.setStatus({ ...this.state.status, ...known, ...(isUnset && { configured: false }) })
    if (isUnset) this.set({ mode: 'setup' })
    this.refreshQuietly()
  }

  private leaveForeground() {
    this.smsRequests.cancel()
    this.set(emptyFields)
    this.options.captcha.cancel()
    // The code for a reset is read in another app.
    if (this.state.mode !== 'reset') this.close()
  }

  /** A reset needs nothing of the status, and the channel may still be waking up. */
  private comeBack() {
    if (this.state.mode === 'reset') this.refreshQuietly()
    else this.refresh()
  }
}

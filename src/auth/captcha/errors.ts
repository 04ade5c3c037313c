import { CaptchaError } from '#/core/backend/errors'

export { CaptchaError }

/** The user closed the verification, or its screen has gone; nobody shows anything for it. */
export class CaptchaCancelledError extends CaptchaError {
  override readonly name = 'CaptchaCancelledError'

  constructor() {
    super('已取消安全验证')
  }
}

export const CONFIG_CHANGED_MESSAGE = '验证配置已更新，请重新获取验证码'

/** The page says that no captcha is needed any more: read the configuration again. */
export class CaptchaConfigChangedError extends CaptchaError {
  override readonly name = 'CaptchaConfigChangedError'

  constructor() {
    super(CONFIG_CHANGED_MESSAGE)
  }
}

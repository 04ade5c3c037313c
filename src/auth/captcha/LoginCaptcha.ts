import { Store } from '#/core/async/Store'
import type { SmsCaptchaConfig } from '#/core/backend/captcha'

import type { CaptchaRequest } from './CaptchaAttempts'
import { CaptchaCancelledError, CaptchaError, CONFIG_CHANGED_MESSAGE } from './errors'
import type { CaptchaProof } from './messages'

/** What a screen that asks for an SMS code needs of the captcha. */
export interface CaptchaVerifier {
  verify(config: SmsCaptchaConfig): Promise<CaptchaProof>
  /** Closes the open verification; with an id, only when it is that one. */
  cancel(requestId?: string): void
}

interface Pending {
  id: string
  resolve: (proof: CaptchaProof) => void
  reject: (error: CaptchaError) => void
}

let lastRequest = 0

/** The verifications of one screen, one at a time. */
export class LoginCaptcha extends Store<{ request: CaptchaRequest | null }> implements CaptchaVerifier {
  private pending: Pending | null = null

  constructor() {
    super({ request: null })
  }

  verify = (config: SmsCaptchaConfig) =>
    new Promise<CaptchaProof>((resolve, reject) => {
      if (this.pending) throw new CaptchaError('请先完成当前安全验证')
      if (!config.enabled || !config.pageUrl) throw new CaptchaError(CONFIG_CHANGED_MESSAGE)
      const id = `captcha-${Date.now()}-${++lastRequest}`
      this.pending = { id, resolve, reject }
      this.set({ request: { id, url: config.pageUrl } })
    })

  cancel = (requestId = this.pending?.id) => this.take(requestId)?.reject(new CaptchaCancelledError())
  complete = (requestId: string, proof: CaptchaProof) => this.take(requestId)?.resolve(proof)
  fail = (requestId: string, error: CaptchaError) => this.take(requestId)?.reject(error)

  /** The call that waits for this request, once; the dialog closes with it. */
  private take(requestId: string | undefined) {
    const pending = this.pending
    if (!pending || pending.id !== requestId) return null
    this.pending = null
    this.set({ request: null })
    return pending
  }
}

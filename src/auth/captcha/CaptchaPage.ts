import type { CaptchaMessage, TaggedCaptchaMessage } from './messages'
import { parseNativeCaptchaMessage, tagCaptchaMessage } from './messages'
import { sameCaptchaMessageSource, sameCaptchaPage } from './pageAddress'

/** One attempt of one captcha page: at most one ready, and at most one result or failure, ever leave it. */
export class CaptchaPage {
  private settled = false
  private ready = false

  constructor(
    private readonly url: string,
    private readonly attemptId: string,
    private readonly onMessage: (message: TaggedCaptchaMessage) => void,
    private readonly onLoadError: () => void,
  ) {}

  loaded = (address: string) => {
    if (this.ready || this.settled || !sameCaptchaPage(address, this.url)) return
    this.ready = true
    this.send({ event: 'ready' })
  }

  received = (text: unknown, source: string) => {
    if (this.settled || !sameCaptchaMessageSource(source, this.url, 'android')) return
    const message = parseNativeCaptchaMessage(text, this.attemptId)
    if (!message) return
    this.settled = true
    this.onMessage(message)
  }

  failed = () => {
    if (this.settled) return
    this.settled = true
    this.onLoadError()
  }

  private send = (message: CaptchaMessage) => this.onMessage(tagCaptchaMessage(message, this.attemptId))
}

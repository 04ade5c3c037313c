import { useEffect, useState, useSyncExternalStore } from 'react'

import { CaptchaDialog } from './CaptchaDialog'
import { LoginCaptcha } from './LoginCaptcha'

/** The captcha of one screen, which places `modal` above its own content. */
export const useLoginCaptcha = () => {
  const [captcha] = useState(() => new LoginCaptcha())
  const { request } = useSyncExternalStore(captcha.subscribe, captcha.getSnapshot, captcha.getSnapshot)
  useEffect(() => () => captcha.cancel(), [captcha])

  const modal = request && (
    <CaptchaDialog
      key={request.id}
      request={request}
      onCancel={captcha.cancel}
      onComplete={captcha.complete}
      onFailure={captcha.fail}
    />
  )
  return { captcha, modal }
}

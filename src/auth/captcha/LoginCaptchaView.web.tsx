import { useEffect, useRef, useState } from 'react'

import { CaptchaPage } from './CaptchaPage'
import type { LoginCaptchaViewProps } from './LoginCaptchaView'

/** A browser lets no script into a page of another origin, so the page in the frame tags its result itself. */
export const LoginCaptchaView = ({ url, requestId, onMessage, onLoadError }: LoginCaptchaViewProps) => {
  const frame = useRef<HTMLIFrameElement>(null)
  const [page] = useState(() => new CaptchaPage(url, requestId, onMessage, onLoadError))

  useEffect(() => {
    const receive = ({ source, origin, data }: MessageEvent) => {
      if (source === frame.current?.contentWindow) page.received(data, origin)
    }
    window.addEventListener('message', receive)
    return () => window.removeEventListener('message', receive)
  }, [page])

  return (
    <iframe
      ref={frame}
      title="安全验证"
      src={`${url}#${encodeURIComponent(requestId)}`}
      // A frame can't tell a page from an error page; the time limits end an attempt that never answers.
      onLoad={() => page.loaded(url)}
      style={{ flex: 1, border: 0 }}
    />
  )
}

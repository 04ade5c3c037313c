/*
 * Builds a one-button page whose outcome is settled before anyone presses: the caller passes the
 * result in, and the page's script only delivers it. The click hands the outcome to
 * PwCaptchaBridge when the window has one, and otherwise posts it to the parent window.
 */
import type { CaptchaResult } from '../families/verification'

/** Stands in for the real provider's page: one press, one result. In a frame the result goes to the parent window. */
export const captchaPage = ({ result, proof }: { result: CaptchaResult; proof: string }) => {
  // Whatever is neither 'success' nor 'disabled' ends as CAPTCHA_UNAVAILABLE. Only a success
  // carries the proof.
  const outcome =
    result === 'success'
      ? { type: 'success', captchaVerifyParam: proof }
      : { type: 'error', code: result === 'disabled' ? 'CAPTCHA_DISABLED' : 'CAPTCHA_UNAVAILABLE' }
  // The button is disabled at the first click, so one page delivers one result. The bridge
  // receives the outcome as it is; for the parent window its type moves to `event`, because `type`
  // there marks the message as a captcha one.
  return `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>安全验证</title>
<style>
  * { box-sizing: border-box }
  body { margin: 0; min-height: 100vh; display: grid; place-items: center; padding: 24px; background: #eef4ff;
         font-family: system-ui, "Noto Sans SC", sans-serif; color: #2b2450 }
  main { width: 100%; max-width: 340px; padding: 28px 24px; border-radius: 24px; background: #fff; text-align: center;
         box-shadow: 0 12px 32px rgba(74, 52, 181, .14) }
  h1 { margin: 0 0 8px; font-size: 20px }
  p { margin: 0 0 24px; font-size: 15px; line-height: 1.6; color: #6a6488 }
  button { width: 100%; height: 52px; border: 0; border-radius: 26px; font: inherit; font-size: 17px; font-weight: 600;
           color: #fff; background: #6950e8 }
  button:disabled { background: #2f9e6e }
</style>
<main>
  <h1>请完成安全验证</h1>
  <p>点一下按钮，确认是你本人在操作。</p>
  <button id="confirm">我不是机器人</button>
</main>
<script>
  const result = ${JSON.stringify(outcome)}
  const confirm = document.getElementById('confirm')
  confirm.addEventListener('click', () => {
    confirm.disabled = true
    confirm.textContent = '验证完成'
    if (window.PwCaptchaBridge) return window.PwCaptchaBridge.onResult(JSON.stringify(result))
    // The embedding page names its attempt in the fragment.
    const { type: event, ...rest } = result
    const requestId = decodeURIComponent(location.hash.slice(1))
    parent.postMessage(JSON.stringify({ type: 'pelwyn-captcha', requestId, event, ...rest }), '*')
  })
</script>
</html>`
}

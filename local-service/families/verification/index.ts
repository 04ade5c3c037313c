import { randomBytes } from 'node:crypto'
import { family, MINUTE, refuse, SECOND, type Input } from '../../kit'

export const SMS_CODE = '123456'
const SMS_VALID_MS = 5 * MINUTE
const PROOF_VALID_MS = 5 * MINUTE
const PHONE = /^1\d{10}$/
/** Generous, since journeys sign in again and again. */
const SMS_PER_MINUTE = 20

const RESULTS = ['success', 'unavailable', 'disabled'] as const
export type CaptchaResult = (typeof RESULTS)[number]

export interface Verification {
  /** Checks the captcha proof and sends a code to the phone. */
  sendSms(phone: string, input: Input): { expiresInSeconds: number }
  /** Whether this is the code that the phone got. A code stays good until it expires, since a reply may get lost. */
  isRight(phone: string, code: string): boolean
  /** What the captcha page reports next, with a fresh proof. */
  captcha(): { result: CaptchaResult; proof: string }
}

/** SMS codes and the captcha before them. */
export const verification = family<Verification>('verification', world => {
  const sent = new Map<string, { expiresAt: number; times: number[] }>()
  const proofs = new Map<string, number>()
  let enabled = false
  let result: CaptchaResult = 'success'

  const checkProof = (input: Input) => {
    if (!enabled) return
    if (!input.has('captchaVerifyParam')) refuse('CAPTCHA_REQUIRED', '请先完成安全验证')
    const proof = input.text('captchaVerifyParam', { max: 16_384 })
    const expiresAt = proofs.get(proof) ?? refuse('CAPTCHA_INVALID', '安全验证未通过，请重试')
    proofs.delete(proof)
    if (expiresAt < Date.now()) refuse('CAPTCHA_EXPIRED', '安全验证已过期，请重试')
  }

  const sendSms = (phone: string, input: Input) => {
    if (!PHONE.test(phone)) refuse('INVALID_ARGUMENT', '请输入正确的手机号')
    checkProof(input)
    const recent = (sent.get(phone)?.times ?? []).filter(time => time > Date.now() - 60 * SECOND)
    if (recent.length >= SMS_PER_MINUTE) refuse('RATE_LIMITED', '验证码发送过于频繁，请稍后再试')
    sent.set(phone, { expiresAt: world.clock.now() + SMS_VALID_MS, times: [...recent, Date.now()] })
    return { expiresInSeconds: SMS_VALID_MS / SECOND }
  }

  return {
    routes: {
      'GET /api/v1/auth/captcha/config': () => ({
        enabled,
        provider: 'ALIYUN',
        architecture: 'V3',
        region: 'cn',
        prefix: enabled ? 'pelwyn' : null,
        sceneId: enabled ? 'sms-local' : null,
      }),
      'POST /api/v1/auth/sms/send': ({ input }) => {
        input.text('deviceId')
        return sendSms(input.text('phone'), input)
      },
    },
    switches: {
      sms: input => ({ code: sent.has(input.text('phone')) ? SMS_CODE : null }),
      captcha: input => {
        if (input.has('enabled')) enabled = input.flag('enabled')
        if (input.has('result')) result = input.oneOf('result', RESULTS)
        return { enabled, result }
      },
    },
    api: {
      sendSms,
      isRight: (phone, code) => code === SMS_CODE && (sent.get(phone)?.expiresAt ?? 0) > world.clock.now(),
      captcha: () => {
        const proof = randomBytes(24).toString('base64url')
        proofs.set(proof, Date.now() + PROOF_VALID_MS)
        return { result, proof }
      },
    },
  }
})

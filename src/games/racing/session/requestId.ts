import { codedError } from '#/core/journal/codedError'
import { secureRandom, type SecureRandom } from '#/platform/secureRandom'

const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i

const fromBytes = (fill: (bytes: Uint8Array) => void) => {
  const bytes = new Uint8Array(16)
  fill(bytes)
  bytes[6] = ((bytes[6] ?? 0) & 0x0f) | 0x40
  bytes[8] = ((bytes[8] ?? 0) & 0x3f) | 0x80
  const digits = Array.from(bytes, byte => byte.toString(16).padStart(2, '0')).join('')
  return digits.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-')
}

/** The number of a bet: a random UUID from the first source that works. What could be guessed or repeated is never used. */
export const createVuzaRequestId = ({ nativeUuid, randomUuid, fill }: SecureRandom = secureRandom()): string => {
  for (const make of [nativeUuid, randomUuid, fill && (() => fromBytes(fill))]) {
    try {
      const id: unknown = make?.()
      if (typeof id === 'string' && UUID.test(id)) return id.toLowerCase()
    } catch {
      // The next source may work.
    }
  }
  throw codedError('SECURE_RANDOM_UNAVAILABLE', '当前环境无法生成安全请求标识，请更新浏览器或重新打开应用')
}

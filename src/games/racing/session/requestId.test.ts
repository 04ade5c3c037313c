/*
 * Checks the order in which the sources of a request id are tried, the lower-case result, and the
 * error when none of them works.
 */
import { createVuzaRequestId } from './requestId'

const uuid = '0F9B2C6E-5A3D-4E7F-8A1B-2C3D4E5F6071'

test('takes the first safe source that works', () => {
  const broken = () => {
    throw new Error('missing')
  }
  expect(createVuzaRequestId({ nativeUuid: () => uuid })).toBe(uuid.toLowerCase())
  expect(createVuzaRequestId({ nativeUuid: broken, randomUuid: () => uuid })).toBe(uuid.toLowerCase())
  // 'guess' fails the UUID pattern, so the bytes are used. Of sixteen times 255, byte 6 becomes 4f
  // and byte 8 becomes bf, which mark version and variant.
  expect(createVuzaRequestId({ nativeUuid: () => 'guess', fill: bytes => void bytes.fill(255) })).toBe(
    'ffffffff-ffff-4fff-bfff-ffffffffffff',
  )
  expect(() => createVuzaRequestId({ nativeUuid: broken })).toThrow('当前环境无法生成安全请求标识')
})

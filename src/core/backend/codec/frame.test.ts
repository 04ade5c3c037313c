/*
 * Exercises encodeFrame and decodeFrame under one small protocol: sent text is framed and read
 * back, and hand-built frames are fed to the decoder. The limits are small enough to hit exactly,
 * and a case changes one by spreading a new value over the shared protocol. Header bytes are
 * written out as literals, so a change of the wire layout fails here even when both directions
 * still agree.
 */
import { deflate, gzip } from 'pako'

import { decodeFrame, encodeFrame, type WebsocketProtocol } from './frame'

const protocol: WebsocketProtocol = {
  wireVersion: 2,
  compressions: ['gzip'],
  compressionThresholdBytes: 100,
  compressionMinSavingPercent: 10,
  maxDecompressedBytes: 200_000,
  maxWireMessageBytes: 100_000,
}
const frameOf = (flag: number, codec: number, payload: Uint8Array) =>
  Uint8Array.from([0x5a, 0x51, 2, flag, codec, ...payload])

test('a frame is compressed from the threshold on, when that saves enough', () => {
  // The character takes three bytes in UTF-8, below the threshold of 100, so both marks are 0 and
  // the text follows unpacked.
  expect([...encodeFrame('糖', protocol)]).toEqual([0x5a, 0x51, 2, 0, 0, 0xe7, 0xb3, 0x96])
  const text = 'a'.repeat(100)
  const packed = encodeFrame(text, protocol)
  expect([...packed.subarray(0, 5)]).toEqual([0x5a, 0x51, 2, 1, 1])
  expect(decodeFrame(packed, protocol)).toBe(text)

  // The text is 100 bytes long, so the bytes saved are also the percentage, and the two cases
  // below can sit exactly on the limit and 0.1 above it.
  const saving = 100 - (packed.length - 5)
  const flag = (change: Partial<WebsocketProtocol>, sent = text) => encodeFrame(sent, { ...protocol, ...change })[3]
  expect(flag({}, 'a'.repeat(99))).toBe(0)
  expect(flag({ compressionMinSavingPercent: saving })).toBe(1)
  expect(flag({ compressionMinSavingPercent: saving + 0.1 })).toBe(0)
  expect(flag({ compressions: [] })).toBe(0)
})

test('a command over a limit is never framed', () => {
  const refused = expect.objectContaining({ message: '实时请求超过允许大小', code: 'PROTOCOL_ERROR' })
  expect(() => encodeFrame('a'.repeat(200_001), protocol)).toThrow(refused)
  // With compression off, 99,996 bytes and the 5 of the header make 100,001, one over the frame
  // limit.
  expect(() => encodeFrame('a'.repeat(99_996), { ...protocol, compressions: [] })).toThrow(refused)
})

test('an inflated text may fill the cap, and not a byte more', () => {
  const full = frameOf(1, 1, gzip('a'.repeat(200_000)))
  expect(decodeFrame(full, protocol)).toHaveLength(200_000)
  expect(() => decodeFrame(full, { ...protocol, maxDecompressedBytes: 199_999 })).toThrow('实时消息超过允许大小')
})

const packed = gzip('{"code":"000000"}')
// A gzip stream ends in 8 bytes of checksum and length: cutting 8 removes just those, cutting 9
// also takes the last byte of the compressed data. Byte 14 lies behind the 10-byte gzip header, so
// flipping it damages the data itself.
test.each([
  ['too short', Uint8Array.of(0x5a, 0x51, 2, 0), '实时消息格式错误'],
  ['of another version', Uint8Array.of(0x5a, 0x51, 3, 0, 0), '实时消息协议不匹配'],
  ['too long', frameOf(0, 0, new Uint8Array(99_996)), '实时消息协议不匹配'],
  ['with one mark of compression', frameOf(1, 0, packed), '实时消息压缩标记无效'],
  ['with unknown marks', frameOf(2, 2, packed), '实时消息压缩标记无效'],
  ['cut off', frameOf(1, 1, packed.subarray(0, -9)), '实时消息解压失败'],
  ['without its checksum', frameOf(1, 1, packed.subarray(0, -8)), '实时消息解压失败'],
  [
    'damaged',
    frameOf(
      1,
      1,
      packed.map((byte, at) => (at === 14 ? byte ^ 0xff : byte)),
    ),
    '实时消息解压失败',
  ],
  ['compressed but empty', frameOf(1, 1, new Uint8Array()), '实时消息解压失败'],
  ['of another compression', frameOf(1, 1, deflate('{}')), '实时消息解压失败'],
])('a frame %s is refused', (_, frame, message) => {
  expect(() => decodeFrame(frame, protocol)).toThrow(expect.objectContaining({ message, code: 'PROTOCOL_ERROR' }))
})

/*
 * Packs JSON text into binary frames and reads them back. Five bytes lead: two fixed ones, the
 * wire version, then flag and codec, which are both 1 for gzip and both 0 for plain text.
 */
import { gunzipSync, gzipSync } from 'node:zlib'
import { WIRE_PROTOCOL } from '../kit'

const HEADER = [0x5a, 0x51, WIRE_PROTOCOL.wireVersion]

export const writeFrame = (json: string): Buffer => {
  const plain = Buffer.from(json)
  if (plain.length >= WIRE_PROTOCOL.compressionThresholdBytes) {
    const packed = gzipSync(plain, { level: 1 })
    // 2000 bytes packed into 1700 save 15 percent and go out packed; 1900 would save 5, so the
    // plain text is sent.
    const saving = (1 - packed.length / plain.length) * 100
    if (saving >= WIRE_PROTOCOL.compressionMinSavingPercent)
      return Buffer.concat([Buffer.from([...HEADER, 1, 1]), packed])
  }
  return Buffer.concat([Buffer.from([...HEADER, 0, 0]), plain])
}

/** Throws when the bytes are no frame of ours. */
export const readFrame = (frame: Buffer): string => {
  const [flag, codec] = [frame[3], frame[4]]
  if (frame.length < 5 || HEADER.some((byte, at) => frame[at] !== byte) || flag !== codec || Number(flag) > 1) {
    throw new Error('Not a frame')
  }
  const payload = frame.subarray(5)
  // The limit makes gunzip throw instead of unpacking a small frame into a huge text.
  const json = flag === 1 ? gunzipSync(payload, { maxOutputLength: WIRE_PROTOCOL.maxDecompressedBytes }) : payload
  return json.toString('utf8')
}

/*
 * Packs and unpacks gzip payloads with pako, with a cap on the unpacked size. Output is counted
 * chunk by chunk while it is inflated, so an oversized payload is given up early.
 */
import { gzip, Inflate } from 'pako'

import { BackendError } from '../errors'

/**
 * For zlib, 15 is the largest window and 16 more demands a gzip wrapper.
 */
const GZIP_ONLY = 31

/** Inflates one gzip payload and stops as soon as the output outgrows the cap. */
export const decodeCompressed = (payload: Uint8Array, maxBytes: number): Uint8Array => {
  const chunks: Uint8Array[] = []
  let length = 0
  const inflater = new Inflate({ windowBits: GZIP_ONLY })
  inflater.onData = chunk => {
    length += chunk.length
    if (length > maxBytes) throw new BackendError('实时消息超过允许大小', 'PROTOCOL_ERROR')
    chunks.push(chunk)
  }
  inflater.onEnd = () => {}
  inflater.push(payload, true)
  // Input that is cut short may raise no error, so the stream must also have reached its end.
  if (inflater.err || !inflater.ended) throw new BackendError('实时消息解压失败', 'PROTOCOL_ERROR')

  const [only] = chunks
  if (only && chunks.length === 1) return only
  const bytes = new Uint8Array(length)
  let offset = 0
  for (const chunk of chunks) {
    bytes.set(chunk, offset)
    offset += chunk.length
  }
  return bytes
}

export const compress = (bytes: Uint8Array): Uint8Array => gzip(bytes, { level: 1 })

/*
 * Wraps a command's JSON text in a binary frame and unwraps received ones. Sending encodes to
 * UTF-8, compresses if that pays, then writes the header; receiving checks the header before it
 * touches the payload. Both ways hold the text and the whole frame to separate limits, and a
 * breach throws an error with the code PROTOCOL_ERROR.
 */
import { BackendError, NotSentError } from '../errors'
import { compress, decodeCompressed } from './gzip'

/** The realtime parameters that the server sets with discovery. */
export interface WebsocketProtocol {
  wireVersion: number
  compressions: readonly string[]
  compressionThresholdBytes: number
  compressionMinSavingPercent: number
  /** Largest JSON text, both ways. */
  maxDecompressedBytes: number
  /** Largest whole frame, both ways. */
  maxWireMessageBytes: number
  heartbeatIntervalSeconds?: number
  idleTimeoutSeconds?: number
}

/**
 * The third byte is the wire version, so a frame of another version fails the same comparison as
 * foreign data.
 */
const MAGIC = [0x5a, 0x51, 0x02] as const
const HEADER_BYTES = 5

const protocolError = (message: string) => new BackendError(message, 'PROTOCOL_ERROR')

/** The command never left the device. */
export class CommandTooLargeError extends NotSentError {
  constructor() {
    super('实时请求超过允许大小', 'PROTOCOL_ERROR')
  }
}

/**
 * Returns the very array it was given when it doesn't compress; encodeFrame tells the two outcomes
 * apart by that identity.
 */
const packPayload = (json: Uint8Array, protocol: WebsocketProtocol) => {
  if (!protocol.compressions.includes('gzip') || json.length < protocol.compressionThresholdBytes) return json
  const packed = compress(json)
  // From 200 bytes to 150 saves 25 percent; output larger than the input gives a negative number.
  const savingPercent = ((json.length - packed.length) / json.length) * 100
  return savingPercent >= protocol.compressionMinSavingPercent ? packed : json
}

/** One binary message: magic, wire version, compressed flag, codec, then the command's JSON text. */
export const encodeFrame = (text: string, protocol: WebsocketProtocol): Uint8Array<ArrayBuffer> => {
  const json = new TextEncoder().encode(text)
  // Counted in UTF-8 bytes and before compression, because the receiver's cap applies to the
  // inflated text.
  if (json.length > protocol.maxDecompressedBytes) throw new CommandTooLargeError()
  const payload = packPayload(json, protocol)
  const flag = payload === json ? 0 : 1
  const frame = new Uint8Array(HEADER_BYTES + payload.length)
  if (frame.length > protocol.maxWireMessageBytes) throw new CommandTooLargeError()
  frame.set([...MAGIC, flag, flag])
  frame.set(payload, HEADER_BYTES)
  return frame
}

const unpackPayload = (frame: Uint8Array, { maxDecompressedBytes }: WebsocketProtocol) => {
  const payload = frame.subarray(HEADER_BYTES)
  const [, , , flag, codec] = frame
  if (flag === 1 && codec === 1) return decodeCompressed(payload, maxDecompressedBytes)
  // Mixed marks such as 1 and 0 end up here too, so only 0/0 and 1/1 pass.
  if (flag !== 0 || codec !== 0) throw protocolError('实时消息压缩标记无效')
  if (payload.length > maxDecompressedBytes) throw protocolError('实时消息超过允许大小')
  return payload
}

/** The JSON text of one received frame. */
export const decodeFrame = (frame: Uint8Array, protocol: WebsocketProtocol): string => {
  // Must come first: a shorter frame could match the magic and still lack its marks.
  if (frame.length < HEADER_BYTES) throw protocolError('实时消息格式错误')
  if (frame.length > protocol.maxWireMessageBytes || MAGIC.some((byte, index) => frame[index] !== byte)) {
    throw protocolError('实时消息协议不匹配')
  }
  return new TextDecoder().decode(unpackPayload(frame, protocol))
}

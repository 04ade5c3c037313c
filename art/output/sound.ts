import { createOggEncoder } from 'wasm-media-encoders'

import { rate } from '../sounds/instruments'
import type { Take } from '../sounds/take'

const biquad = ([b0, b1, b2, a1, a2]: readonly [number, number, number, number, number]) => {
  let [x1, x2, y1, y2] = [0, 0, 0, 0]
  return (x: number) => {
    const y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2
    ;[x2, x1, y2, y1] = [x1, x, y1, y]
    return y
  }
}

/** How loud a piece is to the ear, in LUFS (ITU-R BS.1770, ungated: our loops have no silence). */
const loudness = (channels: Float32Array[]) => {
  const power = channels.map(channel => {
    const shelf = biquad([1.5308412, -2.6509799, 1.169079, -1.6636551, 0.7125954])
    const pass = biquad([1, -2, 1, -1.9891696, 0.9891991])
    return channel.reduce((sum, value) => sum + pass(shelf(value)) ** 2, 0) / channel.length
  })
  return -0.691 + 10 * Math.log10(power.reduce((sum, value) => sum + value, 0))
}

const level = (decibels: number) => 10 ** (decibels / 20)

/** A loop as Ogg Vorbis, which alone starts anew without a gap. */
export const vorbis = async ({ left, right }: Take) => {
  const gain = level(-18 - loudness([left, right]))
  // Above half of full level peaks are rounded off, so that none clips.
  const rounded = (value: number) => {
    const loud = Math.abs(value * gain)
    return Math.sign(value) * (loud < 0.5 ? loud : 0.5 + 0.42 * Math.tanh((loud - 0.5) / 0.42))
  }
  const encoder = await createOggEncoder()
  encoder.configure({ channels: 2, sampleRate: rate, vbrQuality: 3, oggSerialNo: 1 })
  const parts = [Buffer.from(encoder.encode([left.map(rounded), right.map(rounded)]))]
  parts.push(Buffer.from(encoder.finalize()))
  return Buffer.concat(parts)
}

/** A cue as a mono WAV of 16 bits whose highest peak has this level. */
export const wav = ({ left, right }: Take, peak = -3) => {
  const mono = left.map((value, i) => value + (right[i] ?? 0))
  const gain = (level(peak) * 32767) / mono.reduce((most, value) => Math.max(most, Math.abs(value)), 0)
  const file = Buffer.alloc(44 + 2 * mono.length)
  file.write('RIFF', 0)
  file.writeUInt32LE(file.length - 8, 4)
  file.write('WAVEfmt ', 8)
  file.writeUInt32LE(16, 16)
  file.writeUInt16LE(1, 20)
  file.writeUInt16LE(1, 22)
  file.writeUInt32LE(rate, 24)
  file.writeUInt32LE(2 * rate, 28)
  file.writeUInt16LE(2, 32)
  file.writeUInt16LE(16, 34)
  file.write('data', 36)
  file.writeUInt32LE(2 * mono.length, 40)
  mono.forEach((value, i) => file.writeInt16LE(Math.round(value * gain), 44 + 2 * i))
  return file
}

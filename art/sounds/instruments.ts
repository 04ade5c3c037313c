import { scatter } from '../kit/svg'

export const rate = 44100

/** A sound of this length, sample by sample over its seconds. */
const shaped = (seconds: number, sample: (t: number, i: number) => number) => {
  const length = Math.round(seconds * rate)
  const tail = Math.min(length, 400)
  return Float32Array.from({ length }, (_, i) => sample(i / rate, i) * Math.min(1, (length - i) / tail))
}

const wave = (frequency: number, t: number) => Math.sin(2 * Math.PI * frequency * t)
const noise = (seed: string) => {
  const random = scatter(seed)
  return () => random() * 2 - 1
}

/** Lets one band of a sound through; the centre may move with time. */
const band = (centre: (t: number) => number, width: number) => {
  let low = 0
  let middle = 0
  return (input: number, t: number) => {
    const part = 2 * Math.sin((Math.PI * Math.min(centre(t), 9000)) / rate)
    low += part * middle
    middle += part * (input - low - width * middle)
    return middle * width
  }
}

const semitones: Record<string, number> = { C: -9, D: -7, E: -5, F: -4, G: -2, A: 0, B: 2 }
/** The frequency of a note such as F#4; A4 is 440. */
export const pitch = (note: string) => {
  const [, name = 'A', sharp, octave = '4'] = note.match(/^([A-G])(#?)(\d)$/) ?? []
  return 440 * 2 ** ((semitones[name] ?? 0) / 12 + (sharp ? 1 / 12 : 0) + Number(octave) - 4)
}

type Partials = readonly (readonly [ratio: number, level: number, fade: number])[]
const struck = (frequency: number, seconds: number, partials: Partials, attack = 0.0015) =>
  shaped(
    seconds,
    t =>
      Math.min(1, t / attack) *
      partials.reduce((sum, [ratio, level, fade]) => sum + level * Math.exp(-t * fade) * wave(frequency * ratio, t), 0),
  )

/** A marimba of glass. */
export const marimba = (frequency: number, seconds = 1.1) =>
  struck(frequency, seconds, [
    [1, 0.62, 4.6],
    [2.005, 0.1, 7],
    [3.93, 0.2, 13],
    [9.2, 0.07, 42],
  ])

export const bell = (frequency: number, seconds = 2) =>
  struck(frequency, seconds, [
    [1, 0.5, 2.6],
    [2.004, 0.26, 3.6],
    [2.98, 0.2, 4.8],
    [4.12, 0.12, 7],
    [5.43, 0.08, 10],
  ])

export const gong = (frequency: number, seconds: number) =>
  struck(
    frequency,
    seconds,
    [
      [1, 0.5, 2.4],
      [1.48, 0.3, 3],
      [1.52, 0.3, 3.2],
      [2.37, 0.24, 4.5],
      [3.13, 0.16, 6],
      [4.49, 0.1, 9],
    ],
    0.012,
  )

/** A plucked string; `fade` below 1 damps it: 0.985 is pizzicato, 0.997 rings. */
export const pluck = (frequency: number, seconds = 0.7, fade = 0.985, bright = 0.5) => {
  const random = noise(`pluck ${frequency}`)
  const period = rate / frequency - 0.5
  const length = Math.floor(period)
  const rest = period - length
  const turn = (1 - rest) / (1 + rest)
  let soft = 0
  const pull = Float32Array.from({ length: length + 1 }, () => (soft += bright * (random() - soft)))
  // A string has no level of its own: what remains would hum on below all tones.
  const middle = pull.reduce((sum, value) => sum + value, 0) / pull.length
  const string = pull.map(value => value - middle)
  let at = 0
  let last = 0
  let before = 0
  return shaped(seconds, () => {
    const now = string[at] ?? 0
    const next = string[(at + 1) % string.length] ?? 0
    const mean = fade * 0.5 * (now + next)
    // An all-pass filter gives the part of a sample that the string is longer than its buffer.
    last = turn * (mean - last) + before
    before = mean
    string[at] = last
    at = (at + 1) % string.length
    return now * 1.4
  })
}

/** A drum of felt: its tone falls as it fades. */
export const drum = (frequency: number, seconds = 0.5, soft = 0.12) => {
  const random = noise(`drum ${frequency}`)
  const skin = band(() => frequency * 7, 0.7)
  return shaped(
    seconds,
    t =>
      Math.min(1, t / 0.003) *
      (Math.exp((-t * 4.5) / seconds) *
        0.85 *
        Math.sin(2 * Math.PI * frequency * (t + 0.022 * (1 - Math.exp(-t * 38)))) +
        soft * 5 * Math.exp(-t * 60) * skin(random(), t)),
  )
}

/** Breath, wind and brushes: a band of noise that swells until `peak` and moves from one height to another. */
export const breath = (seconds: number, from: number, to: number, peak = 0.3, width = 0.5) => {
  const random = noise(`breath ${seconds} ${from}`)
  const filter = band(t => from * (to / from) ** (t / seconds), width)
  return shaped(seconds, t => {
    const part = t / seconds
    const swell = part < peak ? (part / peak) ** 2 : ((1 - part) / (1 - peak)) ** 2
    return 2.2 * swell * filter(random(), t)
  })
}

/** Something hard that breaks: grains of noise, dense at first. */
export const crunch = (seconds: number) => {
  const random = noise(`crunch ${seconds}`)
  const filter = band(() => 2600, 0.8)
  let grain = 0
  return shaped(seconds, t => {
    if (random() > 0.9965 + 0.003 * (t / seconds)) grain = 1
    grain *= 0.992
    return 2.4 * Math.exp((-t * 3.2) / seconds) * filter(random() * grain, t)
  })
}

/** A tone that slides from one height to another. */
export const slide = (from: number, to: number, seconds: number) => {
  let phase = 0
  return shaped(seconds, t => {
    phase += (2 * Math.PI * from * (to / from) ** (t / seconds)) / rate
    const swell = Math.min(1, t / 0.02) * (1 - t / seconds) ** 1.4
    return 0.6 * swell * (Math.sin(phase) + 0.22 * Math.sin(2 * phase) + 0.08 * Math.sin(3 * phase))
  })
}

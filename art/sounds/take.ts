import { pitch, rate } from './instruments'

type Voice = (frequency: number) => Float32Array

/** The room in which everything is played: four echoes for each ear and two filters that blur them. */
const room = (input: Float32Array, shift: number, loops: boolean) => {
  const delayed = (length: number, step: (old: number, now: number) => [keep: number, out: number]) => {
    const line = new Float32Array(length)
    let at = 0
    return (now: number) => {
      const [keep, out] = step(line[at] ?? 0, now)
      line[at] = keep
      at = (at + 1) % length
      return out
    }
  }
  const echoes = [1117, 1237, 1361, 1499].map(length => {
    let dull = 0
    return delayed(length + shift, (old, now) => {
      dull += 0.55 * (old - dull)
      return [now + dull * 0.76, old]
    })
  })
  const blurs = [225, 556].map(length => delayed(length + shift, (old, now) => [now + old * 0.5, old - now * 0.5]))
  const output = new Float32Array(input.length)
  // A loop is played twice: the second time the room still rings from its end.
  for (let pass = loops ? 0 : 1; pass < 2; pass++)
    for (let i = 0; i < input.length; i++) {
      const now = (input[i] ?? 0) * 0.25
      output[i] = blurs.reduce(
        (sound, blur) => blur(sound),
        echoes.reduce((sum, echo) => sum + echo(now), 0),
      )
    }
  return output
}

/** What is played together. In a loop, notes that reach over the end sound on at its start. */
export class Take {
  readonly left: Float32Array
  readonly right: Float32Array

  constructor(
    seconds: number,
    private readonly loops = false,
  ) {
    this.left = new Float32Array(Math.round(seconds * rate))
    this.right = new Float32Array(this.left.length)
  }

  /** `side` goes from -1 at the left to 1 at the right. */
  add(at: number, sound: Float32Array, level = 1, side = 0) {
    const start = Math.round(at * rate)
    const [left, right] = [level * Math.sqrt((1 - side) / 2), level * Math.sqrt((1 + side) / 2)]
    for (let i = 0; i < sound.length; i++) {
      const place = this.loops ? (start + i) % this.left.length : start + i
      if (place >= this.left.length) break
      this.left[place] = (this.left[place] ?? 0) + (sound[i] ?? 0) * left
      this.right[place] = (this.right[place] ?? 0) + (sound[i] ?? 0) * right
    }
    return this
  }

  /** Plays notes written as words: a dot is a rest, A3+C4 sounds together. `when` gives the second of each step. */
  play(notes: string, when: (step: number) => number, voice: Voice, level = 1, side = 0) {
    const sounds = new Map<string, Float32Array>()
    const steps = notes.split(/[\s|]+/).filter(Boolean)
    steps.forEach((step, i) => {
      if (step === '.') return
      for (const note of step.split('+')) {
        const sound = sounds.get(note) ?? voice(pitch(note))
        sounds.set(note, sound)
        this.add(when(i), sound, level, side)
      }
    })
    return this
  }

  /** Everything as it sounds in the room. */
  inRoom(wet = 0.2) {
    for (const [channel, shift] of [
      [this.left, 0],
      [this.right, 23],
    ] as const)
      room(channel, shift, this.loops).forEach((echo, i) => (channel[i] = (channel[i] ?? 0) + wet * echo))
    return this
  }
}

import type { GameRuntimeTrack } from './scene'

const eased = (part: number, easing: GameRuntimeTrack['easing']) => {
  if (easing === 'easeOut') return 1 - (1 - part) ** 2
  if (easing === 'easeInOut') return part < 0.5 ? 2 * part ** 2 : 1 - (2 - 2 * part) ** 2 / 2
  return part
}

/** The value of a track so many milliseconds after its timeline's start; before it the first value holds, after it the last. */
export const sampleGameRuntimeTrack = ({ keyframes, easing }: GameRuntimeTrack, t: number): number => {
  let from = 0
  let to = keyframes.length - 1
  while (from < to) {
    const middle = (from + to) >> 1
    if ((keyframes[middle]?.atMs ?? 0) >= t) to = middle
    else from = middle + 1
  }
  const next = keyframes[from]
  const before = keyframes[from - 1]
  if (!next) return 0
  if (!before || t >= next.atMs) return next.value
  const part = (t - before.atMs) / (next.atMs - before.atMs)
  return before.value + (next.value - before.value) * eased(part, easing)
}

/*
 * Drives a displayed number toward its target with animation frames, keeping the last shown number
 * in a ref. A new target in mid-rise therefore continues from what is on screen, not from the old
 * target.
 */
import { useEffect, useRef, useState } from 'react'

import { useReducedMotion } from '#/ui/feedback/useReducedMotion'

const RISE_MS = 900

const easeOut = (share: number) => 1 - (1 - share) ** 3

/** Counts up to a value that has risen while the user looks; every other change shows at once. */
export const useRisingNumber = (value: number | null): number | null => {
  const reduced = useReducedMotion()
  const shown = useRef(value)
  const [risen, setRisen] = useState(value)

  useEffect(() => {
    const from = shown.current
    const show = (next: number | null) => {
      shown.current = next
      setRisen(next)
    }
    let frame = 0
    let start: number | null = null
    // From 100 to 200, the eased share after 450 ms is 0.875 and 188 shows; the last frame sets
    // the exact value.
    const step = (now: number) => {
      if (start === null) start = now
      const share = Math.min(1, (now - start) / RISE_MS)
      const canRise = !reduced && from !== null && value !== null && value > from
      show(canRise && share < 1 ? Math.round(from + (value - from) * easeOut(share)) : value)
      if (canRise && share < 1) frame = requestAnimationFrame(step)
    }
    if (from !== value) frame = requestAnimationFrame(step)
    return () => cancelAnimationFrame(frame)
  }, [value, reduced])

  return risen
}

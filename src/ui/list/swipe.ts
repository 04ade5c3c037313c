/**
 * Judges a touch by how far it has come from its start, which the caller keeps in a `Swipe`. The
 * three checks share no state: isLost rules a touch out, shouldCapture claims it, and swipeTarget
 * gives the value to turn to.
 */
const EDGE = 24
const CAPTURE = 24
const SWITCH = 48
const DRIFT = 12
const STEEPNESS = 1.6

export interface Swipe<Value> {
  ignored: boolean
  selected: Value
  x: number
  y: number
}

interface TouchPoint {
  x: number
  y: number
  fingers: number
}

/**
 * With 30 across, 18 down still passes (30 > 28.8), but 19 down does not (30.4).
 */
const isSideways = (dx: number, dy: number, least: number) =>
  Math.abs(dx) >= least && Math.abs(dx) > STEEPNESS * Math.abs(dy)

/**
 * A move to the left gives the following value. An unknown `selected` must stop here, or -1 + 1
 * would give the first value.
 */
export const neighbour = <Value>(values: readonly Value[], selected: Value, dx: number): Value | undefined => {
  const place = values.indexOf(selected)
  return place < 0 ? undefined : values[place + (dx < 0 ? 1 : -1)]
}

/** Whether a touch has turned out to be a tap, a scroll or a gesture of the system. */
export const isLost = (swipe: Swipe<unknown>, { x, y, fingers }: TouchPoint, windowWidth: number) => {
  const dx = Math.abs(x - swipe.x)
  const dy = Math.abs(y - swipe.y)
  const fromEdge = swipe.x < EDGE || swipe.x > windowWidth - EDGE
  return fingers > 1 || fromEdge || (dy > DRIFT && dy >= dx / STEEPNESS)
}

export const shouldCapture = <Value>(
  swipe: Swipe<Value>,
  { x, y }: TouchPoint,
  values: readonly Value[],
  selected: Value,
) =>
  !swipe.ignored &&
  isSideways(x - swipe.x, y - swipe.y, CAPTURE) &&
  neighbour(values, selected, x - swipe.x) !== undefined

export const swipeTarget = <Value>(
  swipe: Swipe<Value>,
  { x, y }: Omit<TouchPoint, 'fingers'>,
  values: readonly Value[],
  selected: Value,
) =>
  swipe.ignored || swipe.selected !== selected || !isSideways(x - swipe.x, y - swipe.y, SWITCH)
    ? undefined
    : neighbour(values, selected, x - swipe.x)

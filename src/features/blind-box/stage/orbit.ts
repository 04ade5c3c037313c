/** The stage is drawn on 400 × 274 and shown at any width. */
export const STAGE = { width: 400, height: 274 }
/** The path of the sparks around the box, an ellipse on the drawing. */
export const ORBIT = { x: 200, y: 133, rx: 142, ry: 35, tilt: -14 }

const SAMPLES = 48

/** Where a spark stands over one round, for a value that runs from 0 to 1 at an even pace. `phase` is its start. */
export const orbitPath = (phase: number, stageWidth: number) => {
  const scale = stageWidth / STAGE.width
  const tilt = (ORBIT.tilt * Math.PI) / 180
  const inputRange = Array.from({ length: SAMPLES + 1 }, (_, sample) => sample / SAMPLES)
  const along = (at: (x: number, y: number) => number) => ({
    inputRange,
    outputRange: inputRange.map(turn => {
      const angle = 2 * Math.PI * (turn + phase)
      return at(ORBIT.rx * Math.cos(angle), ORBIT.ry * Math.sin(angle))
    }),
  })
  return {
    x: along((x, y) => (x * Math.cos(tilt) - y * Math.sin(tilt)) * scale),
    y: along((x, y) => (x * Math.sin(tilt) + y * Math.cos(tilt)) * scale),
    // Behind the box it fades.
    opacity: along((_, y) => 0.4 + 0.3 * (1 + y / ORBIT.ry)),
  }
}

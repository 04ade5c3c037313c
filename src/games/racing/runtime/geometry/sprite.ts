import type { SpriteNode } from '../scene'

/** The corners of what a sprite shows of its texture at a time, from the upper left one clockwise. */
export const textureCorners = (
  { sourceX = 0, sourceY = 0, sourceWidth, sourceHeight, frameRow = 0, animation }: SpriteNode,
  timeMs: number,
): Float32Array => {
  const { columns = 1, rows = 1, frameCount = 1, fps = 0, startFrame = 0 } = animation ?? {}
  const column = (startFrame + Math.floor((Math.max(0, timeMs) * fps) / 1000)) % frameCount
  const row = Math.min(rows - 1, Math.max(0, Math.floor(frameRow)))
  const width = (sourceWidth ?? 1 - sourceX) / columns
  const height = (sourceHeight ?? 1 - sourceY) / rows
  const [left, top] = [sourceX + column * width, sourceY + row * height]
  const [right, bottom] = [left + width, top + height]
  return Float32Array.of(left, top, right, top, right, bottom, left, bottom)
}

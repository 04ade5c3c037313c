/** The games are drawn on a canvas of this many units; every position on it is one of them. */
export const DESIGN_WIDTH = 1080
export const DESIGN_HEIGHT = 2400

export interface Insets {
  top: number
  right: number
  bottom: number
  left: number
}

/** Where the canvas lies on the screen, in dp; a unit of the canvas is `scale` dp wide. */
export interface CanvasFrame {
  scale: number
  width: number
  height: number
  left: number
  top: number
}

export interface BackgroundTile extends Omit<CanvasFrame, 'scale'> {
  key: string
  /** -1 for a mirrored copy. */
  scaleX: 1 | -1
  scaleY: 1 | -1
}

/** The largest canvas that fits into the safe area, in its middle. */
export const fitVodCanvas = (width: number, height: number, insets: Insets): CanvasFrame => {
  const availableWidth = Math.max(1, width - insets.left - insets.right)
  const availableHeight = Math.max(1, height - insets.top - insets.bottom)
  const scale = Math.min(availableWidth / DESIGN_WIDTH, availableHeight / DESIGN_HEIGHT)
  const frame = { width: DESIGN_WIDTH * scale, height: DESIGN_HEIGHT * scale }
  return {
    ...frame,
    scale,
    left: insets.left + (availableWidth - frame.width) / 2,
    top: insets.top + (availableHeight - frame.height) / 2,
  }
}

const from = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, at) => first + at)

/** Mirrored copies of the canvas all around it, so that its picture goes on to the edges of the screen. */
export const vodBackgroundTiles = (width: number, height: number, frame: CanvasFrame): BackgroundTile[] => {
  const cover = (size: number, start: number, tile: number) =>
    from(Math.floor(-start / tile), Math.ceil((size - start) / tile) - 1)
  const columns = cover(width, frame.left, frame.width)
  return cover(height, frame.top, frame.height).flatMap(row =>
    columns
      .filter(column => row !== 0 || column !== 0)
      .map(column => ({
        key: `${column}:${row}`,
        left: frame.left + column * frame.width,
        top: frame.top + row * frame.height,
        width: frame.width,
        height: frame.height,
        scaleX: column % 2 ? -1 : 1,
        scaleY: row % 2 ? -1 : 1,
      })),
  )
}

/** How far, in units, a touch may miss a control so that at least `minimum` dp take it each way. */
export const vodHitSlop = (width: number, height: number, scale: number, minimum = 44): Insets => {
  const side = minimum / Math.max(0.001, scale)
  const across = Math.max(0, (side - width) / 2)
  const down = Math.max(0, (side - height) / 2)
  return { left: across, right: across, top: down, bottom: down }
}

const MARKER_WIDTH = 130
const MARKER_MARGIN = 8

/** The user's own marker stands centred on its figure, and never leaves the canvas. */
export const vodOwnMarkerLeft = (x: number) =>
  Math.max(MARKER_MARGIN, Math.min(DESIGN_WIDTH - MARKER_WIDTH - MARKER_MARGIN, x - MARKER_WIDTH / 2))

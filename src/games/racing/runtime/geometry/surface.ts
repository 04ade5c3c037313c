import type { GameRuntimeScene } from '../scene'
import type { Frame } from './frame'

/** What a view shows of a scene, in the scene's units, with y upwards as GL has it. */
export interface Surface {
  width: number
  height: number
  /** The design rectangle's place on it. */
  frame: Frame
}

/** Without a fit the whole design rectangle is seen, with what lies beside it where the view has another shape. */
export const surfaceOf = (
  { designWidth, designHeight, fit = 'contain' }: Pick<GameRuntimeScene, 'designWidth' | 'designHeight' | 'fit'>,
  viewWidth: number,
  viewHeight: number,
): Surface => {
  const across = Math.max(1, viewWidth) / designWidth
  const down = Math.max(1, viewHeight) / designHeight
  const scale = fit === 'cover' ? Math.max(across, down) : Math.min(across, down)
  const isStretched = fit === 'stretch'
  const width = isStretched ? designWidth : (designWidth * across) / scale
  const height = isStretched ? designHeight : (designHeight * down) / scale
  return { width, height, frame: [1, 0, 0, -1, (width - designWidth) / 2, (height + designHeight) / 2] }
}

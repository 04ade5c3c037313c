import { readAtlas } from '#/games/kit/skeleton/atlas'
import { type Bounds, Figure } from '#/games/kit/skeleton/Figure'
import { readSkeleton } from '#/games/kit/skeleton/skeletonData'
import type { TriangleBatch } from '#/games/kit/skeleton/TriangleBatch'

import type { CombatPose } from '../model/fight'
import { combatSpineAssets, type RigName } from './combatSpineAssets'

/** What a rig is measured in; the others are measured in their first animation. */
const MEASURED: Partial<Record<RigName, string>> = { crowd: 'daiji', holy: 'idle', night: 'idle' }
/** The title's sparks fly far beyond its letters. */
const MEASURED_SLOTS: Partial<Record<RigName, string>> = { result: 'globe/ui_zi' }

/** One kind of figure on its page. It is posed anew for everything that is drawn with it. */
export class CombatRig {
  private readonly figure: Figure
  /** Around what is seen at the start, from the figure's own origin. */
  readonly bounds: Bounds

  constructor(
    name: RigName,
    private readonly texture: number,
  ) {
    const { json, atlas, skin } = combatSpineAssets[name]
    this.figure = new Figure(readSkeleton(json, readAtlas(atlas)), skin)
    const [first = ''] = this.figure.data.animations.keys()
    this.pose({ animation: MEASURED[name] ?? first, timeMs: 0, loop: false })
    const bounds = this.figure.visibleBounds(MEASURED_SLOTS[name])
    if (!bounds || !(bounds.height > 0)) throw new Error('Combat rig has no visible geometry')
    this.bounds = bounds
  }

  /** 0 for a movement that the rig doesn't have. */
  durationMs = (animation: string) => (this.figure.data.animations.get(animation)?.duration ?? 0) * 1000

  private pose({ animation, timeMs, loop }: CombatPose) {
    const movement = this.figure.data.animations.get(animation)
    if (!movement) throw new Error(`Missing combat animation: ${animation}`)
    const seconds = Math.max(0, timeMs / 1000)
    this.figure.show(movement, loop && movement.duration ? seconds % movement.duration : seconds)
  }

  /** With its origin at a point, y upwards; a facing of -1 mirrors. */
  draw(batch: TriangleBatch, pose: CombatPose, x: number, y: number, scale: number, facing: 1 | -1 = 1) {
    const { figure, texture } = this
    figure.x = x
    figure.y = y
    figure.scaleX = scale * facing
    figure.scaleY = scale
    this.pose(pose)
    figure.draw(batch, texture)
  }

  /** With the feet at a point and a height in units of the canvas. */
  stand(batch: TriangleBatch, pose: CombatPose, x: number, y: number, height: number, facing: 1 | -1 = 1) {
    const { bounds } = this
    const scale = height / bounds.height
    const middle = (bounds.x + bounds.width / 2) * scale * facing
    this.draw(batch, pose, x - middle, y - bounds.y * scale, scale, facing)
  }

  /** In the middle of a canvas, as large as fits into a box there. */
  centre(batch: TriangleBatch, pose: CombatPose, canvas: Size, box: Size = canvas) {
    const { x, y, width, height } = this.bounds
    const scale = Math.min(box.width / width, box.height / height)
    this.draw(
      batch,
      pose,
      canvas.width / 2 - (x + width / 2) * scale,
      canvas.height / 2 - (y + height / 2) * scale,
      scale,
    )
  }
}

export interface Size {
  width: number
  height: number
}

/*
 * Draws the spectators straight through the painter instead of the triangle batch that the rigs
 * share. The poses are loaded as one geometry when the crowd is built, and each figure then only
 * picks a pose, a place and a scale.
 */
import { readAtlas } from '#/games/kit/skeleton/atlas'
import { readSkeleton } from '#/games/kit/skeleton/skeletonData'
import type { FigurePainter, Geometry } from '#/games/kit/stage/FigurePainter'
import { PoseBook } from '#/games/kit/stage/PoseBook'

import { COMBAT_CROWD_HEIGHT, type CombatCrowdFigure } from '../model/crowd'
import { DESIGN_HEIGHT } from '../model/sides'
import { CombatRig } from './CombatRig'
import { combatSpineAssets } from './combatSpineAssets'

const OTHERS_SCALE = 0.9

/** The spectators, stamped from recorded poses. */
export class CombatCrowd {
  private readonly poses: PoseBook
  private readonly geometry: Geometry
  /**
   * This rig is never drawn; it only lends its measured bounds, so the page number 0 has no
   * effect.
   */
  private readonly bounds = new CombatRig('crowd', 0).bounds

  constructor(
    private readonly painter: FigurePainter,
    private readonly page: WebGLTexture,
  ) {
    const { json, atlas } = combatSpineAssets.crowd
    this.poses = new PoseBook(readSkeleton(json, readAtlas(atlas)))
    this.geometry = painter.loadGeometry(this.poses.batch)
  }

  /** Without a time they stand still. */
  draw(figures: readonly CombatCrowdFigure[], elapsedMs: number | null) {
    const { painter, poses, bounds } = this
    painter.take(this.geometry, this.page)
    for (const { x, y, isSelf, animationOffsetMs } of figures) {
      // The offset keeps neighbours out of step: at 2000 ms a figure with an offset of 300 is
      // shown at 2.3 seconds.
      const seconds = elapsedMs === null ? 0 : (elapsedMs + animationOffsetMs) / 1000
      const scale = (COMBAT_CROWD_HEIGHT * (isSelf ? 1 : OTHERS_SCALE)) / bounds.height
      // Puts the middle of the bounds at x. With x 200, bounds from -40 to 60 and a scale of 0.5,
      // the origin goes to 200 - 10 * 0.5 = 195.
      const left = x - (bounds.x + bounds.width / 2) * scale
      painter.stamp(poses.at('daiji', seconds), left, DESIGN_HEIGHT - y - bounds.y * scale, scale)
    }
  }
}

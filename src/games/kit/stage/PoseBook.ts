import { Figure } from '../skeleton/Figure'
import type { SkeletonData } from '../skeleton/skeletonData'
import { type Run, TriangleBatch } from '../skeleton/TriangleBatch'

const FRAMES_PER_SECOND = 30

type Pose = Omit<Run, 'texture'>

/**
 * Every pose of a skeleton, recorded once. A crowd is stamped from it: posing a hundred figures anew for each frame would
 * take a phone longer than the frame lasts.
 */
export class PoseBook {
  /** To be loaded into the painter; not needed afterwards. */
  readonly batch = new TriangleBatch()
  private readonly poses = new Map<string, Pose[]>()

  constructor(data: SkeletonData) {
    const figure = new Figure(data)
    for (const [name, animation] of data.animations) {
      const frames = Math.max(1, Math.round(animation.duration * FRAMES_PER_SECOND))
      const poses = Array.from({ length: frames }, (_, frame) => {
        const firstIndex = this.batch.indexCount
        figure.show(animation, frame / FRAMES_PER_SECOND)
        figure.draw(this.batch, 0)
        return { firstIndex, count: this.batch.indexCount - firstIndex }
      })
      this.poses.set(name, poses)
    }
  }

  /** In a loop; without one the last pose holds. */
  at(animation: string, seconds: number, isLoop = true): Pose {
    const poses = this.poses.get(animation) ?? []
    const frame = Math.max(0, Math.floor(seconds * FRAMES_PER_SECOND))
    const pose = poses[isLoop ? frame % poses.length : Math.min(frame, poses.length - 1)]
    if (!pose) throw new Error(`Missing Spine animation: ${animation}`)
    return pose
  }
}

import { type Side, sidesOf } from '../geometry/clip'
import { type Frame, frameOf, within } from '../geometry/frame'
import type { Surface } from '../geometry/surface'
import { sampleGameRuntimeTrack } from '../sampleTrack'
import type { GameRuntimeNode, GameRuntimeScene, GameRuntimeUpdatePacket, GroupNode, SpineNode } from '../scene'

/** A node's own values at a time, in its parent's terms. */
interface Pose {
  x: number
  y: number
  scaleX: number
  scaleY: number
  rotation: number
  alpha: number
}

/** Where a node stands in a frame of the film. */
export interface Placement {
  pose: Pose
  /** From the node's own terms to the surface. */
  frame: Frame
  /** From its parent's. */
  around: Frame
  /** With everything above it. */
  alpha: number
  /** What the groups above it leave to be seen. */
  sides: readonly Side[]
}

export type DrawnNode = Exclude<GameRuntimeNode, GroupNode>

interface Entry {
  node: GameRuntimeNode
  parent: Entry | null
  isHidden: boolean
  placement: Placement | null
}

type DrawnEntry = Entry & { node: DrawnNode }

/** Where a figure's bone stands at a time, in the figure's own terms. */
export type FindBone = (figure: SpineNode, bone: string, timeMs: number) => Frame

const poseOf = (
  { x = 0, y = 0, scaleX = 1, scaleY = 1, rotation = 0, alpha = 1, timeline }: GameRuntimeNode,
  timeMs: number,
) => {
  const pose: Pose = { x, y, scaleX, scaleY, rotation, alpha }
  if (timeline)
    for (const track of timeline.tracks) pose[track.property] = sampleGameRuntimeTrack(track, timeMs - timeline.startMs)
  return pose
}

/** The nodes of a scene, their places at any time, and the order in which they are drawn. */
export class SceneGraph {
  /** Parents before their children. */
  private entries: Entry[] = []
  private drawn: DrawnEntry[] = []

  constructor(
    private readonly scene: Pick<GameRuntimeScene, 'nodes'>,
    private readonly surface: Surface,
    private readonly findBone: FindBone,
  ) {
    this.show(scene.nodes)
  }

  apply({ upsert, remove }: Pick<GameRuntimeUpdatePacket, 'upsert' | 'remove'>) {
    const nodes = new Map(this.scene.nodes.map(node => [node.id, node]))
    for (const node of upsert) nodes.set(node.id, node)
    for (const id of remove) nodes.delete(id)
    this.show([...nodes.values()])
  }

  private show(nodes: readonly GameRuntimeNode[]) {
    const byId = new Map(nodes.map(node => [node.id, node]))
    const entries = new Map<string, Entry>()
    const enter = (node: GameRuntimeNode): Entry => {
      const known = entries.get(node.id)
      if (known) return known
      const above = byId.get(node.parentId ?? '')
      const parent = above ? enter(above) : null
      const isHidden = node.visible === false || (parent?.isHidden ?? false)
      const entry: Entry = { node, parent, isHidden, placement: null }
      entries.set(node.id, entry)
      return entry
    }
    nodes.forEach(enter)
    this.entries = [...entries.values()].filter(({ isHidden }) => !isHidden)
    this.drawn = this.entries
      .filter((entry): entry is DrawnEntry => entry.node.type !== 'group')
      .sort((a, b) => (a.node.zIndex ?? 0) - (b.node.zIndex ?? 0))
  }

  /** Visits everything that can be seen, lowest first. */
  eachDrawn(timeMs: number, visit: (node: DrawnNode, placement: Placement) => void) {
    for (const entry of this.entries) entry.placement = this.place(entry, timeMs)
    for (const { node, placement } of this.drawn) if (placement && placement.alpha > 0) visit(node, placement)
  }

  private place({ node, parent }: Entry, timeMs: number): Placement {
    const pose = poseOf(node, timeMs)
    const above = parent?.placement
    const { parentBone } = node
    let around = above?.frame ?? this.surface.frame
    if (parentBone !== undefined && parent?.node.type === 'spine')
      around = within(around, this.findBone(parent.node, parentBone, timeMs))
    const frame = within(around, frameOf(pose.x, pose.y, pose.rotation, pose.scaleX, pose.scaleY))
    const sides = above?.sides ?? []
    const clip = node.type === 'group' ? node.clipRect : null
    return {
      pose,
      frame,
      around,
      alpha: pose.alpha * (above?.alpha ?? 1),
      sides: clip ? [...sides, ...sidesOf(clip, frame, this.surface)] : sides,
    }
  }
}

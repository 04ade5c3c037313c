import { sampleGameRuntimeTrack } from '../sampleTrack'
import type {
  GameRuntimeNode,
  GameRuntimeScene,
  GameRuntimeUpdatePacket,
  SpineNode,
  SpriteNode,
  TextNode,
} from '../scene'

/** Where a node stands in a frame: in design units from the top left, with y downwards. */
export interface Placement {
  x: number
  y: number
  scaleX: number
  scaleY: number
  alpha: number
}

export type DrawnNode = SpriteNode | TextNode | SpineNode

interface Entry {
  node: GameRuntimeNode
  parent: Entry | null
  isHidden: boolean
  place: Placement
}

const WHOLE: Placement = { x: 0, y: 0, scaleX: 1, scaleY: 1, alpha: 1 }

/** What the race does not use this renderer does not draw; a scene that needs it fails before it is seen. */
const assertDrawable = ({ id, type, rotation, parentBone, timeline }: GameRuntimeNode) => {
  const turns = rotation || timeline?.tracks.some(({ property }) => property === 'rotation')
  if (turns || parentBone !== undefined || type === 'polygon' || type === 'visibility')
    throw new Error(`This runtime can't draw the node ${id}`)
}

/** The nodes of a scene, their places at any time, and the order in which they are drawn. */
export class SceneGraph {
  /** Parents before their children. */
  private entries: Entry[] = []
  private drawn: (Entry & { node: DrawnNode })[] = []

  constructor(private readonly scene: GameRuntimeScene) {
    this.show(scene.nodes)
  }

  apply({ upsert, remove }: GameRuntimeUpdatePacket) {
    const nodes = new Map(this.scene.nodes.map(node => [node.id, node]))
    for (const node of upsert) nodes.set(node.id, node)
    for (const id of remove) nodes.delete(id)
    this.show([...nodes.values()])
  }

  private show(nodes: readonly GameRuntimeNode[]) {
    nodes.forEach(assertDrawable)
    const byId = new Map(nodes.map(node => [node.id, node]))
    const entries = new Map<string, Entry>()
    const enter = (node: GameRuntimeNode): Entry => {
      const known = entries.get(node.id)
      if (known) return known
      const above = byId.get(node.parentId ?? '')
      const parent = above ? enter(above) : null
      const isHidden = node.visible === false || (parent?.isHidden ?? false)
      const entry = { node, parent, isHidden, place: { ...WHOLE } }
      entries.set(node.id, entry)
      return entry
    }
    nodes.forEach(enter)
    this.entries = [...entries.values()].filter(({ isHidden }) => !isHidden)
    this.drawn = this.entries
      .filter((entry): entry is Entry & { node: DrawnNode } => entry.node.type !== 'group')
      .sort((a, b) => (a.node.zIndex ?? 0) - (b.node.zIndex ?? 0))
  }

  /** Visits everything that can be seen, lowest first. */
  eachDrawn(timeMs: number, visit: (node: DrawnNode, place: Placement) => void) {
    for (const entry of this.entries) place(entry, timeMs)
    for (const { node, place } of this.drawn) if (place.alpha > 0) visit(node, place)
  }
}

const place = ({ node, parent, place }: Entry, timeMs: number) => {
  const { timeline } = node
  place.x = node.x ?? 0
  place.y = node.y ?? 0
  place.scaleX = node.scaleX ?? 1
  place.scaleY = node.scaleY ?? 1
  place.alpha = node.alpha ?? 1
  if (timeline)
    for (const track of timeline.tracks)
      if (track.property !== 'rotation')
        place[track.property] = sampleGameRuntimeTrack(track, timeMs - timeline.startMs)
  const above = parent?.place ?? WHOLE
  place.x = above.x + place.x * above.scaleX
  place.y = above.y + place.y * above.scaleY
  place.scaleX *= above.scaleX
  place.scaleY *= above.scaleY
  place.alpha *= above.alpha
}

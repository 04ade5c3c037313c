/** The parts of the Spine 3.8 JSON format that our documents use. Angles are in degrees, y points up. */
export interface SkeletonDocument {
  skeleton: { spine: string; [field: string]: unknown }
  bones: BoneEntry[]
  slots?: SlotEntry[]
  skins?: SkinEntry[]
  animations?: Record<string, AnimationEntry>
}

export interface BoneEntry {
  name: string
  parent?: string
  length?: number
  x?: number
  y?: number
  rotation?: number
  scaleX?: number
  scaleY?: number
  shearX?: number
  shearY?: number
  color?: string
}

export interface SlotEntry {
  name: string
  bone: string
  color?: string
  attachment?: string
  blend?: 'additive'
}

export interface RegionEntry {
  type?: 'region'
  /** The region of the atlas, where it is not the attachment's own name. */
  name?: string
  path?: string
  color?: string
  x?: number
  y?: number
  rotation?: number
  scaleX?: number
  scaleY?: number
  width: number
  height: number
}

export interface MeshEntry {
  type: 'mesh'
  name?: string
  path?: string
  color?: string
  uvs: number[]
  triangles: number[]
  /** x, y of each vertex; or, for vertices that bones pull, their count and then bone, x, y, weight of each. */
  vertices: number[]
  hull?: number
  width?: number
  height?: number
}

export interface SkinEntry {
  name: string
  attachments?: Record<string, Record<string, RegionEntry | MeshEntry>>
}

/** What leads on to the next key: nothing is linear, a number is a curve's first of four coordinates. */
export interface Key {
  time?: number
  curve?: 'stepped' | number
  c2?: number
  c3?: number
  c4?: number
}

export interface BoneTimelines {
  rotate?: (Key & { angle?: number })[]
  translate?: (Key & { x?: number; y?: number })[]
  scale?: (Key & { x?: number; y?: number })[]
  shear?: (Key & { x?: number; y?: number })[]
}

export interface SlotTimelines {
  attachment?: { time?: number; name: string | null }[]
  color?: (Key & { color: string })[]
}

export interface AnimationEntry {
  bones?: Record<string, BoneTimelines>
  slots?: Record<string, SlotTimelines>
  /** Without offsets the setup order returns. */
  drawOrder?: { time?: number; offsets?: { slot: string; offset: number }[] }[]
}

/** What stands beside a page's picture. */
export interface RigFile {
  atlas: string
  json: SkeletonDocument
}

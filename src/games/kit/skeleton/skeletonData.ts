/*
 * Turns a skeleton document and its atlas into flat arrays and maps that figures can share. Names
 * of bones and slots become indices, and skins, setup values and animations all rely on that same
 * numbering. Each skin entry becomes an attachment with its page coordinates worked out, then gaps
 * are filled from the default skin, and the bones needed for drawing are gathered. Unknown bones
 * and regions throw here, before a figure exists.
 */
import { type Atlas, pagePoint } from './atlas'
import type { MeshEntry, RegionEntry, SkeletonDocument } from './document'
import { refuseUnread } from './refuseUnread'
import { type Animation, readAnimation, readColour } from './timelines'

/** A textured piece of geometry, the same for a rectangle and a mesh. */
export interface Attachment {
  /**
   * Red, green, blue and alpha from 0 to 1, not yet multiplied by alpha.
   */
  colour: readonly [number, number, number, number]
  /** x, y in the space of the slot's bone; or, when `pulled`, the count of bones and bone, x, y, weight of each. */
  vertices: Float32Array
  pulled: boolean
  /**
   * Two for each vertex, already on the page and no longer relative to the region.
   */
  uvs: Float32Array
  /**
   * Vertex indices, three to a triangle. A mesh shares this array with the document.
   */
  triangles: readonly number[]
}

interface Slot {
  name: string
  bone: number
  additive: boolean
}

/**
 * The place in the array is the slot's index. The key is the attachment's name in the skin, which
 * may differ from its region's name.
 */
export type Skin = ReadonlyMap<string, Attachment>[]

/** A document made ready for drawing. Any number of figures share it. */
export interface SkeletonData {
  boneNames: string[]
  /**
   * The index of each bone's parent, or -1 for a bone without one.
   */
  parents: Int16Array
  setupBones: Float32Array
  /** Bones that carry something to see, parents first: all others are left out of a frame's work. */
  carriers: number[]
  slots: Slot[]
  setupColours: Float32Array
  /**
   * Null for a slot that shows nothing at first.
   */
  setupAttachments: (string | null)[]
  setupOrder: number[]
  /** The attachments of each slot, by skin. */
  skins: ReadonlyMap<string, Skin>
  /** In the document's order. */
  animations: ReadonlyMap<string, Animation>
}

/**
 * Shrinks the entry's rectangle to the part of the frame that was kept in the atlas. With a frame
 * 40 wide, an offset of 15 and a region 20 wide, left is 0.375 and right 0.875; an entry 80 wide
 * then spans -10 to 30.
 */
const rectangle = (atlas: Atlas, region: string, entry: RegionEntry): Attachment => {
  const { x = 0, y = 0, rotation = 0, scaleX = 1, scaleY = 1, width, height } = entry
  const found = regionOf(atlas, region)
  const angle = (rotation * Math.PI) / 180
  const left = found.offsetX / found.frameWidth
  const right = left + found.width / found.frameWidth
  const bottom = 1 - found.offsetY / found.frameHeight
  const top = bottom - found.height / found.frameHeight
  // Positions and uvs are both made from this list, so its order ties them together. The two
  // triangles share the diagonal from lower left to upper right.
  const corners: [number, number][] = [
    [left, bottom],
    [left, top],
    [right, top],
    [right, bottom],
  ]
  return {
    colour: readColour(entry.color),
    pulled: false,
    vertices: Float32Array.from(
      corners.flatMap(([u, v]) => {
        // Scale comes before the turn, and x and y are added last. Here v grows downwards but y
        // upwards, hence 0.5 - v.
        const across = (u - 0.5) * width * scaleX
        const up = (0.5 - v) * height * scaleY
        return [
          x + across * Math.cos(angle) - up * Math.sin(angle),
          y + across * Math.sin(angle) + up * Math.cos(angle),
        ]
      }),
    ),
    uvs: Float32Array.from(corners.flatMap(([u, v]) => pagePoint(atlas, found, u, v))),
    triangles: [0, 1, 2, 2, 3, 0],
  }
}

const mesh = (atlas: Atlas, region: string, entry: MeshEntry): Attachment => {
  const found = regionOf(atlas, region)
  const points = Array.from({ length: entry.uvs.length / 2 }, (_, i) =>
    pagePoint(atlas, found, entry.uvs[2 * i] ?? 0, entry.uvs[2 * i + 1] ?? 0),
  )
  // A plain mesh has two numbers for each vertex, as many as its uvs. A weighted vertex takes one
  // count and four numbers for each bone, so a longer list means weights.
  return {
    colour: readColour(entry.color),
    pulled: entry.vertices.length > entry.uvs.length,
    vertices: Float32Array.from(entry.vertices),
    uvs: Float32Array.from(points.flat()),
    triangles: entry.triangles,
  }
}

const regionOf = (atlas: Atlas, name: string) => {
  const region = atlas.regions.get(name)
  if (!region) throw new Error(`The atlas ${atlas.page} has no region ${name}`)
  return region
}

/**
 * Collects the bones that a weighted mesh names, repeats included. For 2, 0, 20, 0, 0.5, 1, 10, 0,
 * 0.5 the end is 9; steps of four read bones 0 and 1 and leave i on the next vertex's count.
 */
const pullers = ({ vertices }: Attachment) => {
  const bones: number[] = []
  for (let i = 0; i < vertices.length;) {
    const end = i + 1 + 4 * (vertices[i] ?? 0)
    for (i++; i < end; i += 4) bones.push(vertices[i] ?? 0)
  }
  return bones
}

export const readSkeleton = (document: SkeletonDocument, atlas: Atlas): SkeletonData => {
  // Runs before anything is read, so a refused document gets no further.
  refuseUnread(document)
  const { bones, slots = [], skins = [], animations = {} } = document
  const boneNames = bones.map(bone => bone.name)
  const boneIndex = new Map(boneNames.map((name, i) => [name, i]))
  const boneOf = (name: string) => {
    const i = boneIndex.get(name)
    if (i === undefined) throw new Error(`The skeleton has no bone ${name}`)
    return i
  }
  const parents = Int16Array.from(bones, ({ parent }) => (parent === undefined ? -1 : boneOf(parent)))
  const slotNames = slots.map(slot => slot.name)

  const dressed = new Map(
    skins.map(({ name, attachments = {} }) => {
      const skin = slotNames.map(slot => {
        const entries = Object.entries(attachments[slot] ?? {})
        return new Map(
          entries.map(([key, entry]) => {
            // An explicit path wins over a name, and the key serves when both are missing.
            const region = entry.path ?? entry.name ?? key
            return [key, entry.type === 'mesh' ? mesh(atlas, region, entry) : rectangle(atlas, region, entry)]
          }),
        )
      })
      return [name, skin]
    }),
  )

  // What a skin leaves out is taken from the default one.
  const basis = dressed.get('default')
  // Waits until all skins are read, as the default one may come last. Without a default skin
  // nothing is filled in.
  for (const skin of dressed.values())
    skin.forEach((attachments, slot) =>
      basis?.[slot]?.forEach((attachment, key) => {
        if (!attachments.has(key)) attachments.set(key, attachment)
      }),
    )

  const carrying = new Set<number>()
  // Walks up to the root and stops at a bone already in the set, since its ancestors went in with
  // it.
  const carry = (bone: number) => {
    for (let i = bone; i >= 0 && !carrying.has(i); i = parents[i] ?? -1) carrying.add(i)
  }
  const slotRows = slots.map(({ name, bone, blend }) => ({ name, bone: boneOf(bone), additive: blend === 'additive' }))
  for (const skin of dressed.values())
    skin.forEach((attachments, i) => {
      if (attachments.size) carry(slotRows[i]?.bone ?? 0)
      // A weighted mesh follows the bones it names, which need not include the bone of its slot.
      for (const attachment of attachments.values()) if (attachment.pulled) pullers(attachment).forEach(carry)
    })

  // Sorting the carriers by index puts parents first only if the document lists each parent before
  // its children.
  return {
    boneNames,
    parents,
    setupBones: Float32Array.from(
      bones.flatMap(({ x = 0, y = 0, rotation = 0, scaleX = 1, scaleY = 1, shearX = 0, shearY = 0 }) => [
        ...[x, y, rotation, scaleX, scaleY, shearX, shearY],
      ]),
    ),
    carriers: [...carrying].sort((a, b) => a - b),
    slots: slotRows,
    setupColours: Float32Array.from(slots.flatMap(slot => readColour(slot.color))),
    setupAttachments: slots.map(slot => slot.attachment ?? null),
    setupOrder: slots.map((_, i) => i),
    skins: dressed,
    animations: new Map(
      Object.entries(animations).map(([name, entry]) => [name, readAnimation(name, entry, boneNames, slotNames)]),
    ),
  }
}

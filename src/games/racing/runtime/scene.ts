// What the game-runtime view draws: a scene once, then packets that change it. Times are the scene clock's milliseconds,
// places and sizes its design units, colours "#rrggbb" or "#rrggbbaa".

export const GAME_RUNTIME_VERSION = 2

export const GAME_RUNTIME_LIMITS = Object.freeze({
  nodes: 2048,
  textures: 128,
  fonts: 8,
  polygonPoints: 256,
  keyframes: 256,
  tracks: 6,
  packetBytes: 524_288,
  visibilityNodes: 8,
  visibilitySegments: 256,
  visibilityStops: 8,
})

export interface GameRuntimeResource {
  id: string
  /** On the device already. */
  uri: string
  /** The largest edge, in pixels, to which the picture is decoded. */
  maxEdge?: number
}

export type TrackProperty = 'x' | 'y' | 'alpha' | 'scaleX' | 'scaleY' | 'rotation'

export interface GameRuntimeKeyframe {
  /** From the timeline's start. */
  atMs: number
  value: number
}

export interface GameRuntimeTrack {
  property: TrackProperty
  easing?: 'linear' | 'easeOut' | 'easeInOut'
  keyframes: GameRuntimeKeyframe[]
}

export interface GameRuntimeTimeline {
  id: string
  startMs: number
  durationMs: number
  tracks: GameRuntimeTrack[]
}

interface CommonNode {
  id: string
  parentId?: string
  parentBone?: string
  x?: number
  y?: number
  alpha?: number
  scaleX?: number
  scaleY?: number
  /** Degrees, clockwise. */
  rotation?: number
  /** Higher lies on top, across the whole scene. */
  zIndex?: number
  /** False hides the descendants too. */
  visible?: boolean
  timeline?: GameRuntimeTimeline | null
}

interface Box {
  width: number
  height: number
  /** The point of the box that lies at `x`, `y`, as a part of its size; the centre when absent. */
  anchorX?: number
  anchorY?: number
}

export interface Point {
  x: number
  y: number
}

export interface GroupNode extends CommonNode {
  type: 'group'
  clipRect?: { x: number; y: number; width: number; height: number } | null
}

export interface SpriteNode extends CommonNode, Box {
  type: 'sprite'
  textureId: string
  tint?: string
  /** A part of the texture, told in parts of its size. */
  sourceX?: number
  sourceY?: number
  sourceWidth?: number
  sourceHeight?: number
  /** Pictures in a grid on that part: one row is one movement. */
  frameRow?: number
  animation?: { columns: number; rows?: number; frameCount: number; fps: number; startFrame?: number }
}

export interface TextNode extends CommonNode, Box {
  type: 'text'
  text: string
  fontId?: string
  fontFamily?: 'Arial'
  fontSize: number
  fontWeight?: 'normal' | 'bold'
  color?: string
  strokeColor?: string
  strokeWidth?: number
}

export interface PolygonNode extends CommonNode {
  type: 'polygon'
  points: Point[]
  color?: string
  /** One for each point. */
  colors?: string[]
}

/** What can be seen from a place: ahead is to the right. */
export interface VisibilityNode extends CommonNode {
  type: 'visibility'
  radius: number
  halfAngleDegrees: number
  rayCount?: number
  /** Walls, in the parent's coordinates. */
  segments: { a: Point; b: Point }[]
  gradient: { offset: number; color: string }[]
}

export interface SpineNode extends CommonNode {
  type: 'spine'
  /** The atlas's page. */
  textureId: string
  spine: {
    atlasUri: string
    skeletonUri: string
    animation: string
    /** The scene time at which the animation begins. */
    startMs: number
    format?: 'binary' | 'json'
    playbackMode?: 'legacy' | 'absolute'
    skin?: string
    speed?: number
    loop?: boolean
  }
}

export type GameRuntimeNode = GroupNode | SpriteNode | TextNode | PolygonNode | VisibilityNode | SpineNode

export interface GameRuntimeScene {
  version: number
  id: string
  designWidth: number
  designHeight: number
  fit?: 'contain' | 'cover' | 'stretch'
  textRasterScale?: number
  clearColor?: string
  textures: GameRuntimeResource[]
  fonts?: GameRuntimeResource[]
  nodes: GameRuntimeNode[]
}

export interface GameRuntimeUpdatePacket {
  version: number
  sceneId: string
  /** Which content it shows. */
  epoch: string
  sequence: number
  /** The scene clock when it was sent. */
  timeMs: number
  /** Applies to the scene as it was mounted, not to what earlier packets made of it. */
  reset: boolean
  upsert: GameRuntimeNode[]
  remove: string[]
}

export interface GameRuntimeCapabilities {
  supportsRuntimeVersion: number
  supportsRuntimeSpineVersion: number
}

export const supportsGameRuntime = (capabilities: unknown): boolean => {
  const version = (capabilities as Partial<GameRuntimeCapabilities> | null | undefined)?.supportsRuntimeVersion
  return Number.isSafeInteger(version) && Number(version) >= GAME_RUNTIME_VERSION
}

import { isWhole } from '#/core/read/fields'

import {
  GAME_RUNTIME_LIMITS as LIMITS,
  GAME_RUNTIME_VERSION,
  type GameRuntimeNode,
  type GameRuntimeResource,
  type GameRuntimeScene,
  type GameRuntimeTimeline,
  type Point,
  type SpineNode,
  type SpriteNode,
  type TextNode,
  type VisibilityNode,
} from './scene'

const ID_LENGTH = 160
const SPINE_NODES = 96
const COLOUR = /^#([0-9a-f]{6}|[0-9a-f]{8})$/i

function ensure(holds: unknown, reason: string): asserts holds {
  if (!holds) throw new Error(`Game runtime: ${reason}`)
}

const checkId = (id: unknown) =>
  ensure(typeof id === 'string' && id.length >= 1 && id.length <= ID_LENGTH, 'invalid id')
const checkColour = (colour: unknown) =>
  ensure(colour === undefined || (typeof colour === 'string' && COLOUR.test(colour)), 'invalid color')
const checkFinite = (value: unknown, label: string) => ensure(Number.isFinite(value), `${label} must be finite`)
const checkOptional = (node: object, names: readonly string[]) => {
  for (const name of names) {
    const value = (node as Record<string, unknown>)[name]
    if (value !== undefined) checkFinite(value, name)
  }
}
const checkPoint = (point: Point, label: string) => {
  checkFinite(point.x, `${label}.x`)
  checkFinite(point.y, `${label}.y`)
}
const within = (value: unknown, low: number, high: number) => typeof value === 'number' && value >= low && value <= high
const isOneOf = (value: unknown, values: readonly unknown[]) => value === undefined || values.includes(value)

const properties: readonly string[] = ['x', 'y', 'alpha', 'scaleX', 'scaleY', 'rotation']

export const validateGameRuntimeTimeline = ({ id, startMs, durationMs, tracks }: GameRuntimeTimeline): void => {
  checkId(id)
  checkFinite(startMs, 'startMs')
  checkFinite(durationMs, 'durationMs')
  ensure(durationMs > 0, 'timeline duration must be positive')
  ensure(tracks.length >= 1 && tracks.length <= LIMITS.tracks, 'track limit')
  const seen = new Set<string>()
  for (const { property, easing, keyframes } of tracks) {
    ensure(properties.includes(property) && !seen.has(property), 'invalid or duplicate track')
    seen.add(property)
    ensure(isOneOf(easing, ['linear', 'easeOut', 'easeInOut']), 'invalid easing')
    ensure(keyframes.length >= 2 && keyframes.length <= LIMITS.keyframes, 'keyframe limit')
    let before = -1
    for (const { atMs, value } of keyframes) {
      checkFinite(atMs, 'atMs')
      checkFinite(value, 'keyframe value')
      ensure(property !== 'alpha' || within(value, 0, 1), 'keyframe alpha must be within 0..1')
      ensure(atMs > before && atMs <= durationMs, 'keyframes must increase within duration')
      before = atMs
    }
    ensure(keyframes[0]?.atMs === 0 && before === durationMs, 'keyframes must span timeline')
  }
}

const checkResources = (resources: readonly GameRuntimeResource[], limit: number) => {
  ensure(resources.length <= limit, 'resource limit')
  const ids = new Set<string>()
  for (const { id, uri, maxEdge } of resources) {
    checkId(id)
    ensure(!ids.has(id), 'duplicate resource')
    ids.add(id)
    ensure(typeof uri === 'string' && /^(file|content|asset):\/\//.test(uri), 'resource must already be local')
    ensure(maxEdge === undefined || isWhole(maxEdge, 1, 4096), 'invalid decode size')
  }
  return ids
}

const checkSpine = ({ textureId, spine }: SpineNode, textures: ReadonlySet<string>) => {
  ensure(textures.has(textureId), 'missing Spine texture')
  const addresses = [spine.atlasUri, spine.skeletonUri]
  ensure(
    addresses.every(uri => typeof uri === 'string' && uri.startsWith('file://')),
    'Spine assets must be local files',
  )
  ensure(
    addresses.every(uri => uri.length <= 4096),
    'Spine URI limit',
  )
  checkId(spine.animation)
  checkFinite(spine.startMs, 'Spine start')
  ensure(isOneOf(spine.format, ['binary', 'json']), 'Spine format')
  ensure(isOneOf(spine.playbackMode, ['legacy', 'absolute']), 'Spine playback mode')
  if (spine.skin !== undefined) checkId(spine.skin)
  ensure(spine.speed === undefined || within(spine.speed, 0, 4), 'Spine speed')
}

const checkClip = (clipRect: Record<string, number>) => {
  const names = ['x', 'y', 'width', 'height']
  ensure(
    Object.keys(clipRect).every(name => names.includes(name)),
    'unknown clipRect field',
  )
  for (const name of names) checkFinite(clipRect[name], `clipRect.${name}`)
  ensure(Number(clipRect.width) >= 0 && Number(clipRect.height) >= 0, 'invalid clip size')
}

const checkSprite = (node: SpriteNode, textures: ReadonlySet<string>) => {
  ensure(textures.has(node.textureId), 'missing texture')
  checkColour(node.tint)
  checkOptional(node, ['sourceX', 'sourceY', 'sourceWidth', 'sourceHeight', 'frameRow'])
  const { animation } = node
  if (!animation) return
  const { columns, rows, frameCount, fps, startFrame } = animation
  for (const [label, value] of Object.entries({ columns, frameCount, fps })) checkFinite(value, label)
  const isGrid = isWhole(columns, 1) && isWhole(frameCount, 1, columns) && fps > 0 && fps <= 60
  ensure(isGrid, 'invalid sprite animation')
  ensure(rows === undefined || isWhole(rows, 1), 'invalid atlas rows')
  ensure(startFrame === undefined || isWhole(startFrame), 'invalid atlas start')
}

const checkText = (node: TextNode, fonts: ReadonlySet<string>) => {
  const { fontId, fontFamily, text, fontSize, strokeWidth } = node
  ensure(fontId === undefined || fonts.has(fontId), 'missing font')
  ensure(fontFamily === undefined || (fontFamily === 'Arial' && fontId === undefined), 'font family')
  ensure(typeof text === 'string' && text.length <= 512, 'text limit')
  checkFinite(fontSize, 'fontSize')
  ensure(fontSize > 0 && fontSize <= 256, 'font size limit')
  checkColour(node.color)
  checkColour(node.strokeColor)
  ensure(isOneOf(node.fontWeight, ['normal', 'bold']), 'font weight')
  ensure(strokeWidth === undefined || within(strokeWidth, 0, 8), 'text stroke width')
}

interface Known {
  textures: ReadonlySet<string>
  fonts: ReadonlySet<string>
  /** Cones of sight so far. */
  cones: number
}

const checkVisibility = (node: VisibilityNode, known: Known) => {
  ensure(++known.cones <= LIMITS.visibilityNodes, 'visibility node limit')
  const { radius, halfAngleDegrees, rayCount, segments, gradient, timeline } = node
  checkFinite(radius, 'radius')
  checkFinite(halfAngleDegrees, 'halfAngleDegrees')
  ensure(radius > 0 && radius <= 4096, 'visibility radius limit')
  ensure(halfAngleDegrees > 0 && halfAngleDegrees <= 180, 'visibility angle limit')
  ensure(rayCount === undefined || isWhole(rayCount, 8, 128), 'visibility ray limit')
  const scales = timeline?.tracks.some(({ property }) => property === 'scaleX' || property === 'scaleY')
  ensure((node.scaleX ?? 1) === 1 && (node.scaleY ?? 1) === 1 && !scales, 'visibility own scale must be identity')
  ensure(Array.isArray(segments) && segments.length <= LIMITS.visibilitySegments, 'visibility segment limit')
  for (const { a, b } of segments) {
    checkPoint(a, 'segment')
    checkPoint(b, 'segment')
  }
  const isGradient = Array.isArray(gradient) && gradient.length >= 2 && gradient.length <= LIMITS.visibilityStops
  ensure(isGradient, 'visibility gradient limit')
  let before = -1
  for (const { offset, color } of gradient) {
    checkFinite(offset, 'gradient.offset')
    ensure(offset > before && within(offset, 0, 1), 'visibility gradient order')
    ensure(typeof color === 'string' && color.length === 9, 'visibility gradient RGBA color required')
    checkColour(color)
    before = offset
  }
  ensure(gradient[0]?.offset === 0 && before === 1, 'visibility gradient must span radius')
}

const checkOwnRules = (node: GameRuntimeNode, known: Known) => {
  const { textures, fonts } = known
  switch (node.type) {
    case 'spine':
      return checkSpine(node, textures)
    case 'group':
      return node.clipRect ? checkClip({ ...node.clipRect }) : undefined
    case 'sprite':
      return checkSprite(node, textures)
    case 'text':
      return checkText(node, fonts)
    case 'polygon': {
      const { points, color, colors } = node
      ensure(points.length >= 3 && points.length <= LIMITS.polygonPoints, 'polygon limit')
      for (const point of points) checkPoint(point, 'point')
      checkColour(color)
      ensure(!colors || colors.length === points.length, 'vertex color count')
      return colors?.forEach(checkColour)
    }
    case 'visibility':
      return checkVisibility(node, known)
    default:
      ensure(false, 'unknown node')
  }
}

const checkNode = (node: GameRuntimeNode, known: Known) => {
  checkOptional(node, ['x', 'y', 'alpha', 'scaleX', 'scaleY', 'rotation', 'zIndex'])
  if (node.timeline) validateGameRuntimeTimeline(node.timeline)
  ensure(node.type === 'group' || !('clipRect' in node), 'clipRect requires a group')
  ensure(node.type === 'text' || !('fontFamily' in node), 'fontFamily requires text')
  if (node.type === 'sprite' || node.type === 'text') {
    checkFinite(node.width, 'width')
    checkFinite(node.height, 'height')
    ensure(node.width > 0 && node.height > 0, 'invalid node size')
    checkOptional(node, ['anchorX', 'anchorY'])
  }
  checkOwnRules(node, known)
}

const checkParents = (nodes: ReadonlyMap<string, GameRuntimeNode>) => {
  for (const node of nodes.values()) {
    const isHung = node.parentBone === undefined || nodes.get(node.parentId ?? '')?.type === 'spine'
    ensure(isHung, 'bone requires Spine parent')
    const passed = new Set([node.id])
    for (let { parentId } = node; parentId !== undefined; parentId = nodes.get(parentId)?.parentId) {
      ensure(!passed.has(parentId), 'parent cycle')
      ensure(nodes.has(parentId), 'missing parent')
      passed.add(parentId)
    }
  }
}

/** Throws for a scene that the view must not get. */
export const validateGameRuntimeScene = (scene: GameRuntimeScene): void => {
  ensure(scene.version === GAME_RUNTIME_VERSION, 'unsupported version')
  checkId(scene.id)
  checkFinite(scene.designWidth, 'designWidth')
  checkFinite(scene.designHeight, 'designHeight')
  ensure(scene.designWidth > 0 && scene.designHeight > 0, 'invalid design size')
  ensure(isOneOf(scene.fit, ['contain', 'cover', 'stretch']), 'invalid fit')
  if (scene.textRasterScale !== undefined) {
    checkFinite(scene.textRasterScale, 'textRasterScale')
    ensure(within(scene.textRasterScale, 1, 4), 'text raster scale must be 1..4')
  }
  checkColour(scene.clearColor)
  const known = {
    textures: checkResources(scene.textures, LIMITS.textures),
    fonts: checkResources(scene.fonts ?? [], LIMITS.fonts),
    cones: 0,
  }
  ensure(scene.nodes.length <= LIMITS.nodes, 'node limit')
  const nodes = new Map<string, GameRuntimeNode>()
  for (const node of scene.nodes) {
    checkId(node.id)
    ensure(!nodes.has(node.id), 'duplicate node')
    nodes.set(node.id, node)
    checkNode(node, known)
  }
  ensure(scene.nodes.filter(({ type }) => type === 'spine').length <= SPINE_NODES, 'Spine node limit')
  checkParents(nodes)
}

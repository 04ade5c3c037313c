/*
 * Checks the runtime's geometry against numbers worked out by hand: where the graph places nodes,
 * what a clipping group leaves of them, how a view fits the design, and how polygons, cones of
 * sight and sprites become corners. The graph tests share a surface of the design's own size, so a
 * placement only needs its y turned downwards before it is compared. Areas are summed by one
 * helper, which serves both the clipping and the cutting into triangles.
 */
import { VERTEX_FLOATS } from '#/games/kit/skeleton/TriangleBatch'

import { SceneBatch } from '../gl/SceneBatch'
import { type FindBone, type Placement, SceneGraph } from '../gl/SceneGraph'
import type { GameRuntimeNode, Point, SpriteNode, VisibilityNode } from '../scene'
import { placed } from './frame'
import { sightOf } from './sight'
import { textureCorners } from './sprite'
import { surfaceOf } from './surface'
import { trianglesOf } from './triangles'

const design = { designWidth: 100, designHeight: 200 }
const surface = surfaceOf({ ...design, fit: 'stretch' }, 100, 200)
const point = (x: number, y: number): Point => ({ x, y })
const square = [point(0, 0), point(10, 0), point(10, 10), point(0, 10)]
const near = (values: readonly number[]) => values.map(value => expect.closeTo(value, 4))

const areaOf = (points: readonly Point[], triangles: readonly number[]) => {
  let area = 0
  for (let i = 0; i < triangles.length; i += 3) {
    // An index without a point gives NaN, which spoils the whole sum and so fails the test.
    const [a, b, c] = triangles.slice(i, i + 3).map(corner => points[corner] ?? point(NaN, NaN)) as [
      Point,
      Point,
      Point,
    ]
    // Each triangle counts with its absolute area, so overlapping ones add up instead of
    // cancelling out, and a shape covered twice comes out too large.
    area += Math.abs((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x)) / 2
  }
  return area
}

/** Where each node is drawn at a time, lowest first. */
const placesOf = (nodes: GameRuntimeNode[], timeMs = 0, findBone: FindBone = () => [1, 0, 0, 1, 0, 0]) => {
  // A map keeps the order of insertion, so its keys also tell the order of drawing.
  const places = new Map<string, Placement>()
  new SceneGraph({ nodes }, surface, findBone).eachDrawn(timeMs, ({ id }, placement) => places.set(id, placement))
  return places
}
/** A point of a node's own, from the upper left corner of the surface. */
const seenAt = (placement: Placement | undefined, x = 0, y = 0) => {
  const seen = placed(placement?.frame ?? [NaN, 0, 0, 0, 0, 0], x, y)
  return [seen.x, surface.height - seen.y]
}
const shape = (id: string, rest: object = {}): GameRuntimeNode => ({ id, type: 'polygon', points: square, ...rest })

test('a child turns, grows and fades with its parent', () => {
  const turned = { x: 50, y: 50, rotation: 90, scaleX: 2, alpha: 0.5 }
  // The child is listed before its parent, yet the graph has to place the parent first.
  const places = placesOf([
    shape('child', { parentId: 'arm', x: 10, alpha: 0.5 }),
    { id: 'arm', type: 'group', ...turned },
  ])
  // The child's offset of 10 is doubled by scaleX and turned from rightward to downward: 50 + 20 =
  // 70.
  expect(seenAt(places.get('child'))).toEqual(near([50, 70]))
  expect(seenAt(places.get('child'), 0, 10)).toEqual(near([40, 70]))
  expect(places.get('child')?.alpha).toBe(0.25)
})

test('a turning timeline turns the node', () => {
  const keyframes = [
    { atMs: 0, value: 0 },
    { atMs: 1000, value: 180 },
  ]
  const timeline = { id: 't', startMs: 500, durationMs: 1000, tracks: [{ property: 'rotation', keyframes }] }
  // At 1000 the track is 500 ms in, halfway to 180 degrees, so the point 10 to the right lies 10
  // below.
  expect(seenAt(placesOf([shape('hand', { timeline })], 1000).get('hand'), 10, 0)).toEqual(near([0, 10]))
})

test('what hangs on a bone follows the bone', () => {
  const spine = { atlasUri: 'file:///a', skeletonUri: 'file:///s', animation: 'run', startMs: 0 }
  const runner: GameRuntimeNode = { id: 'runner', type: 'spine', textureId: 'page', x: 20, y: 30, spine }
  const hat = shape('hat', { parentId: 'runner', parentBone: 'head', x: 1 })
  // The bone is turned a quarter and lies at (20, 4 + 7) in the figure, 4 being the length of its
  // name and 7 the time, so a wrong argument would shift the result.
  const places = placesOf([runner, hat], 7, (node, bone, ms) => [0, 1, -1, 0, node.x ?? 0, bone.length + ms])
  // The bone stands at (20 + 20, 30 + 11), and the hat's x of 1 runs downward along it.
  expect(seenAt(places.get('hat'))).toEqual(near([40, 42]))
})

test('higher nodes come last, and what is hidden not at all', () => {
  const gone = { id: 'gone', type: 'group', visible: false } as const
  const nodes = [
    gone,
    shape('a', { zIndex: 2 }),
    shape('b'),
    shape('c', { zIndex: 1 }),
    shape('d', { parentId: 'gone' }),
  ]
  expect([...placesOf(nodes).keys()]).toEqual(['b', 'c', 'a'])
})

test.each([
  ['whole', { x: 0, y: 0, width: 100, height: 200 }, {}, 100],
  ['half', { x: 0, y: 0, width: 5, height: 200 }, {}, 50],
  ['one corner', { x: 5, y: 5, width: 50, height: 50 }, {}, 25],
  ['through a turned window', { x: 0, y: 0, width: 50, height: 50 }, { rotation: 45 }, 50],
  ['nowhere', { x: 50, y: 0, width: 50, height: 50 }, {}, 0],
])('a group shows its children %s', (_, clipRect, group, area) => {
  const window: GameRuntimeNode = { id: 'window', type: 'group', clipRect, ...group }
  // Turned back, the square stays upright on the surface while the window is slanted; one side of
  // the window then runs along the square's diagonal and leaves 50 of 100.
  const turnedBack = { parentId: 'window', rotation: -('rotation' in group ? group.rotation : 0) }
  const placement = placesOf([window, shape('square', turnedBack)]).get('square')
  const batch = new SceneBatch()
  if (placement) batch.enter(placement.frame, placement.sides)
  const corners = Float32Array.from(square.flatMap(({ x, y }) => [x, y]))
  batch.add(0, corners, corners, [0, 1, 2, 2, 3, 0], [1, 1, 1, 1], false)
  const drawn = Array.from({ length: batch.vertexCount }, (__, i) => {
    const [x = 0, y = 0] = batch.vertices.subarray(i * VERTEX_FLOATS)
    return point(x, y)
  })
  expect(areaOf(drawn, [...batch.indices.subarray(0, batch.indexCount)])).toBeCloseTo(area, 3)
  expect(batch.runs[0]?.count).toBe(batch.indexCount)
})

test('a view of another shape shows more, less or a stretched scene', () => {
  const sizeOf = (fit?: 'contain' | 'cover' | 'stretch') => {
    const { width, height, frame } = surfaceOf({ ...design, fit }, 400, 400)
    const { x, y } = placed(frame, 0, 0)
    return [width, height, x, height - y]
  }
  // The view has 4 pixels per design unit across and 2 down. The smaller scale shows 400 / 2 = 200
  // units across, 50 of them on either side of the design.
  expect(sizeOf()).toEqual(near([200, 200, 50, 0]))
  // The larger scale shows 400 / 4 = 100 units of the height, so the design begins 50 above the
  // upper edge.
  expect(sizeOf('cover')).toEqual(near([100, 100, 0, -50]))
  expect(sizeOf('stretch')).toEqual(near([100, 200, 0, 0]))
})

test.each([
  ['a square', square, 100],
  ['one that runs the other way', [...square].reverse(), 100],
  ['one with a point on its edge', [point(0, 0), point(5, 0), point(10, 0), point(10, 10), point(0, 10)], 100],
  ['a bay', [point(0, 0), point(10, 0), point(10, 10), point(5, 1), point(0, 10)], 55],
])('%s is cut into triangles that cover it once', (_, points, area) => {
  expect(areaOf(points, trianglesOf(points))).toBeCloseTo(area)
})

describe('a cone of sight', () => {
  const cone: VisibilityNode = {
    id: 'eyes',
    type: 'visibility',
    radius: 10,
    halfAngleDegrees: 45,
    rayCount: 9,
    segments: [{ a: point(4, -1), b: point(4, 1) }],
    gradient: [
      { offset: 0, color: '#ff0000ff' },
      { offset: 1, color: '#ff000000' },
    ],
  }
  /** The far end of the middle ray, and how strong it is there. */
  const ahead = (rotation: number, from = point(0, 0)) => {
    const { points, colours } = sightOf(cone, from, rotation)
    // Each ray gives one point per gradient stop, so the middle one of nine rays ends at point 4 *
    // 2 + 1 = 9: x at 18, y at 19, alpha at 9 * 4 + 3 = 39.
    return [points[18], points[19], colours[39]]
  }

  test('ends at its radius or at a wall, and keeps its gradient', () => {
    // The wall stops the ray at 0.4 of the radius, where alpha is still 0.6.
    expect(ahead(0)).toEqual(near([4, 0, 0.6]))
    expect(ahead(90)).toEqual(near([0, 10, 0]))
  })

  test('moves without its walls', () => {
    expect(ahead(0, point(1, 0))).toEqual(near([4, 0, 0.7]))
    // The wall now lies behind the looker, so the ray runs its full 10.
    expect(ahead(0, point(5, 0))).toEqual(near([15, 0, 0]))
  })
})

test('a sprite steps through the pictures of its row', () => {
  const animation = { columns: 4, rows: 2, frameCount: 3, fps: 10, startFrame: 1 }
  const sprite: SpriteNode = { id: 's', type: 'sprite', textureId: 't', width: 1, height: 1, frameRow: 1, animation }
  expect([...textureCorners(sprite, 150).slice(0, 6)]).toEqual([0.5, 0.5, 0.75, 0.5, 0.75, 1])
  // Two steps from column 1 make 3, which wraps at the frameCount of 3, not at the 4 columns.
  expect(textureCorners(sprite, 250)[0]).toBe(0)
  const part = { ...sprite, animation: undefined, sourceX: 0.5, sourceWidth: 0.25 }
  expect([...textureCorners(part, 0).slice(0, 6)]).toEqual([0.5, 0, 0.75, 0, 0.75, 1])
})

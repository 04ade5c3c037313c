/*
 * Checks the path from a document and an atlas to vertices and bounds, including the documents
 * that must be refused. A small default document is varied one top-level part at a time, made
 * ready, posed at a moment and then drawn into a batch or measured. The arm lies 10 to the right
 * of the root, so the expected numbers contain that 10 wherever the arm carries the picture.
 */
import { readAtlas } from './atlas'
import type { AnimationEntry, SkeletonDocument } from './document'
import { Figure } from './Figure'
import { readSkeleton } from './skeletonData'
import { TriangleBatch, VERTEX_FLOATS } from './TriangleBatch'

/**
 * The first region fills its frame. The second was trimmed from 40 × 20 to 20 × 10 and lies
 * turned, and its name holds a slash, a colon and letters beyond ASCII.
 */
const atlas = readAtlas(`
组 1.png
size: 100,50
format: RGBA8888
filter: Linear,Linear
repeat: none
plain (1)
  rotate: false
  xy: 10, 20
  size: 8, 4
  orig: 8, 4
  offset: 0, 0
  index: -1
争霸/turned: a
  rotate: true
  xy: 50, 10
  size: 20, 10
  orig: 40, 20
  offset: 15, 2
  index: -1
`)

/**
 * A change replaces a whole top-level part and is not merged into it; a change with `animations`
 * also drops the `animation` argument.
 */
const documentOf = (change: Partial<SkeletonDocument> = {}, animation: AnimationEntry = {}): SkeletonDocument => ({
  skeleton: { spine: '3.8.99' },
  bones: [{ name: 'root' }, { name: 'arm', parent: 'root', x: 10 }],
  slots: [{ name: 'hand', bone: 'arm', attachment: 'plain (1)' }],
  skins: [{ name: 'default', attachments: { hand: { 'plain (1)': { width: 16, height: 8 } } } }],
  animations: { move: animation },
  ...change,
})

const posed = (document: SkeletonDocument, seconds = 0) => {
  const figure = new Figure(readSkeleton(document, atlas))
  const move = figure.data.animations.get('move')
  if (move) figure.show(move, seconds)
  return figure
}

const drawn = (figure: Figure) => {
  const batch = new TriangleBatch()
  figure.draw(batch, 0)
  // Rounding hides the noise of 32-bit floats. Adding 0 turns -0 into 0, which `toEqual` would
  // otherwise tell apart.
  const rows = Array.from({ length: batch.vertexCount }, (_, i) =>
    [...batch.vertices.subarray(i * VERTEX_FLOATS, (i + 1) * VERTEX_FLOATS)].map(
      value => Math.round(value * 1e4) / 1e4 + 0,
    ),
  )
  return { batch, rows }
}

test('a trimmed region that lies turned on its page is drawn upright in its frame', () => {
  // Across, the picture runs from 15/40 to 35/40 of the frame: (0.375 - 0.5) × 80 = -10 and (0.875
  // - 0.5) × 80 = 30, then 10 more for the arm gives 0 and 40. Upwards it runs from -16 to 4.
  const attachments = { hand: { 'plain (1)': { name: '争霸/turned: a', width: 80, height: 40 } } }
  const { rows } = drawn(posed(documentOf({ skins: [{ name: 'default', attachments }] })))
  // The frame is 40 × 20 and shown at twice its size; its pixels start 15 from the left and 2 above the lower edge.
  expect(rows.map(row => row.slice(0, 4))).toEqual([
    [0, -16, 0.6, 0.6],
    [0, 4, 0.5, 0.6],
    [40, 4, 0.5, 0.2],
    [40, -16, 0.6, 0.2],
  ])
})

test('a child follows its parent, and a mirrored figure mirrors both', () => {
  const figure = posed(
    documentOf({}, { bones: { root: { rotate: [{ angle: 90 }] }, arm: { rotate: [{ angle: -90 }] } } }),
  )
  // The root's quarter turn carries the arm to 0,10 and the arm's own turn cancels it, so the 16 ×
  // 8 picture stands upright around that point.
  expect(figure.visibleBounds()).toEqual({ x: -8, y: expect.closeTo(6), width: 16, height: 8 })
  figure.x = 100
  figure.scaleX = -2
  // This animation has no timelines, so the turns shown before must be gone. The arm lands at 100
  // - 2 × 10 = 80, and a picture 32 wide around it starts at 64.
  figure.show(readSkeleton(documentOf(), atlas).animations.get('move') ?? { name: '', duration: 0, timelines: [] }, 0)
  expect(figure.visibleBounds()).toEqual({ x: 64, y: -4, width: 32, height: 8 })
})

// Each row gives a name, an animation, a time and the x expected of the arm. Translations add to
// its setup x of 10: halfway from 0 to 50 gives 35. The turn from 350 to 10 passes 360, where x is
// 10; the long way round would pass 180 and give -10.
test.each<[string, AnimationEntry, number, number]>([
  ['the setup value before the first key', { bones: { arm: { translate: [{ time: 1, x: 50 }] } } }, 0.9, 10],
  ['a linear way', { bones: { arm: { translate: [{ x: 0 }, { time: 2, x: 50 }] } } }, 1, 35],
  [
    'a step',
    {
      bones: {
        arm: {
          translate: [
            { x: 5, curve: 'stepped' },
            { time: 2, x: 50 },
          ],
        },
      },
    },
    1.99,
    15,
  ],
  [
    'a curve',
    {
      bones: {
        arm: {
          translate: [
            { x: 0, curve: 0.75, c2: 0, c3: 1, c4: 0.25 },
            { time: 1, x: 100 },
          ],
        },
      },
    },
    0.5,
    15.9,
  ],
  ['the last pose after the end', { bones: { arm: { translate: [{ x: 0 }, { time: 2, x: 50 }] } } }, 9, 60],
  ['the shorter way round', { bones: { root: { rotate: [{ angle: 350 }, { time: 1, angle: 10 }] } } }, 0.5, 10],
])('a key leads on by %s', (_, animation, seconds, x) => {
  // With 0 digits the match allows a difference below 0.5, enough for the curve, which is read
  // from a table.
  expect(posed(documentOf({}, animation), seconds).bonePosition('arm')?.x).toBeCloseTo(x, 0)
})

test('slots show, tint, hide and reorder what they hold', () => {
  const picture = { width: 2, height: 2 }
  const document = documentOf(
    {
      slots: [
        { name: 'a', bone: 'root', attachment: 'plain (1)', color: 'ff000080' },
        { name: 'b', bone: 'arm', blend: 'additive' },
      ],
      skins: [{ name: 'default', attachments: { a: { 'plain (1)': picture }, b: { 'plain (1)': picture } } }],
    },
    {
      slots: {
        a: { color: [{ time: 2, color: 'ffffff00' }] },
        b: {
          attachment: [
            { time: 1, name: 'plain (1)' },
            { time: 3, name: null },
          ],
        },
      },
      drawOrder: [{ time: 1, offsets: [{ slot: 'b', offset: -1 }] }],
    },
  )
  // Slot a lies around x 0 and slot b around x 10, so the x of a vertex tells whose it is. The
  // skipped places are y and the two page coordinates.
  const looks = (seconds: number) =>
    drawn(posed(document, seconds)).rows.map(([x = 0, , , , ...colour]) => [x > 5 ? 'b' : 'a', ...colour])
  const half = 128 / 255
  // Red at alpha 128/255 comes out as half, 0, 0, half: the colour is already multiplied by its
  // alpha.
  expect(looks(0)[0]).toEqual(['a', expect.closeTo(half, 3), 0, 0, expect.closeTo(half, 3)])
  expect(looks(0)).toHaveLength(4)
  // Additive light carries no alpha of its own.
  expect([looks(1)[0], looks(1)[4]?.[0]]).toEqual([['b', 1, 1, 1, 0], 'a'])
  // At 2 seconds the alpha of a is 0, and it adds no vertices at all.
  expect(looks(2).map(([name]) => name)).toEqual(['b', 'b', 'b', 'b'])
  expect(looks(3)).toEqual([])
  expect(posed(document, 3).visibleBounds()).toBeNull()
})

test('bones pull a mesh by their weights', () => {
  // Nineteen numbers against six uvs mark the mesh as weighted. Its second vertex has two bones:
  // half of 20,0 from the root and half of 20,10 from the arm, which the animation lifts by 10,
  // make 20,5.
  const mesh = {
    type: 'mesh' as const,
    uvs: [0, 0, 1, 0, 1, 1],
    triangles: [0, 1, 2],
    vertices: [1, 0, 0, 4, 1, 2, 0, 20, 0, 0.5, 1, 10, 0, 0.5, 1, 1, 0, 0, 1],
  }
  const document = documentOf(
    { skins: [{ name: 'default', attachments: { hand: { 'plain (1)': mesh } } }] },
    { bones: { arm: { translate: [{ y: 10 }] } } },
  )
  expect(drawn(posed(document)).rows.map(row => row.slice(0, 2))).toEqual([
    [0, 4],
    [20, 5],
    [10, 10],
  ])
})

test('a skin shows the default attachments that it does not replace', () => {
  // The empty skin stands before the default one, so borrowing must not depend on their order.
  const document = documentOf({
    skins: [
      { name: '倒计时', attachments: {} },
      { name: 'default', attachments: { hand: { 'plain (1)': { width: 16, height: 8 } } } },
    ],
  })
  const figure = new Figure(readSkeleton(document, atlas), '倒计时')
  expect(figure.visibleBounds()).toMatchObject({ width: 16, height: 8 })
})

test.each<[string, object]>([
  ['ik', { ik: [{ name: 'grip', bones: ['arm'], target: 'root' }] }],
  ['transform "noScale"', { bones: [{ name: 'root', transform: 'noScale' }] }],
  ['blend "multiply"', { slots: [{ name: 'hand', bone: 'root', blend: 'multiply' }] }],
  ['type "clipping"', { skins: [{ name: 'default', attachments: { hand: { cut: { type: 'clipping' } } } }] }],
  ['deform', { animations: { move: { deform: { default: {} } } } }],
  ['twoColor', { animations: { move: { slots: { hand: { twoColor: [{ light: 'ffffffff', dark: '000000' }] } } } } }],
])('a document with something that is not drawn is refused: %s', (what, change) => {
  // The message has to contain the name of the refused feature.
  expect(() => readSkeleton(documentOf(change), atlas)).toThrow(what)
})

test('a document that does not fit its atlas is refused', () => {
  // The attachment's key serves as the region name here, as the entry gives neither `path` nor
  // `name`.
  const spare = { hand: { missing: { width: 1, height: 1 } } }
  expect(() => readSkeleton(documentOf({ skins: [{ name: 'default', attachments: spare }] }), atlas)).toThrow(
    'no region missing',
  )
  expect(() => new Figure(readSkeleton(documentOf(), atlas), '倒计时')).toThrow('no skin 倒计时')
})

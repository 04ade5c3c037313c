/*
 * Checks the canvas fit, the mirrored tiles, the touch margins and the marker position against
 * worked numbers; the tile lists depend on the frame that fitVodCanvas returns.
 */
import { fitVodCanvas, vodBackgroundTiles, vodHitSlop, vodOwnMarkerLeft } from './canvasFit'

const insets = (top: number, bottom: number) => ({ top, right: 0, bottom, left: 0 })

test('fits the canvas into the safe area and surrounds it with mirrored copies', () => {
  // Height decides here: (915 - 24 - 48) / 2400 = 0.35125, less than 412 / 1080. The canvas is
  // 379.35 wide, leaving 16.325 on either side.
  const frame = fitVodCanvas(412, 915, insets(24, 48))
  expect(frame.scale).toBeCloseTo(0.35125)
  expect(frame.left).toBeCloseTo(16.325)
  expect(frame.top).toBe(24)
  const tiles = vodBackgroundTiles(412, 915, frame)
  expect(tiles.map(({ key, scaleX, scaleY }) => `${key} ${scaleX} ${scaleY}`)).toEqual([
    '-1:-1 -1 -1',
    '0:-1 1 -1',
    '1:-1 -1 -1',
    '-1:0 -1 1',
    '1:0 -1 1',
    '-1:1 -1 -1',
    '0:1 1 -1',
    '1:1 -1 -1',
  ])
})

test.each([
  [1080, 2424, 24, ['0:-1']],
  [360, 800, 0, []],
  [540, 1200, 0, []],
])('a window of %i by %i with %i above takes the tiles %j', (width, height, top, keys) =>
  expect(vodBackgroundTiles(width, height, fitVodCanvas(width, height, insets(top, 0))).map(({ key }) => key)).toEqual(
    keys,
  ),
)

test('controls stay large enough to be pressed, and the own marker stays on the canvas', () => {
  // At scale 0.5, 44 dp are 88 units: a width of 60 lacks 28, so 14 per side, and a height of 100
  // lacks nothing.
  expect(vodHitSlop(60, 100, 0.5)).toEqual({ left: 14, right: 14, top: 0, bottom: 0 })
  expect([0, 500, 1080].map(vodOwnMarkerLeft)).toEqual([8, 435, 942])
  expect(fitVodCanvas(0, 0, insets(0, 0)).scale).toBe(1 / 2400)
})

import { sampleGameRuntimeTrack } from './sampleTrack'
import { type GameRuntimeNode, type GameRuntimeScene, supportsGameRuntime } from './scene'
import { validateGameRuntimeScene } from './validateScene'

const texture = { id: 'car', uri: 'file:///car.png' }
const spine = { atlasUri: 'file:///a', skeletonUri: 'file:///s', animation: 'run', startMs: 0 }
const track = (...keyframes: [number, number][]) => keyframes.map(([atMs, value]) => ({ atMs, value }))
const moving = (keyframes: [number, number][], change: object = {}) => ({
  id: 'a',
  type: 'group',
  timeline: {
    id: 't',
    startMs: 0,
    durationMs: 600,
    tracks: [{ property: 'alpha', keyframes: track(...keyframes) }],
    ...change,
  },
})
const text = { id: 'a', type: 'text', text: '1', width: 1, height: 1, fontSize: 9 }

test.each<[reason: string, nodes: object[], scene?: object]>([
  [
    '',
    [{ id: 'a'.repeat(160), type: 'group', timeline: null }, text, { id: 'c', type: 'spine', textureId: 'car', spine }],
  ],
  ['', [], { clearColor: '#AABBCC', fonts: [texture] }],
  ['unsupported version', [], { version: 1 }],
  ['designHeight must be finite', [], { designHeight: '1' }],
  ['invalid color', [], { clearColor: '#abc' }],
  ['resource must already be local', [], { textures: [{ id: 'a', uri: 'https://a' }] }],
  ['duplicate resource', [], { textures: [texture, texture] }],
  ['invalid id', [{ id: 'a'.repeat(161), type: 'group' }]],
  ['duplicate node', [text, text]],
  [
    'keyframes must span timeline',
    [
      moving([
        [0, 0],
        [500, 1],
      ]),
    ],
  ],
  [
    'keyframes must increase within duration',
    [
      moving([
        [0, 0],
        [0, 1],
      ]),
    ],
  ],
  [
    'keyframe alpha must be within 0..1',
    [
      moving([
        [0, 1.2],
        [600, 1],
      ]),
    ],
  ],
  ['fontFamily requires text', [{ ...text, type: 'sprite', textureId: 'car', fontFamily: 'Arial' }]],
  ['missing texture', [{ ...text, type: 'sprite', textureId: 'bus' }]],
  [
    'Spine assets must be local files',
    [{ id: 'a', type: 'spine', textureId: 'car', spine: { ...spine, atlasUri: 'content://a' } }],
  ],
  ['Spine node limit', Array.from({ length: 97 }, (_, i) => ({ id: `${i}`, type: 'spine', textureId: 'car', spine }))],
  [
    'parent cycle',
    [
      { id: 'a', type: 'group', parentId: 'b' },
      { id: 'b', type: 'group', parentId: 'a' },
    ],
  ],
  ['missing parent', [{ id: 'a', type: 'group', parentId: 'b' }]],
  [
    'bone requires Spine parent',
    [
      { id: 'a', type: 'group' },
      { id: 'b', type: 'group', parentId: 'a', parentBone: 'arm' },
    ],
  ],
])('a scene is refused with "%s"', (reason, nodes, change = {}) => {
  const scene: GameRuntimeScene = {
    version: 2,
    id: 'race',
    designWidth: 1080,
    designHeight: 2400,
    textures: [texture],
    nodes: nodes as GameRuntimeNode[],
    ...change,
  }
  if (reason) expect(() => validateGameRuntimeScene(scene)).toThrow(`Game runtime: ${reason}`)
  else validateGameRuntimeScene(scene)
})

test('a track eases between its keyframes and holds its ends', () => {
  const at = (t: number, easing?: 'easeOut' | 'easeInOut') =>
    sampleGameRuntimeTrack({ property: 'x', easing, keyframes: track([0, 0], [1000, 100], [2000, 50]) }, t)
  expect([-10, 500, 1000, 1500, 9000].map(t => at(t))).toEqual([0, 50, 100, 75, 50])
  expect([at(500, 'easeOut'), at(250, 'easeInOut'), at(750, 'easeInOut')]).toEqual([75, 12.5, 87.5])
})

test('only a runtime that reads this format is used', () => {
  const versions = [2, 3, 1, 2.5, '2', undefined]
  expect(versions.map(supportsRuntimeVersion => supportsGameRuntime({ supportsRuntimeVersion }))).toEqual([
    true,
    true,
    false,
    false,
    false,
    false,
  ])
  expect(supportsGameRuntime(null)).toBe(false)
})

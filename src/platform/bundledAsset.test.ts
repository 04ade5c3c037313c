import { loadBundledAsset, loadSpineTextureImage } from './bundledAsset'

const mockFiles = new Map<string, number>()
jest.mock('expo-file-system', () => ({
  File: class {
    constructor(private readonly uri: string) {}
    exists = mockFiles.has(this.uri)
    size = mockFiles.get(this.uri) ?? 0
  },
}))

/** Where each download leads; an address without a place fails. */
const mockDownloads = new Map<string, string>()
let mockPackaged: object
jest.mock('expo-asset', () => {
  class Asset {
    localUri: string | null = null
    constructor(readonly given: { uri: string }) {
      Object.assign(this, given)
    }
    downloadAsync = async () => {
      this.localUri = mockDownloads.get(this.given.uri) ?? null
      if (!this.localUri) throw new Error('offline')
      return this
    }
    static fromModule = () => new Asset(mockPackaged as { uri: string })
  }
  return { Asset }
})

beforeEach(() => {
  mockFiles.clear()
  mockDownloads.clear()
  mockPackaged = { name: 'player', type: 'png', uri: 'bundle:player', width: 152, height: 77 }
})

test('takes a copy that is there, and makes one when it is missing, empty or inside the package', async () => {
  mockFiles
    .set('file:///old.png', 9)
    .set('file:///new.png', 9)
    .set('file:///android_res/a.png', 9)
    .set('file:///empty.png', 0)
  mockDownloads.set('bundle:player', 'file:///new.png')
  const found = async (localUri: string | null) => {
    mockPackaged = { ...mockPackaged, localUri }
    return (await loadBundledAsset(1)).uri
  }
  expect(await found('file:///old.png')).toBe('file:///old.png')
  for (const unreadable of [null, 'file:///gone.png', 'file:///empty.png', 'file:///android_res/a.png'])
    expect(await found(unreadable)).toBe('file:///new.png')
})

test('a file that cannot be copied comes from elsewhere or fails by its name', async () => {
  await expect(loadBundledAsset(1)).rejects.toThrow('Bundled asset was not copied to a readable file: player')
  mockFiles.set('file:///other.png', 9)
  mockDownloads.set('https://other', 'file:///other.png')
  expect(await loadSpineTextureImage(1, 'https://other')).toEqual({
    localUri: 'file:///other.png',
    width: 152,
    height: 77,
  })
  mockPackaged = { ...mockPackaged, width: null }
  await expect(loadSpineTextureImage(1, 'https://other')).rejects.toThrow(
    'Spine texture has invalid dimensions: player',
  )
})

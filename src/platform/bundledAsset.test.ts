/*
 * Checks how packaged files become readable copies, with maps in place of the file system and the
 * network. `mockFiles` holds the size of each file that exists, and `mockDownloads` the place
 * where each address ends up. `fromModule` ignores its argument and makes a new asset from
 * `mockPackaged`, so a test sets that before it loads.
 */
import { loadBundledAsset, loadSpineTextureImage } from './bundledAsset'

/**
 * The `mock` prefix is needed: Jest lifts `jest.mock` above the imports and lets its factory use
 * only outer names that begin so.
 */
const mockFiles = new Map<string, number>()
jest.mock('expo-file-system', () => ({
  File: function (uri: string) {
    return { exists: mockFiles.has(uri), size: mockFiles.get(uri) ?? 0 }
  },
}))

/** Where each download leads; an address without a place fails. */
const mockDownloads = new Map<string, string>()
let mockPackaged: { uri: string; [field: string]: unknown }
const mockAsset = (given: typeof mockPackaged) => ({
  localUri: null as string | null,
  ...given,
  async downloadAsync() {
    // Reads the map once for each download, which lets a test count downloads by spying on `get`.
    this.localUri = mockDownloads.get(given.uri) ?? null
    if (!this.localUri) throw new Error('offline')
    return this
  },
})
jest.mock('expo-asset', () => ({
  Asset: Object.assign(
    function (given: typeof mockPackaged) {
      return mockAsset(given)
    },
    { fromModule: () => mockAsset(mockPackaged) },
  ),
}))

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
  // None of these four can be used as it is, so each must lead to a download: no copy, a vanished
  // one, an empty one and one inside the package.
  for (const unreadable of [null, 'file:///gone.png', 'file:///empty.png', 'file:///android_res/a.png'])
    expect(await found(unreadable)).toBe('file:///new.png')
})

test('files with the same content are copied one at a time', async () => {
  mockDownloads.set('bundle:player', 'file:///copy.png')
  // Each call gets its own asset object; the equal hash is what makes the second call join the
  // first one's download.
  mockPackaged = { ...mockPackaged, hash: 'b1946ac9' }
  const downloads = jest.spyOn(mockDownloads, 'get')
  const both = Promise.all([loadBundledAsset(1), loadBundledAsset(2)])
  // The file may appear this late because both calls look for it only after the shared download
  // has ended.
  mockFiles.set('file:///copy.png', 9)
  expect((await both).map(({ uri }) => uri)).toEqual(['file:///copy.png', 'file:///copy.png'])
  expect(downloads).toHaveBeenCalledTimes(1)
  downloads.mockRestore()
})

test('a file that cannot be copied comes from elsewhere or fails by its name', async () => {
  await expect(loadBundledAsset(1)).rejects.toThrow('Bundled asset was not copied to a readable file: player')
  // The packaged address still leads nowhere, so the copy comes from the fallback, while the size
  // is the packaged asset's 152 by 77.
  mockFiles.set('file:///other.png', 9)
  mockDownloads.set('https://other', 'file:///other.png')
  expect(await loadSpineTextureImage(1, 'https://other')).toEqual({
    localUri: 'file:///other.png',
    width: 152,
    height: 77,
  })
  // The copy is found as before; the missing width alone makes the load fail.
  mockPackaged = { ...mockPackaged, width: null }
  await expect(loadSpineTextureImage(1, 'https://other')).rejects.toThrow(
    'Spine texture has invalid dimensions: player',
  )
})

/*
 * Checks what is said about availability and how the last launched capture is remembered, with a
 * scripted SDK and a store in memory. A second `FaceVerification` over the same store plays the
 * restart: it begins with an empty field and knows only what was saved.
 */
import { MemoryStorage } from '../testing/MemoryStorage'
import { type AliyunFace, aliyunFace } from './aliyunFace'
import { FaceVerification } from './faceVerification'

const scriptedFace = (changes: Partial<AliyunFace> = {}): AliyunFace => ({
  isAliyunFaceModuleLinked: () => true,
  isAliyunFaceVerificationSupported: async () => true,
  getAliyunFaceSdkVersion: async () => '2.3',
  getAliyunFaceMetaInfo: () => 'meta',
  startAliyunFaceVerification: async () => ({ code: '1000', reason: '', subCode: '' }),
  ...changes,
})

// A missing component and an unsupported device each give their own reason, while an unreadable
// version only leaves `sdkVersion` null.
test.each([
  [aliyunFace, { available: false, sdkVersion: null, reason: '当前安装包未包含人脸认证组件，请更新后重试' }],
  [
    scriptedFace({ isAliyunFaceVerificationSupported: async () => false }),
    { available: false, sdkVersion: null, reason: '人脸认证不支持模拟器，请使用真机' },
  ],
  [scriptedFace(), { available: true, sdkVersion: '2.3', reason: null }],
  [
    scriptedFace({ getAliyunFaceSdkVersion: () => Promise.reject(new Error()) }),
    { available: true, sdkVersion: null, reason: null },
  ],
])('tells whether a face can be verified (%#)', async (sdk, capability) => {
  await expect(new FaceVerification(sdk, new MemoryStorage()).capability()).resolves.toEqual(capability)
})

test('remembers a launched capture over a failure, a restart and a broken store, until it is cleared', async () => {
  const store = new MemoryStorage()
  const sdk = scriptedFace({ startAliyunFaceVerification: () => Promise.reject(new Error('camera')) })
  const face = new FaceVerification(sdk, store)
  await expect(face.launch('c1')).rejects.toThrow('camera')
  // The id was noted before the camera failed, so c1 still counts as launched.
  expect([await face.wasLaunched('c2'), await face.wasLaunched('c1')]).toEqual([false, true])

  const restarted = new FaceVerification(sdk, store)
  await expect(restarted.wasLaunched('c1')).resolves.toBe(true)
  store.failure = new Error('locked')
  await expect(restarted.wasLaunched('c2')).resolves.toBe(false)
  // Known without the store, because the first question after the restart brought c1 into memory.
  await expect(restarted.wasLaunched('c1')).resolves.toBe(true)

  // The store must work again here, or c1 would stay saved and be read back after the clearing.
  store.failure = null
  await restarted.clear()
  await expect(restarted.wasLaunched('c1')).resolves.toBe(false)
})

/*
 * Tells whether a face can be verified here, fetches the SDK's meta info and launches the capture.
 * The id of the last launch is kept in a field and in the store; failures of the store are
 * swallowed, so the field carries the answer while the app runs. `launch` does not refuse a
 * repeated id: callers ask `wasLaunched` first, and `clear` forgets the id.
 */
import { secureStore } from '../secureStore'
import type { KeyValueStore } from '../storage'
import { type AliyunFace, aliyunFace, FACE_COMPONENT_MISSING } from './aliyunFace'

const LAST_LAUNCHED = 'halvane.face-verification.last-launched-certify-id.v1'

export interface FaceVerificationCapability {
  available: boolean
  sdkVersion: string | null
  /** Says to the user why it is not available. */
  reason: string | null
}

const unavailable = (reason: string): FaceVerificationCapability => ({ available: false, sdkVersion: null, reason })

/** Remembers the last capture over restarts, so that the camera never opens twice for one verification. */
export class FaceVerification {
  private launched: string | null = null

  constructor(
    private readonly sdk: AliyunFace,
    private readonly store: KeyValueStore,
  ) {}

  capability = async (): Promise<FaceVerificationCapability> => {
    // Asked first, because a build without the component also answers that it is unsupported and
    // would wrongly blame an emulator.
    if (!this.sdk.isAliyunFaceModuleLinked()) return unavailable(FACE_COMPONENT_MISSING)
    if (!(await this.sdk.isAliyunFaceVerificationSupported())) return unavailable('人脸认证不支持模拟器，请使用真机')
    // The version is only information, so failing to read it does not make verification
    // unavailable.
    const sdkVersion = await this.sdk.getAliyunFaceSdkVersion().catch(() => null)
    return { available: true, sdkVersion, reason: null }
  }

  createMetaInfo = async () => this.sdk.getAliyunFaceMetaInfo()

  /**
   * Only the last id is known: after c1 and then c2 are launched, c1 gives false.
   */
  wasLaunched = async (certifyId: string) => {
    if (this.launched === certifyId) return true
    const stored = await this.store.get(LAST_LAUNCHED).catch(() => null)
    // What is remembered here is at least as new as the store, whose last write may have failed.
    this.launched ??= stored
    return this.launched === certifyId
  }

  launch = async (certifyId: string) => {
    // Noted in both places before the camera opens, so a capture that fails or is cut off by the
    // app's end still counts as launched.
    this.launched = certifyId
    await this.store.set(LAST_LAUNCHED, certifyId).catch(() => undefined)
    return this.sdk.startAliyunFaceVerification(certifyId)
  }

  clear = async () => {
    // Both places are emptied, since `wasLaunched` fills an empty field from the store.
    this.launched = null
    await this.store.delete(LAST_LAUNCHED).catch(() => undefined)
  }
}

const faceVerification = new FaceVerification(aliyunFace, secureStore)

/**
 * These can be called without their object because the methods are arrow functions that keep
 * `this`.
 */
export const getFaceVerificationCapability = faceVerification.capability
export const createFaceVerificationMetaInfo = faceVerification.createMetaInfo
export const wasFaceVerificationLaunched = faceVerification.wasLaunched
export const launchFaceVerification = faceVerification.launch
export const clearLaunchedFaceVerification = faceVerification.clear

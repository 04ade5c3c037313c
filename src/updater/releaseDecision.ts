import { compareDecimalVersions, isValidManifestVersion } from '#/core/release/manifest'
import { isRecord, isWhole } from '#/core/read/fields'
import { NativeUpdateError } from './NativeUpdateError'

const actions = ['NONE', 'RESOURCE_UPDATE', 'OPTIONAL_STORE_UPDATE', 'FORCE_STORE_UPDATE', 'SAFE_MODE'] as const
export type ReleaseAction = (typeof actions)[number]

/** What the service wants of this app. Beyond these two, every field is read by the rules of its action below. */
export interface ReleaseDecision extends Record<string, unknown> {
  action: ReleaseAction
  message: string | null
}

export interface AndroidPackageMetadata {
  packageUrl: string
  packageSha256: string
  packageSize: number
  versionCode: number
}

const RELEASE_MESSAGE_MAX_LENGTH = 240

const isFilled = (value: unknown): value is string => typeof value === 'string' && value.trim() !== ''
const isCount = (value: unknown): value is number => isWhole(value, 1)
const isSha256 = (value: unknown): value is string => typeof value === 'string' && /^[0-9a-f]{64}$/i.test(value)

export const httpsUrl = (address: unknown): string | null => {
  try {
    const url = new URL(typeof address === 'string' ? address.trim() : '')
    return url.protocol === 'https:' ? url.toString() : null
  } catch {
    // No address at all.
    return null
  }
}

export const readReleaseDecision = (reply: unknown): ReleaseDecision => {
  const action = isRecord(reply) && actions.find(known => known === reply.action)
  if (!isRecord(reply) || !action) throw new Error('Missing or invalid release action.')
  const text = typeof reply.message === 'string' ? reply.message.trim() : ''
  return { ...reply, action, message: text.slice(0, RELEASE_MESSAGE_MAX_LENGTH) || null }
}

const requireNativeVersion = ({ latestVersion, latestVersionCode }: ReleaseDecision, installedCode?: number) => {
  const isNewer = isCount(latestVersionCode) && latestVersionCode > (installedCode ?? 0)
  if (!isFilled(latestVersion) || !isNewer) throw new NativeUpdateError('更新版本信息无效，请稍后重试')
}

const requireStoreUrl = ({ storeUrl }: ReleaseDecision) => {
  if (!httpsUrl(storeUrl)) {
    throw new NativeUpdateError('更新地址暂不可用，请稍后重试', 'storeUrl is missing or invalid.')
  }
}

/** A package key counts even when it is null: the service meant to offer one. */
export const hasAndroidPackagePayload = (decision: ReleaseDecision) =>
  ['packageUrl', 'packageSha256', 'packageSize'].some(key => key in decision)

export const readAndroidPackageMetadata = (decision: ReleaseDecision): AndroidPackageMetadata => {
  const { packageSize, latestVersionCode: versionCode } = decision
  const packageUrl = httpsUrl(decision.packageUrl)
  const packageSha256 = isFilled(decision.packageSha256) && decision.packageSha256.trim().toLowerCase()
  if (!packageUrl || !isSha256(packageSha256) || !isCount(packageSize) || !isCount(versionCode)) {
    throw new NativeUpdateError('更新信息暂不可用，请稍后重试')
  }
  return { packageUrl, packageSha256, packageSize, versionCode }
}

/** Fails unless the update can be installed the way this phone would do it. */
export const admitStoreDecision = (
  decision: ReleaseDecision,
  { installedCode, canInstall }: { installedCode?: number; canInstall: boolean },
) => {
  requireNativeVersion(decision, installedCode)
  const needsPackage = decision.action === 'FORCE_STORE_UPDATE' || hasAndroidPackagePayload(decision)
  if (canInstall && needsPackage) readAndroidPackageMetadata(decision)
  else requireStoreUrl(decision)
}

/** Answers with the manifest version that the download must carry. */
export const validateResourceDecision = (
  decision: ReleaseDecision,
  running: { runtimeVersion: string; manifestVersion: string },
): string => {
  const { releaseId, latestVersion, latestVersionCode, manifestVersion, manifestSha256, ...rest } = decision
  const isComplete =
    [releaseId, latestVersion, rest.manifestSignature, rest.signingKeyId].every(isFilled) &&
    isCount(latestVersionCode) &&
    isSha256(manifestSha256)
  const isNewer =
    isValidManifestVersion(manifestVersion) && compareDecimalVersions(manifestVersion, running.manifestVersion) > 0
  if (!isComplete || !isNewer || rest.runtimeVersion !== running.runtimeVersion) {
    throw new Error('Resource release metadata is incomplete or incompatible.')
  }
  if (!httpsUrl(rest.manifestUrl)) throw new Error('Manifest audit URL is missing or invalid.')
  return manifestVersion
}

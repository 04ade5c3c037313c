import { readManifestVersion } from '#/core/release/manifest'
import { appVersion, embeddedConfig } from '#/platform/buildSettings'
import { deviceUpdates } from '#/platform/updates/deviceUpdates'

export const readCurrentAppVersion = () => appVersion || '--'

/** "v2.3.1(12)": the package's version, and that of the resources that run in it. */
export const readCurrentVersionLabel = () => {
  const { manifest, isEmbedded } = deviceUpdates
  return `v${readCurrentAppVersion()}(${readManifestVersion(manifest, isEmbedded ? embeddedConfig : undefined)})`
}

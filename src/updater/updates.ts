import { Linking } from 'react-native'

import { sharedBackend } from '#/core/backend/sharedBackend'
import { appVersion, embeddedConfig, installedVersionCode } from '#/platform/buildSettings'
import { deviceUpdates } from '#/platform/updates/deviceUpdates'
import { packageFiles } from '#/platform/updates/packageFiles'
import { packageInstaller } from '#/platform/updates/packageInstaller'
import { AppUpdater } from './AppUpdater'
import type { UpdateNoticeKey } from './updaterState'

export { UpdateDialog } from './dialog/UpdateDialog'

export const createAppUpdater = (notify: (notice: UpdateNoticeKey) => void) =>
  new AppUpdater({
    resources: deviceUpdates,
    installer: packageInstaller,
    files: packageFiles,
    appVersion,
    installedVersionCode,
    embeddedConfig,
    checkRelease: request => sharedBackend.api.checkAppRelease(request),
    getInstallationId: () => sharedBackend.storage.getDeviceId(),
    openUrl: url => Linking.openURL(url),
    notify,
  })

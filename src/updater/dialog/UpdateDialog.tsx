import { useState } from 'react'

import type { AppUpdater } from '../AppUpdater'
import type { UpdatePhase, UpdaterState } from '../updaterState'
import { AppUpdateDialog, type PrimaryAction } from './AppUpdateDialog'
import { dialogContent, dialogVisible } from './dialogContent'

const primaryActions = (updater: AppUpdater): Partial<Record<UpdatePhase, PrimaryAction>> => ({
  'native-update': { label: '立即更新', action: updater.openNativeUpdate },
  'native-permission': { label: '允许安装', action: updater.requestInstallPermission },
  'native-installing': { label: '打开安装器', action: updater.retryNativeUpdate },
  'native-update-error': { label: '重新尝试', action: updater.retryNativeUpdate },
  'safe-mode': { label: '重新检查', action: () => updater.checkForUpdates(false) },
})

/** The updater as the user meets it. */
export const UpdateDialog = ({ updater, state }: { updater: AppUpdater; state: UpdaterState }) => {
  const visible = dialogVisible(state)
  // While the dialog fades away it still says what it said.
  const [last, setLast] = useState(state)
  if (visible && last !== state) setLast(state)
  const shown = visible ? state : last
  return (
    <AppUpdateDialog
      {...dialogContent(shown)}
      visible={visible}
      primaryAction={primaryActions(updater)[shown.phase]}
      onDismiss={updater.dismissDecision}
    />
  )
}

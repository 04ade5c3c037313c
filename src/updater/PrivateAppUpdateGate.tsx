/*
 * Wraps the app and decides on each updater state whether its children are mounted or a plain sky
 * stands in for them. The schedule loads the updater and its dialog on demand; until then an idle
 * state that never changes is read in their place. Once loaded, the updater's own store drives the
 * gate, the dialog and the checking flag in the context.
 */
import { type ReactNode, useEffect, useState, useSyncExternalStore } from 'react'
import { StyleSheet, View } from 'react-native'

import { device } from '#/platform/device'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { blocksApp, idleUpdater, type UpdateNoticeKey } from './updaterState'
import { UpdateSchedule } from './UpdateSchedule'
import { AppUpdateCheckContext } from './useAppUpdateCheck'

const notices: Record<UpdateNoticeKey, string> = {
  failed: '暂时无法检查更新，不影响继续使用',
  latest: '当前已是最新版本',
  'missing-store-url': '更新地址暂不可用，请稍后重试',
  'open-store-failed': '无法打开下载页面，请稍后重试',
}

/**
 * The dynamic import keeps the updater and its dialog from being evaluated before the schedule
 * asks for them.
 */
const loadUpdates = async (showToast: (text: string) => void) => {
  const { createAppUpdater, UpdateDialog } = await import('./updates')
  return { updater: createAppUpdater(notice => showToast(notices[notice])), UpdateDialog }
}

/**
 * These two live outside the component because a new subscribe function on each render would make
 * React subscribe anew.
 */
const neverChanges = () => () => undefined
const getIdleUpdater = () => idleUpdater

export interface PrivateAppUpdateGateProps {
  /** The launch animation covers everything, the update dialog too. */
  launchComplete: boolean
  children: ReactNode
}

/** Lets the app through unless the service holds it back; then nothing beneath is mounted. */
export const PrivateAppUpdateGate = ({ launchComplete, children }: PrivateAppUpdateGateProps) => {
  const { showToast } = useAppFeedback()
  // The initializer runs once per mount, so later renders keep the same schedule and the updater
  // it has loaded.
  const [schedule] = useState(() => new UpdateSchedule(device, () => loadUpdates(showToast)))
  const { updates } = useSyncExternalStore(schedule.subscribe, schedule.getSnapshot, schedule.getSnapshot)
  // Both functions are taken off the updater, so they must work without it as their this.
  const { subscribe = neverChanges, getSnapshot = getIdleUpdater } = updates?.updater ?? {}
  const state = useSyncExternalStore(subscribe, getSnapshot, getSnapshot)
  useEffect(() => schedule.start(), [schedule])

  // The promise resolves even on failure, and only a check the user asked for shows a toast.
  const checkForUpdates = (manual = true, startup = false) =>
    schedule.checkForUpdates(manual, startup).catch(() => {
      if (manual) showToast(notices.failed)
    })

  return (
    <AppUpdateCheckContext value={{ checkForUpdates, checking: state.phase === 'checking' }}>
      {blocksApp(state) ? <View style={styles.sky} /> : children}
      {updates && launchComplete ? <updates.UpdateDialog updater={updates.updater} state={state} /> : null}
    </AppUpdateCheckContext>
  )
}

const styles = StyleSheet.create({ sky: { flex: 1, backgroundColor: '#A8DEFA' } })

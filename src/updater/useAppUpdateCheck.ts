import { createContext, use } from 'react'

export interface AppUpdateCheck {
  /** Without arguments it is the user who asks, and who is told the result. */
  checkForUpdates: (manual?: boolean, startup?: boolean) => Promise<void>
  checking: boolean
}

export const AppUpdateCheckContext = createContext<AppUpdateCheck | null>(null)

export const useAppUpdateCheck = (): AppUpdateCheck => {
  const check = use(AppUpdateCheckContext)
  if (!check) throw new Error('useAppUpdateCheck must be used inside PrivateAppUpdateGate')
  return check
}

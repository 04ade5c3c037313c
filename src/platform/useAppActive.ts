import { useSyncExternalStore } from 'react'
import { appState } from './appState'

const isActive = () => appState.current === 'active'

export const useAppActive = () => useSyncExternalStore(appState.subscribe, isActive, isActive)

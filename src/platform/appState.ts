/*
 * Narrows React Native's app state to three values, for reading now and for following changes.
 * Whatever is neither background nor inactive, null and unknown states included, counts as active
 * in both.
 */
import { AppState } from 'react-native'

export type Lifecycle = 'active' | 'background' | 'inactive'

export interface AppLifecycle {
  readonly current: Lifecycle
  /** Calls back on every change; returns the function that ends it. */
  subscribe(listener: (state: Lifecycle) => void): () => void
}

const lifecycle = (state: string | null | undefined): Lifecycle =>
  state === 'background' || state === 'inactive' ? state : 'active'

export const appState: AppLifecycle = {
  get current() {
    return lifecycle(AppState.currentState)
  },
  subscribe(listener) {
    const subscription = AppState.addEventListener('change', state => listener(lifecycle(state)))
    return () => subscription.remove()
  },
}

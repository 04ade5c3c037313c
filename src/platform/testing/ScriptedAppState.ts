/*
 * Plays the app's lifecycle for tests: `change` sets the current state first, then tells the
 * subscribers.
 */
import type { AppLifecycle, Lifecycle } from '../appState'

export class ScriptedAppState implements AppLifecycle {
  private readonly listeners = new Set<(state: Lifecycle) => void>()

  constructor(public current: Lifecycle = 'active') {}

  subscribe = (listener: (state: Lifecycle) => void) => {
    this.listeners.add(listener)
    return () => void this.listeners.delete(listener)
  }

  get listenerCount() {
    return this.listeners.size
  }

  change(state: Lifecycle) {
    this.current = state
    // Goes through a copy, so a listener that subscribes or unsubscribes meanwhile doesn't alter
    // this round.
    for (const listener of [...this.listeners]) listener(state)
  }
}

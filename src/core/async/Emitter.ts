/** Listeners of one thing that changes; `subscribe` fits `useSyncExternalStore`. */
export class Emitter<Args extends unknown[] = []> {
  private readonly listeners = new Set<(...args: Args) => void>()

  subscribe = (listener: (...args: Args) => void) => {
    // Wrapped, so that one function subscribed twice is called and removed twice.
    const own = (...args: Args) => listener(...args)
    this.listeners.add(own)
    return () => void this.listeners.delete(own)
  }

  emit = (...args: Args) => {
    for (const listener of [...this.listeners]) if (this.listeners.has(listener)) listener(...args)
  }

  get size() {
    return this.listeners.size
  }
}
